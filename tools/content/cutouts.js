// Cut-outs: every part of a puppet's drawings becomes a picture, in that puppet's colours and once more for each skin
// that colours it anew. cutouts/<puppet>.json tells where each lies. docs/engine/puppets.md has the rules.
const crypto = require('crypto');
const fs = require('fs');
const sharp = require('sharp');
const { narrowFilters } = require('./filters');
const { filesOfKind } = require('./folders');
const { writeHalf } = require('./halves');
const { readJson, fail, ContentError } = require('./json');
const { fullPart } = require('./pictures');

sharp.concurrency(1);

const UNITS = 100; // pixels a unit in the drawings
const SHARPNESS = 1.4; // they are often shown larger than they are drawn
const SHEET = [-700, -1200, 1400, 1400]; // all parts lie within it
const MARGIN = 48; // room for what filters add and read
const RIM = 3; // more clear pixels around: a horn that is drawn at a quarter of its size would end in a straight cut

function plan() {
  const library = { files: filesOfKind('puppets'), drawings: new Map() };
  const jobs = new Map(); // parts that look the same share a file
  const jobOf = ({ drawing, place }) => {
    const target = `cutouts/${crypto.createHash('sha1').update(drawing).digest('hex').slice(0, 16)}.webp`;
    if (!jobs.has(target)) jobs.set(target, { id: target, input: { drawing, target }, place });
    return target;
  };
  const whole = [...library.files].filter(([name, file]) => name.endsWith('.json') && !readJson(file).onlyBase);
  const puppets = whole.map(([name]) => {
    const design = readDesign(name, library);
    const parts = partsOf(design).map((part) => ({ ...part, target: part.drawing && jobOf(part) }));
    return { name, parts, skins: [...new Set([...Object.keys(design.skins), ...parts.flatMap((part) => part.skin || [])])] };
  });
  const index = (results) => {
    const made = new Map([...jobs.keys()].map((target, i) => [target, results[i]]));
    const listOf = ({ parts, skins }) => ({ skins, pictures: Object.fromEntries(parts.map((part) => [part.key, entryOf(made.get(part.target), part.flipped)])) });
    return Object.fromEntries(puppets.map((puppet) => [`cutouts/${puppet.name}`, listOf(puppet)]));
  };
  return { jobs: [...jobs.values()], index };
}

function entryOf(result, flipped) {
  if (!result?.area) return {};
  const [x, y, width, height] = result.area;
  return { file: result.files[0], pixels: result.pixels, area: [flipped ? -x - width : x, y, width, height], ...(flipped && { flipped }) };
}

// The puppet's own entries on top of those of its bases.
function readDesign(name, library, design = { drawings: [], looks: [], colors: {}, skins: {}, read: new Set() }) {
  if (design.read.has(name)) return design;
  design.read.add(name);
  const file = library.files.get(name);
  const own = readJson(file);
  for (const base of [own.base || []].flat()) {
    if (!library.files.has(`${base}.json`)) fail(file, own, 'base', `there is no puppet "${base}"`);
    readDesign(`${base}.json`, library, design);
  }
  for (const art of own.art || []) {
    if (!library.files.has(art)) fail(file, own, 'art', `no folder puppets/ holds ${art}`);
    if (!library.drawings.has(art)) library.drawings.set(art, readDrawing(library.files.get(art)));
    design.drawings.push(library.drawings.get(art));
  }
  design.looks.push(...(own.looks || []));
  Object.assign(design.colors, own.colors);
  for (const [skin, colors] of Object.entries(own.skins || {})) design.skins[skin] = { ...design.skins[skin], ...colors };
  return design;
}

// Its outermost elements: parts, and definitions that parts refer to.
function readDrawing(file) {
  const text = fs.readFileSync(file, 'utf8').replace(/<!--[^]*?-->/g, (comment) => comment.replace(/[^\n]/g, ''));
  const elements = [];
  let depth = 0;
  for (const { 0: tag, index } of text.matchAll(/<[^>]+>/g)) {
    if (/^<\/?(svg|defs)\b/.test(tag)) continue;
    if (depth === 0) {
      const attributes = Object.fromEntries([...tag.matchAll(/ (id|part|twin|when)="([^"]*)"/g)].map((found) => found.slice(1)));
      elements.push({ ...attributes, start: index, place: `${file}:${text.slice(0, index).split('\n').length}` });
    }
    depth += tag.startsWith('</') ? -1 : tag.endsWith('/>') ? 0 : 1;
    if (depth === 0) elements.at(-1).text = text.slice(elements.at(-1).start, index + tag.length);
  }
  if (depth !== 0) throw new ContentError(`${elements.at(-1).place}: this element isn't closed`);
  return elements;
}

function partsOf({ drawings, looks, colors, skins }) {
  const elements = drawings.flat().filter(({ when }) => !when || when.split(' ').some((look) => looks.includes(look)));
  const definitions = new Map(elements.filter(({ id }) => id).map((element) => [element.id, element]));
  const drawn = new Map(); // later ones take the place of earlier ones
  for (const element of elements.filter(({ part }) => part)) {
    for (const key of element.part.split(', ')) drawn.set(key, { element });
    for (const key of element.twin?.split(', ') || []) drawn.set(key, { element, flipped: true });
  }
  const parts = [];
  for (const [key, { element, flipped }] of drawn) {
    const skin = /^(.*):/.exec(key)?.[1];
    const source = withDefinitions(element, definitions);
    const paint = (worn) => source && colorIn(source, { ...colors, ...skins[worn] }, element.place);
    const part = { key, skin, flipped, place: element.place, drawing: paint(skin) };
    parts.push(part);
    for (const other of skin ? [] : Object.keys(skins)) {
      const drawing = paint(other);
      if (drawing !== part.drawing && !drawn.has(`${other}:${key}`)) parts.push({ ...part, key: `${other}:${key}`, drawing });
    }
  }
  return parts;
}

// Nothing for a part that is empty. What stands in <both> is drawn on both sides of the middle.
function withDefinitions(element, definitions) {
  if (/^<g [^>]*\/>$/.test(element.text)) return '';
  const used = new Set([element]);
  for (const { text } of used) {
    for (const [, id] of text.matchAll(/(?:url\(|href=")#([\w-]+)/g)) {
      if (!definitions.has(id)) throw new ContentError(`${element.place}: nothing is called #${id}`);
      used.add(definitions.get(id));
    }
  }
  const [body, ...others] = [...used].map(({ text }) => text.replace(/ (part|twin|when)="[^"]*"/g, ''));
  return `<defs>${others.join('')}</defs>${body}`.replace(/<both>([^]*?)<\/both>/g, '$1<g transform="scale(-1 1)">$1</g>');
}

// var(--hair) is the puppet's colour of that name, which may name another; --hair-dark and --hair-light come with it.
function colorIn(source, colors, place) {
  return source.replace(/var\(--(\w+)(?:-(dark|light))?\)/g, (_, name, shade) => {
    let color = colors[name];
    for (let steps = 0; steps < 8 && colors[color]; steps++) color = colors[color];
    if (color === 'none') return color;
    if (!/^#[0-9a-f]{6}$/i.test(color)) throw new ContentError(`${place}: the colour "${name}" must be "#rrggbb", "none" or another's name`);
    const change = { dark: (value) => 0.8 * value ** 1.35, light: (value) => 0.16 + 0.84 * value ** 0.72 }[shade] || ((value) => value);
    return color.replace(/\w\w/g, (hex) => Math.round(255 * change(parseInt(hex, 16) / 255)).toString(16).padStart(2, '0'));
  });
}

async function run({ drawing, target }, folder) {
  const rough = await paint(drawing.replace(/ filter="[^"]*"/g, ''), SHEET, 0.2);
  if (!rough) return { files: [] };
  const [x, y, width, height] = rough.box;
  const { image, box, pixels } = await paint(drawing, [x - MARGIN, y - MARGIN, width + 2 * MARGIN, height + 2 * MARGIN], SHARPNESS);
  fs.mkdirSync(`${folder}/cutouts`, { recursive: true });
  const packing = { lossless: true, quality: 20, effort: 1 };
  await image.clone().webp(packing).toFile(`${folder}/${target}`);
  const half = await writeHalf({ data: await image.raw().toBuffer(), width: pixels[0] }, [0, 0, ...pixels], target, packing, folder);
  const area = [box[0], -box[1] - box[3], box[2], box[3]].map((value) => Number((value / UNITS).toFixed(4)));
  return { files: [target, half], pixels, area };
}

// What isn't empty of that box of the drawing, with a clear rim that keeps the edge soft.
async function paint(drawing, [x, y, boxWidth, boxHeight], scale) {
  const [width, height] = [Math.ceil(boxWidth * scale), Math.ceil(boxHeight * scale)];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${x} ${y} ${width / scale} ${height / scale}" stroke-linecap="round" stroke-linejoin="round">${drawing}</svg>`;
  const data = await sharp(Buffer.from(narrowFilters(svg))).ensureAlpha().raw().toBuffer();
  const [x0, y0, fullWidth, fullHeight] = fullPart(data, { width, height });
  if (fullWidth <= 0) return null;
  const [left, top] = [x0, y0].map((start) => Math.max(start - RIM, 0));
  const pixels = [Math.min(x0 + fullWidth + RIM, width) - left, Math.min(y0 + fullHeight + RIM, height) - top];
  const image = sharp(data, { raw: { width, height, channels: 4 } }).extract({ left, top, width: pixels[0], height: pixels[1] });
  return { image, pixels, box: [x + left / scale, y + top / scale, pixels[0] / scale, pixels[1] / scale] };
}

module.exports = { plan, run };
