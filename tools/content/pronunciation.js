// What eSpeak NG must be told to say German and Arabic right. Phonemes stand in brackets, as in voice.json.
const espeak = require('./espeak');

// Words that it reads letter by letter, or stresses on the wrong syllable.
const GERMAN = {
  ananas: "'ananas", astronautin: "astron'aUtIn", aubergine: "o:b3Z'i:n@", bonbon: "bONb'ON", bonbons: "bONb'ONs", bratpfanne: "br'A:tpFan@",
  brontosaurus: "brOnto:z'aUrUs", delfin: "dElf'i:n", dinosaurier: "di:no:z'aUrI3", donut: "d'o:nat", eisbär: "'aIsbE:r", erdbeere: "'e:rtbe:r@",
  flamingo: "flam'INgo:", fuchs: "f'Uks", fußballspieler: "f'u:sbalSpi:l3", garnele: "garn'e:l@", giraffe: "gi:r'af@", größte: "gr'Y:st@",
  größten: "gr'Y:st@n", handtuch: "h'anttu:x", hindurch: "hInd'URC", hurra: "hUr'A:", karotte: "kar'Ot@", känguru: "k'ENgu:ru:", koala: "ko:'A:la:",
  krabbeltiere: "kr'ab@lti:r@", kristalle: "krIst'al@", kuchen: "k'u:x@n", marienkäfer: "mar'i:@nkE:f3", meerestieren: "m'e:r@sti:r@n", mond: "m'o:nt",
  mondauto: "m'o:ntaUto:", nilpferd: "n'i:lpFe:rt", orange: "o:r'aNZ@", oval: "o:v'A:l", papagei: "papag'aI", pilot: "pi:l'o:t", pinguin: "p'INgu:i:n",
  polizeiauto: "po:li:ts'aIaUto:", puzzle: "p'az@l", rakete: "rak'e:t@", regenbogen: "r'e:g@nbo:g@n", sandwich: "z'EntvItS", schläft: "Sl'E:ft",
  spielzeugkisten: "Sp'i:ltsOYkkIst@n", teddybär: "t'EdibE:r", triceratops: "tri:ts'e:ratOps", trompete: "tromp'e:t@", truthahn: "tr'u:thA:n",
  tyrannosaurus: "ty:rano:z'aUrUs", unterricht: "'Unt3rICt", untertasse: "'Unt3tas@", wachse: "v'aks@", wow: "v'aU", wuchs: "v'u:ks",
  zauberkiste: "ts'aUb3kIst@", zubi: "ts'u:bi:", zubis: "ts'u:bi:s",
};

const german = (text) => text.replace(/\p{L}+/gu, (word) => (GERMAN[word.toLowerCase()] ? `[${GERMAN[word.toLowerCase()]}]` : word));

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

const LANGUAGES = { de: german, ar: arabic };
const pronounceable = (language, text) => (LANGUAGES[language] || String)(text);

module.exports = { pronounceable };
