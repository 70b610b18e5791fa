// Fonts: the subset files of the font packages, in the order in which the text engine looks for a character.
const fs = require('fs');
const { readJson } = require('./json');

const WEIGHTS = [500, 700];
const FALLBACK = [
  ['fredoka', ['latin', 'latin-ext']],
  ['nunito', ['cyrillic', 'cyrillic-ext', 'vietnamese', 'latin', 'latin-ext']],
  ['noto-sans-georgian', ['georgian']],
  ['noto-sans-arabic', ['arabic']],
];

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
      fs.copyFileSync(`node_modules/@fontsource/${font}/files/${file}`, `${folder}/fonts/${file}`);
      return `fonts/${file}`;
    }),
  };
}

module.exports = { plan, run };
