import { fireEvent, render, screen } from '@testing-library/react-native';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderVerificationSheet } from './RiderVerificationSheet';

test('whoever may not ride before the check learns where help is, and comes back to the check', async () => {
  const onClose = jest.fn();
  await render(
    <LayerHost>
      <RiderVerificationSheet visible api={{} as never} kind="night" onClose={onClose} />
    </LayerHost>,
  );
  await fireEvent.press(screen.getByRole('button', { name: 'Get help' }));
  expect(screen.getByText(/^Contact support@vuro\.example for account/)).toBeVisible();
  await fireEvent.press(screen.getByRole('button', { name: 'Close' }));
  expect(screen.getByRole('button', { name: 'Get help' })).toBeVisible();
  expect(onClose).not.toHaveBeenCalled();
});
