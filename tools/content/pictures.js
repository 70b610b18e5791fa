// Pictures: every name in content/sprites.json, packed into one or more atlas pages per section. A game that uses one
// section loads only its pages. Pictures too large for a page get a file of their own.
const fs = require('fs');
const { readJson, fail } = require('./json');
const { Packer } = require('./packer');

const LIST = 'content/sprites.json';
const PACKAGE = 'node_modules/@lobehub/fluent-emoji-3d/assets';
const PAGE = 1024;
const PADDING = 2;
const LARGEST_PACKED = 700;
const UNITS = 100; // pixels a unit in the drawings and in the package's pictures
const FIELDS = ['from', 'pivot', 'border', 'pixelsPerUnit', 'labels', 'color', 'look', 'hue', 'silhouette'];
const STYLE = 'content/art/style.svg';
const LOOKS = {
  toy: 'filter="url(#softer)"',
  slot: 'fill="#4a2a63" fill-opacity=".16" stroke-width="9" stroke-dasharray="26 19" stroke-linecap="round"',
};

function plan() {
  const list = readJson(LIST);
  const seen = new Map();
  const jobs = Object.entries(list).map(([section, names]) => {
    const sprites = Object.entries(names).map(([name, value]) => {
      if (seen.has(name)) fail(LIST, names, name, `"${name}" is also in "${seen.get(name)}"`);
      seen.set(name, section);
      return readSprite(name, value, names);
    });
    const style = sprites.some((sprite) => sprite.drawing) ? readStyle() : '';
    return { id: `sprites/${section}`, input: { section, sprites, style } };
  });
  const index = (results) => ({ 'sprites.json': Object.assign({}, ...results.map((result) => result.sprites)) });
  return { jobs, index, code: ['packer'] };
}

function readSprite(name, value, names) {
  const sprite = typeof value === 'string' ? { from: value } : value;
  const wrong = (message) => fail(LIST, names, name, `"${name}": ${message}`);
  for (const field of Object.keys(sprite)) {
    if (!FIELDS.includes(field)) wrong(`there is no "${field}" (there are ${FIELDS.join(', ')})`);
  }
  if (!sprite.from) wrong('"from" is missing: a code point or the name of an SVG file');
  if (sprite.from.endsWith('.svg')) {
    const file = `content/art/${sprite.from}`;
    if (!fs.existsSync(file)) wrong(`there is no ${file}`);
    if (sprite.look && !LOOKS[sprite.look]) wrong(`there is no look "${sprite.look}" (there are ${Object.keys(LOOKS).join(', ')})`);
    return { name, ...sprite, file, drawing: fs.readFileSync(file, 'utf8') };
  }
  const file = [`${PACKAGE}/${sprite.from}.webp`, `${PACKAGE}/${sprite.from}-fe0f.webp`].find((f) => fs.existsSync(f));
  if (!file) wrong(`no picture has the code point ${sprite.from}`);
  return { name, ...sprite, file };
}

const readStyle = () => fs.readFileSync(STYLE, 'utf8').replace(/^[^]*<svg[^>]*>([^]*)<\/svg>\s*$/, '<defs>$1</defs>');

async function run({ section, sprites, style }, folder) {
  const sharp = require('sharp');
  sharp.concurrency(1);
  fs.mkdirSync(`${folder}/sprites`, { recursive: true });

  const packer = new Packer(PAGE);
  const pictures = new Map();
  const result = {};
  const files = [];
  for (const sprite of sprites) {
    const key = JSON.stringify([sprite.file, sprite.pixelsPerUnit, sprite.color, sprite.look, sprite.hue, sprite.silhouette]);
    if (!pictures.has(key)) pictures.set(key, await place(sprite));
    const { page, x, y, width, height, file } = pictures.get(key);
    result[sprite.name] = {
      file: file || `sprites/${section}_${page}.webp`,
      rect: [x, y, width, height],
      pivot: sprite.pivot || [0.5, 0.5],
      pixelsPerUnit: sprite.pixelsPerUnit || UNITS,
      ...(sprite.border && { border: sprite.border }),
      labels: [section, ...(sprite.labels || [])],
    };
  }

  async function place(sprite) {
    const picture = await draw(sharp, sprite, style);
    const { width, height } = picture.info;
    if (Math.max(width, height) > LARGEST_PACKED) {
      const file = `sprites/${sprite.name}.webp`;
      await save(sharp(picture.data, { raw: picture.info }), file);
      return { file, x: 0, y: 0, width, height };
    }
    const spot = packer.add(width + 2 * PADDING, height + 2 * PADDING);
    return { picture, page: spot.page, x: spot.x + PADDING, y: spot.y + PADDING, width, height };
  }

  async function save(image, file) {
    await image.webp({ lossless: isDrawn(sprites), quality: 90, effort: 3, smartSubsample: true }).toFile(`${folder}/${file}`);
    files.push(file);
  }

  for (const [page, size] of packer.pages.entries()) {
    const parts = [...pictures.values()].filter((part) => part.page === page && !part.file);
    const layers = await Promise.all(parts.map(async ({ picture, x, y }) => ({ ...(await extend(sharp, picture)), left: x - PADDING, top: y - PADDING })));
    const ground = { create: { width: size.width, height: size.height, channels: 4, background: { r: 0, g: 0, b: 0, alpha: 0 } } };
    await save(sharp(ground).composite(layers), `sprites/${section}_${page}.webp`);
  }
  return { files, sprites: result };
}

const isDrawn = (sprites) => sprites.some((sprite) => sprite.drawing);

async function draw(sharp, sprite, style) {
  const scale = (sprite.pixelsPerUnit || UNITS) / UNITS;
  let image = sprite.drawing ? sharp(Buffer.from(dress(sprite, style)), { density: 72 * scale }) : sharp(sprite.file);
  if (!sprite.drawing && scale !== 1) {
    const { width } = await image.metadata();
    image = sharp(await image.resize(Math.round(width * scale)).png().toBuffer());
  }
  const picture = await raw(image.ensureAlpha());
  if (sprite.hue) turnHue(picture.data, ...sprite.hue);
  if (sprite.silhouette) whiten(picture.data);
  return sprite.drawing ? picture : trim(sharp, picture);
}

// The drawing with the shared style, its colour (white unless told) and its look.
function dress({ drawing, color = '#fff', look }, style) {
  const [, before, root, body] = /^([^]*?<svg)([^>]*>)([^]*)<\/svg>\s*$/.exec(drawing);
  return `${before} color="${color}"${root}${style}${look ? `<g ${LOOKS[look]}>${body}</g>` : body}</svg>`;
}

const raw = async (image) => {
  const { data, info } = await image.raw().toBuffer({ resolveWithObject: true });
  return { data, info: { width: info.width, height: info.height, channels: info.channels } };
};

// What is near one hue (in degrees) moves to another: a red car becomes a blue one, its windows and tyres stay.
function turnHue(data, from, to, reach = 75) {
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
    const green = 1 - 0.2 * Math.max(0, Math.cos(((hue - 120) * Math.PI) / 120)); // full green glares
    [5, 3, 1].forEach((n, channel) => {
      const k = (n + hue / 60) % 6;
      const turned = green * (high - range * Math.max(0, Math.min(k, 4 - k, 1)));
      data[i + channel] += (turned - data[i + channel]) * share;
    });
  }
}

function whiten(data) {
  for (let i = 0; i < data.length; i += 4) data[i] = data[i + 1] = data[i + 2] = 255;
}

// Cuts the empty frame off, but for one clear pixel that keeps the edge soft.
function trim(sharp, { data, info }) {
  const { width, height } = info;
  let left = width, top = height, right = 0, bottom = 0;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[4 * (y * width + x) + 3] < 8) continue;
      left = Math.min(left, x);
      right = Math.max(right, x);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y);
    }
  }
  left = Math.max(left - 1, 0);
  top = Math.max(top - 1, 0);
  const area = { left, top, width: Math.min(right + 2, width) - left, height: Math.min(bottom + 2, height) - top };
  return raw(sharp(data, { raw: info }).extract(area));
}

// Repeats the outermost pixels around the picture, so that smoothing never mixes in its neighbours.
async function extend(sharp, { data, info }) {
  const edge = { top: PADDING, bottom: PADDING, left: PADDING, right: PADDING, extendWith: 'copy' };
  const { data: input, info: raw } = await sharp(data, { raw: info }).extend(edge).raw().toBuffer({ resolveWithObject: true });
  return { input, raw: { width: raw.width, height: raw.height, channels: 4 } };
}

module.exports = { plan, run };
