// What eSpeak NG must be told to say Georgian and Arabic right. Phonemes stand in brackets, as in voice.json.
const espeak = require('./espeak');

// Noises that it would spell out.
const georgian = (text) => text.replace(/(?<!\p{L})ჰმ+(?!\p{L})/gu, '[hm:m:]').replace(/(?<!\p{L})მმ+(?!\p{L})/gu, '[m:m:m:]');

const DOUBLED = '\u0651';
const SHORT = '\u064E-\u0650';
const SUN = '[تثدذرزسشصضطظلن]';

// It loses the vowel of a doubled letter whose marks stand in Unicode's order, and knows nothing of how words meet.
function arabic(text) {
  return text
    .replace(new RegExp(`([\u064B-\u0650])${DOUBLED}`, 'g'), `${DOUBLED}$1`)
    .replace(new RegExp(`([${SHORT}اىوي] ?)ال(${SUN}${DOUBLED})`, 'g'), '$1$2') // fi s-sayyara
    .replace(new RegExp(`ال(${SUN})${DOUBLED}`, 'g'), 'ال$1') // it doubles these itself
    .replace(new RegExp(`([${SHORT}اىوي] |(?<!\\p{L})[وفكب][${SHORT}])الْ`, 'gu'), '$1لْ') // fi l-bayt
    .replace(/([\u064F\u0650])ا/g, '$1')
    .replace(/ك(?![\p{L}\p{M}])/gu, 'كْ') // else it takes it for "your"
    .replace(/\p{L}[\p{L}\p{M}]*ة(?![\p{L}\p{M}])/gu, beforeAPause);
}

// "shajara", where it would say "shajarat".
const beforeAPause = (word) => `[${espeak.phonemesOf('ar', word).replace(/t$/, 'h')}]`;

const LANGUAGES = { ka: georgian, ar: arabic };
const pronounceable = (language, text) => (LANGUAGES[language] || String)(text);

module.exports = { pronounceable };
