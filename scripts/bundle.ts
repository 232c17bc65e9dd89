import { spawn } from 'node:child_process';
import { once } from 'node:events';

type Bundle = {
  role: 'rider' | 'driver';
  platform: 'web' | 'android' | 'ios';
  folder: string;
  /** A file whose `App` takes the place of the root screen: for pictures and measurements. */
  app?: string;
};

/** Exports one app as people get it. Fails with the toolkit's own words. */
export async function bundle({ role, platform, folder, app }: Bundle) {
  const child = spawn('expo', ['export', '--platform', platform, '--output-dir', folder], {
    env: {
      ...process.env,
      EXPO_PUBLIC_ROLE: role,
      EXPO_OFFLINE: '1',
      EXPO_NO_TELEMETRY: '1',
      CI: '1',
      ...(app && { APP_ROOT: app }),
    },
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
  const [code] = await once(child, 'close');
  if (code !== 0) throw new Error(`The ${role} app does not build for ${platform}:\n${output}`);
}
