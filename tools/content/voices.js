// Voices: the words of content/voice/<language>.json, spoken by a synthesiser. A recording in
// content/voice/<language>/<name>.ogg or .wav wins. What a language lacks is taken from English.
const fs = require('fs');
const os = require('os');
const path = require('path');
const { readJson, fail } = require('./json');
const { tool, readSound, readSpeech, writeSound, trim, level } = require('./audio');

const FOLDER = 'content/voice';
const LEVEL = -17;
const MELODY = { int_f0_target_mean: 198, int_f0_target_stddev: 36 }; // livelier than the voice's own 166 Hz

// Who speaks a line is told by its name. "pitch" is in semitones, "pace" below 1 is slower.
const SPEAKERS = [
  [/_bear_/, { pitch: -4, pace: 0.95 }],
  [/_boy/, { pitch: 4, pace: 0.95 }],
  [/_girl/, { pitch: 5, pace: 0.95 }],
  [/_lumo_/, { pitch: 3, pace: 0.9 }],
  [/./, { pitch: 1, pace: 0.87 }],
];

function plan() {
  const languages = fs.readdirSync(FOLDER).filter((file) => file.endsWith('.json')).map((file) => path.basename(file, '.json'));
  const jobs = new Map(); // lines with the same words and speaker share a file
  const users = languages.flatMap((language) => {
    const list = `${FOLDER}/${language}.json`;
    const lines = readJson(list);
    return Object.entries(lines).map(([name, words]) => {
      if (typeof words !== 'string' || !words.trim()) fail(list, lines, name, `"${name}" has no words`);
      const recording = ['ogg', 'wav'].map((type) => `${FOLDER}/${language}/${name}.${type}`).find((file) => fs.existsSync(file));
      const speaker = SPEAKERS.find(([pattern]) => pattern.test(name))[1];
      const said = recording ? { recording, changed: fs.statSync(recording).mtimeMs } : { language, words, speaker };
      const key = JSON.stringify(said);
      if (!jobs.has(key)) jobs.set(key, { id: `voice/${language}/${name}`, input: { ...said, file: `voice/${language}/${name}.ogg` } });
      return { language, name, job: jobs.get(key) };
    });
  });
  const list = [...jobs.values()];
  const index = (results) => {
    const made = new Map(results.map((result, i) => [list[i], { file: result.files[0], length: result.length }]));
    const voices = Object.fromEntries(languages.map((language) => [language, {}]));
    for (const { language, name, job } of users) voices[language][name] = made.get(job);
    for (const language of languages) voices[language] = { ...voices.en, ...voices[language] };
    return { 'voices.json': voices };
  };
  return { jobs: list, index, code: ['audio'] };
}

function run({ language, words, speaker, recording, file }, folder) {
  const sound = recording ? readSound(recording) : speak(language, words, speaker);
  return writeSound(level(trim(sound), LEVEL), folder, file, { rate: 22050, quality: 5 });
}

// A higher voice is spoken slower and played faster: that keeps it clean, and makes the speaker smaller.
function speak(language, words, { pitch, pace }) {
  const speed = 2 ** (pitch / 12);
  if (language !== 'en') {
    const settings = ['-v', `${language}+f5`, '-s', Math.round((155 * pace) / speed), '-p', 52];
    return [readSpeech(tool('espeak-ng', [...settings, '--stdout', words]), speed)];
  }
  const file = path.join(os.tmpdir(), `voice-${process.pid}.wav`);
  try {
    const settings = { duration_stretch: speed / pace, ...MELODY };
    const features = Object.entries(settings).flatMap(([name, value]) => ['--setf', `${name}=${value}`]);
    tool('flite', ['-voice', 'slt', ...features, '-t', words, '-o', file]);
    return [readSpeech(fs.readFileSync(file), speed)];
  } finally {
    fs.rmSync(file, { force: true });
  }
}

module.exports = { plan, run, speak };
