import { useState } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { usePolling } from '../../../core/usePolling';
import { Notice } from '../../../ui/base/Notice';
import { ToneProvider } from '../../../ui/base/Txt';
import { space, tones } from '../../../ui/base/tokens';
import { DriverAction } from '../../../ui/kits/driverKit';
import { Loading } from '../../../ui/Loading';
import { Layer } from '../../../ui/layers/Layer';
import { usePreview } from '../../files/PreviewModal';
import { friendlyPortalError } from '../portalError';
import { readPortalAccount } from '../portalRecords';
import { AccountCards } from './AccountCards';
import { sectionTitles } from './accountForm';
import { EditPage } from './EditPage';
import { PayoutRows } from './PayoutRows';
import { useAccountEditor } from './useAccountEditor';
import { useNewPhoto } from './useNewPhoto';
import { usePayoutReveal } from './usePayoutReveal';

type Props = { api: ApiClient; onManageVehicles: () => void; onProfileChanged: () => void };

export function DriverPortalAccount({ api, onManageVehicles, onProfileChanged }: Props) {
  const poll = usePolling(() => readPortalAccount(api), api.session?.user.id ?? '', 60_000);
  const account = poll.data;
  const reveal = usePayoutReveal(api);
  const editor = useAccountEditor(api, poll, { onBegin: reveal.hide, onProfileChanged });
  const { edit, photos } = editor;
  const newPhoto = useNewPhoto(editor);
  const [documentError, setDocumentError] = useState('');
  const { showStored, previewModal } = usePreview(api, photos.files, "Driver's licence", (failure) =>
    setDocumentError(friendlyPortalError(failure)),
  );

  const viewLicence = () => {
    const licence = account?.documents.find(({ document_type }) => document_type === 'DRIVER_LICENCE');
    setDocumentError('');
    if (licence) void showStored(licence);
  };

  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-portal-account" style={{ gap: space.l }}>
        <Notice
          text={
            poll.error && 'Your latest account information is unavailable. Try refreshing when connected.'
          }
        />
        {account ? (
          <AccountCards
            account={account}
            told={editor.told}
            documentError={documentError}
            onEdit={editor.begin}
            onViewLicence={viewLicence}
            onManageVehicles={onManageVehicles}
            payout={<PayoutRows payout={account.payout_account} reveal={reveal} />}
          />
        ) : (
          <Loading text="Loading your account…" />
        )}
        <DriverAction
          secondary
          title={account ? 'Refresh account details' : 'Refresh account'}
          disabled={Boolean(account) && poll.loading}
          onPress={() => void poll.refresh()}
        />
      </View>
      {edit ? (
        <Layer label={sectionTitles[edit.section]} onClose={editor.close}>
          <EditPage
            edit={edit}
            busy={editor.busy}
            sent={photos.sent}
            error={editor.error}
            uncertain={editor.uncertain}
            onChange={editor.change}
            onChoosePhoto={newPhoto.choose}
            onSave={editor.save}
            onCheck={editor.checkSaved}
            onClose={editor.close}
          />
        </Layer>
      ) : null}
      {newPhoto.camera}
      {previewModal}
    </ToneProvider>
  );
}
