import { useState } from 'react';
import { View } from 'react-native';
import { callHelp } from '../../platform/links';
import { space } from '../base/tokens';
import { Button, ErrorNotice } from '../kits/riderKit';
import type { Entry } from './stack';

type Props = Pick<Entry, 'level' | 'onClose'> & { onGone?: () => void };

/** The way out of a layer that can't be drawn. Whoever asked it for help still gets the phone's own dialler. */
export function FaultExit({ level, onClose, onGone }: Props) {
  const [error, setError] = useState('');
  const close = () => {
    onClose?.();
    onGone?.();
  };
  return (
    <View style={{ gap: space.l }}>
      <ErrorNotice message={error} />
      {level === 'emergency' ? (
        <Button title="Call emergency services · 112" danger large onPress={() => callHelp(setError)} />
      ) : null}
      <Button title="Close" secondary onPress={close} />
    </View>
  );
}
