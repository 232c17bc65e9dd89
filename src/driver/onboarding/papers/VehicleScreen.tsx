import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { documentDelivery } from '../../files/documents';
import { ReviewerNote } from '../kit';
import { noteInStep } from '../reviewNotes';
import { SaveButton } from '../SaveButton';
import { ScreenShell } from '../ScreenShell';
import { isSentBack, statusLabel } from '../steps';
import { useFields } from '../useFields';
import { useStep } from '../useStep';
import { PhotoTiles, sides } from './PhotoTiles';
import { type PhotoView, photoViews } from './pendingPick';
import type { DocumentStepProps } from './stepProps';
import { useAddFile } from './useStepFile';
import { useVehiclePhotos } from './useVehiclePhotos';
import { VehicleFields } from './VehicleFields';
import { vehicleBody, vehicleForm } from './vehicleDetails';

/** What the vehicle is, and how it looks from all four sides. */
export function VehicleScreen({ api, state, onBack, onDone }: DocumentStepProps) {
  const step = useStep(api, 'VEHICLE');
  const { held, form, change, current } = useFields(api, step, state, vehicleForm);
  const { files, run, setError } = step;
  const { photos, keepPhoto, pickPhoto } = useVehiclePhotos(step);
  const { add, cameraModal } = useAddFile(step);

  const placeOf = (view: PhotoView) => {
    const all = held.checklist?.vehicle_photos;
    const saved = all?.views?.[view];
    if (photos[view] || !isSentBack(saved))
      return { done: Boolean(photos[view]) || statusLabel(saved?.status) !== 'Missing' };
    return { done: true, note: saved?.review_note || all?.review_note || 'Take this photo again.' };
  };
  const places = {
    FRONT: placeOf('FRONT'),
    REAR: placeOf('REAR'),
    LEFT_SIDE: placeOf('LEFT_SIDE'),
    RIGHT_SIDE: placeOf('RIGHT_SIDE'),
  };

  function save() {
    const body = vehicleBody(form);
    if (!body) return setError('Complete all vehicle specification fields before saving.');
    if (photoViews.some((view) => !places[view].done))
      return setError('Add all four vehicle photos before saving.');
    void run(async () => {
      if (!(await current())) return;
      const { vehicle } = await api.request('/v1/driver/onboarding/vehicle', 'PUT', body);
      const vehicle_id = Object(vehicle).id ?? held.vehicle?.id;
      await files.send(
        photoViews.flatMap((photo_view) => {
          const photo = photos[photo_view];
          const details = { vehicle_id, photo_view };
          return photo ? documentDelivery(api, 'VEHICLE_DOCUMENT', 'VEHICLE_PHOTOS', photo, details) : [];
        }),
      );
      await onDone();
    });
  }

  return (
    <ScreenShell
      title="Vehicle Specifications"
      subtitle="Tell us about your vehicle."
      onBack={onBack}
      error={step.error}
      saving={step.saving}
      footer={<SaveButton step={step} title="Save vehicle" saving="Saving vehicle…" onPress={save} />}
    >
      <ReviewerNote note={noteInStep(held.checklist?.vehicle_specifications)} />
      <VehicleFields api={api} form={form} onChange={change} />
      <View>
        <Txt as="heading" header>
          Vehicle photos
        </Txt>
        <Txt as="small" muted>
          Show the whole vehicle; the plate must be readable in front and rear photos.
        </Txt>
      </View>
      <PhotoTiles
        places={places}
        onPress={(view) =>
          void add(
            `Capture ${sides[view].toLowerCase()} vehicle photo`,
            view,
            (photo) => keepPhoto(view, photo),
            () => pickPhoto(view),
          )
        }
      />
      {step.preparing ? (
        <Txt as="small" muted live>
          Preparing your photo…
        </Txt>
      ) : null}
      {cameraModal}
    </ScreenShell>
  );
}
