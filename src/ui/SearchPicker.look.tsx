import type { Looks } from './look/Stage';
import { SearchPicker } from './SearchPicker';

const press = () => undefined;
const options = [
  'Cape Town',
  'Durban',
  'East London',
  'Gqeberha',
  'Johannesburg',
  'Kimberley',
  'Polokwane',
].map((title) => ({ id: title, title }));

export default {
  search: (
    <SearchPicker
      open
      title="Primary operating city"
      search="Search cities"
      options={options}
      value="Durban"
      onSelect={press}
      onClose={press}
    />
  ),
  short: (
    <SearchPicker
      open
      title="Country code"
      options={[{ id: 'ZA', title: 'South Africa', detail: '+27' }]}
      value="ZA"
      onSelect={press}
      onClose={press}
    />
  ),
} satisfies Looks;
