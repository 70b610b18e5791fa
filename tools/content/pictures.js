// Pictures: every name in a sprites.json gets a WebP file and the part of it that is not empty.
const crypto = require('crypto');
const fs = require('fs');
const path = require('path');
const sharp = require('sharp');
const { narrowFilters } = require('./filters');
const { filesNamed, filesOfKind } = require('./folders');
const { writeHalf } = require('./halves');
const { readJson, placeOf, ContentError } = require('./json');

sharp.concurrency(1);

const PACKAGE = 'node_modules/@lobehub/fluent-emoji-3d/assets';
const UNITS = 100; // pixels a unit in the drawings and in the package's pictures
const FIELDS = ['from', 'pivot', 'border', 'pixelsPerUnit', 'labels', 'color', 'look', 'hue', 'silhouette'];
const STYLE = 'style.svg';
// A large drawing is never seen pixel by pixel; without loss it would take three times the space and the time.
const LARGE = 200000; // pixels
const LOOKS = {
  toy: 'filter="url(#softer)"',
  rim: 'fill="none"',
  slot: 'fill="#4a2a63" fill-opacity=".16" stroke-width="9" stroke-dasharray="26 19" stroke-linecap="round"',
};

function plan() {
  const drawings = filesOfKind('art');
  const entries = readEntries(drawings);
  const style = readStyle(drawings.get(STYLE));
  const { version } = readJson(`${PACKAGE}/../package.json`);
  const jobs = new Map(); // names for the same picture share a file
  const sprites = {};
  const jobOf = (name) => {
    if (sprites[name]) return sprites[name].job;
    const { section, place } = entries.get(name);
    const { pivot = [0.5, 0.5], border, labels = [], ...picture } = readSprite(name, { entries, drawings, version });
    const inner = (picture.images || []).map((image) => [image, jobOf(image)]);
    if (inner.length) picture.images = Object.fromEntries(inner.map(([image, { input }]) => [image, { file: input.target, looks: hash(input) }]));
    const key = JSON.stringify(picture);
    if (!jobs.has(key)) {
      const input = { ...picture, target: `sprites/${name}.webp`, ...(picture.drawing && { style }) };
      jobs.set(key, { id: `sprites/${name}`, input, place, after: inner.map(([, { id }]) => id) });
    }
    const { pixelsPerUnit = UNITS } = picture;
    sprites[name] = { job: jobs.get(key), pivot, pixelsPerUnit, ...(border && { border }), labels: [section, ...labels] };
    return sprites[name].job;
  };
  const names = [...entries.keys()];
  names.forEach(jobOf);
  const todo = [...jobs.values()];
  const index = (results) => {
    const made = new Map(results.map((result, i) => [todo[i], { file: result.files[0], rect: result.rect }]));
    const entryOf = ({ job, ...rest }) => ({ ...made.get(job), ...rest });
    return { 'sprites.json': Object.fromEntries(names.map((name) => [name, entryOf(sprites[name])])) };
  };
  return { jobs: todo, index };
}

const hash = (input) => crypto.createHash('sha1').update(JSON.stringify(input)).digest('hex');
const readStyle = (file) => fs.readFileSync(file, 'utf8').replace(/^[^]*<svg[^>]*>([^]*)<\/svg>\s*$/, '<defs>$1</defs>');

const hasSprite = (name) => (known ??= readEntries(filesOfKind('art'))).has(name);
let known;

// By name: { sprite, section, place }. Every drawing is also a sprite of its own name, unless an entry has that name.
function readEntries(drawings) {
  const entries = new Map();
  const add = (name, sprite, section, place) => {
    if (entries.has(name)) throw new ContentError(`${place}: "${name}" is also in ${entries.get(name).place}`);
    entries.set(name, { sprite: typeof sprite === 'string' ? { from: sprite } : sprite, section, place });
  };
  for (const file of filesNamed('sprites.json')) {
    for (const [section, names] of Object.entries(readJson(file))) {
      if (typeof names !== 'object') throw new ContentError(`${file}: "${section}" must lie in a section`);
      for (const [name, sprite] of Object.entries(names)) add(name, sprite, section, placeOf(file, names, name));
    }
  }
  for (const [from, file] of drawings) {
    const name = path.basename(from, '.svg');
    if (from !== STYLE && !entries.has(name)) add(name, from, path.basename(file.split('/art/')[0]), file);
  }
  return entries;
}

function readSprite(name, { entries, drawings, version }) {
  const { sprite, place } = entries.get(name);
  const wrong = (message) => {
    throw new ContentError(`${place}: "${name}": ${message}`);
  };
  for (const field of Object.keys(sprite)) {
    if (!FIELDS.includes(field)) wrong(`there is no "${field}" (there are ${FIELDS.join(', ')})`);
  }
  if (!sprite.from) wrong('"from" is missing: a code point or the name of an SVG file');
  if (sprite.from.endsWith('.svg')) {
    const file = drawings.get(sprite.from);
    if (!file) wrong(`no folder "art" holds ${sprite.from}`);
    if (sprite.look && !LOOKS[sprite.look]) wrong(`there is no look "${sprite.look}" (there are ${Object.keys(LOOKS).join(', ')})`);
    const drawing = fs.readFileSync(file, 'utf8');
    const images = [...new Set([...drawing.matchAll(/<image [^>]*href="(\w+)"/g)].map((found) => found[1]))];
    for (const image of images) {
      if (!entries.has(image) || image === name) wrong(`${file} wants the picture "${image}", which isn't there`);
    }
    return { ...sprite, drawing, images };
  }
  const file = [`${PACKAGE}/${sprite.from}.webp`, `${PACKAGE}/${sprite.from}-fe0f.webp`].find((f) => fs.existsSync(f));
  if (!file) wrong(`no picture has the code point ${sprite.from}`);
  return { ...sprite, file, version };
}

async function run(sprite, folder) {
  const { drawing, file, target, hue, silhouette, pixelsPerUnit = UNITS } = sprite;
  fs.mkdirSync(`${folder}/sprites`, { recursive: true });
  const { data, info } = await paint(sprite, folder);
  const { width, height, channels } = info;
  const isSharp = drawing && width * height < LARGE;
  const packing = isSharp ? { lossless: true, quality: 20, effort: 1 } : { quality: 92, effort: drawing ? 1 : 3 };
  const isCopy = !drawing && pixelsPerUnit === UNITS && !hue && !silhouette;
  if (isCopy) fs.copyFileSync(file, `${folder}/${target}`);
  else await sharp(data, { raw: { width, height, channels } }).webp(packing).toFile(`${folder}/${target}`);
  const rect = drawing ? [0, 0, width, height] : fullPart(data, info);
  return { files: [target, await writeHalf({ data, width }, rect, target, packing, folder)], rect };
}

async function paint(sprite, folder) {
  const { drawing, file, hue, silhouette, pixelsPerUnit = UNITS } = sprite;
  const scale = pixelsPerUnit / UNITS;
  const options = { density: 72 * scale, unlimited: true };
  let image = drawing ? sharp(Buffer.from(await putImages(narrowFilters(dress(sprite)), sprite.images, folder)), options) : sharp(file);
  if (!drawing && scale !== 1) image = image.resize(Math.round((await image.metadata()).width * scale));
  const painted = await image.ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  if (hue) turnHue(painted.data, ...hue);
  if (silhouette) whiten(painted.data);
  return painted;
}

// <image href="bear"/> puts another picture into the drawing: the one that was made for that name.
async function putImages(drawing, images, folder) {
  for (const [name, { file }] of Object.entries(images)) {
    const png = await sharp(`${folder}/${file}`).png({ compressionLevel: 1 }).toBuffer();
    drawing = drawing.replaceAll(`href="${name}"`, `href="data:image/png;base64,${png.toString('base64')}"`);
  }
  return drawing;
}

// The drawing with the shared style, its colour (white unless told) and its look.
function dress({ drawing, color = '#fff', look, style }) {
  const [, before, root, body] = /^([^]*?<svg)([^>]*>)([^]*)<\/svg>\s*$/.exec(drawing);
  return `${before} color="${color}"${root}${style}${look ? `<g ${LOOKS[look]}>${body}</g>` : body}</svg>`;
}

// What is near one hue (in degrees) moves to another: a red car becomes a blue one, its windows and tyres stay.
// Pink is no hue but a pale red: `pale` mixes in so much white.
function turnHue(data, from, to, reach = 75, pale = 0) {
  for (let i = 0; i < data.length; i += 4) {
    const [r, g, b] = [data[i], data[i + 1], data[i + 2]];
    const high = Math.max(r, g, b);
    const range = high - Math.min(r, g, b);
    if (!range) continue;
    const sector = high === r ? (g - b) / range : high === g ? 2 + (b - r) / range : 4 + (r - g) / range;
    const distance = ((sector * 60 - from + 540) % 360) - 180;
    const share = Math.min(1, Math.max(0, (reach - Math.abs(distance)) / 20));
    if (!share) continue;
    const hue = (to + distance * 0.5 + 360) % 360;
    const green = Math.abs(hue - 120) < 60 ? 1 - 0.2 * Math.cos(((hue - 120) * Math.PI) / 120) : 1; // full green glares
    [5, 3, 1].forEach((n, channel) => {
      const k = (n + hue / 60) % 6;
      const turned = green * (high - range * Math.max(0, Math.min(k, 4 - k, 1)));
      data[i + channel] += (turned + (255 - turned) * pale - data[i + channel]) * share;
    });
  }
}

function whiten(data) {
  for (let i = 0; i < data.length; i += 4) data[i] = data[i + 1] = data[i + 2] = 255;
}

// The picture without its empty frame, but for one clear pixel that keeps the edge soft.
function fullPart(data, { width, height }) {
  let [left, top, right, bottom] = [width, height, 0, 0];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[4 * (y * width + x) + 3] < 8) continue;
      left = Math.min(left, x);
      right = Math.max(right, x);
      top = Math.min(top, y);
      bottom = y;
    }
  }
  left = Math.max(left - 1, 0);
  top = Math.max(top - 1, 0);
  return [left, top, Math.min(right + 2, width) - left, Math.min(bottom + 2, height) - top];
}

module.exports = { fullPart, hasSprite, plan, run };
