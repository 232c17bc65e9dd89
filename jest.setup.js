// Animations end at once in tests. Without this they stay where they began: nothing drives them here.
import { Platform } from 'react-native';

Object.defineProperty(Platform, 'isDisableAnimations', { value: true });
