// Paints the frames of a film. Pixels are premultiplied, red in the lowest byte; the encoder gets them as planes of
// brightness and colour, in which only what has changed is written anew.
const path = require('path');
const sharp = require('sharp');
const { partsAt, valueAt, matrix, apply, clamp } = require('./film_puppets');

sharp.concurrency(1);

const [WIDTH, HEIGHT] = [1280, 720];
const UNIT = HEIGHT / 15.36; // as on the app's screen
const DISSOLVE = 0.4; // seconds at a page's end
const FADE = 0.25; // in which a thing comes or goes
const BENT_CELLS = [3, 10];
const EVEN = 0x00ff00ff; // two channels are worked on at once

// Gives a function from a time to the bytes of that frame, which hold until its next call.
async function openStage({ pages, sprites, rigs }, folder) {
  for (const sprite of Object.values(sprites)) sprite.size = sprite.rect.slice(2).map((side) => side / sprite.pixelsPerUnit);
  const read = {};
  for (const picture of [...Object.values(sprites), ...Object.values(rigs).flatMap((rig) => Object.values(rig.pictures))]) {
    picture.levels = await (read[`${picture.file} ${picture.rect}`] ??= readLevels(picture, folder)); // skins share many
  }
  const paint = (canvas, things, time) => {
    things.forEach((thing, i) => paintThing(canvas, thing, time, 0.83 * i, { sprites, rigs }));
    return canvas;
  };
  const [canvas, nextCanvas] = [newCanvas(), newCanvas()];
  const planes = Buffer.alloc((WIDTH * HEIGHT * 3) / 2);
  const paintPage = (into, page, time) => {
    const still = page.things.findIndex(moves); // all behind it is painted once
    page.backdrop ??= paint(newCanvas(), page.things.slice(0, still), 0).pixels;
    const before = into.page === page ? into.touched : everywhere();
    for (let y = 0; y < HEIGHT; y++) {
      const [from, until] = [before.from[y >> 1], before.until[y >> 1]].map((x) => y * WIDTH + x);
      if (from < until) into.pixels.set(page.backdrop.subarray(from, until), from);
    }
    Object.assign(into, { page, touched: nowhere() });
    paint(into, page.things.slice(still), time);
    return before;
  };
  return (time) => {
    const number = pages.findLastIndex(({ start }) => start <= time);
    const [page, next] = pages.slice(number);
    const before = paintPage(canvas, page, time - page.start);
    const share = Math.round(256 * clamp(1 - (page.end - time) / DISSOLVE));
    if (next && share) {
      paintPage(nextCanvas, next, 0);
      nextCanvas.pixels.forEach((pixel, i) => (canvas.pixels[i] = between(canvas.pixels[i], pixel, share)));
      canvas.touched = everywhere();
    }
    writePlanes(planes, canvas.pixels, [before, canvas.touched]);
    return planes;
  };
}

// For each pair of rows, where something was painted.
const nowhere = () => ({ from: new Int32Array(HEIGHT / 2).fill(WIDTH), until: new Int32Array(HEIGHT / 2) });
const everywhere = () => ({ from: new Int32Array(HEIGHT / 2), until: new Int32Array(HEIGHT / 2).fill(WIDTH) });
const newCanvas = () => ({ pixels: new Int32Array(WIDTH * HEIGHT), touched: nowhere() });

function writePlanes(planes, pixels, [before, now]) {
  for (let row = 0; row < HEIGHT / 2; row++) {
    const from = Math.min(before.from[row], now.from[row]) & ~1;
    writeRows(planes, pixels, row, from, Math.max(before.until[row], now.until[row]));
  }
}

// As video has it (BT.709): each point's brightness, and one colour for four points.
function writeRows(planes, pixels, row, from, until) {
  for (let x = from; x < until; x += 2) {
    let [red, green, blue] = [0, 0, 0];
    for (let corner = 0; corner < 4; corner++) {
      const at = (2 * row + (corner >> 1)) * WIDTH + x + (corner & 1);
      const [r, g, b] = [pixels[at] & 255, (pixels[at] >> 8) & 255, (pixels[at] >> 16) & 255];
      planes[at] = (47 * r + 157 * g + 16 * b + 4224) >> 8;
      red += r;
      green += g;
      blue += b;
    }
    const at = WIDTH * HEIGHT + (row * WIDTH) / 2 + x / 2;
    planes[at] = (131584 - 26 * red - 86 * green + 112 * blue) >> 10;
    planes[at + (WIDTH * HEIGHT) / 4] = (131584 + 112 * red - 102 * green - 10 * blue) >> 10;
  }
}

const moves = ({ at, ...thing }) => thing.puppet || Object.values(thing).some(Array.isArray);

// The picture in ever smaller sizes, each with a rim of one pixel for the smoothing to read.
async function readLevels({ file, rect }, folder) {
  let image = sharp(path.join(folder, file)).ensureAlpha();
  if (rect) image = image.extract({ left: rect[0], top: rect[1], width: rect[2], height: rect[3] });
  const whole = await image.raw().toBuffer({ resolveWithObject: true });
  const levels = [];
  for (let scale = 1; scale > 0.15; scale *= 0.7) {
    const [width, height] = [whole.info.width, whole.info.height].map((side) => Math.ceil(side * scale));
    const resized = sharp(whole.data, { raw: whole.info }).resize(width, height, { fit: 'fill' });
    const bytes = new Uint8Array(await resized.extend({ top: 1, bottom: 1, left: 1, right: 1, extendWith: 'copy' }).raw().toBuffer());
    for (let i = 0; i < bytes.length; i++) if (i % 4 < 3) bytes[i] = (bytes[i] * bytes[i | 3]) / 255;
    levels.push({ width, height, pixels: new Int32Array(bytes.buffer) });
  }
  return levels;
}

function paintThing(canvas, thing, time, offset, { sprites, rigs }) {
  const { at = [0, 0], x = at[0], y = at[1], scale = 1, angle = 0, flip = false, turns = [], sway = [0, 1], shown = [] } = thing;
  const [from = -1, until = Infinity] = shown;
  const alpha = clamp((time - from) / FADE) * clamp((until - time) / FADE);
  const size = UNIT * valueAt(scale, time);
  if (!alpha || size < 1) return;
  const [degrees, period, swayFrom = 0, swayUntil = Infinity] = sway;
  const swing = degrees * Math.sin((2 * Math.PI * (time - swayFrom)) / period) * clamp((time - swayFrom) / FADE) * clamp((swayUntil - time) / FADE);
  const isMirrored = (flip + turns.filter((turn) => turn <= time).length) % 2;
  const foot = [WIDTH / 2 + UNIT * valueAt(x, time), HEIGHT / 2 - UNIT * valueAt(y, time)];
  const toFrame = matrix(foot, -valueAt(angle, time) - swing, isMirrored ? -size : size, -size);
  const picture = sprites[thing.picture];
  const parts = picture
    ? [{ picture, area: [-picture.size[0] / 2, 0, ...picture.size], place: (point) => point }]
    : partsAt(rigs[thing.puppet], { acts: thing.acts, held: sprites[thing.holds] }, time, offset);
  for (const part of parts) paintPart(canvas, part, toFrame, size, Math.round(256 * alpha));
}

function paintPart(canvas, { picture, area: [left, bottom, width, height], isBent, place }, toFrame, size, alpha) {
  const level = picture.levels.findLast((each) => each.width >= width * size) ?? picture.levels[0];
  const [columns, rows] = isBent ? BENT_CELLS : [1, 1];
  const corners = [];
  for (let row = 0; row <= rows; row++) {
    for (let column = 0; column <= columns; column++) {
      const [across, down] = [column / columns, row / rows];
      const [x, y] = apply(toFrame, place([left + width * across, bottom + height * (1 - down)]));
      corners.push({ x, y, u: 0.5 + level.width * (picture.flipped ? 1 - across : across), v: 0.5 + level.height * down });
      if (!row || !column) continue;
      const [here, before, above, aboveBefore] = [-1, -2, -2 - columns, -3 - columns].map((back) => corners.at(back));
      paintTriangle(canvas, level, [before, here, above], alpha);
      paintTriangle(canvas, level, [before, above, aboveBefore], alpha);
    }
  }
}

function paintTriangle({ pixels: frame, touched }, { width, pixels }, corners, alpha) {
  const [a, b, c] = corners.sort((one, other) => one.y - other.y);
  const area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  if (Math.abs(area) < 1e-3) return;
  const slopes = (key) => [
    ((b[key] - a[key]) * (c.y - a.y) - (c[key] - a[key]) * (b.y - a.y)) / area,
    ((c[key] - a[key]) * (b.x - a.x) - (b[key] - a[key]) * (c.x - a.x)) / area,
  ];
  const [[uPerX, uPerY], [vPerX, vPerY]] = [slopes('u'), slopes('v')];
  const edge = (from, to, y) => from.x + ((to.x - from.x) * (y - from.y)) / (to.y - from.y);
  const stride = width + 2;
  for (let y = Math.max(0, Math.ceil(a.y)); y < c.y && y < HEIGHT; y++) {
    const long = edge(a, c, y);
    const short = y < b.y ? edge(a, b, y) : edge(b, c, y);
    const start = Math.max(0, Math.ceil(Math.min(long, short)));
    const end = Math.min(WIDTH, Math.ceil(Math.max(long, short)));
    if (start >= end) continue;
    touched.from[y >> 1] = Math.min(touched.from[y >> 1], start);
    touched.until[y >> 1] = Math.max(touched.until[y >> 1], end);
    let u = a.u + uPerX * (start - a.x) + uPerY * (y - a.y);
    let v = a.v + vPerX * (start - a.x) + vPerY * (y - a.y);
    for (let at = y * WIDTH + start; at < y * WIDTH + end; at++, u += uPerX, v += vPerX) {
      const i = (v | 0) * stride + (u | 0);
      if (!(pixels[i] | pixels[i + 1] | pixels[i + stride] | pixels[i + stride + 1])) continue;
      const across = (u * 256) & 255;
      let color = between(between(pixels[i], pixels[i + 1], across), between(pixels[i + stride], pixels[i + stride + 1], across), (v * 256) & 255);
      if (alpha < 256) color = between(0, color, alpha);
      frame[at] = color >>> 24 === 255 ? color : color + between(frame[at], 0, (color >>> 24) + 1);
    }
  }
}

// "share" goes from 0 to 256.
function between(from, to, share) {
  const even = (Math.imul(from & EVEN, 256 - share) + Math.imul(to & EVEN, share)) >>> 8;
  const odd = Math.imul((from >>> 8) & EVEN, 256 - share) + Math.imul((to >>> 8) & EVEN, share);
  return (even & EVEN) | (odd & ~EVEN);
}

module.exports = { openStage, WIDTH, HEIGHT };
