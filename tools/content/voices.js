// Voices: every line of every voice.json, in every language: its recording, or a synthesiser until there is one.
// content/README.md tells the form.
const crypto = require('crypto');
const fs = require('fs');
const path = require('path');
const { readJson, placeOf, fail } = require('./json');
const { filesNamed } = require('./folders');
const { readSound, readOpus, titleOf, writeSpeech, trim, gainTo, level } = require('./audio');
const { speak, faultOf } = require('./speech');

const LANGUAGES = ['en', 'de', 'ka', 'ar'];
const FIELDS = ['is', ...LANGUAGES, 'teach', 'by', 'names'];
const KINDS = ['name', 'question', 'instruction', 'remark', 'praise', 'closing', 'correction', 'greeting'];
const LEVEL = -17;

// How they sound where nobody has recorded them. Whoever instructs has no "pitch": see speech.js.
const SPEAKERS = {
  narrator: { pace: 0.87 },
  boy: { pitch: 3, pace: 0.95 },
  girl: { pitch: 4, pace: 0.95 },
  man: { pitch: -3, pace: 0.9 },
  bear: { pitch: -4, pace: 0.95 },
};

function plan() {
  const jobs = new Map(); // lines with the same words and speaker share a file
  const lines = readLines();
  const recordings = new Map(linesToRecord(lines).map(({ said, recording }) => [said, recording]));
  const jobFor = (line, language) => {
    const recording = findRecording(line, language) ?? recordings.get(saidIn(language, line));
    const input = recording
      ? { recording, bytes: hash(fs.readFileSync(recording)) }
      : { language, words: wordsOf(line, language), speaker: SPEAKERS[line.by || 'narrator'] };
    const key = JSON.stringify(input);
    const file = `voice/${language}/${hash(key).slice(0, 12)}.opus`;
    if (!jobs.has(key)) jobs.set(key, { id: file, input: { ...input, file }, place: line.place });
    return jobs.get(key);
  };
  const spoken = LANGUAGES.map((language) => lines.map((line) => jobFor(line, line.teach ? 'en' : language)));
  const list = [...jobs.values()];
  const index = (results) => {
    const made = new Map(results.map((result, i) => [list[i], result]));
    const row = ({ name, is = 'name' }, { files, length, gain }) => [name, files[0], length, is, ...(gain ? [gain] : [])];
    const table = (i) => lines.map((line, at) => row(line, made.get(spoken[i][at])));
    return Object.fromEntries(LANGUAGES.map((language, i) => [`voice/${language}.json`, table(i)]));
  };
  return { jobs: list, index };
}

// One line for each name.
function readLines() {
  const lines = new Map();
  for (const file of filesNamed('voice.json')) {
    const entries = readJson(file);
    for (const [key, entry] of Object.entries(entries)) {
      const stop = (message) => fail(file, entries, key, message);
      check(entry, (fault) => stop(`"${key}" ${fault}`));
      for (const name of [key, ...(entry.names || [])]) {
        if (lines.has(name)) stop(`"${name}" is given twice (first in ${lines.get(name).place})`);
        lines.set(name, { ...entry, name, key, folder: path.dirname(file), place: placeOf(file, entries, key) });
      }
    }
  }
  return [...lines.values()];
}

function check(entry, stop) {
  if (entry?.constructor !== Object) stop(`must be { ${LANGUAGES.map((language) => `"${language}": "..."`).join(', ')} }`);
  const unknown = Object.keys(entry).find((field) => !FIELDS.includes(field));
  if (unknown) stop(`has no field "${unknown}" (there are ${FIELDS.join(', ')})`);
  if ('is' in entry && !KINDS.includes(entry.is)) stop(`is no "${entry.is}" (there are ${KINDS.join(', ')})`);
  if ('by' in entry && !Object.hasOwn(SPEAKERS, entry.by)) stop(`can't be said by "${entry.by}" (there are ${Object.keys(SPEAKERS).join(', ')})`);
  if ('names' in entry && !(Array.isArray(entry.names) && entry.names.every((name) => typeof name === 'string'))) stop('needs a list as "names"');

  const teaches = 'teach' in entry;
  const lacking = LANGUAGES.filter((language) => !(language in entry));
  if (teaches && lacking.length < LANGUAGES.length) stop('teaches English, so it has no other words');
  if (!teaches && lacking.length) stop(`lacks ${lacking.join(', ')} (only a line that teaches English may: { "teach": "..." })`);
  for (const field of teaches ? ['teach'] : LANGUAGES) {
    const fault = faultOf(teaches ? 'en' : field, entry[field]);
    if (fault) stop(`${fault} in "${field}"`);
  }
}

const wordsOf = (line, language) => line.teach || line[language];

// Who says the same words twice is recorded once, for all lines that have them.
const saidIn = (language, line, words = wordsOf(line, language)) => JSON.stringify([language, line.by, words]);

function linesToRecord(lines, languages = LANGUAGES) {
  const all = new Map();
  const recordings = new Map(); // by what is heard: a line may have other words now, and another one these
  for (const language of languages) {
    for (const line of lines.filter(({ teach }) => !teach || language === 'en')) {
      const said = saidIn(language, line);
      if (!all.has(said)) all.set(said, { ...line, said, words: wordsOf(line, language) });
      for (const file of recordingsOf(line, language)) {
        const heard = saidIn(language, line, titleOf(file));
        if (!recordings.has(heard)) recordings.set(heard, file);
      }
    }
  }
  return [...all.values()].map((line) => ({ ...line, recording: recordings.get(line.said) }));
}

// When a line gets other words, what was recorded isn't said any more.
const findRecording = (line, language) => recordingsOf(line, language).find((file) => !hasOtherWords(file, line, language));

function recordingsOf({ folder, name, key, is }, language) {
  const recordings = `${folder}/voice/${language}`;
  if (!fs.existsSync(recordings)) return [];
  // A tale's sentences change their numbers when another comes or goes before them.
  const titled = is === 'tale' ? fs.readdirSync(recordings).map((file) => `${recordings}/${file}`).filter(titleOf) : [];
  const files = [name, key].flatMap((stem) => ['opus', 'ogg', 'wav'].map((type) => `${recordings}/${stem}.${type}`));
  return [...files.filter((file) => fs.existsSync(file)), ...titled];
}

function hasOtherWords(file, line, language) {
  const title = titleOf(file);
  return title !== undefined && title !== wordsOf(line, language);
}

// Those whose words no line says any more.
function outdatedRecordings(lines) {
  const said = new Set(linesToRecord(lines).map((line) => line.said));
  const isHeard = (file, line, language) => said.has(saidIn(language, line, titleOf(file)));
  const outdatedOf = (line) => LANGUAGES.flatMap((language) => recordingsOf(line, language).filter((file) => !isHeard(file, line, language)));
  return [...new Set(lines.flatMap(outdatedOf))];
}

const hash = (bytes) => crypto.createHash('sha1').update(bytes).digest('hex');

function run({ language, words, speaker, recording, file }, folder) {
  if (recording?.endsWith('.opus')) return takeAsItIs(recording, folder, file);
  const sound = recording ? readSound(recording) : speak(language, words, speaker);
  return writeSpeech(level(trim(sound), LEVEL), folder, file);
}

// Not encoded again: the app makes it as loud as the others.
function takeAsItIs(recording, folder, file) {
  const { samples, rate } = readOpus(recording);
  fs.mkdirSync(path.dirname(`${folder}/${file}`), { recursive: true });
  fs.copyFileSync(recording, `${folder}/${file}`);
  const round = (value) => Math.round(1000 * value) / 1000;
  return { files: [file], length: round(samples.length / rate), gain: round(gainTo(LEVEL, [samples], rate)) };
}

module.exports = { plan, run, readLines, linesToRecord, outdatedRecordings, LANGUAGES };
