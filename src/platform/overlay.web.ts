import type { OverlayModule } from './overlay';

export type { OverlayModule, OverlayStatus } from './overlay';

// A browser can't draw over other apps. Once allowed from the driver's settings, buttons at the edge of the page
// stand in for the overlay, so that the ways back into the app can be tried.

const allowedKey = 'overlay.allowed';
let box: HTMLElement | null = null;
let request: string | null = null;

export const overlay: OverlayModule | null = {
  async start(_accessToken, _userId, quickAccess, tripWidget) {
    box?.remove();
    box = document.createElement('div');
    box.setAttribute('role', 'group');
    box.setAttribute('aria-label', 'Driver overlay');
    box.style.cssText = 'position:fixed;left:0;top:40%;display:grid;gap:4px;z-index:1000';
    const ways = [...(quickAccess ? ['home', 'requests'] : []), ...(tripWidget ? ['trip'] : []), 'return'];
    for (const way of ways) {
      const button = document.createElement('button');
      button.textContent = way;
      button.onclick = () => {
        request = way;
      };
      box.append(button);
    }
    document.body.append(box);
  },
  async stop() {
    box?.remove();
    box = null;
  },
  getStatus: async () => ({
    supported: true,
    permission: window.localStorage.getItem(allowedKey) === 'true',
    running: box !== null,
  }),
  async consumeNavigation() {
    const taken = request;
    request = null;
    return taken;
  },
  async openOverlaySettings() {
    const allowed = window.confirm('Allow VURO Driver to draw over other apps?');
    window.localStorage.setItem(allowedKey, String(allowed));
  },
  async openNotificationSettings() {
    window.alert('A phone opens its notification settings here.');
  },
};
