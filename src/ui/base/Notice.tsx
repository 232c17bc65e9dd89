import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconName } from '../Icon';
import { Box } from './Box';
import { Txt } from './Txt';
import { type Mood, radius, shared, space } from './tokens';

export type NoticeProps = {
  mood?: Mood;
  text?: string | null;
  icon?: IconName;
  /** The way on, below the text. */
  children?: ReactNode;
};

/** Says what happened or what to know, beside what it is about; without a text it draws nothing. */
export const Notice = ({ mood = 'info', text, icon, children }: NoticeProps) =>
  !text && !children ? null : (
    <Box pad={14} gap={space.m} round={radius.m} fill={shared[mood].fill} style={{ flexDirection: 'row' }}>
      {icon ? <Icon name={icon} size={20} color={shared[mood].ink} /> : null}
      <View style={{ flex: 1, gap: space.s }}>
        {text ? (
          <Txt
            as="small"
            alert={mood === 'bad'}
            live={mood !== 'bad'}
            color={mood === 'info' ? undefined : shared[mood].ink}
          >
            {text}
          </Txt>
        ) : null}
        {children}
      </View>
    </Box>
  );
