// What was made once on this machine is copied by other clones of the repository. Unused for a month, it goes.
const fs = require('fs');
const os = require('os');
const path = require('path');

const FOLDER = path.join(process.env.XDG_CACHE_HOME || path.join(os.homedir(), '.cache'), 'lumo-content');
const MONTH = 30 * 24 * 3600 * 1000;

function fetch(key, target) {
  const entry = path.join(FOLDER, key);
  try {
    const result = JSON.parse(fs.readFileSync(path.join(entry, 'result.json'), 'utf8'));
    result.files.forEach((file, i) => {
      fs.mkdirSync(path.dirname(path.join(target, file)), { recursive: true });
      fs.copyFileSync(path.join(entry, String(i)), path.join(target, file));
    });
    fs.utimesSync(entry, new Date(), new Date());
    return result;
  } catch {
    return null;
  }
}

// The entry appears whole or not at all. A cache that can't be written is no error.
function store(key, target, result) {
  const entry = path.join(FOLDER, key);
  const fresh = `${entry}.${process.pid}`;
  try {
    fs.mkdirSync(fresh, { recursive: true });
    result.files.forEach((file, i) => fs.copyFileSync(path.join(target, file), path.join(fresh, String(i))));
    fs.writeFileSync(path.join(fresh, 'result.json'), JSON.stringify(result));
    fs.renameSync(fresh, entry);
  } catch {
    fs.rmSync(fresh, { recursive: true, force: true });
  }
}

function prune() {
  if (!fs.existsSync(FOLDER)) return;
  for (const name of fs.readdirSync(FOLDER)) {
    const entry = path.join(FOLDER, name);
    const stat = fs.statSync(entry, { throwIfNoEntry: false });
    if (stat && Date.now() - stat.mtimeMs > MONTH) fs.rmSync(entry, { recursive: true, force: true });
  }
}

module.exports = { fetch, store, prune };
