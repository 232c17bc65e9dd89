import type { ReactNode } from 'react';
import { Box } from './Box';
import { Txt } from './Txt';
import { type Mood, radius, shared, space } from './tokens';

export type NoticeProps = { mood?: Mood; text?: string; icon?: ReactNode; children?: ReactNode };
export const Notice = ({ mood = 'info', text, icon, children }: NoticeProps) =>
  !text && !children ? null : (
    <Box
      pad={14}
      gap={space.s}
      round={radius.m}
      fill={shared[mood].fill}
      style={{ flexDirection: icon ? 'row' : 'column' }}
    >
      {icon}
      {text ? (
        <Txt
          as="small"
          alert={mood === 'bad'}
          live={mood !== 'bad'}
          color={mood === 'info' ? undefined : shared[mood].ink}
          style={{ flexShrink: 1 }}
        >
          {text}
        </Txt>
      ) : null}
      {children}
    </Box>
  );
