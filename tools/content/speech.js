// Words to samples, until somebody records them: Flite speaks English, and cries in effects; eSpeak NG the other languages.
const fs = require('fs');
const os = require('os');
const path = require('path');
const { tool, readWave, played } = require('./audio');
const espeak = require('./espeak');
const { pronounceable } = require('./pronunciation');

const SCRATCH = path.join(os.tmpdir(), `speech-${process.pid}`);
const PHONEMES = /\[([^[\]]*)\]/g;
const VOWEL = /^(aa|ae|ah|ao|aw|ax|ay|eh|er|ey|ih|iy|ow|oy|uh|uw)([01]?)$/;
const CONSONANT = /^(ch|dh|hh|jh|ng|sh|th|zh|[bdfgklmnprstvwyz])$/;
const LIVELY = { int_f0_target_mean: 198, int_f0_target_stddev: 36 };

// A speaker has a "pace" (below 1 is slower) and may have a "pitch" in semitones. A higher voice is spoken slower
// and played faster: that makes the speaker smaller, and harder to understand.
function speak(language, words, { pitch = 0, pace }) {
  const speed = 2 ** (pitch / 12);
  const say = language === 'en' ? sayInEnglish : sayWithEspeak;
  return [played(say(words, pace / speed, language), speed)];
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
  const unknown = [...words.matchAll(PHONEMES)].flatMap((found) => phonemesIn(found[1])).find((phoneme) => !VOWEL.test(phoneme) && !CONSONANT.test(phoneme));
  if (unknown !== undefined) return `has "${unknown}", which is no phoneme,`;
  const foreign = /[^ -~]/.exec(plainPunctuation(words));
  return foreign && `has "${foreign[0]}", which the voice can't read,`;
}

const phonemesIn = (text) => text.trim().split(/\s+/);
const plainPunctuation = (text) => text.replace(/’/g, "'").replace(/…/g, '...').replace(/[“”"\\]/g, '').replace(/ ?[–—]/g, ',');

const sayWithEspeak = (text, pace, language) =>
  espeak.say(`${language}+f5`, pronounceable(language, text).replace(PHONEMES, '[[$1]] '), Math.round(155 * pace), 56);

// Phonemes become made-up words, which a lexicon explains.
function sayInEnglish(text, pace) {
  const lexicon = [];
  const sentence = plainPunctuation(text).replace(PHONEMES, (_, phonemes) => {
    const word = `qua${'qua'.repeat(lexicon.length + 1)}`;
    lexicon.push(`"${word}" n : ${phonemesIn(phonemes).map(withStress).join(' ')}\n`);
    return word;
  });
  fs.writeFileSync(`${SCRATCH}.lex`, lexicon.join(''));
  const said = flite(['-add_lex', `${SCRATCH}.lex`, '-t', sentence], pace);
  fs.rmSync(`${SCRATCH}.lex`);
  return said;
}

const withStress = (phoneme) => phoneme.replace(VOWEL, (_, vowel, stress) => vowel + (stress || 0));

function flite(what, pace, melody) {
  const settings = { ...melody, duration_stretch: 1 / pace };
  const features = Object.entries(settings).flatMap(([name, value]) => ['--setf', `${name}=${value}`]);
  tool('flite', ['-voice', 'slt', ...features, ...what, '-o', `${SCRATCH}.wav`]);
  const said = readWave(fs.readFileSync(`${SCRATCH}.wav`));
  fs.rmSync(`${SCRATCH}.wav`);
  return said;
}

module.exports = { speak, cry, faultOf };
