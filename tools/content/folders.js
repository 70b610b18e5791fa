// Content is laid out like src/: every folder may hold the same kinds of files, and the build merges them.
const fs = require('fs');
const path = require('path');
const { readJson, placeOf, fail, ContentError } = require('./json');

// Folders whose files the app asks for by name alone.
const KINDS = ['scenes', 'templates', 'data', 'animations', 'particles', 'shaders', 'puppets', 'art'];

let known;
const allFiles = () => (known ??= walk('content'));

function walk(folder) {
  const entries = fs.readdirSync(folder, { withFileTypes: true }).sort((a, b) => (a.name < b.name ? -1 : 1));
  return entries.flatMap((entry) => (entry.isDirectory() ? walk(`${folder}/${entry.name}`) : [`${folder}/${entry.name}`]));
}

const filesNamed = (name) => allFiles().filter((file) => path.basename(file) === name);

// By file name, all that lie in or below any folder of that kind.
function filesOfKind(kind) {
  const files = new Map();
  const lowerCase = new Map(); // some phones' disks and the names of scenes don't tell cases apart
  for (const file of allFiles().filter((each) => each.includes(`/${kind}/`))) {
    const name = path.basename(file);
    const other = lowerCase.get(name.toLowerCase());
    if (other) throw new ContentError(`${file}: the same name as ${other}`);
    lowerCase.set(name.toLowerCase(), file);
    files.set(name, file);
  }
  return files;
}

const refuseNamesGivenTwice = () => KINDS.forEach(filesOfKind);

// The entries of all files of that name, as { name, value, file, wrong(message) }.
function mergedEntries(fileName) {
  const places = new Map();
  return filesNamed(fileName).flatMap((file) => {
    const list = readJson(file);
    return Object.entries(list).map(([name, value]) => {
      const wrong = (message) => fail(file, list, name, `"${name}": ${message}`);
      if (places.has(name)) wrong(`it is also in ${places.get(name)}`);
      places.set(name, placeOf(file, list, name));
      return { name, value, file, wrong };
    });
  });
}

module.exports = { allFiles, filesNamed, filesOfKind, refuseNamesGivenTwice, mergedEntries };
