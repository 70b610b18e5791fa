// Fonts: the subset files of the font packages, in the order in which the text engine looks for a character.
const fs = require('fs');
const zlib = require('zlib');
const { readJson } = require('./json');

const WEIGHTS = [500, 700];
const FALLBACK = [
  ['fredoka', ['latin', 'latin-ext']],
  ['nunito', ['cyrillic', 'cyrillic-ext', 'vietnamese', 'latin', 'latin-ext']],
  ['noto-sans-georgian', ['georgian']],
  ['noto-sans-arabic', ['arabic']],
];

// The middle bar of Fredoka's B ends before the stem, and children learn a B with two holes. An outline goes in steps from
// point to point: of those along the bar, the first and the last get longer.
const BAR_OF_B = {
  'fredoka-latin-500-normal.woff': ['2e1a181a1b2d', 'c21a181a1bc1'],
  'fredoka-latin-700-normal.woff': ['0d2822252a0c', '902822252a8f'],
};

const version = (font) => readJson(`node_modules/@fontsource/${font}/package.json`).version;

function plan() {
  const jobs = WEIGHTS.map((weight) => ({
    id: `fonts/${weight}`,
    input: FALLBACK.flatMap(([font, subsets]) =>
      subsets.map((subset) => ({ font, version: version(font), file: `${font}-${subset}-${weight}-normal.woff` }))
    ),
  }));
  const index = (results) => ({
    'fonts.json': { regular: results[0].files, bold: results[1].files },
  });
  return { jobs, index };
}

function run(fonts, folder) {
  fs.mkdirSync(`${folder}/fonts`, { recursive: true });
  return {
    files: fonts.map(({ font, file }) => {
      const woff = fs.readFileSync(`node_modules/@fontsource/${font}/files/${file}`);
      fs.writeFileSync(`${folder}/fonts/${file}`, BAR_OF_B[file] ? withOutline(woff, ...BAR_OF_B[file]) : woff);
      return `fonts/${file}`;
    }),
  };
}

// All that lies behind the outlines moves, for packed anew they have another length.
function withOutline(woff, old, mended) {
  const tables = Array.from({ length: woff.readUInt16BE(12) }, (_, i) => woff.subarray(44 + 20 * i));
  const outlines = tables.find((table) => table.toString('latin1', 0, 4) === 'glyf');
  const start = outlines.readUInt32BE(4);
  const end = tables.map((table) => table.readUInt32BE(4)).find((next) => next > start) ?? woff.length;
  const points = zlib.inflateSync(woff.subarray(start, end));
  points.write(mended, points.indexOf(old, 0, 'hex'), 'hex');
  const packed = zlib.deflateSync(points);
  const padded = Buffer.concat([packed, Buffer.alloc(-packed.length & 3)]);
  const shift = start + padded.length - end;
  tables.filter((table) => table.readUInt32BE(4) > start).forEach((table) => table.writeUInt32BE(table.readUInt32BE(4) + shift, 4));
  outlines.writeUInt32BE(packed.length, 8);
  woff.writeUInt32BE(woff.length + shift, 8);
  return Buffer.concat([woff.subarray(0, start), padded, woff.subarray(end)]);
}

module.exports = { plan, run };
