// Pictures in layers: every name in a layers.json gets the masks of its regions on one sheet, what stays coloured, an
// outline, two thumbnails, and a file that tells where all that lies.
const fs = require('fs');
const sharp = require('sharp');
const { filesNamed, filesOfKind } = require('./folders');
const { writeHalf } = require('./halves');
const { readJson, placeOf, fail, ContentError } = require('./json');
const { findRegions, ringsOf, FINE } = require('./regions');
const { maskOf, detailsOf, outlineOf, packed } = require('./region_pictures');
const { lightOn, inFullLight } = require('./modelling');
const { heroOf, heroAmong } = require('./heroes');
const { backdropOf } = require('./backdrops');

sharp.concurrency(1);

const PACKAGE = 'node_modules/@iconify-json/fluent-emoji-flat';
const PART_FIELDS = ['from', 'size', 'at', 'turn', 'flip', 'colors', 'isClickable', 'isHidden'];
const COMMON_FIELDS = ['pixelsPerUnit', 'line', 'finger'];
const SCENE_FIELDS = ['parts', 'size', 'paper', ...COMMON_FIELDS];
const SINGLE_FIELDS = ['from', 'size', 'flip', 'colors', ...COMMON_FIELDS];
const SINGLE = { size: 10, pixelsPerUnit: 100, line: 0.14, finger: 0.24, thumbnail: 384 };
const SCENE = { ...SINGLE, size: [24, 13], pixelsPerUnit: 70, thumbnail: 560 }; // pixels, the longer side
const INK = [58, 42, 77];
const FIGURES = 'puzzle_items'; // the section whose pictures are soft bodies in the light; the others are paper

function plan() {
  const { version } = readJson(`${PACKAGE}/package.json`);
  const art = filesOfKind('art');
  const jobs = new Map();
  const byLabel = {};
  for (const file of filesNamed('layers.json')) {
    for (const [label, names] of Object.entries(readJson(file))) {
      for (const [name, value] of Object.entries(names)) {
        const wrong = (message) => fail(file, names, name, `"${name}": ${message}`);
        if (jobs.has(name)) wrong(`it is also in ${jobs.get(name).place}`);
        if (!/^\w+$/.test(name)) wrong('a name is made of letters, digits and "_"');
        const input = { name, version, isFigure: label === FIGURES, ...readPicture(value, art, wrong) };
        jobs.set(name, { id: `layers/${name}`, input, place: placeOf(file, names, name) });
        (byLabel[label] ??= []).push(name);
      }
    }
  }
  return { jobs: [...jobs.values()], index: () => ({ 'layer_labels.json': byLabel }) };
}

function readPicture(value, art, wrong) {
  const isPair = (pair) => Array.isArray(pair) && pair.length === 2 && pair.every(Number.isFinite);
  const withFields = (given, fields) => {
    const entry = typeof given === 'string' ? { from: given } : given;
    const unknown = Object.keys(entry).find((field) => !fields.includes(field));
    return unknown ? wrong(`there is no "${unknown}" (there are ${fields.join(', ')})`) : entry;
  };
  const readPart = (part) => {
    if (!part.from) wrong('"from" is missing: the name or code point of a flat picture, or an SVG file');
    if (!isPair(part.at ?? [0, 0]) || !((part.size ?? 1) > 0)) wrong('"at" is [x, y], and the "size" of a picture one number');
    if (!part.from.endsWith('.svg')) return { size: SINGLE.size, ...part };
    if (!art.has(part.from)) wrong(`no folder art/ holds ${part.from}`);
    return { ...part, drawing: fs.readFileSync(art.get(part.from), 'utf8') };
  };
  if (value.parts) {
    const scene = { ...SCENE, ...withFields(value, SCENE_FIELDS) };
    if (!isPair(scene.size)) wrong('the "size" of a scene is [width, height]');
    return { ...scene, parts: scene.parts.map((part) => readPart(withFields(part, PART_FIELDS))) };
  }
  const { from, size, flip, colors, ...rest } = { ...SINGLE, ...withFields(value, SINGLE_FIELDS) };
  return { ...rest, size: [size, size], parts: [readPart({ from, size, flip, colors })] };
}

async function run(picture, folder) {
  const { name, pixelsPerUnit, isFigure } = picture;
  const canvas = await paint(picture);
  const map = findRegions(canvas, picture.finger, !!picture.paper);
  if (!map.regions.length) throw new ContentError(`"${name}" has no region that is large enough for a finger`);
  const lightAt = isFigure && lightOn(map);
  const masks = map.regions.map((region) => maskOf(map, region, lightAt));
  const details = detailsOf(map);
  const outline = outlineOf(map, picture.line, INK);

  const files = [];
  const write = async (ending, { data, width, height }, settings = { lossless: true, quality: 20, effort: 1 }) => {
    const file = `layers/${name}.${ending}.webp`;
    await sharp(data, { raw: { width, height, channels: 4 } }).webp(settings).toFile(`${folder}/${file}`);
    files.push(file, await writeHalf({ data, width }, [0, 0, width, height], file, settings, folder));
    return { file, width, height };
  };
  const round = (value) => Math.round(value * 100) / 100;
  const inUnits = ([x, y]) => [round((x - map.width / 2) / map.perUnit), round((map.height / 2 - y) / map.perUnit)];
  const corner = ({ left, top }) => [(left - map.width / FINE / 2) / pixelsPerUnit, (map.height / FINE / 2 - top) / pixelsPerUnit];
  const placed = async (ending, image) => ({ ...(await write(ending, image)), corner: corner(image) });
  const small = (colorOf, top) => thumbnail(map, picture.thumbnail, [...masks.map((mask, i) => [mask, colorOf(map.regions[i])]), ...top]);

  fs.mkdirSync(`${folder}/layers`, { recursive: true });
  const sheet = packed(masks);
  const flatColors = [...new Set(map.regions.map((region) => region.color))];
  const colors = isFigure ? flatColors.map(inFullLight) : flatColors;
  const inColor = (region) => colors[flatColors.indexOf(region.color)];
  const partOf = (region) => picture.parts[region.part - 2]; // none of the paper
  const description = {
    size: picture.size,
    pixelsPerUnit,
    colors: [0xffffff, ...colors].map((color) => `#${color.toString(16).padStart(6, '0')}`),
    regions: map.regions.map((region, i) => ({
      pixels: [...sheet.places[i], masks[i].width, masks[i].height],
      corner: corner(masks[i]),
      slot: 1 + flatColors.indexOf(region.color),
      spot: inUnits(region.spot),
      paths: ringsOf(map, region).map((ring) => ring.map(inUnits)),
      isClickable: partOf(region)?.isClickable,
      isHidden: partOf(region)?.isHidden,
    })),
    silhouette: ringsOf(map).map((ring) => ring.map(inUnits)),
    ...heroOf(map, picture.parts, inUnits),
    ...(picture.paper && heroAmong(picture.parts) !== undefined && { behind: await placed('behind', await backdrop(picture, map)) }),
    sheet: await write('regions', sheet, isFigure ? { quality: 92, effort: 2 } : undefined),
    details: await placed('details', details),
    outline: await placed('outline', outline),
    thumbnail: await write('thumbnail', await small(inColor, [[details]])),
    blankThumbnail: await write('blank', await small(() => 0xffffff, [[details], [outline]])),
  };
  files.push(`layers/${name}.json`);
  fs.writeFileSync(`${folder}/${files.at(-1)}`, JSON.stringify(description));
  return { files };
}

async function backdrop(picture, map) {
  const hero = heroAmong(picture.parts);
  const scenery = findRegions(await paint(picture, hero), picture.finger, true);
  return backdropOf(map, scenery, hero + 2, picture.line);
}

// Every point gets its colour and its part, without smoothing: what has one colour and hangs together is one area.
async function paint({ size, parts, paper, pixelsPerUnit, line }, without) {
  const perUnit = pixelsPerUnit * FINE;
  const [width, height] = size.map((side) => FINE * (Math.ceil((side + line) * pixelsPerUnit) + 8));
  const points = new Int32Array(width * height); // 0 where there is nothing
  const put = async (number, body, [x, y], reach, isClipped) => {
    const [left, top] = [Math.max(0, Math.floor(width / 2 + (x - reach) * perUnit)), Math.max(0, Math.floor(height / 2 - (y + reach) * perUnit))];
    const [w, h] = [Math.min(width - left, Math.ceil(2 * reach * perUnit)), Math.min(height - top, Math.ceil(2 * reach * perUnit))];
    if (w <= 0 || h <= 0) return;
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" shape-rendering="crispEdges">
      <g transform="translate(${width / 2 - left} ${height / 2 - top}) scale(${perUnit}) translate(${x} ${-y})">${body}</g></svg>`;
    const data = await sharp(Buffer.from(svg)).ensureAlpha().raw().toBuffer();
    for (let row = 0, from = 0; row < h; row++) {
      for (let to = (top + row) * width + left, end = to + w; to < end; to++, from += 4) {
        if (data[from + 3] < 128 || (isClipped && !points[to])) continue;
        points[to] = (number << 24) | (data[from] << 16) | (data[from + 1] << 8) | data[from + 2];
      }
    }
  };
  const box = `x="${-size[0] / 2}" y="${-size[1] / 2}" width="${size[0]}" height="${size[1]}"`;
  if (paper) await put(1, `<rect ${box} rx=".6" fill="${paper}"/>`, [0, 0], Math.max(...size));
  for (const [i, part] of parts.entries()) {
    if (i === without) continue;
    const { body, reach } = placedDrawing(part);
    await put(i + 2, body, part.at ?? [0, 0], reach, !!paper);
  }
  return { points, width, height, perUnit };
}

// Around the origin, in units.
function placedDrawing({ from, drawing = flatPicture(from), size, turn = 0, flip, colors = {} }) {
  const root = /<svg[^>]*>/.exec(drawing);
  const [width, height] = ['width', 'height'].map((side) => Number(new RegExp(`\\s${side}="([\\d.]+)"`).exec(root?.[0])?.[1]));
  if (!width || !height) throw new ContentError(`${from} doesn't tell its width and height`);
  const unknown = Object.keys(colors).find((color) => !drawing.includes(`"${color}"`));
  if (unknown) throw new ContentError(`${from} has no ${unknown} (it has ${[...new Set(drawing.match(/#[0-9a-f]{3,6}(?=")/gi))].join(' ')})`);
  const flat = drawing.slice(root.index).replace(/\sfilter="[^"]*"/g, '').replace(/"(#\w+)"/g, (all, color) => `"${colors[color] ?? color}"`);
  const scale = size ? size / Math.max(width, height) : 1 / 100;
  return {
    body: `<g transform="rotate(${-turn}) scale(${flip ? -scale : scale} ${scale}) translate(${-width / 2} ${-height / 2})">${flat}</g>`,
    reach: (Math.hypot(width, height) * scale) / 2,
  };
}

function flatPicture(from) {
  const read = (file) => require(`../../${PACKAGE}/${file}.json`);
  const { icons, aliases, width, height } = read('icons');
  const name = read('chars')[from] ?? from;
  const icon = icons[name] ?? icons[aliases?.[name]?.parent];
  if (icon) return `<svg width="${icon.width ?? width}" height="${icon.height ?? height}">${icon.body}</svg>`;
  const alike = Object.keys(icons).filter((other) => from.split(/[-_]/).some((word) => other.includes(word)));
  throw new ContentError(`there is no flat picture "${from}"${alike.length ? ` (there are ${alike.slice(0, 8).join(', ')})` : ''}`);
}

// Layers are [image, tint], back to front: the thumbnail is made of what the app will draw.
async function thumbnail(map, side, layers) {
  const [width, height] = [map.width / FINE, map.height / FINE];
  const whole = Buffer.alloc(4 * width * height);
  for (const [{ data, left, top, width: w, height: h }, tint = 0xffffff] of layers) {
    for (let i = 0; i < w * h; i++) {
      const alpha = data[4 * i + 3] / 255;
      if (!alpha) continue;
      const to = 4 * ((top + Math.floor(i / w)) * width + left + (i % w));
      const below = (whole[to + 3] / 255) * (1 - alpha);
      for (let c = 0; c < 3; c++) {
        const color = (data[4 * i + c] * ((tint >> (16 - 8 * c)) & 255)) / 255;
        whole[to + c] = Math.round((color * alpha + whole[to + c] * below) / (alpha + below));
      }
      whole[to + 3] = Math.round(255 * (alpha + below));
    }
  }
  const image = sharp(whole, { raw: { width, height, channels: 4 } }).resize(side, side, { fit: 'inside' });
  const { data, info } = await image.raw().toBuffer({ resolveWithObject: true });
  return { data, width: info.width, height: info.height };
}

module.exports = { plan, run, paint };
