import { tones } from '../../ui/base/tokens';
import { LineDrawing } from '../../ui/Icon';
import { paths } from '../../ui/icons/paths';

/** Larger and finer than the icons of the same names; `user` and `fingerprint` fill a whole picture. */
const glyphs = {
  shield: { path: paths.shield, stroke: 1.5 },
  camera: { path: paths.camera, stroke: 1.5 },
  lock: { path: paths.lock, stroke: 1.5 },
  check: { path: paths.check, stroke: 1.5 },
  user: {
    path: 'M12 3.2c2.5 0 4.1 1.9 4.1 4.4S14.5 12.7 12 12.7 7.9 10.1 7.9 7.6 9.5 3.2 12 3.2zM3.8 21.3c.2-3.4 2.2-5.2 5.5-6.1 1.6 1.3 3.8 1.3 5.4 0 3.3.9 5.3 2.7 5.5 6.1',
    stroke: 0.6,
  },
  fingerprint: {
    path: 'M12 1.8l8 2.9v6.1c0 5-3.1 8.6-8 10.9-4.9-2.3-8-5.9-8-10.9V4.7zM7.6 9.4C8.6 7.6 10.2 6.7 12 6.7s3.5.9 4.5 2.8M7.3 13.4c-.2-2.8 1.8-4.9 4.7-4.9s4.9 2 4.7 4.7M9.3 15.4c-1-3 .3-5.1 2.7-5.1s3.6 1.9 2.9 4.6M11.1 16.9c-.9-1.7-1-3.4-.7-4.2.3-.7.9-1 1.6-1s1.5.6 1.4 1.7c-.1 1.4-.4 2.7-1 3.9M12 13.5c0 1.3-.1 2.5.1 3.9',
    stroke: 0.6,
  },
} as const;

export type ProfileGlyphName = keyof typeof glyphs;

type Props = { name: ProfileGlyphName; size?: number; color?: string };

export const ProfileGlyph = ({ name, size = 24, color = tones.rider.accent }: Props) => (
  <LineDrawing {...glyphs[name]} size={size} color={color} />
);
