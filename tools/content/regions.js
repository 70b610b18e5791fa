// Finds the regions of a flat picture. All here is in points: FINE by FINE of them make a pixel.
const { ContentError } = require('./json');

const FINE = 2;
// In units: the radius of the largest circle in an area.
const SPECK = 0.022; // below this it is an accident of drawing, and joins what lies around it
const UNLINED = 0.13; // an outline would swallow it
const EYE = { radius: 0.5, area: 2 }; // what is dark and smaller stays as it is, however well a finger could hit it
const MOST_AREAS = 20000;
const STRAY = 0.03; // units by which a collider may leave the edge

// The map tells each point's area (0 is the empty one). An area is painted with its `region`, or has none and stays
// coloured. Regions are ordered back to front, the large ones first.
function findRegions({ points, width, height, perUnit }, finger) {
  let map = measuredAreas(points, width, height, perUnit);
  if (swallowSpecks(map, points)) map = measuredAreas(points, width, height, perUnit);
  const areas = map.areas.filter((area) => area.key);
  for (const area of areas) {
    const isEye = area.radius < EYE.radius && area.count < EYE.area * perUnit ** 2;
    area.isInk = brightness(area.color) < 0.2 && (isEye || area.radius < finger);
    area.isLined = !area.isInk && area.radius >= UNLINED;
    area.isLarge = !area.isInk && area.radius >= finger;
  }
  map.regions = areas.filter((area) => area.isLarge).sort((a, b) => b.count - a.count);
  map.regions.forEach((region, rank) => Object.assign(region, { region, rank }));
  for (const area of areas.filter((each) => !each.isInk && !each.isLarge)) joinNearestAlike(area, map.regions);
  return map;
}

const brightness = (color) => (0.3 * (color >> 16) + 0.59 * ((color >> 8) & 255) + 0.11 * (color & 255)) / 255;

function joinNearestAlike(area, regions) {
  const distance = ({ spot }) => Math.hypot(spot[0] - area.spot[0], spot[1] - area.spot[1]);
  const [region] = regions.filter(({ key }) => key === area.key).sort((a, b) => distance(a) - distance(b));
  if (!region) return;
  Object.assign(area, { region, isLined: true });
  region.box = region.box.map((side, i) => (i < 2 ? Math.min : Math.max)(side, area.box[i]));
}

function measuredAreas(points, width, height, perUnit) {
  const labels = new Int32Array(points.length);
  const areas = [{ key: 0, part: 0, isLined: true }];
  const stack = new Int32Array(points.length);
  for (let start = 0; start < points.length; start++) {
    if (labels[start] || !points[start]) continue;
    const key = points[start];
    const label = areas.length;
    if (label > MOST_AREAS) throw new ContentError('it must be drawn in flat colours, without gradients');
    let [count, left, top, right, bottom, open] = [0, width, height, 0, 0, 0];
    const reach = (at) => {
      if (labels[at] || points[at] !== key) return;
      labels[at] = label;
      stack[open++] = at;
    };
    for (reach(start); open; count++) {
      const at = stack[--open];
      const x = at % width;
      const y = (at - x) / width;
      left = Math.min(left, x), right = Math.max(right, x + 1), top = Math.min(top, y), bottom = Math.max(bottom, y + 1);
      if (x > 0) reach(at - 1);
      if (x < width - 1) reach(at + 1);
      if (y > 0) reach(at - width);
      if (y < height - 1) reach(at + width);
    }
    areas.push({ key, label, part: key >> 24, color: key & 0xffffff, count, box: [left, top, right, bottom], radius: 0 });
  }
  const map = { labels, areas, width, height, perUnit };
  const depths = distancesToEdges(map, () => true);
  for (let at = 0; at < labels.length; at++) {
    const area = areas[labels[at]];
    const radius = (depths[at] + 0.5) / perUnit;
    if (area.key && radius > area.radius) (area.radius = radius), (area.deepest = at);
  }
  for (const area of areas) area.spot = [area.deepest % width, Math.floor(area.deepest / width)];
  return map;
}

function swallowSpecks({ labels, areas, width }, points) {
  const isSpeck = areas.map((area) => area.radius < SPECK);
  let left = new Set();
  for (let at = 0; at < labels.length; at++) if (isSpeck[labels[at]]) left.add(at);
  const wereThere = left.size > 0;
  while (left.size) {
    const beside = (at) => [at - 1, at + 1, at - width, at + width].find((other) => !left.has(other));
    const rim = [...left].map((at) => [at, beside(at)]).filter(([, other]) => other !== undefined);
    for (const [at, other] of rim) (points[at] = points[other] ?? 0), left.delete(at);
  }
  return wereThere;
}

// For each point, how far it is to the next edge between two areas that counts. Each point learns of the nearest one
// from its neighbours, in a sweep down and a sweep up.
function distancesToEdges({ labels, areas, width, height }, counts) {
  const FAR = 1 << 14;
  const toX = new Int16Array(labels.length).fill(FAR);
  const toY = new Int16Array(labels.length).fill(FAR);
  const mark = (at, other) => {
    if (counts(areas[labels[at]], areas[labels[other]])) toX[at] = toY[at] = toX[other] = toY[other] = 0;
  };
  for (let at = 0; at < labels.length - width; at++) {
    if (labels[at] !== labels[at + 1]) mark(at, at + 1);
    if (labels[at] !== labels[at + width]) mark(at, at + width);
  }
  const sweep = (row, before) => {
    if (before >= 0) learn(toY, toX, row, row + width, 1, before - row);
    learn(toX, toY, row + 1, row + width, 1, -1);
    learn(toX, toY, row + width - 2, row - 1, -1, 1);
  };
  for (let y = 0; y < height; y++) sweep(y * width, (y - 1) * width);
  for (let y = height - 2; y >= 0; y--) sweep(y * width, (y + 1) * width);
  const distances = new Float32Array(labels.length);
  for (let at = 0; at < labels.length; at++) distances[at] = Math.sqrt(toX[at] * toX[at] + toY[at] * toY[at]);
  return distances;
}

function learn(along, across, first, end, step, toNeighbour) {
  for (let at = first; at !== end; at += step) {
    const a = along[at + toNeighbour] + 1;
    const b = across[at + toNeighbour];
    if (a * a + b * b < along[at] * along[at] + across[at] * across[at]) (along[at] = a), (across[at] = b);
  }
}

// Around a region, and around those of its holes in which another can be touched: a tap on an eye is one on the face.
// Without a region: around each separate piece of the whole picture, the largest first.
function ringsOf(map, region) {
  const isInside = region ? (label) => label === region.label : (label) => label !== 0;
  const rings = trace(map, region?.box ?? [0, 0, map.width, map.height], isInside)
    .map((ring) => simplified([...ring, ring[0]], STRAY * map.perUnit).slice(0, -1))
    .filter((ring) => ring.length > 2);
  const outer = rings.filter((ring) => areaOf(ring) > 0).sort((a, b) => areaOf(b) - areaOf(a));
  if (!region) return outer;
  return [outer[0], ...rings.filter((ring) => areaOf(ring) < 0 && map.regions.some(({ spot }) => surrounds(ring, spot)))];
}

// Walks along the edges with the inside on its right hand.
function trace({ labels, width, height }, [left, top, right, bottom], isInside) {
  const STEPS = [[1, 0], [0, 1], [-1, 0], [0, -1]];
  const AHEAD_RIGHT = [[0, 0], [-1, 0], [-1, -1], [0, -1]];
  const has = (x, y) => x >= 0 && y >= 0 && x < width && y < height && isInside(labels[y * width + x]);
  const hasAhead = (x, y, way) => has(x + AHEAD_RIGHT[way][0], y + AHEAD_RIGHT[way][1]);
  const walked = new Set();
  const walk = (startX, startY) => {
    const ring = [];
    let [x, y, way] = [startX, startY, 0];
    do {
      ring.push([x, y]);
      if (way === 0) walked.add(y * width + x);
      [x, y] = [x + STEPS[way][0], y + STEPS[way][1]];
      if (!hasAhead(x, y, way)) way = (way + 1) % 4;
      else if (hasAhead(x, y, (way + 3) % 4)) way = (way + 3) % 4;
    } while (x !== startX || y !== startY || way !== 0);
    return ring;
  };
  const rings = [];
  for (let y = top; y < bottom; y++) {
    for (let x = left; x < right; x++) if (has(x, y) && !has(x, y - 1) && !walked.has(y * width + x)) rings.push(walk(x, y));
  }
  return rings;
}

function simplified(line, stray) {
  const [[ax, ay], [bx, by]] = [line[0], line.at(-1)];
  const length = Math.hypot(bx - ax, by - ay);
  let [furthest, most] = [0, stray];
  line.forEach(([x, y], i) => {
    const away = length ? Math.abs((x - ax) * (by - ay) - (y - ay) * (bx - ax)) / length : Math.hypot(x - ax, y - ay);
    if (away > most) [furthest, most] = [i, away];
  });
  if (!furthest) return [line[0], line.at(-1)];
  return [...simplified(line.slice(0, furthest + 1), stray).slice(0, -1), ...simplified(line.slice(furthest), stray)];
}

const sidesOf = (ring) => ring.map((point, i) => [...point, ...ring[(i + 1) % ring.length]]);
const areaOf = (ring) => sidesOf(ring).reduce((sum, [ax, ay, bx, by]) => sum + ax * by - bx * ay, 0) / 2;
const surrounds = (ring, [x, y]) =>
  sidesOf(ring).filter(([ax, ay, bx, by]) => ay > y !== by > y && x < ax + ((y - ay) * (bx - ax)) / (by - ay)).length % 2 === 1;

module.exports = { findRegions, distancesToEdges, ringsOf, FINE };
