// The pictures of a map of regions. Each is { data, left, top, width, height }: RGBA pixels and their place.
const { ContentError } = require('./json');
const { distancesToEdges, FINE } = require('./regions');

const WEIGHTS = [1, 3, 3, 1].flatMap((y) => [1, 3, 3, 1].map((x) => (x * y) / 64)); // of the points in and around a pixel
const BLEED = 3; // pixels that a region goes on below those in front, so that no seam shows between them
const GAP = 8; // pixels between masks on their sheet
const LARGEST_SHEET = 4096;

// Calls paint(data, index, first) for the pixels over a box of points; the pixel's points are first + each of offsetsOf.
function picture(map, box, margin, paint) {
  const [left, top] = [0, 1].map((i) => Math.max(1, Math.floor(box[i] / FINE) - margin));
  const [right, bottom] = [map.width, map.height].map((side, i) => Math.min(side / FINE - 1, Math.ceil(box[2 + i] / FINE) + margin));
  const [width, height] = [right - left, bottom - top];
  const data = Buffer.alloc(4 * width * height);
  for (let y = 0, index = 0; y < height; y++) {
    for (let x = 0; x < width; x++, index += 4) paint(data, index, ((top + y) * FINE - 1) * map.width + (left + x) * FINE - 1);
  }
  return { data, left, top, width, height };
}

const offsetsOf = (map) => Int32Array.from(WEIGHTS, (_, i) => (i >> 2) * map.width + (i & 3));

// Most pixels lie within one area.
const isPlain = ({ labels, width }, at) =>
  labels[at] === labels[at + 3] && labels[at] === labels[at + 3 * width] && labels[at] === labels[at + 3 * width + 3];

function boxAround(areas) {
  if (!areas.length) return [FINE, FINE, FINE, FINE];
  return [0, 1, 2, 3].map((i) => (i < 2 ? Math.min : Math.max)(...areas.map(({ box }) => box[i])));
}

// White, or lit, to be tinted or painted.
function maskOf(map, region, lightAt) {
  const { labels } = map;
  const offsets = offsetsOf(map);
  const own = Uint8Array.from(map.areas, (area) => area.region === region);
  const inFront = Uint8Array.from(map.areas, (area) => area.key && (!area.region || area.region.rank > region.rank));
  const around = [-1, 0, 1].flatMap((y) => [-1, 0, 1].map((x) => (y * map.width + x) * BLEED * FINE + offsets[5]));
  const shareOf = (areas, first) => {
    if (isPlain(map, first)) return areas[labels[first]];
    let share = 0;
    for (let i = 0; i < 16; i++) share += WEIGHTS[i] * areas[labels[first + offsets[i]]];
    return share;
  };
  const isNear = (first) => {
    for (const offset of around) if (own[labels[first + offset]]) return 1;
    return 0;
  };
  return picture(map, region.box, BLEED + 1, (data, index, first) => {
    const covered = shareOf(inFront, first);
    const alpha = covered < 1 ? shareOf(own, first) / (1 - covered) : isNear(first);
    data[index] = data[index + 1] = data[index + 2] = 255;
    data[index + 3] = Math.round(255 * alpha);
    if (alpha && lightAt) data.set(lightAt(first % map.width, Math.floor(first / map.width), region), index);
  });
}

// What stays coloured.
function detailsOf(map) {
  const offsets = offsetsOf(map);
  const isDetail = (area) => area.key && !area.region;
  const colors = Int32Array.from(map.areas, (area) => (isDetail(area) ? area.color : -1));
  return picture(map, boxAround(map.areas.filter(isDetail)), 2, (data, index, first) => {
    if (colors[map.labels[first]] < 0 && isPlain(map, first)) return;
    let red = 0, green = 0, blue = 0, alpha = 0;
    for (let i = 0; i < 16; i++) {
      const color = colors[map.labels[first + offsets[i]]];
      if (color < 0) continue;
      red += WEIGHTS[i] * (color >> 16), green += WEIGHTS[i] * ((color >> 8) & 255), blue += WEIGHTS[i] * (color & 255);
      alpha += WEIGHTS[i];
    }
    if (alpha) data.set([red / alpha, green / alpha, blue / alpha, 255 * alpha].map(Math.round), index);
  });
}

function outlineOf(map, line, [red, green, blue]) {
  const offsets = offsetsOf(map);
  const areApart = (a, b) => a.part !== b.part || (a.region && b.region && a.region !== b.region);
  const distances = distancesToEdges(map, (a, b) => (a.isLined && b.isLined) || (!a.isInk && !b.isInk && areApart(a, b)));
  const half = (line * map.perUnit) / 2;
  return picture(map, boxAround(map.areas.slice(1)), Math.ceil(half / FINE) + 2, (data, index, first) => {
    (data[index] = red), (data[index + 1] = green), (data[index + 2] = blue);
    if (distances[first] > half + 4 * FINE) return;
    let distance = 0;
    for (let i = 0; i < 16; i++) distance += WEIGHTS[i] * distances[first + offsets[i]];
    data[index + 3] = 255 * Math.min(1, Math.max(0, (half - distance) / (1.25 * FINE) + 0.5));
  });
}

// All on one sheet, as small and square as trying some widths makes it.
function packed(images) {
  const widest = Math.max(...images.map(({ width }) => width)) + GAP;
  const tries = [1, 1.1, 1.25, 1.5, 1.75, 2, 2.5, 3, 4].map((share) => placesWithin(images, Math.ceil(widest * share)));
  const [sheet] = tries
    .filter(({ width, height }) => Math.max(width, height) <= LARGEST_SHEET)
    .sort((a, b) => a.width + a.height - (b.width + b.height));
  if (!sheet) throw new ContentError(`its regions don't fit on ${LARGEST_SHEET} pixels: give it fewer "pixelsPerUnit"`);
  const data = Buffer.alloc(4 * sheet.width * sheet.height, Buffer.from([255, 255, 255, 0]));
  images.forEach((image, i) => {
    const [left, top] = sheet.places[i];
    const row = 4 * image.width;
    for (let y = 0; y < image.height; y++) image.data.copy(data, 4 * ((top + y) * sheet.width + left), y * row, (y + 1) * row);
  });
  return { ...sheet, data };
}

// Each, the widest first, goes as high up as there is room.
function placesWithin(images, width) {
  const filled = new Array(Math.ceil(width / GAP)).fill(0); // how far down, for each column of GAP pixels
  const places = [];
  for (const [i, image] of [...images.entries()].sort(([, a], [, b]) => b.width - a.width)) {
    const span = Math.ceil(image.width / GAP) + 1;
    const tops = filled.slice(span - 1).map((_, column) => Math.max(...filled.slice(column, column + span)));
    const top = Math.min(...tops);
    const column = tops.indexOf(top);
    filled.fill(top + image.height + GAP, column, column + span);
    places[i] = [column * GAP, top];
  }
  return { places, width: filled.length * GAP, height: Math.max(...filled) };
}

module.exports = { maskOf, detailsOf, outlineOf, packed };
