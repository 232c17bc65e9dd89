import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { RiderGenderDeclaration } from './RiderGenderDeclaration';

AppState.currentState = 'active';

// It can be declared once, and decides which rides are offered.
test.each([
  ['Male', 'MALE'],
  ['Female', 'FEMALE'],
])('%s is saved as chosen', async (title, declared_gender) => {
  const path = '/v1/rider/women-eligibility';
  const save = jest.fn(() => ({}));
  const { api } = fakeBackend({ [`GET ${path}`]: {}, [`PATCH ${path}`]: save });
  await render(<RiderGenderDeclaration api={api} />);
  await fireEvent.press(screen.getByRole('button', { name: title }));
  await fireEvent.press(screen.getByRole('button', { name: 'Save declaration' }));
  expect(save.mock.calls).toEqual([[{ declared_gender }]]);
});
