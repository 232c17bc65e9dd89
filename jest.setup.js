// Animations end at once in tests. Without this they stay where they began: nothing drives them here.
import { Platform } from 'react-native';

Object.defineProperty(Platform, 'isDisableAnimations', { value: true });

// The phones' engine has no such method, though the types and Node have it.
Reflect.deleteProperty(Array.prototype, 'toSorted');

// Tests press buttons that have only just come, which are shut to a finger. useSettled.test.tsx tries the real ones.
jest.mock('./src/ui/layers/useSettled', () => ({ useSettled: () => true }));
