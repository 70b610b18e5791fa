// Words to samples. English is Festival's; Flite says bare phonemes and cries; eSpeak NG speaks the other languages.
const { spawn } = require('child_process');
const { once } = require('events');
const fs = require('fs');
const os = require('os');
const path = require('path');
const { ContentError } = require('./json');
const { RATE, tool, readWave, played } = require('./audio');
const espeak = require('./espeak');
const { pronounceable } = require('./pronunciation');

const SCRATCH = path.join(os.tmpdir(), `speech-${process.pid}.wav`);
const PHONEMES = /\[([^[\]]*)\]/g;
const ONLY_PHONEMES = /^\[([^[\]]*)\]\W*$/;
const VOWEL = /^(aa|ae|ah|ao|aw|ax|ay|eh|er|ey|ih|iy|ow|oy|uh|uw)([01]?)$/;
const CONSONANT = /^(ch|dh|hh|jh|ng|sh|th|zh|[bdfgklmnprstvwyz])$/;
const ALONE = 0.8; // a letter has no sentence around it to help, so it is said slower
const CALM = { int_f0_target_mean: 170 }; // as high as Festival's voice
const LIVELY = { int_f0_target_mean: 198, int_f0_target_stddev: 36 };

// Noises that a synthesiser would spell out.
const NOISES = {
  en: { 'hmm+': 'hh m m m', 'mmm*': 'm m m m', 'shh+': 'sh sh sh sh', 'zzz+': 'z z z z', 'brr+': 'b er1 r', 'grr+': 'g er1 r' },
  de: { 'hmm*': 'hm:m:', 'mmm+': 'm:m:m:', 'pss?t': 'ps:t', 'brr+': 'bRRR' },
  ka: { 'ჰმმ*': 'hm:m:', 'მმმ*': 'm:m:m:' },
};

// A speaker has a "pace" (below 1 is slower) and may have a "pitch" in semitones. A higher voice is spoken slower
// and played faster: that makes the speaker smaller, and harder to understand.
async function speak(language, words, { pitch = 0, pace }) {
  const speed = 2 ** (pitch / 12);
  const text = withNoises(language, words);
  if (language !== 'en') return [played(sayWithEspeak(language, text, pace / speed), speed)];
  const bare = text === words && ONLY_PHONEMES.exec(words);
  if (!bare) return [played(await festival(text, pace / speed), speed)];
  // Its first pause has a faint click, which would be kept as the letter's beginning.
  return [played(flite(['-p', `pau ${bare[1]} pau`], (ALONE * pace) / speed, CALM), speed).subarray(0.1 * RATE)];
}

// For effects, where a word is only a noise.
function cry(words, { pitch, pace }) {
  const speed = 2 ** (pitch / 12);
  return [played(flite(['-t', words], pace / speed, LIVELY), speed)];
}

// Why these words can't be spoken, if so.
function faultOf(language, words) {
  if (typeof words !== 'string' || !/[\p{L}\d]/u.test(words)) return 'has no words';
  if (/[[\]]/.test(words.replace(PHONEMES, ''))) return 'has a bracket without its partner';
  if (language !== 'en') return null;
  const phonemes = [...words.matchAll(PHONEMES)].flatMap((found) => found[1].trim().split(/\s+/));
  const unknown = phonemes.find((phoneme) => !VOWEL.test(phoneme) && !CONSONANT.test(phoneme));
  if (unknown !== undefined) return `has "${unknown}", which is no phoneme,`;
  const foreign = /[^ -~]/.exec(plainPunctuation(words));
  return foreign && `has "${foreign[0]}", which the voice can't read,`;
}

const plainPunctuation = (text) => text.replace(/’/g, "'").replace(/…/g, '...').replace(/[“”"\\]/g, '').replace(/ ?[–—]/g, ',');

function withNoises(language, words) {
  const replace = (text, [noise, phonemes]) => text.replace(new RegExp(`(?<![\\p{L}[])${noise}(?![\\p{L}:])`, 'giu'), `[${phonemes}]`);
  return Object.entries(NOISES[language] || {}).reduce(replace, words);
}

const sayWithEspeak = (language, text, pace) =>
  espeak.say(`${language}+f5`, pronounceable(language, text).replace(PHONEMES, '[[$1]] '), Math.round(155 * pace), 56);

function flite(what, pace, melody) {
  const settings = { ...melody, duration_stretch: 1 / pace };
  const features = Object.entries(settings).flatMap(([name, value]) => ['--setf', `${name}=${value}`]);
  tool('flite', ['-voice', 'slt', ...features, ...what, '-o', SCRATCH]);
  return takeScratch();
}

function takeScratch() {
  const said = readWave(fs.readFileSync(SCRATCH));
  fs.rmSync(SCRATCH);
  return said;
}

// Phonemes within a sentence become made-up words of the lexicon.
async function festival(text, pace) {
  const entries = [];
  const sentence = plainPunctuation(text).replace(PHONEMES, (_, phonemes) => {
    const word = `qua${'qua'.repeat(entries.length + 1)}`;
    entries.push(`(lex.add.entry '("${word}" nil (${syllables(phonemes)})))`);
    return word;
  });
  const complaint = await tellFestival(`(begin ${entries.join(' ')}
    (set! hts_engine_params (append own_params '(("-r" ${pace}))))
    (utt.save.wave (utt.synth (Utterance Text "${sentence}")) ${JSON.stringify(SCRATCH)} 'riff))`);
  if (!fs.existsSync(SCRATCH)) throw new ContentError(`festival can't say "${text}": ${complaint}`);
  return takeScratch();
}

// "z uw1 b iy" is "((z uw) 1) ((b iy) 0)": a syllable ends with its vowel, the last takes what is left.
function syllables(phonemes) {
  const all = [];
  let open = [];
  for (const phoneme of phonemes.trim().split(/\s+/)) {
    const vowel = VOWEL.exec(phoneme);
    open.push(vowel ? vowel[1] : phoneme);
    if (vowel) all.push({ sounds: open.splice(0), stress: vowel[2] || 0 });
  }
  if (!all.length) all.push({ sounds: [], stress: 1 });
  all.at(-1).sounds.push(...open);
  return all.map(({ sounds, stress }) => `((${sounds.join(' ')}) ${stress})`).join(' ');
}

// Festival takes a second to start and a twentieth for a line, so each worker keeps one until it ends itself.
let running;
const DONE = '<done>';

async function tellFestival(command) {
  running ??= await startFestival();
  let said = '';
  running.stderr.ref();
  running.stdin.write(`${command}\n(format stderr "${DONE}")\n`);
  await new Promise((resolve, reject) => {
    running.stderr.on('data', (text) => (said += text).includes(DONE) && resolve());
    running.stderr.on('end', () => {
      running = null;
      reject(new ContentError(`festival ended: ${said.trim()}`));
    });
  });
  running.stderr.removeAllListeners('data').removeAllListeners('end').unref();
  return said.replace(DONE, '').trim();
}

async function startFestival() {
  const child = spawn('festival', ['--heap', '1000000', '--pipe'], { stdio: ['pipe', 'ignore', 'pipe'] });
  await once(child, 'spawn').catch(() => {
    throw new ContentError('"festival" is not installed: run tools/setup');
  });
  child.unref();
  child.stdin.unref();
  child.stdin.write('(begin (voice_cmu_us_slt_arctic_hts) (set! own_params hts_engine_params))\n');
  return child;
}

module.exports = { speak, cry, faultOf };
