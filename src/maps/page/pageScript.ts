import { cars } from './pageLook';

// Runs in the map's web view, so it is text: the phones' engine keeps no source of its functions. It gets everything
// from outside as data, and puts texts into the page only as text.
export const pageScript = `function (page) {
  'use strict';
  let state = page.state;
  let map = null;
  let ready = false;
  let failed = false;
  let framed = '';
  const scenes = new Set();
  let covered = 0;
  let taken = false;
  let shown = null;
  let centred = '';
  let routed = '';
  const markers = new Map();
  // No prototype: a kind from outside finds only these.
  const letters = { __proto__: null, pickup: 'P', search: '', destination: 'D', stop: 'S', nearby: '', driver: '' };
  const still = matchMedia('(prefers-reduced-motion: reduce)');

  const post = (message) =>
    window.ReactNativeWebView.postMessage(JSON.stringify({ vuroMap: true, id: page.id, message }));
  // What is drawn stays drawn when the line breaks; the tiles that got lost are asked for again.
  let renewal = 0;
  const renew = () => {
    renewal = 0;
    for (const name of Object.keys(map.getStyle().sources)) {
      const source = map.getSource(name);
      if (source.type === 'vector' && source.reload) source.reload();
    }
  };
  const fail = (code = 'MAP_NETWORK') => {
    if (code === 'MAP_NETWORK' && ready && !page.picker) {
      renewal = renewal || setTimeout(renew, 10000);
      return;
    }
    failed = true;
    post({ type: 'ERROR', code });
  };
  document.addEventListener('securitypolicyviolation', () => fail('CSP_BLOCKED'));
  addEventListener('unhandledrejection', () => fail());
  addEventListener('error', () => fail());

  // An update before the map is ready is kept, and drawn once it is.
  window.VuroMap = {
    update(next) {
      state = next;
      if (ready) draw();
    },
  };

  if (!window.mapboxgl) return fail('LIBRARY_UNAVAILABLE');
  if (!mapboxgl.supported()) return fail('WEBGL_UNAVAILABLE');
  mapboxgl.workerClass = function VuroMapWorker() {
    const worker = new Worker(mapboxgl.workerUrl);
    worker.addEventListener('error', () => fail('WORKER_FAILED'));
    worker.addEventListener('messageerror', () => fail('WORKER_FAILED'));
    return worker;
  };

  const timer = setTimeout(() => ready || failed || fail('MAP_TIMEOUT'), 20000);
  const start = state.center || { lng: 28.1881, lat: -25.7479 };
  const canvas = document.getElementById('map');
  try {
    map = new mapboxgl.Map({
      container: canvas,
      accessToken: page.token,
      ...(page.restrictOptionalTracking ? { performanceMetricsCollection: false } : null),
      style: page.style,
      center: [start.lng, start.lat],
      zoom: 13,
      attributionControl: true,
      cooperativeGestures: false,
      // It would take its own for a finger on the map.
      trackResize: false,
    });
  } catch {
    clearTimeout(timer);
    return fail('WEBGL_UNAVAILABLE');
  }

  // In the next frame: resizing within the observer's own turn counts as an error of the page. What was last looked at
  // stays in sight: a map that was told of a place while another page hid it had no height, and placed it anywhere.
  const resize = () =>
    requestAnimationFrame(() => {
      map.resize();
      if (!shown || taken) return;
      framed = '';
      shown(covered);
    });
  addEventListener('resize', resize);
  if (window.ResizeObserver) new ResizeObserver(resize).observe(canvas);
  map.getCanvas().addEventListener('webglcontextlost', () => fail('CONTEXT_LOST'));
  if (!page.homeStyle || page.picker) map.addControl(new mapboxgl.NavigationControl({ showCompass: false }), 'top-right');

  // A map that only changes its size has chosen no other place.
  let pinned = '';
  const postPin = () => {
    if (!page.picker || !ready || failed) return;
    const { lat, lng } = map.getCenter();
    const place = lat.toFixed(6) + ' ' + lng.toFixed(6);
    if (place === pinned) return;
    pinned = place;
    post({ type: 'PIN', lat, lng });
  };
  map.on('load', () => {
    clearTimeout(timer);
    if (failed) return;
    if (page.homeStyle) paintHome();
    // The app may have chosen another place since; its first pin must not be the old one.
    const { center } = state;
    if (center) map.jumpTo({ center: [center.lng, center.lat] });
    ready = true;
    map.resize();
    draw();
    post({ type: 'READY' });
    postPin();
  });
  map.on('moveend', postPin);
  map.on('movestart', ({ originalEvent }) => {
    if (originalEvent) taken = true;
  });
  map.on('error', ({ error }) =>
    fail({ 401: 'TOKEN_401', 403: 'TOKEN_403', 404: 'STYLE_404' }[error && error.status]));

  function draw() {
    const inset = Math.max(0, Number(state.bottomInset) || 0);
    document.documentElement.style.setProperty('--vuro-sheet-bottom', inset + 'px');
    document.documentElement.style.setProperty('--vuro-head', state.topInset + 'px');
    document.body.classList.toggle('framed', state.fit);
    drawMarkers();
    drawRoute();
    const live = state.scene !== undefined;
    const moved = inset !== covered;
    covered = inset;
    if (!page.picker && state.markers.length) {
      if (state.fit) frame(inset);
      else if (live && !scenes.has(state.scene)) {
        scenes.add(state.scene);
        look(frame);
      }
    }
    const centre = state.center ? JSON.stringify(state.center) : '';
    if (centre && centre !== centred) look(goToCentre);
    else if (live && moved && !taken && shown) shown(inset);
    centred = centre;
  }

  // On a live ride, what was last looked at stays in sight when the sheet moves, until the person takes the map elsewhere.
  function look(at) {
    shown = at;
    taken = false;
    at(covered);
  }

  function goToCentre(inset) {
    if (!state.center) return;
    const { lat, lng } = state.center;
    const { top, bottom } = free(inset);
    map.easeTo({
      center: [lng, lat],
      offset: page.picker ? [0, 0] : [0, (top - bottom) / 2],
      // After the whole way, the streets around the place.
      zoom: state.scene === undefined ? map.getZoom() : Math.max(14, map.getZoom()),
      // A pin that still glides as the keyboard closes would come to rest elsewhere.
      duration: page.picker ? 0 : 200,
    });
    framed = '';
  }

  function drawMarkers() {
    const shown = new Set();
    state.markers.forEach((marker, index) => {
      const { kind, lat, lng, label } = marker;
      const place = kind === 'nearby' ? lat + ':' + lng : index;
      const key = kind === 'driver' ? 'assigned-driver' : kind + ':' + place;
      const known = markers.get(key);
      const drawn = known || makeMarker(kind, lng, lat);
      if (known) move(drawn, lng, lat, kind === 'driver');
      markers.set(key, drawn);
      shown.add(key);
      drawn.element.title = label;
      drawn.element.setAttribute('aria-label', label);
      const heading = marker.heading_degrees;
      if (kind === 'driver') drawn.pin.setRotation(heading >= 0 && heading < 360 ? heading : 0);
    });
    for (const [key, { pin, stop }] of markers) {
      if (shown.has(key)) continue;
      stop();
      pin.remove();
      markers.delete(key);
    }
  }

  function makeMarker(kind, lng, lat) {
    const element = document.createElement('div');
    element.className = 'mark';
    element.setAttribute('role', 'img');
    if (kind in letters) element.classList.add(kind);
    if (kind === 'driver' || kind === 'nearby') element.innerHTML = ${JSON.stringify(cars)};
    else element.textContent = kind in letters ? letters[kind] : 'S';
    const options = kind === 'driver' ? { element, rotationAlignment: 'map' } : { element };
    const pin = new mapboxgl.Marker(options).setLngLat([lng, lat]).addTo(map);
    return { element, pin, lng, lat, stop() {} };
  }

  // Glides over the ground, not over the screen: the car stays on its street while the map is dragged.
  function move(drawn, lng, lat, glides) {
    if (drawn.lng === lng && drawn.lat === lat) return;
    drawn.stop();
    Object.assign(drawn, { lng, lat });
    if (!glides || still.matches) return drawn.pin.setLngLat([lng, lat]);
    const from = drawn.pin.getLngLat();
    const begun = performance.now();
    let next = requestAnimationFrame(function step(now) {
      const share = Math.min(1, Math.max(0, (now - begun) / 550));
      drawn.pin.setLngLat([from.lng + (lng - from.lng) * share, from.lat + (lat - from.lat) * share]);
      if (share < 1) next = requestAnimationFrame(step);
    });
    drawn.stop = () => cancelAnimationFrame(next);
  }

  function drawRoute() {
    const geometry = state.route || { type: 'LineString', coordinates: [] };
    const drawn = JSON.stringify(geometry);
    if (drawn === routed) return;
    routed = drawn;
    const data = { type: 'Feature', properties: {}, geometry };
    const source = map.getSource('vuro-route');
    if (source) return source.setData(data);
    map.addSource('vuro-route', { type: 'geojson', data });
    map.addLayer({
      id: 'vuro-route-line',
      type: 'line',
      source: 'vuro-route',
      layout: { 'line-join': 'round', 'line-cap': 'round' },
      paint: { 'line-color': '#056bf6', 'line-width': 5 },
    });
  }

  function frame(inset) {
    const route = state.route && state.route.coordinates;
    const points = state.markers.map(({ lat, lng }) => [lat, lng]);
    const signature = JSON.stringify([points, inset, route && route.length]);
    if (signature === framed) return;
    framed = signature;
    const bounds = new mapboxgl.LngLatBounds();
    for (const [lat, lng] of points) bounds.extend([lng, lat]);
    for (const point of route || []) bounds.extend(point);
    // On a live ride, round buttons float at the right.
    const right = state.scene === undefined ? 30 : 80;
    map.fitBounds(bounds, { padding: { ...free(inset), left: 30, right }, maxZoom: 15, animate: false });
  }

  // What the head of the screen and the sheet leave of the map.
  function free(inset) {
    const height = map.getCanvas().clientHeight || 500;
    // A marker stands clear of what lies over the map, and of the map's own line at its foot.
    const top = Math.min(state.topInset + 36, (state.topInset + height - inset) / 2, height / 3);
    return { top, bottom: Math.max(8, Math.min(inset + 64, height - top - 40)) };
  }

  function paintHome() {
    const has = (id, ...words) => words.some((word) => id.includes(word));
    const fills = {
      __proto__: null,
      water: '#B6DDE8',
      landuse: ['match', ['get', 'class'],
        ['park', 'grass', 'pitch', 'garden', 'recreation_ground'], '#D7ECCB',
        ['wood', 'scrub', 'agriculture'], '#DFEDD3',
        ['hospital', 'school'], '#EAE8E2',
        '#EEEBE6'],
      landcover: '#DEEDD2',
      building: '#E6E3DC',
    };
    for (const layer of map.getStyle().layers) {
      const { id, type } = layer;
      const of = layer['source-layer'];
      const own = layer.paint || {};
      const paint = (property, value) => map.setPaintProperty(id, property, value);
      if (type === 'background') paint('background-color', '#F0EFEA');
      if (type === 'fill' && of in fills) paint('fill-color', fills[of]);
      if (type === 'line' && of === 'road' && own['line-color']
        && !has(id, 'rail', 'path', 'pedestrian', 'ferry', 'steps', 'outline')) {
        const casing = has(id, 'case', 'casing');
        const major = has(id, 'motorway', 'trunk', 'primary');
        paint('line-color', major ? (casing ? '#ECDCA9' : '#FBE6A5') : casing ? '#E9E6DF' : '#FFFFFF');
      }
      if (type === 'symbol' && own['text-color']) {
        const place = has(id, 'settlement', 'state', 'country');
        paint('text-color', place ? '#1D3054' : has(id, 'poi') ? '#416B8E' : '#597083');
        if (own['text-halo-color']) paint('text-halo-color', '#FFFEFA');
      }
    }
  }
}`;
