import type { ComponentProps } from 'react';
import { IconButton } from '../IconButton';
import { useWayBack } from '../layers/useBack';

type Props = Omit<ComponentProps<typeof IconButton>, 'icon' | 'onPress' | 'label'> & {
  label?: string;
  onPress: () => void;
};

/** The way back on the screen: the page's own steps are asked first, as by the phone's button. */
export const BackArrow = ({ label = 'Back', onPress, ...look }: Props) => (
  <IconButton {...look} label={label} icon="back" onPress={useWayBack(onPress)} />
);
