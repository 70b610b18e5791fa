// Every picture lies beside itself at half its size: most screens show it no larger, and read that in a tenth of the time.
const sharp = require('sharp');

const halfOf = (file) => file.replace(/\.webp$/, '.half.webp');

// A part of an image, in the way that its file is packed. Tells the new file's name.
async function writeHalf({ data, width }, part, file, packing, folder) {
  const half = halve(data, width, part);
  const raw = { width: half.width, height: half.height, channels: 4 };
  await sharp(half.data, { raw }).webp(packing).toFile(`${folder}/${halfOf(file)}`);
  return halfOf(file);
}

// Each pixel becomes the mean of four; a clear one gives nothing to the colour.
function halve(from, fullWidth, [left, top, partWidth, partHeight]) {
  const [width, height] = [partWidth, partHeight].map((side) => Math.ceil(side / 2));
  const data = Buffer.alloc(4 * width * height);
  let to = 0;
  for (let y = 0; y < partHeight; y += 2) {
    const down = y + 1 < partHeight ? 4 * fullWidth : 0;
    for (let x = 0; x < partWidth; x += 2, to += 4) {
      const a = 4 * ((top + y) * fullWidth + left + x);
      const b = x + 1 < partWidth ? a + 4 : a;
      const [c, d] = [a + down, b + down];
      const [aAlpha, bAlpha, cAlpha, dAlpha] = [from[a + 3], from[b + 3], from[c + 3], from[d + 3]];
      const alpha = aAlpha + bAlpha + cAlpha + dAlpha;
      if (!alpha) continue;
      for (let i = 0; i < 3; i++) {
        data[to + i] = Math.round((from[a + i] * aAlpha + from[b + i] * bAlpha + from[c + i] * cAlpha + from[d + i] * dAlpha) / alpha);
      }
      data[to + 3] = (alpha + 2) >> 2;
    }
  }
  return { data, width, height };
}

module.exports = { writeHalf };
