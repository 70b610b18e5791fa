// What a step's results depend on beside a job's input: all code that the step requires, and the programs which that calls.
const { spawnSync } = require('child_process');
const fs = require('fs');
const sharp = require('sharp');
const { ContentError } = require('./json');

const READERS = ['folders', 'json', 'voices']; // what they find stands in the jobs' input

// The Debian packages behind tool(), library() and spawn(), with the codecs and voices that they take from others.
const PACKAGES = {
  ffmpeg: ['ffmpeg', 'libx264-1*', 'libmp3lame0'],
  flite: ['flite'],
  sox: ['sox', 'libvorbisenc2'],
  'libc.so.6': [],
  'libespeak-ng.so.1': ['libespeak-ng1', 'espeak-ng-data'],
  'libfluidsynth.so.3': ['libfluidsynth3', 'musescore-general-soundfont-small'],
  'libopusenc.so.0': ['libopusenc0', 'libopus0'],
  'libsndfile.so.1': ['libsndfile1', 'libvorbisenc2'],
};

function dependenciesOf(step) {
  const modules = new Map([[step, read(step)]]);
  for (const code of modules.values()) {
    for (const [, name] of code.matchAll(/require\('\.\/(\w+)'\)/g)) if (!READERS.includes(name)) modules.set(name, read(name));
  }
  const code = [...modules.values()].join('');
  const draws = code.includes("require('sharp')") ? JSON.stringify(sharp.versions) : '';
  return code + draws + versionsOf([...code.matchAll(/\b(?:tool|library|spawn)\('([^']+)'/g)].flatMap(packagesOf));
}

const read = (module) => fs.readFileSync(`${__dirname}/${module}.js`, 'utf8');

function packagesOf([, program]) {
  if (!PACKAGES[program]) throw new ContentError(`tools/content/dependencies.js doesn't tell the package of "${program}"`);
  return PACKAGES[program];
}

function versionsOf(packages) {
  if (!packages.length) return '';
  return spawnSync('dpkg-query', ['-W', '-f', '${Package} ${Version}\n', ...new Set(packages)], { encoding: 'utf8' }).stdout ?? '';
}

const versionsOfPrograms = () => versionsOf(Object.values(PACKAGES).flat());

module.exports = { dependenciesOf, versionsOfPrograms };
