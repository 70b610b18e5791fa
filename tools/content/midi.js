// Notes played by a General MIDI sound font. A note is written as name and octave ("C4", "F#5"), several at once
// with "+", a rest as "-", a length in steps after ":" ("C4+E4:2").
const fs = require('fs');
const { ContentError } = require('./json');
const { RATE, library } = require('./audio');

const FONT = '/usr/share/sounds/sf3/MuseScore_General_Lite.sf3';
const DRUM_CHANNEL = 9;
const WARNINGS = 2; // the synthesiser's number
const CONTROLS = { volume: 7, pan: 10, room: 91 };
const INSTRUMENTS = {
  piano: 0, electric_piano: 4, celesta: 8, glockenspiel: 9, music_box: 10, vibraphone: 11, marimba: 12, xylophone: 13,
  bells: 14, dulcimer: 15, organ: 19, accordion: 21, harmonica: 22, guitar: 24, steel_guitar: 25, jazz_guitar: 26,
  bass: 32, soft_bass: 33, violin: 40, cello: 42, pizzicato: 45, harp: 46, timpani: 47, strings: 48, slow_strings: 49,
  choir: 52, trumpet: 56, trombone: 57, tuba: 58, french_horn: 60, brass: 61, saxophone: 65, oboe: 68, clarinet: 71,
  piccolo: 72, flute: 73, recorder: 74, pan_flute: 75, bottle: 76, whistle: 78, ocarina: 79, warm_pad: 89, sitar: 104,
  banjo: 105, kalimba: 108, fiddle: 110, tinkle_bell: 112, steel_drums: 114, woodblock: 115, sea: 122, birds: 123,
  telephone: 124, applause: 126,
};
// By how many decibels an instrument is made louder, so that all stand at their places in a tune.
const LOUDER = {
  vibraphone: 15, music_box: 9, pizzicato: 5, harp: 4, warm_pad: 3, clarinet: 2, kalimba: 2, ocarina: -2, xylophone: -2,
  piano: -3, recorder: -3, banjo: -3, pan_flute: -4, bass: -4, marimba: -4, flute: -4, soft_bass: -5, drums: -5, birds: -13,
};
const VOLUME = 53; // of the synthesiser's 127: there is room above it for 15 decibels
const DRUMS = {
  kick: 35, stick: 37, snare: 38, clap: 39, hat: 42, open_hat: 46, crash: 49, ride: 51, tambourine: 54, cowbell: 56,
  bongo: 60, low_bongo: 61, conga: 63, shaker: 70, whistle: 71, guiro: 73, claves: 75, block: 76, low_block: 77,
  cuica: 79, triangle: 81, sleigh: 83,
};
const STEPS = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
const CHORDS = { '': [0, 4, 7], m: [0, 3, 7], 7: [0, 4, 7, 10], maj7: [0, 4, 7, 11], m7: [0, 3, 7, 10], 6: [0, 4, 7, 9], sus: [0, 5, 7] };

function noteNumber(text) {
  if (text in DRUMS) return DRUMS[text];
  const found = /^([A-G])([#b]?)(\d)$/.exec(text);
  if (!found) throw new ContentError(`"${text}" is no note`);
  return 12 * (Number(found[3]) + 1) + STEPS[found[1]] + ({ '#': 1, b: -1 }[found[2]] || 0);
}

function parseNotes(text, step, read = noteNumber) {
  const notes = [];
  let time = 0;
  for (const word of text.split(/[\s|]+/).filter(Boolean)) {
    const [names, length = 1] = word.split(':');
    if (names !== '-') names.split('+').forEach((name) => notes.push({ time, length: length * step, note: read(name, time) }));
    time += length * step;
  }
  return { notes, length: time };
}

// "Am7" with a root near middle C; its tones go on upwards: 1 2 3, then 4 is the root an octave higher.
function chordTone(chord, tone) {
  const found = /^([A-G])([#b]?)(.*)$/.exec(chord);
  if (!found || !CHORDS[found[3]]) throw new ContentError(`"${chord}" is no chord`);
  const root = noteNumber(found[1] + found[2] + '4');
  const steps = CHORDS[found[3]];
  const index = tone - 1;
  return (root > 66 ? root - 12 : root) + steps[index % steps.length] + 12 * Math.floor(index / steps.length);
}

// tracks: [{ play, volume, pan, notes: [{ time, length, note, strength }] }], times in seconds.
function render(tracks, length) {
  synth ??= loadSynth();
  const player = synth.open();
  const count = Math.round(length * RATE);
  const [left, right] = [new Float32Array(count), new Float32Array(count)];
  let now = 0;
  const playUntil = (end) => {
    if (end > now) synth.write(player, end - now, left, now, 1, right, now, 1);
    now = Math.max(now, end);
  };
  for (const { time, send, values } of eventsOf(tracks, length)) {
    playUntil(Math.min(count, Math.round(time * RATE)));
    send(player, ...values);
  }
  playUntil(count);
  synth.close(player);
  return [left, right];
}

function eventsOf(tracks, length) {
  const events = [];
  let free = 0;
  for (const { play, volume = 1, pan = 0, room = 0.4, notes } of tracks) {
    if (play !== 'drums' && !(play in INSTRUMENTS)) {
      throw new ContentError(`there is no instrument "${play}" (there are ${Object.keys(INSTRUMENTS).join(', ')}, drums)`);
    }
    const channel = play === 'drums' ? DRUM_CHANNEL : free === DRUM_CHANNEL ? (free += 2) - 1 : free++;
    const add = (time, order, send, ...values) => events.push({ time, order, send, values: [channel, ...values] });
    if (play !== 'drums') add(0, 0, synth.choose, INSTRUMENTS[play]);
    add(0, 0, synth.control, CONTROLS.volume, Math.round(VOLUME * 10 ** ((LOUDER[play] || 0) / 40)));
    add(0, 0, synth.control, CONTROLS.pan, Math.round(64 + 63 * pan));
    add(0, 0, synth.control, CONTROLS.room, Math.round(127 * room));
    for (const { time, length: held, note, strength = 1 } of notes) {
      if (time >= length) continue;
      add(time, 2, synth.press, note, Math.max(1, Math.min(127, Math.round(100 * volume * strength))));
      add(time + held * 0.98, 1, synth.release, note);
    }
  }
  return events.sort((a, b) => a.time - b.time || a.order - b.order);
}

let synth;

// Its font stays for all that this process renders. Each tune has a player of its own, for one that is reset rings on.
function loadSynth() {
  if (!fs.existsSync(FONT)) throw new ContentError('the sound font is not installed (Debian package: musescore-general-soundfont-small)');
  const fluidsynth = library('libfluidsynth.so.3');
  const settings = fluidsynth.func('void *new_fluid_settings()')();
  const set = (type, name, value) => fluidsynth.func(`int fluid_settings_set${type}(void *settings, const char *name, ${type === 'int' ? type : 'double'} value)`)(settings, name, value);
  set('num', 'synth.sample-rate', RATE);
  set('num', 'synth.gain', 1.7);
  set('int', 'synth.dynamic-sample-loading', 1); // most of its samples are never heard
  set('int', 'synth.chorus.active', 0);
  fluidsynth.func('void *fluid_set_log_function(int level, void *listener, void *data)')(WARNINGS, null, null); // of players without a font
  const create = fluidsynth.func('void *new_fluid_synth(void *settings)');
  const end = fluidsynth.func('void delete_fluid_synth(void *synth)');
  const lend = fluidsynth.func('int fluid_synth_add_sfont(void *synth, void *font)');
  const takeBack = fluidsynth.func('int fluid_synth_remove_sfont(void *synth, void *font)');
  const owner = create(settings);
  fluidsynth.func('int fluid_synth_sfload(void *synth, const char *font, int reset)')(owner, FONT, 1);
  const font = fluidsynth.func('void *fluid_synth_get_sfont(void *synth, uint index)')(owner, 0);
  const command = (name, ...values) => fluidsynth.func(`fluid_synth_${name}`, 'int', ['void *', ...values.map(() => 'int')]);
  return {
    open() {
      const player = create(settings);
      lend(player, font);
      return player;
    },
    close(player) {
      takeBack(player, font);
      end(player);
    },
    choose: command('program_change', 'channel', 'instrument'),
    control: command('cc', 'channel', 'control', 'value'),
    press: command('noteon', 'channel', 'note', 'strength'),
    release: command('noteoff', 'channel', 'note'),
    write: fluidsynth.func('int fluid_synth_write_float(void *synth, int count, float *left, int at, int step, float *right, int at2, int step2)'),
  };
}

module.exports = { parseNotes, chordTone, render };
