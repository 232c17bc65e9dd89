import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { TrustedContacts } from './TrustedContacts';

AppState.currentState = 'active';

test.failing('a removal whose answer was lost is told once the line is back', async () => {
  let down = false;
  const contacts: object[] = [{ id: 'c1', contact_name: 'Thabo', phone: '082' }];
  const request = async (_: string, method = 'GET') => {
    if (method === 'DELETE') {
      contacts.pop();
      down = true;
    }
    if (down) throw new ApiError('CONNECTION_INTERRUPTED', 0, method !== 'GET');
    return { contacts: [...contacts] };
  };
  await render(<TrustedContacts api={{ session: null, request } as unknown as ApiClient} />);
  await fireEvent.press(screen.getByText('Remove Thabo'));
  await fireEvent.press(screen.getByText('Confirm contact removal'));
  down = false;
  await act(async () => requestScreenRefresh());
  expect(screen.queryByText('Remove Thabo')).toBeNull();
  expect(screen.getByText('Contact removed.')).toBeTruthy();
});
