import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Layer } from '../../ui/layers/Layer';
import { TextLink } from '../../ui/TextLink';
import { Action } from './profileKit';

type Props = {
  title: string;
  text: string;
  close: string;
  action: string;
  onClose: () => void;
  onAction: () => void;
};

export const ProfileDialog = ({ title, text, close, action, onClose, onAction }: Props) => (
  <Layer kind="dialog" label={title} onClose={onClose}>
    <View style={{ padding: space.xl, gap: space.m }}>
      <Txt as="heading" header>
        {title}
      </Txt>
      <Txt selectable>{text}</Txt>
      <Action title={action} onPress={onAction} />
      <TextLink title={close} onPress={onClose} />
    </View>
  </Layer>
);
