import type { ReactNode } from 'react';
import { View } from 'react-native';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { noOptions } from '../onboarding/papers/vehicleDetails';
import { sampleReview, sampleVehicle } from './sampleVehicle';
import { VehicleDetailsView } from './VehicleDetailsView';
import { VehicleDocumentsView, VehicleSubmittedView } from './VehicleDocumentsView';
import { VehicleFormView } from './VehicleFormView';
import { VehicleListView } from './VehicleListView';
import { VehicleOptionsSheet } from './VehicleOptionsSheet';
import { emptyVehicle } from './vehicleForm';

const press = () => undefined;
const onPage = (content: ReactNode) => (
  <ToneProvider value={tones.driver}>
    <Page>
      <View style={{ gap: 16 }}>{content}</View>
    </Page>
  </ToneProvider>
);
const list = {
  failed: false,
  user: 'u1',
  onRefresh: press,
  onAdd: press,
  onOpen: press,
  onOptions: press,
};
const details = {
  vehicle: sampleVehicle,
  failed: false,
  owner: true,
  error: '',
  onRetry: press,
  onRefresh: press,
  onEdit: press,
  onDocuments: press,
  onView: press,
};
const documents = {
  ...details,
  busy: false,
  uncertain: false,
  onCheck: press,
  onSubmit: press,
  onDraft: press,
  onUpload: press,
};
const entered = {
  form: { ...emptyVehicle, make: 'Toyota', model: 'Corolla Quest' },
  errors: {},
  vehicle: null,
  picture: '',
  busy: false,
  preparing: false,
  sent: null,
  uncertain: false,
  onChange: press,
  choosePhoto: press,
};

export default {
  list: onPage(
    <VehicleListView
      {...list}
      list={{
        vehicles: [
          sampleVehicle,
          { ...sampleVehicle, id: 'v2', model: 'Avanza', vehicle_status: 'PENDING', can_go_online: false },
        ],
        drafts: [{ id: 'd1', details: { make: 'Suzuki' } }],
      }}
    />,
  ),
  'no vehicles': onPage(<VehicleListView {...list} list={{ vehicles: [], drafts: [] }} />),
  options: (
    <VehicleOptionsSheet
      vehicle={sampleVehicle}
      onClose={press}
      onDetails={press}
      onEdit={press}
      onRemove={press}
    />
  ),
  form: onPage(<VehicleFormView entered={entered} options={noOptions} onSave={press} onDraft={press} />),
  details: onPage(<VehicleDetailsView {...details} review={sampleReview} />),
  documents: onPage(<VehicleDocumentsView {...documents} review={sampleReview} />),
  'documents not loaded': onPage(<VehicleDocumentsView {...documents} review={undefined} failed />),
  submitted: onPage(<VehicleSubmittedView vehicle={sampleVehicle} onList={press} />),
} satisfies Looks;
