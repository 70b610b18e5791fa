// Effects and music: the recipes of every sounds.json, mixed from notes, waves, noise and spoken words.
const { filesNamed } = require('./folders');
const { readJson, placeOf, ContentError } = require('./json');
const { RATE, writeSound, trim, level, soften } = require('./audio');
const { parseNotes, chordTone, render } = require('./midi');
const { synthesise, randomFrom, WAVES } = require('./synth');
const { cry } = require('./speech');

const LEVELS = { effect: -26, music: -33 }; // speech has -17
const TAIL = 1.6; // seconds in which notes ring out
const SEAM = 0.03;

function plan() {
  const jobs = [];
  const names = {};
  const addName = (name, use, place) => {
    if (names[name]) throw new ContentError(`${place}: "${name}" is also in ${names[name].place}`);
    names[name] = { ...use, place };
  };
  const sections = filesNamed('sounds.json').flatMap((file) => {
    const { effects = {}, music = {} } = readJson(file);
    return [{ file, kind: 'effect', section: effects }, { file, kind: 'music', section: music }];
  });
  const borrowed = []; // "fx_knock": "put_down" gives a sound of any file one more name
  for (const { file, kind, section } of sections) {
    for (const [recipe, value] of Object.entries(section)) {
      const place = placeOf(file, section, recipe);
      if (typeof value === 'string') {
        borrowed.push({ name: recipe, from: value, place });
        continue;
      }
      const { names: users = [], ...input } = value;
      jobs.push({ id: `sounds/${recipe}`, input: { kind, recipe, ...input }, place });
      for (const name of [recipe, ...users]) addName(name, { recipe, kind }, place);
    }
  }
  for (const { name, from, place } of borrowed) {
    if (!names[from]) throw new ContentError(`${place}: there is no sound "${from}"`);
    addName(name, names[from], place);
  }
  const index = (results) => {
    const made = Object.fromEntries(results.map((result, i) => [jobs[i].input.recipe, result]));
    const entry = ({ recipe, kind }) => ({ file: made[recipe].files[0], kind, length: made[recipe].length });
    return { 'sounds.json': Object.fromEntries(Object.entries(names).map(([name, use]) => [name, entry(use)])) };
  };
  return { jobs, index };
}

function run({ kind, recipe, ...input }, folder) {
  const isMusic = kind === 'music';
  const made = level(isMusic ? makeMusic(input) : makeEffect(input, recipe), (input.level || 0) + LEVELS[kind]);
  const format = isMusic ? { rate: 32000, quality: 3 } : { quality: 4 };
  return writeSound(isMusic ? made : made.map(soften), folder, `sounds/${recipe}.ogg`, format);
}

// An effect is a list of layers; each may begin "at" a time and be repeated at random distances.
function makeEffect({ layers, loop }, recipe) {
  const random = randomFrom(recipe);
  const parts = layers.flatMap((layer) => {
    const { at = 0, volume = 1, repeat = 1, every = 0.1, spread = 0, vary = 0 } = layer;
    const whole = repeat === 1 || !vary ? makeLayer(layer, random) : null;
    return Array.from({ length: repeat }, (_, i) => ({
      start: Math.round((at + i * every + random() * spread) * RATE),
      samples: whole || makeLayer(layer, random, 2 ** (((random() * 2 - 1) * vary) / 12)),
      volume: repeat === 1 ? volume : volume * (0.7 + 0.3 * random()),
    }));
  });
  const mix = new Float32Array(Math.max(...parts.map(({ start, samples }) => start + samples.length)));
  for (const { start, samples, volume } of parts) {
    for (let i = 0; i < samples.length; i++) mix[start + i] += samples[i] * volume;
  }
  return loop ? [closeLoop(mix, loop)] : trim([mix]);
}

function makeLayer(layer, random, tune = 1) {
  if (layer.play) {
    const { notes, length } = parseNotes(layer.notes, layer.step || 0.1);
    const held = notes.map((note) => ({ ...note, length: layer.hold || note.length }));
    const [left, right] = render([{ ...layer, volume: 1, notes: held }], length + (layer.hold || 0) + TAIL);
    return balance(left.map((sample, i) => (sample + right[i]) / 2));
  }
  if (layer.say) {
    const speaker = { pitch: (layer.pitch || 0) + 12 * Math.log2(tune), pace: layer.pace || 1 };
    return balance(trim(cry(layer.say, speaker))[0]);
  }
  if (layer.wave && !WAVES[layer.wave]) {
    throw new ContentError(`there is no wave "${layer.wave}" (there are ${Object.keys(WAVES).join(', ')})`);
  }
  const tuned = (value) => (Array.isArray(value) ? value.map((part) => part * tune) : value && value * tune);
  return balance(synthesise({ ...layer, pitch: tuned(layer.pitch), noise: tuned(layer.noise) }, random));
}

// Layers of all kinds meet at one loudness, so that "volume" compares them.
const balance = (samples) => level([samples], -20)[0];

// What follows the end fades into the beginning: the sound can go round without a seam. Noise needs a fuller fade
// (curve 0.5) than two takes of the same notes (1).
function closeLoop(samples, seconds, curve = 0.5) {
  const length = Math.round(seconds * RATE);
  const over = samples.length - length;
  if (over <= 0 || over > length) throw new ContentError(`"loop" (${seconds} s) must be a little shorter than the sound`);
  const out = samples.slice(0, length);
  for (let i = 0; i < over; i++) {
    const part = i / over;
    out[i] = out[i] * part ** curve + samples[length + i] * (1 - part) ** curve;
  }
  return out;
}

// Music is a row of chords, a bar each. A track plays "notes", or a "pattern" of the bar's chord tones. It goes round
// more than once and the second round is kept, so that what rings on at the end is heard at the beginning.
function makeMusic({ tempo, chords, beats = 4, tracks }) {
  const beat = 60 / tempo;
  const bar = beats * beat;
  const bars = chords.split(/[\s|]+/).filter(Boolean);
  const length = bars.length * bar;
  const parts = tracks.map((track) => ({ ...track, notes: trackNotes(track, bars, beat, bar, length) }));
  const rounds = parts.map((part) => ({
    ...part,
    notes: [0, 1, 2].flatMap((round) => part.notes.map((note) => ({ ...note, time: note.time + round * length }))),
  }));
  const start = Math.round(length * RATE);
  return render(rounds, 2 * length + SEAM).map((channel) => closeLoop(channel.slice(start), length, 1));
}

function trackNotes({ notes, pattern, play, octave = 0, step = 0.5, strength = 1 }, bars, beat, bar, length) {
  if (notes) {
    const melody = parseNotes(notes, step * beat);
    if (Math.abs(melody.length - length) > 0.01) {
      throw new ContentError(`the notes of "${play}" last ${(melody.length / beat).toFixed(2)} beats, the chords ${length / beat}`);
    }
    return melody.notes.map((note) => ({ ...note, note: note.note + 12 * octave, strength }));
  }
  return bars.flatMap((chord, i) => {
    const read = play === 'drums' ? undefined : (tone) => chordTone(chord, Number(tone)) + 12 * octave;
    const part = parseNotes(pattern, step * beat, read);
    if (Math.abs(part.length - bar) > 0.01) {
      throw new ContentError(`the pattern of "${play}" lasts ${(part.length / beat).toFixed(2)} beats, a bar ${bar / beat}`);
    }
    return part.notes.map((note) => ({ ...note, time: note.time + i * bar, strength }));
  });
}

module.exports = { plan, run };
