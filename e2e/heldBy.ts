import type { CDPSession, Page } from '@playwright/test';

export type Held = { heap: number; objects: number; nodes: number; listeners: number; timers: number };

/**
 * What the page and the maps in it hold after a clean-up. Its clock has to be Playwright's. The heap is no measure of a
 * leak: it moves by a tenth with what the browser keeps ready.
 */
export async function heldBy(page: Page): Promise<Held> {
  const held = { heap: 0, objects: 0, nodes: 0, listeners: 0, timers: 0 };
  for (const frame of page.frames()) {
    held.timers += await frame.evaluate(
      () => (globalThis as unknown as Clocked).__pwClock.controller._timers.size,
    );
    // A frame that shares the page's process is counted with it.
    const cdp = await page
      .context()
      .newCDPSession(frame)
      .catch(() => null);
    if (!cdp) continue;
    await cdp.send('HeapProfiler.collectGarbage');
    const { nodes, jsEventListeners } = await cdp.send('Memory.getDOMCounters');
    held.heap += (await cdp.send('Runtime.getHeapUsage')).usedSize / 1e6;
    held.objects += await countObjects(cdp);
    held.nodes += nodes;
    held.listeners += jsEventListeners;
    await cdp.detach();
  }
  return held;
}

/** All that can still be reached, but for the answers about permissions: the browser keeps each until the page ends. */
async function countObjects(cdp: CDPSession): Promise<number> {
  const objectGroup = 'counted';
  const { result } = await cdp.send('Runtime.evaluate', { expression: 'Object.prototype', objectGroup });
  const prototypeObjectId = String(result.objectId);
  const { objects } = await cdp.send('Runtime.queryObjects', { prototypeObjectId, objectGroup });
  const count = await cdp.send('Runtime.callFunctionOn', {
    objectId: objects.objectId,
    functionDeclaration:
      'function () { return this.filter((one) => !(one instanceof PermissionStatus)).length; }',
  });
  await cdp.send('Runtime.releaseObjectGroup', { objectGroup });
  return count.result.value;
}
type Clocked = { __pwClock: { controller: { _timers: Map<number, unknown> } } };
