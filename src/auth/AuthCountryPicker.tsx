import { SearchPicker } from '../ui/SearchPicker';

const countries = [{ id: 'ZA', title: 'South Africa', detail: '+27' }];

/** South Africa is the only country, so choosing it only closes the sheet. */
export const AuthCountryPicker = ({ visible, onClose }: { visible: boolean; onClose: () => void }) => (
  <SearchPicker
    open={visible}
    title="Country code"
    options={countries}
    value="ZA"
    onSelect={onClose}
    onClose={onClose}
  />
);
