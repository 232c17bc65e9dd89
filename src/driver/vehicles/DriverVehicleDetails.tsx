import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { usePreview } from '../files/PreviewModal';
import { useFiles } from '../files/useFiles';
import { VehicleDetailsView } from './VehicleDetailsView';
import { vehicleError } from './vehicleError';
import { type PortalVehicle, readVehicleReview } from './vehicleRecords';

type Props = {
  api: ApiClient;
  vehicle: PortalVehicle;
  /** With the vehicle as it was read last. */
  onEdit: (vehicle: PortalVehicle) => void;
  onDocuments: () => void;
  /** Has the list of vehicles read again. */
  onReload: () => void;
};

export function DriverVehicleDetails({ api, vehicle, onEdit, onDocuments, onReload }: Props) {
  const user = api.session?.user.id ?? '';
  const review = usePolling(() => readVehicleReview(api, vehicle.id), `${user}:${vehicle.id}`, 30_000);
  const { files, error, setError } = useFiles(api, vehicleError);
  const { showStored, previewModal } = usePreview(
    api,
    files,
    'Vehicle document',
    (failure) => setError(vehicleError(failure)),
    'VEHICLE_DOCUMENT',
  );
  const shown = review.data?.vehicle ?? vehicle;
  const retry = () => void review.refresh();
  return (
    <>
      <VehicleDetailsView
        vehicle={shown}
        review={review.data}
        failed={Boolean(review.error)}
        owner={shown.owner_user_id === user}
        error={error}
        onRetry={retry}
        onRefresh={() => {
          retry();
          onReload();
        }}
        onEdit={() => onEdit(shown)}
        onDocuments={onDocuments}
        onView={(document) => void showStored(document)}
      />
      {previewModal}
    </>
  );
}
