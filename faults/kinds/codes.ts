import { type ComponentProps, createElement, useState } from 'react';
import { createKeptDraft } from '../../src/core/sending/keptDraft.ts';
import { Referrals } from '../../src/driver/dashboard/Referrals.tsx';
import type { ReferralHome } from '../../src/driver/dashboard/ReferralViews.tsx';
import type { SectionPage } from '../../src/driver/dashboard/SectionPage.tsx';
import { emptyPromotionsDraft } from '../../src/rider/promotions/promotionsDraft.ts';
import { RiderPromotions } from '../../src/rider/promotions/RiderPromotions.tsx';
import type { RiderPromotionsBody } from '../../src/rider/promotions/RiderPromotionsBody.tsx';
import { RiderReferrals } from '../../src/rider/promotions/RiderReferrals.tsx';
import type { RiderReferralsBody } from '../../src/rider/promotions/RiderReferralsBody.tsx';
import type { SavedCodeRequest } from '../../src/rider/promotions/useCodeRequest.ts';
import { kindOf, type Said } from '../kind.ts';
import type { Running } from '../phone.ts';
import { recordOf } from '../service.ts';

type Asked = { request: SavedCodeRequest; notice: string; error: string };
const said = ({ request, notice, error }: Asked): Said => {
  if (request.busy) return 'busy';
  if (request.open || request.blocked) return 'open';
  return notice ? 'done' : error ? 'refused' : 'quiet';
};
const settle = (request: SavedCodeRequest) => {
  if (request.done) request.onFinish();
  else if (request.notFound) request.onRetry();
  else if (request.open) request.onCheck();
};

const none = () => undefined;
function Promotions({ api }: Pick<Running, 'api'>) {
  const [draft] = useState(() => createKeptDraft(emptyPromotionsDraft));
  return createElement(RiderPromotions, { api, draft, active: true, onBack: none, onReferrals: none });
}

const promotion = kindOf<ComponentProps<typeof RiderPromotionsBody>>({
  role: 'RIDER',
  saved: true,
  page: ({ api }) => createElement(Promotions, { api }),
  // ENDED10 has run out, so the service refuses it.
  wish: ({ canApply }, next) => (canApply ? (next % 3 ? 'VURO10' : 'ENDED10') : undefined),
  steps: (mark) => [({ onCode }) => onCode(mark), ({ onApply }) => onApply()],
  said,
  shows: ({ promotions, load }) =>
    load === 'ready' ? promotions?.codes.flatMap(({ code }) => code ?? []) : undefined,
  goOn: ({ request, onRetry }) => (request.open ? settle(request) : onRetry()),
  kept: (person) => recordOf(person, '/v1/me/promotions').codes.map(({ code }: { code: string }) => code),
});

const referral = kindOf<ComponentProps<typeof RiderReferralsBody>>({
  role: 'RIDER',
  saved: true,
  page: ({ api }) => createElement(RiderReferrals, { api, onBack: none }),
  wish: ({ canIssue, canShare }) => (canIssue ? 'a code' : canShare ? null : undefined),
  steps: () => [({ onIssue }) => onIssue()],
  said,
  shows: ({ referrals, load }) =>
    load === 'ready' ? (referrals?.participation?.code ? ['a code'] : []) : undefined,
  goOn: ({ request, onRetry }) => (request.open ? settle(request) : onRetry()),
  kept: (person) => (recordOf(person, '/v1/me/referrals').participation.code ? ['a code'] : []),
});

type DriversPage = Partial<ComponentProps<typeof ReferralHome>> &
  Pick<ComponentProps<typeof SectionPage>, 'error' | 'onRefresh' | 'onBack'> & { code?: string };
const driversReferral = kindOf<DriversPage>({
  role: 'DRIVER',
  page: ({ api }) => createElement(Referrals, { api, onClose: none, onTab: none, onHelp: none }),
  wish: ({ data, busy, code }) => (code || data?.code ? null : data && !busy ? 'a code' : undefined),
  steps: () => [({ onInvite }) => onInvite?.()],
  said: ({ busy, code, error }) => (busy ? 'busy' : code ? 'done' : error ? 'open' : 'quiet'),
  shows: ({ data, code }) => (code || data?.code ? ['a code'] : data ? [] : undefined),
  goOn: ({ error, onInvite, onRefresh }) => (error ? onInvite?.() : onRefresh?.()),
  kept: (person) => (recordOf(person, '/v1/driver/experience/referrals').code ? ['a code'] : []),
});

export const codes = {
  'promotion code': promotion,
  'referral code': referral,
  'driver’s referral code': driversReferral,
};
