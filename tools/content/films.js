// Films: every tale of a film.json becomes an MP4 with music and effects, an MP3 for each language that adds the words
// to those, and an entry of the built-in catalogue. content/README.md tells the form.
const { spawn } = require('child_process');
const crypto = require('crypto');
const { once } = require('events');
const fs = require('fs');
const path = require('path');
const { RATE, tool, readSound, trim, level } = require('./audio');
const { readRig } = require('./film_puppets');
const { openStage, WIDTH, HEIGHT } = require('./film_stage');
const { mergedEntries } = require('./folders');
const { ContentError } = require('./json');
const { speak, faultOf } = require('./speech');
const { LANGUAGES, linesToRecord } = require('./voices');

const FPS = 15;
const LINE = { seconds: 6, begins: 0.3, room: 5.5, pace: 0.87, fastest: 1.2, level: -17 };
const MUSIC = 0.55;
const ENCODING = {
  pictures: ['-colorspace', 'bt709', '-pix_fmt', 'yuv420p', '-c:v', 'libx264', '-preset', 'veryfast', '-tune', 'animation', '-crf', 30, '-x264-params', 'chroma-qp-offset=-6'],
  filmSound: ['-c:a', 'aac', '-aac_coder', 'fast', '-ar', 24000, '-b:a', '32k'],
  // No frame borrows bits from those before it: where a child turns the page, the player has not read them and would complain.
  narration: ['-ar', 22050, '-b:a', '48k', '-compression_level', 7, '-reservoir', 0],
};

const hash = (file) => crypto.createHash('sha1').update(fs.readFileSync(file)).digest('hex');

// "out" holds the pictures, cut-outs and sounds already.
function plan(out) {
  const indexes = new Map();
  const built = {
    index: (file) => indexes.get(file) ?? indexes.set(file, JSON.parse(fs.readFileSync(`${out}/${file}`))).get(file),
    // So that a film is made again when one of its files has changed.
    stamp: (entry) => ({ ...entry, bytes: entry.file && hash(`${out}/${entry.file}`) }),
  };
  const tales = mergedEntries('film.json').map((entry) => planTale(entry, built));
  const catalogue = { type: 'BuiltInModuleConfig', fairyTales: tales.map((tale) => tale.listing) };
  return {
    jobs: [...tales.map((tale) => tale.film), ...tales.map((tale) => tale.narration)],
    index: () => ({ 'data/BuiltInTales.json': catalogue }),
  };
}

function planTale(entry, built) {
  const { name, value, file, wrong } = entry;
  const find = (list, wanted) => built.stamp(built.index(`${list}.json`)[wanted] ?? wrong(`"${wanted}" isn't among the ${list}`));
  const lines = linesOf(entry);
  for (const line of lines) {
    for (const language of LANGUAGES) if (faultOf(language, line[language])) wrong(`"${line.en}" ${faultOf(language, line[language])} in "${language}"`);
  }

  let length = 0;
  const effects = [];
  const pages = value.pages.map(({ say, things, sounds = [] }) => {
    const start = length;
    length += say.length * LINE.seconds;
    effects.push(...sounds.map(([at, sound]) => ({ at: start + at, ...find('sounds', sound) })));
    const spread = (thing) => (typeof thing === 'string' ? (value.sets?.[thing] ?? wrong(`there is no set "${thing}"`)).flatMap(spread) : thing);
    return { start, end: length, things: things.flatMap(spread) };
  });
  const sound = { length, effects, music: find('sounds', value.music) };

  const [sprites, rigs] = [{}, {}];
  for (const { picture, holds, puppet, acts = [] } of pages.flatMap((page) => page.things)) {
    for (const wanted of [picture, holds].filter(Boolean)) sprites[wanted] ??= find('sprites', wanted);
    if (!puppet) continue;
    rigs[puppet] ??= readRig(puppet, value.clips, built, wrong);
    for (const clip of acts.flatMap(([, act]) => act.split('+'))) if (!rigs[puppet].clips[clip]) wrong(`${puppet} has no clip "${clip}"`);
  }

  const [video, audio] = [`films/${name}.mp4`, `films/${name}.{language}.mp3`];
  const subtitles = pages.map(({ start }) => new Date(start * 1000).toISOString().slice(11, 19));
  return {
    film: { id: video, input: { video, sound, pages, sprites, rigs }, place: file },
    narration: { id: audio, input: { audio, sound, said: Object.fromEntries(LANGUAGES.map((language) => [language, saidIn(language, lines)])) }, place: file },
    listing: { id: name, name: value.name, thumb: find('sprites', value.thumb).file, audio, video, subtitles },
  };
}

// Like the lines of a voice.json, but each one's name is its number.
function linesOf({ value, file }) {
  const line = (words, i) => ({ ...words, is: 'tale', name: `${i + 1}`, key: `${i + 1}`, folder: path.dirname(file) });
  return value.pages.flatMap((page) => page.say).map(line);
}

const readTales = () => mergedEntries('film.json').map(linesOf);

// The words of each line, or their recording.
function saidIn(language, lines) {
  const recordings = new Map(linesToRecord(lines, [language]).map(({ words, recording }) => [words, recording]));
  return lines.map(({ [language]: words }) => {
    const recording = recordings.get(words);
    return recording ? { recording, bytes: hash(recording) } : { words };
  });
}

function run(input, folder) {
  fs.mkdirSync(`${folder}/films`, { recursive: true });
  return (input.video ? shoot : narrate)(input, mix(input.sound, folder), folder);
}

function mix({ length, music, effects }, folder) {
  const [tune] = readSound(path.join(folder, music.file));
  const samples = new Float32Array(length * RATE);
  for (let i = 0; i < samples.length; i++) samples[i] = MUSIC * tune[i % tune.length] * Math.min(1, (samples.length - i) / RATE);
  const heard = {};
  for (const { at, file } of effects) add(samples, (heard[file] ??= readSound(path.join(folder, file))[0]), at, 0.6);
  return samples;
}

function add(samples, more, seconds, volume) {
  const start = Math.round(seconds * RATE);
  for (let i = 0; i < more.length && start + i < samples.length; i++) samples[start + i] += more[i] * volume;
}

const encode = (samples, settings, file) =>
  tool('ffmpeg', ['-v', 'error', '-y', '-f', 'f32le', '-ar', RATE, '-ac', 1, '-i', '-', ...settings, file], Buffer.from(samples.buffer));

function narrate({ audio, said }, background, folder) {
  const files = [];
  for (const [language, lines] of Object.entries(said)) {
    const samples = background.slice();
    for (const [i, { recording, words }] of lines.entries()) {
      add(samples, recording ? play(recording) : speakInTime(language, words), i * LINE.seconds + LINE.begins, 1);
    }
    files.push(audio.replace('{language}', language));
    encode(samples, ENCODING.narration, path.join(folder, files.at(-1)));
  }
  return { files };
}

function play(recording) {
  const sound = readSound(recording);
  const [samples] = level(recording.endsWith('.opus') ? sound : trim(sound), LINE.level);
  const seconds = samples.length / RATE;
  if (seconds > LINE.room) throw new ContentError(`${recording} lasts ${seconds.toFixed(2)} seconds, and there is room for ${LINE.room}`);
  return samples;
}

// One film serves all languages, so a long line is spoken a little faster.
function speakInTime(language, words) {
  for (let pace = LINE.pace; pace <= LINE.fastest; ) {
    const [samples] = level(trim(speak(language, words, { pace })), LINE.level);
    if (samples.length <= LINE.room * RATE) return samples;
    pace *= (1.02 * samples.length) / (LINE.room * RATE);
  }
  throw new ContentError(`"${words}" can't be said in ${LINE.room} seconds`);
}

async function shoot({ video, sound, ...script }, background, folder) {
  const target = path.join(folder, video);
  const soundFile = `${target}.m4a`;
  encode(background, ENCODING.filmSound, soundFile);
  const frameAt = await openStage(script, folder);
  const inputs = ['-filter_threads', 1, '-f', 'rawvideo', '-pix_fmt', 'yuv420p', '-s', `${WIDTH}x${HEIGHT}`, '-r', FPS, '-i', '-', '-i', soundFile];
  // Each line begins with a whole picture, so that a turned page shows at once.
  const layout = ['-force_key_frames', `expr:gte(t,n_forced*${LINE.seconds})`, '-movflags', 'faststart', '-threads', 1, '-c:a', 'copy'];
  const encoder = spawn('ffmpeg', ['-v', 'error', '-y', ...inputs, ...ENCODING.pictures, ...layout, target].map(String), { stdio: ['pipe', 'ignore', 'inherit'] });
  const ended = once(encoder, 'exit');
  for (let frame = 0; frame < sound.length * FPS; frame++) await new Promise((written) => encoder.stdin.write(frameAt(frame / FPS), written));
  encoder.stdin.end();
  const [failed] = await ended;
  fs.rmSync(soundFile);
  if (failed) throw new ContentError(`ffmpeg can't write ${video}`);
  return { files: [video] };
}

module.exports = { plan, run, readTales };
