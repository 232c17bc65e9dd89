export const mapGround = (dark = false) => (dark ? '#14243a' : '#edf3fc');

/** The styles of the map page: markers, their cars and the place of the library's own controls. */
export const pageLook = (dark: boolean) => `
html, body, #map { margin: 0; width: 100%; height: 100%; overflow: hidden; background: ${mapGround(dark)}; }
body { font-family: system-ui, sans-serif; }
#pin { position: absolute; left: 50%; top: 50%; margin: -43px 0 0 -16px; pointer-events: none;
  filter: drop-shadow(0 2px 3px #0005); }
/* Below the head that the screen lays over the map. */
.mapboxgl-ctrl-top-right { top: max(100px, calc(var(--vuro-head, 0px) + 20px)); }
/* A low map has no room for the zoom buttons. */
@media (max-height: 260px) { .mapboxgl-ctrl-top-right { display: none; } }
.mapboxgl-ctrl-bottom-left, .mapboxgl-ctrl-bottom-right { bottom: calc(var(--vuro-sheet-bottom, 0px) + 24px); }
/* Where a whole way is framed, its ends may lie low. */
.framed .mapboxgl-ctrl-bottom-left, .framed .mapboxgl-ctrl-bottom-right {
  bottom: var(--vuro-sheet-bottom, 0px); }
.mapboxgl-ctrl-logo { display: block !important; }
.mapboxgl-ctrl-attrib { font-size: 10px; }

.mark { box-sizing: border-box; width: 30px; height: 30px; border: 3px solid #fff; border-radius: 50%;
  background: #056bf6; color: #fff; font-size: 12px; font-weight: 700; display: flex; align-items: center;
  justify-content: center; box-shadow: 0 2px 6px #0004; }
.mark svg { display: block; flex: none; }
.mark .above { display: none; }
.pickup { width: 32px; height: 32px; font-size: 16px; }
.pickup::before { content: ""; position: absolute; inset: -11px; border: 2px solid #056bf6; border-radius: 50%;
  animation: vuro-pulse 1.8s ease-out infinite; }
/* Cars drive beneath the places of a trip. */
.pickup, .destination, .stop { z-index: 2; }
.driver { z-index: 1; }
.destination { background: #14243a; }
.nearby { opacity: 0.85; }
@keyframes vuro-pulse { from { opacity: 0.55; transform: scale(0.8); } to { opacity: 0; transform: scale(1.4); } }

.home .driver, .home .nearby { width: 25px; height: 43px; border: 0; border-radius: 0; background: none; opacity: 1;
  box-shadow: none; filter: drop-shadow(0 1px 2px #0004); }
.home .above { display: block; }
.home .front { display: none; }
.home .pickup { width: 18px; height: 18px; font-size: 0; }
.home .pickup::before { inset: -18px; border: 0; background: #056bf615; }
/* A driver is being looked for, around the pickup. */
.search { width: 28px; height: 28px; pointer-events: none; z-index: 2; }
.search::before, .search::after { content: ""; position: absolute; z-index: -1; border-radius: 50%; }
.search::before { inset: -101px; border: 1px solid #056bf640; background: #056bf61f;
  animation: vuro-breath 1.8s ease-in-out infinite alternate; }
.search::after { inset: -61px; background: #056bf617; }
@keyframes vuro-breath { from { opacity: 0.7; transform: scale(0.93); } to { transform: scale(1.04); } }
/* The screen's own round buttons stand in the corner. */
.home .mapboxgl-ctrl-bottom-right { right: 66px; }
.home.framed .mapboxgl-ctrl-bottom-right, .home.picker .mapboxgl-ctrl-bottom-right { right: 0; }

@media (prefers-reduced-motion: reduce) { .pickup::before, .search::before { animation: none; } }
`;

const front = `<svg class="front" aria-hidden="true" width="26" height="26" viewBox="0 0 26 26">
<path d="M7 6.5h12l2.2 5.6c.9.3 1.3 1 1.3 1.9v5.2h-2.7v1.6c0 .7-.5 1.2-1.2 1.2h-.8c-.7 0-1.2-.5-1.2-1.2v-1.6H9.4v1.6
c0 .7-.5 1.2-1.2 1.2h-.8c-.7 0-1.2-.5-1.2-1.2v-1.6H3.5V14c0-.9.4-1.6 1.3-1.9z" fill="#fff"/>
<path d="M8.2 8.2h9.6l1.4 3.6H6.8z" fill="#056bf6"/>
<circle cx="7.3" cy="15.3" r="1.4" fill="#056bf6"/><circle cx="18.7" cy="15.3" r="1.4" fill="#056bf6"/>
</svg>`;

const above = `<svg class="above" aria-hidden="true" width="25" height="43" viewBox="0 0 25 43">
<path d="M1.5 9h3v7h-3zM20.5 9h3v7h-3zM1.5 28h3v7h-3zM20.5 28h3v7h-3z" fill="#263238"/>
<rect x="3" y="1.5" width="19" height="40" rx="6.5" fill="#f7f9fb" stroke="#8a97a5"/>
<path d="M5.5 15c3-2.2 11-2.2 14 0l-1.5 5H7zM7 32h11l1.3 4c-3 1.3-10.6 1.3-13.6 0z" fill="#2c3e50"/>
<path d="M4.8 18l1.4 3.5v9l-1.4 3zM20.2 18l-1.4 3.5v9l1.4 3z" fill="#43566a"/>
<path d="M5 5.5c.6-1.4 1.700-2.2 3.3-2.5v2l-3.3 2zM20 5.5c-.6-1.4-1.700-2.2-3.3-2.5v2l3.3 2z" fill="#ffdf80"/>
<path d="M5 38h3.5v1.8H6.2zM20 38h-3.5v1.8h2.3z" fill="#e5393f"/>
</svg>`;

/** Both drawings of a car; the page's look decides which one shows. */
export const cars = front + above;
