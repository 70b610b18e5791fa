// Voices: the words of content/voice/<language>.json, spoken by a synthesiser. A recording in
// content/voice/<language>/<name>.ogg or .wav wins. What a language lacks is taken from English.
const fs = require('fs');
const os = require('os');
const path = require('path');
const { threadId } = require('worker_threads');
const { readJson, fail } = require('./json');
const { tool, readSound, writeSound, trim, level } = require('./audio');

const FOLDER = 'content/voice';
const LEVEL = -17;

// Who speaks a line is told by its name. "pitch" is in semitones, "pace" below 1 is slower.
const SPEAKERS = [
  [/_bear_/, { pitch: -3.5, pace: 0.95 }],
  [/_boy/, { pitch: 4, pace: 1.02 }],
  [/_girl/, { pitch: 5.5, pace: 1.02 }],
  [/_lumo_/, { pitch: 3, pace: 0.98 }],
  [/./, { pitch: 1.5, pace: 0.92 }],
];

function plan() {
  const languages = fs.readdirSync(FOLDER).filter((file) => file.endsWith('.json')).map((file) => path.basename(file, '.json'));
  const jobs = languages.flatMap((language) => {
    const file = `${FOLDER}/${language}.json`;
    const lines = readJson(file);
    return Object.entries(lines).map(([name, words]) => {
      if (typeof words !== 'string' || !words.trim()) fail(file, lines, name, `"${name}" has no words`);
      const recording = ['ogg', 'wav'].map((type) => `${FOLDER}/${language}/${name}.${type}`).find((f) => fs.existsSync(f));
      const input = { language, name, words, ...(recording && { recording, changed: fs.statSync(recording).mtimeMs }) };
      return { id: `voice/${language}/${name}`, input };
    });
  });
  const index = (results) => {
    const voices = Object.fromEntries(languages.map((language) => [language, {}]));
    results.forEach(({ files: [file], length }, i) => {
      const { language, name } = jobs[i].input;
      voices[language][name] = { file, length };
    });
    for (const language of languages) voices[language] = { ...voices.en, ...voices[language] };
    return { 'voices.json': voices };
  };
  return { jobs, index, code: ['audio'] };
}

function run({ language, name, words, recording }, folder) {
  const file = `voice/${language}/${name}.ogg`;
  const sound = recording ? readSound(recording) : speak(language, words, SPEAKERS.find(([pattern]) => pattern.test(name))[1]);
  return writeSound(level(trim(sound), LEVEL), folder, file, { rate: 22050, quality: 5 });
}

// A higher voice is spoken slower and played faster: that keeps it clean, and makes the speaker smaller.
function speak(language, words, { pitch, pace }) {
  const file = path.join(os.tmpdir(), `voice-${process.pid}-${threadId}.wav`);
  const speed = 2 ** (pitch / 12);
  try {
    if (language === 'en') tool('flite', ['-voice', 'slt', '--setf', `duration_stretch=${speed / pace}`, '-t', words, '-o', file]);
    else tool('espeak-ng', ['-v', `${language}+f3`, '-s', Math.round((150 * pace) / speed), '-p', 50, '-w', file, words]);
    return readSound(file, 1, ['speed', speed]);
  } finally {
    fs.rmSync(file, { force: true });
  }
}

module.exports = { plan, run, speak };
