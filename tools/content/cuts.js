// The two ways in which each picture of the section "puzzle_items" of a layers.json is cut: wholly into pieces, and
// with three simple shapes of which a round takes one out. Points are in units from the picture's middle.
const fs = require('fs');
const { readJson, ContentError } = require('./json');
const { filesNamed } = require('./folders');
const layers = require('./layers');

const SECTION = 'puzzle_items';
const PIXELS_PER_UNIT = 10;
const MARGIN = 0.15; // of a piece around what is seen of it
const AREA_OF_A_PIECE = 10.5;
const [FEWEST, MOST] = [4, 6]; // pieces: more don't fit beside the picture on a tablet
const TRIES = 120;
const SIZES = [1.8, 1.6, 1.45, 1.3, 1.15, 1, 0.9, 0.8]; // of a shape that lies wholly on the picture, so that it stays a star
const LEAST_CHOICE = 6; // places for it

const around = (count, radiusOf, start = 90) =>
  Array.from({ length: count }, (_, i) => {
    const angle = ((start + (360 * i) / count) * Math.PI) / 180;
    return [radiusOf(i) * Math.cos(angle), radiusOf(i) * Math.sin(angle)];
  });
// No two of a set can be taken for each other.
const [CIRCLE, HEXAGON] = [around(32, () => 1), around(6, () => 1.05)];
const [SQUARE, DIAMOND] = [around(4, () => 1.2, 45), around(4, (i) => (i % 2 ? 1 : 1.3))];
const [TRIANGLE, STAR] = [around(3, () => 1.35), around(10, (i) => (i % 2 ? 0.7 : 1.3))];
const SHAPES = { circle: CIRCLE, hexagon: HEXAGON, square: SQUARE, diamond: DIAMOND, triangle: TRIANGLE, star: STAR };
const SHAPE_SETS = [['circle', 'square', 'triangle'], ['star', 'circle', 'square'], ['triangle', 'hexagon', 'star'], ['diamond', 'star', 'circle']];

function plan() {
  const names = filesNamed('layers.json').flatMap((file) => Object.keys(readJson(file)[SECTION] ?? {}));
  const jobs = layers.plan().jobs.filter(({ input }) => names.includes(input.name));
  return { jobs: jobs.map((job) => ({ ...job, id: `cuts/${job.input.name}` })), index: () => ({}) };
}

async function run(picture, folder) {
  const seen = seenPoints(await layers.paint({ ...picture, pixelsPerUnit: PIXELS_PER_UNIT }));
  const random = generator(picture.name);
  const round = (value) => Math.round(value * 1000) / 1000;
  const pattern = (rings, names = []) => ({
    arrayShapes: rings.map((ring, i) => ({ arrayPoints: ring.map((point) => point.map(round)), ...(names[i] && { called: `fx_tx_${names[i]}` }) })),
  });
  const pieces = pattern(intoPieces(seen, random));
  const names = SHAPE_SETS[random(SHAPE_SETS.length)];
  const arrayPatterns = [pieces, pattern(cutOuts(seen, names), ['', ...names])];
  const file = `cuts/${picture.name}.json`;
  fs.mkdirSync(`${folder}/cuts`, { recursive: true });
  fs.writeFileSync(`${folder}/${file}`, JSON.stringify({ arrayPatterns }));
  return { files: [file] };
}

function seenPoints({ points, width, height, perUnit }) {
  const colorAt = ([x, y]) => {
    const [column, row] = [Math.floor(width / 2 + x * perUnit), Math.floor(height / 2 - y * perUnit)];
    return column < 0 || column >= width ? 0 : (points[row * width + column] ?? 0);
  };
  const all = [];
  points.forEach((color, i) => color && all.push([((i % width) + 0.5 - width / 2) / perUnit, (height / 2 - Math.floor(i / width) - 0.5) / perUnit]));
  const step = 0.2;
  const sample = [];
  for (let y = -height / perUnit / 2; y < height / perUnit / 2; y += step)
    for (let x = -width / perUnit / 2; x < width / perUnit / 2; x += step) if (colorAt([x, y])) sample.push([x, y]);
  return { all, sample, step, colorAt, grain: 1 / perUnit };
}

function generator(text) {
  let state = [...text].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 2147483647, 7);
  return (count) => (state = (state * 48271) % 2147483647) % count;
}

const distance = (a, b) => Math.sqrt((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2);
const best = (list, scoreOf) => list.map((item) => [scoreOf(item), item]).reduce((a, b) => (b[0] > a[0] ? b : a))[1];
const middleOf = (points) => [0, 1].map((axis) => points.reduce((sum, point) => sum + point[axis], 0) / points.length);

function byNearest(points, centres) {
  const groups = centres.map(() => []);
  for (const point of points) {
    let nearest = 0;
    for (let i = 1; i < centres.length; i++) if (distance(point, centres[i]) < distance(point, centres[nearest])) nearest = i;
    groups[nearest].push(point);
  }
  return groups;
}

// A piece is all that lies nearest to its centre, so neighbours meet in one straight edge. Of many tries the one wins
// whose worst piece is the largest and hangs together best.
function intoPieces({ all, sample, step }, random) {
  const count = Math.max(FEWEST, Math.min(MOST, Math.round((sample.length * step * step) / AREA_OF_A_PIECE)));
  const tries = Array.from({ length: TRIES }, () => {
    let centres = Array.from({ length: count }, () => sample[random(sample.length)]);
    for (let steps = 1 + random(6); steps > 0; steps--) centres = byNearest(sample, centres).map((group, k) => (group.length ? middleOf(group) : centres[k]));
    return centres;
  });
  const worth = (group) => {
    const whole = largestLump(group, step);
    return whole - (whole < group.length ? whole / 3 : 0) - 3 * (group.length - whole);
  };
  const centres = best(tries, (tried) => Math.min(...byNearest(sample, tried).map(worth)));
  return byNearest(all, centres).map((group, i) => centres.reduce((ring, other, k) => (k === i ? ring : nearer(ring, centres[i], other)), grownHull(group)));
}

function largestLump(points, step) {
  const left = new Set(points.map(([x, y]) => 1000 * Math.round((x - points[0][0]) / step) + Math.round((y - points[0][1]) / step)));
  let largest = 0;
  for (const start of left) {
    const lump = [start];
    left.delete(start);
    for (const cell of lump) for (const next of [cell - 1, cell + 1, cell - 1000, cell + 1000]) if (left.delete(next)) lump.push(next);
    largest = Math.max(largest, lump.length);
  }
  return largest;
}

function hull(points) {
  const sorted = [...points].sort((a, b) => a[0] - b[0] || a[1] - b[1]);
  const turnsLeft = (a, b, c) => (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]) > 1e-6;
  const half = (list) => {
    const chain = [];
    for (const point of list) {
      while (chain.length > 1 && !turnsLeft(chain.at(-2), chain.at(-1), point)) chain.pop();
      chain.push(point);
    }
    return chain.slice(0, -1);
  };
  return [...half(sorted), ...half(sorted.reverse())];
}

const grownHull = (points) => hull(hull(points).flatMap(([x, y]) => around(4, () => MARGIN * Math.SQRT2, 45).map(([dx, dy]) => [x + dx, y + dy])));

// The part of a convex ring that is nearer to one point than to the other.
function nearer(ring, own, other) {
  const side = (point) => distance(point, other) ** 2 - distance(point, own) ** 2;
  return ring.flatMap((from, i) => {
    const to = ring[(i + 1) % ring.length];
    const share = side(from) / (side(from) - side(to));
    const crossing = side(from) >= 0 === side(to) >= 0 ? [] : [[0, 1].map((axis) => from[axis] + (to[axis] - from[axis]) * share)];
    return side(from) >= 0 ? [from, ...crossing] : crossing;
  });
}

const isInside = (ring, [x, y]) =>
  ring.reduce((inside, [ax, ay], i) => {
    const [bx, by] = ring[(i + 1) % ring.length];
    return ay > y !== by > y && x < ax + ((y - ay) * (bx - ax)) / (by - ay) ? !inside : inside;
  }, false);

// Each shape is as large as the picture allows; best where colours meet, and away from the others. What is cut out hangs
// together: no crumb floats beside it.
function cutOuts({ all, sample, colorAt, grain }, names) {
  const centres = [];
  const shapes = names.map((name) => {
    const shape = SHAPES[name];
    const along = (steps) =>
      shape.flatMap((from, i) => Array.from({ length: steps }, (_, k) => from.map((value, axis) => value + ((shape[(i + 1) % shape.length][axis] - value) * k) / steps)));
    const [edge, everyBitOfIt] = [along(4), along(24)]; // a gap between two parts may be narrow
    const placed = (ring, [x, y], size) => ring.map(([dx, dy]) => [x + dx * size, y + dy * size]);
    for (const size of SIZES) {
      const isOn = (ring) => ring.every(colorAt);
      const free = sample.filter((centre) => isOn(placed(edge, centre, size + MARGIN)) && isOn(placed(everyBitOfIt, centre, size)) && isOn(placed(edge, centre, size / 2)));
      if (free.length < LEAST_CHOICE) continue;
      const colors = (centre) => new Set(placed(edge, centre, 0.7 * size).map(colorAt)).size;
      const scoreOf = (centre) => Math.min(colors(centre), 3) + Math.min(4, ...centres.map((other) => distance(centre, other)));
      const hangsTogether = (centre) => {
        const cutOut = all.filter((point) => isInside(placed(shape, centre, size), point));
        return largestLump(cutOut, grain) === cutOut.length;
      };
      const ranked = free.map((centre) => [scoreOf(centre), centre]).sort((a, b) => b[0] - a[0]);
      const chosen = ranked.find(([, centre]) => hangsTogether(centre));
      if (!chosen) continue;
      centres.push(chosen[1]);
      return placed(shape, chosen[1], size);
    }
    throw new ContentError('it is too thin to have a shape cut out of it');
  });
  return [grownHull([...all, ...shapes.flat()]), ...shapes];
}

module.exports = { plan, run };
