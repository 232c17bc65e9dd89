import { render, screen } from '@testing-library/react-native';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { stepOf } from '../samplePlan';
import { RideStep } from './RideStep';

const acts = { onQuote: jest.fn(), onChoose: jest.fn(), onFilter: jest.fn(), onConfirm: jest.fn() };
const page = (luxuryOnly: boolean) => (
  <RideStep
    {...stepOf({ step: 'ride', luxuryOnly })}
    {...acts}
    map={() => null}
    estimating={false}
    loading={false}
  />
);

test('a category that a filter has ruled out isn’t shown as the chosen one', async () => {
  await render(page(false), { wrapper: LayerHost });
  expect(screen.getAllByRole('radio', { name: 'Choose Comfort', checked: true })[0]).toBeOnTheScreen();
  await screen.rerender(page(true));
  expect(screen.queryByRole('radio', { name: 'Choose Comfort' })).toBeNull();
});
