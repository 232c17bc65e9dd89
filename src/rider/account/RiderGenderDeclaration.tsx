import { useState } from 'react';
import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { useOutcome } from '../../core/outcomes';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { Segments } from '../../ui/base/Segments';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';

const schema = v.looseObject({
  declared_gender: v.nullish(v.picklist(['MALE', 'FEMALE'])),
  identity_approved: v.optional(v.boolean(), false),
});
type Eligibility = v.InferOutput<typeof schema>;
type Gender = 'MALE' | 'FEMALE';

const eligibility = (answer: Answer): Eligibility => readAnswer(schema, answer);

const title = 'Personal profile';
const path = '/v1/rider/women-eligibility';

/** Riders who registered before the question was asked answer it here, once. */
export function RiderGenderDeclaration({ api }: { api: ApiClient }) {
  const saved = usePolling(
    async () => eligibility(await api.request(path)),
    api.session?.user.id ?? '',
    60_000,
  );
  const { busy, error, run } = useAction({ page: title });
  const say = useOutcome(title);
  const [choice, setChoice] = useState<Gender | ''>('');
  const save = () =>
    void run(async () => {
      await api.request(path, 'PATCH', { declared_gender: choice });
      await saved.refresh();
      setChoice('');
      say('Your declaration is saved.');
    });
  return (
    <GenderView
      saved={saved.data}
      loading={saved.loading}
      error={saved.error || error}
      busy={busy}
      choice={choice}
      onChoice={setChoice}
      onSave={save}
    />
  );
}

type ViewProps = {
  saved: Eligibility | undefined;
  loading: boolean;
  error: string;
  busy: boolean;
  choice: Gender | '';
  onChoice: (choice: Gender | '') => void;
  onSave: () => void;
};
export function GenderView({ saved, loading, error, busy, choice, onChoice, onSave }: ViewProps) {
  return (
    <Card>
      <Heading>Gender declaration</Heading>
      {loading && !saved ? <Copy muted>Loading your declaration…</Copy> : null}
      <ErrorNotice message={error} />
      {saved?.declared_gender ? (
        <Declared gender={saved.declared_gender} approved={saved.identity_approved} />
      ) : (
        <>
          <Copy muted>
            Existing riders who registered before this field was added can declare Male or Female here.
          </Copy>
          <Segments options={genders} value={choice} onChange={onChoice} look="pill" role="button" />
          <Copy muted>
            Choosing Female does not automatically select a Women ride. Women+ and Women++ are optional
            choices and require approved ID/Passport verification.
          </Copy>
          <Button title="Save declaration" disabled={!choice || busy} onPress={onSave} />
        </>
      )}
    </Card>
  );
}

const genders = [
  { id: 'MALE', title: 'Male' },
  { id: 'FEMALE', title: 'Female' },
] as const;

function Declared({ gender, approved }: { gender: Gender; approved: boolean }) {
  const women = approved
    ? 'Your approved ID/Passport means Women+ and Women++ can be made available for you to choose.'
    : 'Women+ and Women++ stay unavailable until your ID/Passport review is approved.';
  return (
    <>
      <Copy>{`Declared: ${gender === 'FEMALE' ? 'Female' : 'Male'}`}</Copy>
      <Copy muted>This declaration is already saved to your account.</Copy>
      {gender === 'FEMALE' ? <Copy muted>{women}</Copy> : null}
    </>
  );
}
