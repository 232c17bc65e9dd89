import type { ReactNode } from 'react';
import { Box } from './base/Box';
import { type ButtonLook, type ButtonProps, KitButton } from './base/KitButton';
import { Notice } from './base/Notice';
import { Txt } from './base/Txt';
import { shared, tones } from './base/tokens';

export const colors = { green: tones.rider.accent, paper: shared.white, background: shared.page };

const look: ButtonLook<'secondary' | 'danger'> = {
  radius: 14,
  plain: { fill: tones.rider.accent, ink: shared.white, height: 48 },
  flags: {
    secondary: { fill: shared.white, ink: tones.rider.accent, border: tones.rider.line },
    danger: { fill: shared.danger },
  },
};

export const Button = (props: ButtonProps<'secondary' | 'danger'>) => <KitButton {...props} look={look} />;
export const Card = ({ children }: { children: ReactNode }) => <Box>{children}</Box>;
export const Heading = ({ children }: { children: ReactNode }) => (
  <Txt as="heading" header>
    {children}
  </Txt>
);
export const Copy = ({ muted, children }: { muted?: boolean; children: ReactNode }) => (
  <Txt muted={muted}>{children}</Txt>
);
export const ErrorNotice = ({ message }: { message?: string }) => <Notice mood="bad" text={message} />;
