// Finds the regions of a flat picture. All here is in points: FINE by FINE of them make a pixel.
const { ContentError } = require('./json');

const FINE = 2;
// In units: the radius of the largest circle in an area.
const SPECK = 0.022; // below this it is an accident of drawing, and joins what lies around it
const UNLINED = 0.13; // an outline would swallow it
const TOOTH = 0.07; // on a page, what stays white needs one to be seen before its surroundings are coloured
const EYE = { radius: 0.5, area: 2 }; // what is dark and smaller stays as it is, however well a finger could hit it
const MOST_AREAS = 20000;
const STRAY = 0.03; // units by which a collider may leave the edge

// The map tells each point's area (0 is the empty one). An area is painted with its `region`, or has none and stays
// coloured; on a page to colour that is only ink, and what is white. Regions are ordered back to front, the large ones first.
function findRegions({ points, width, height, perUnit }, finger, isPage) {
  let map = measuredAreas(points, width, height, perUnit);
  if (swallowSpecks(map, points)) map = measuredAreas(points, width, height, perUnit);
  const areas = map.areas.filter((area) => area.key);
  for (const area of areas) {
    const isEye = area.radius < EYE.radius && area.count < EYE.area * perUnit ** 2;
    area.isInk = brightness(area.color) < 0.2 && (isEye || area.radius < finger);
    area.isLined = !area.isInk && area.radius >= (isPage && isWhite(area.color) ? TOOTH : UNLINED);
    area.isLarge = !area.isInk && area.radius >= finger;
  }
  map.regions = areas.filter((area) => area.isLarge).sort((a, b) => b.count - a.count);
  map.regions.forEach((region, rank) => Object.assign(region, { region, rank }));
  for (const area of areas.filter((each) => !each.isInk && !each.isLarge)) joinNearestAlike(area, map.regions);
  if (isPage) joinNeighbours(map);
  return map;
}

const isWhite = (color) => Math.min(color >> 16, (color >> 8) & 255, color & 255) > 0xf4;
const brightness = (color) => (0.3 * (color >> 16) + 0.59 * ((color >> 8) & 255) + 0.11 * (color & 255)) / 255;

function joinNearestAlike(area, regions) {
  const distance = ({ spot }) => Math.hypot(spot[0] - area.spot[0], spot[1] - area.spot[1]);
  const [region] = regions.filter(({ key }) => key === area.key).sort((a, b) => distance(a) - distance(b));
  if (region) joinRegion(area, region), (area.isLined = true);
}

function joinRegion(area, region) {
  area.region = region;
  region.box = region.box.map((side, i) => (i < 2 ? Math.min : Math.max)(side, area.box[i]));
}

// A cheek goes with its face, a chick's foot with the chick: each with what it touches most, rather of its own part.
function joinNeighbours({ labels, areas, width, height }) {
  const OWN_PART = 100;
  const loose = new Map(areas.filter((area) => area.key && !area.region && !area.isInk && !isWhite(area.color)).map((area) => [area, new Map()]));
  const touch = (one, other) => {
    const touched = loose.get(one);
    if (touched && other.key && !other.isInk) touched.set(other, (touched.get(other) ?? 0) + (one.part === other.part ? OWN_PART : 1));
  };
  const meet = (at, other) => (touch(areas[labels[at]], areas[labels[other]]), touch(areas[labels[other]], areas[labels[at]]));
  for (let y = 0; loose.size && y < height - 1; y++) eachEdge(labels, y * width, width, meet);
  for (let before = -1; before !== loose.size; ) {
    before = loose.size; // who touches only others that are loose follows them
    for (const [area, touched] of loose) {
      const [neighbour] = [...touched].filter(([other]) => other.region).sort((a, b) => b[1] - a[1]);
      if (neighbour) joinRegion(area, neighbour[0].region), loose.delete(area);
    }
  }
}

// What has one key and hangs together is one area. Rows are taken in stretches of one key, so that few steps do.
function measuredAreas(points, width, height, perUnit) {
  const stretches = stretchesOf(points, width, height);
  const labels = new Int32Array(points.length);
  const areas = [{ key: 0, part: 0, isLined: true }];
  for (const stretch of stretches) {
    const { y, start, end, key } = stretch;
    const first = firstOf(stretch);
    if (!first.area) {
      first.area = { key, label: areas.length, part: key >> 24, color: key & 0xffffff, count: 0, box: [width, height, 0, 0], radius: 0 };
      areas.push(first.area);
      if (areas.length > MOST_AREAS) throw new ContentError('it must be drawn in flat colours, without gradients');
    }
    const { area } = first;
    const [left, top, right, bottom] = area.box;
    area.box = [Math.min(left, start), Math.min(top, y), Math.max(right, end), Math.max(bottom, y + 1)];
    area.count += end - start;
    labels.fill(area.label, y * width + start, y * width + end);
  }
  const map = { labels, areas, width, height, perUnit };
  const depths = distancesToEdges(map, () => true);
  const deepest = new Int32Array(areas.length).fill(-1); // the place of each area
  for (let y = 0; y < height; y++) findDeepest(deepest, labels, depths, y * width, width);
  for (const area of areas.slice(1)) {
    const at = deepest[area.label];
    area.radius = (depths[at] + 0.5) / perUnit;
    area.spot = [at % width, Math.floor(at / width)];
  }
  return map;
}

function findDeepest(deepest, labels, depths, row, width) {
  for (let at = row; at < row + width; at++) {
    const label = labels[at];
    if (label && (deepest[label] < 0 || depths[at] > depths[deepest[label]])) deepest[label] = at;
  }
}

// { y, start, end, key, joined }, where "joined" leads to an earlier stretch of the same area.
function stretchesOf(points, width, height) {
  const stretches = [];
  let above = 0; // the first stretch of the row above that may touch
  let row = 0;
  for (let y = 0; y < height; y++) {
    const end = y * width + width;
    above = row;
    row = stretches.length;
    for (let at = y * width; at < end; ) {
      const key = points[at];
      const from = at;
      while (at < end && points[at] === key) at++;
      if (!key) continue;
      const stretch = { y, start: from - y * width, end: at - y * width, key, joined: null, area: null };
      while (above < row && stretches[above].end <= stretch.start) above++;
      for (let i = above; i < row && stretches[i].start < stretch.end; i++) if (stretches[i].key === key) join(stretches[i], stretch);
      stretches.push(stretch);
    }
  }
  return stretches;
}

// The earliest stretch of the same area.
function firstOf(stretch) {
  while (stretch.joined) {
    if (stretch.joined.joined) stretch.joined = stretch.joined.joined;
    stretch = stretch.joined;
  }
  return stretch;
}

function join(a, b) {
  const [one, other] = [firstOf(a), firstOf(b)];
  if (one === other) return;
  const isEarlier = one.y < other.y || (one.y === other.y && one.start < other.start);
  if (isEarlier) other.joined = one;
  else one.joined = other;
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
  for (let y = 0; y < height - 1; y++) eachEdge(labels, y * width, width, mark);
  for (let y = 0; y < height; y++) sweep(toX, toY, y * width, width, y > 0 ? -width : 0);
  for (let y = height - 2; y >= 0; y--) sweep(toX, toY, y * width, width, width);
  const distances = new Float32Array(labels.length);
  for (let y = 0; y < height; y++) measure(distances, toX, toY, y * width, width);
  return distances;
}

// A function for a row is compiled after some rows, one for all of them hardly before it ends.
function eachEdge(labels, row, width, call) {
  for (let at = row; at < row + width; at++) {
    if (labels[at] !== labels[at + 1]) call(at, at + 1);
    if (labels[at] !== labels[at + width]) call(at, at + width);
  }
}

function measure(distances, toX, toY, row, width) {
  for (let at = row; at < row + width; at++) distances[at] = Math.sqrt(toX[at] * toX[at] + toY[at] * toY[at]);
}

// One row learns from the row that lies "toOther" away, then from its left and its right.
function sweep(toX, toY, row, width, toOther) {
  if (toOther) {
    for (let at = row; at < row + width; at++) {
      const x = toX[at + toOther];
      const y = toY[at + toOther] + 1;
      if (x * x + y * y < toX[at] * toX[at] + toY[at] * toY[at]) (toX[at] = x), (toY[at] = y);
    }
  }
  for (const [first, end, step] of [[row, row + width, 1], [row + width - 1, row - 1, -1]]) {
    let x = toX[first];
    let y = toY[first];
    for (let at = first + step; at !== end; at += step) {
      x++;
      const ownX = toX[at];
      const ownY = toY[at];
      if (x * x + y * y < ownX * ownX + ownY * ownY) (toX[at] = x), (toY[at] = y);
      else (x = ownX), (y = ownY);
    }
  }
}

// Around each piece of a region, the largest first, and around those of its holes in which another can be touched: a tap on an eye is one on the face.
// Without a region: around each separate piece of the whole picture, the largest first.
function ringsOf(map, region) {
  const isInside = Uint8Array.from(map.areas, (area) => (region ? area.region === region : area.key !== 0));
  const rings = trace(map, region?.box ?? [0, 0, map.width, map.height], isInside)
    .map((ring) => simplified([...ring, ring[0]], STRAY * map.perUnit).slice(0, -1))
    .filter((ring) => ring.length > 2);
  const outer = rings.filter((ring) => areaOf(ring) > 0).sort((a, b) => areaOf(b) - areaOf(a));
  if (!region) return outer;
  return [...outer, ...rings.filter((ring) => areaOf(ring) < 0 && map.regions.some(({ spot }) => surrounds(ring, spot)))];
}

// Walks along the edges with the inside on its right hand.
function trace({ labels, width, height }, [left, top, right, bottom], isInside) {
  const STEPS = [[1, 0], [0, 1], [-1, 0], [0, -1]];
  const AHEAD_RIGHT = [[0, 0], [-1, 0], [-1, -1], [0, -1]];
  const has = (x, y) => x >= 0 && y >= 0 && x < width && y < height && isInside[labels[y * width + x]] === 1;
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
    for (let x = left; x < right; x++) {
      if (isInside[labels[y * width + x]] && !has(x, y - 1) && !walked.has(y * width + x)) rings.push(walk(x, y));
    }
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
