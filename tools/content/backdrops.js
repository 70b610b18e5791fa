// What a page shows where its hero was, while he is away. The child has painted nothing there, so each point tells
// where on the page the paint lies that goes on behind him.
const { FINE } = require('./regions');

const STEP = 2 * FINE; // points to a pixel: twice as coarse as the page

// Red and green lead to the paint: shares of the page, from its lower left corner. Blue is the hero with his outline.
function backdropOf(map, scenery, hero, line) {
  const [width, height] = [map.width, map.height].map((side) => Math.floor(side / STEP));
  const spots = spotsBehind(map, scenery);
  const isHero = Uint8Array.from(map.areas, (area) => area.key !== 0 && area.part === hero);
  const data = Buffer.alloc(4 * width * height, 255);
  const inside = new Uint8Array(width * height);
  for (let y = 0, i = 0; y < height; y++) {
    let spot = [0, 0];
    for (let x = 0; x < width; x++, i++) {
      const at = (y * STEP + STEP / 2) * map.width + x * STEP + STEP / 2;
      spot = spots[scenery.labels[at]] ?? spot;
      data.set([...spot, 0], 4 * i);
      inside[i] = isHero[map.labels[at]];
    }
  }
  const reach = ((line / 2) * map.perUnit) / STEP + 0.5;
  for (let i = 0; i < inside.length; i++) if (inside[i]) widen(data, i, width, reach);
  return { data, width, height, left: 0, top: 0 };
}

// Its rim is soft, or his outline would have steps while he moves.
function widen(data, at, width, reach) {
  const far = Math.ceil(reach);
  for (let y = -far; y <= far; y++) {
    for (let x = -far; x <= far; x++) {
      const to = 4 * (at + y * width + x) + 2;
      const share = Math.min(1, reach + 0.5 - Math.hypot(x, y));
      if (share > 0 && to > 0 && to < data.length) data[to] = Math.max(data[to], Math.round(255 * share));
    }
  }
}

// For each area of the scenery, the spot of the region that is seen of it beside the hero; none if he hides all of it.
function spotsBehind(map, scenery) {
  const seen = scenery.areas.map(() => new Map());
  for (let at = 0; at < map.labels.length; at += 3) {
    const area = map.areas[map.labels[at]];
    const below = scenery.areas[scenery.labels[at]];
    if (!area.key || area.key !== below.key) continue;
    const shown = area.region ?? area;
    const counts = seen[below.label ?? 0];
    counts.set(shown, (counts.get(shown) ?? 0) + 1);
  }
  return seen.map((counts) => {
    const [most] = [...counts].sort((a, b) => b[1] - a[1]);
    if (!most) return undefined;
    const [x, y] = most[0].spot;
    return [x / map.width, 1 - y / map.height].map((share) => Math.round(255 * share));
  });
}

module.exports = { backdropOf };
