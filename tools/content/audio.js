// What voices and sounds share: running the sound tools, reading WAV, levelling and writing Ogg files.
const { execFileSync } = require('child_process');
const fs = require('fs');
const koffi = require('koffi');
const path = require('path');
const { ContentError } = require('./json');

const RATE = 44100;
const SPEECH_SETTINGS = {
  4002: 20000, // bits a second
  4006: 1, // as many as each moment needs,
  4020: 1, // but never many more
  4010: 5, // effort
  14004: 0, // no room for comments
  14006: 1, // the stream's number, so that equal lines are equal files
};

function tool(name, args, input) {
  try {
    return execFileSync(name, args.map(String), { input, stdio: ['pipe', 'pipe', 'pipe'], maxBuffer: 1 << 28 });
  } catch (error) {
    if (error.code === 'ENOENT') throw new ContentError(`"${name}" is not installed: run tools/setup`);
    throw new ContentError(`${name} ${args.join(' ')}: ${String(error.stderr || error).trim()}`);
  }
}

// A tool that is called for thousands of lines is loaded into this process.
function library(file) {
  try {
    return koffi.load(file);
  } catch {
    throw new ContentError(`"${file}" is not installed: run tools/setup`);
  }
}

// A sound is a list of channels, a channel a list of samples from -1 to 1.
function readSound(file) {
  if (file.endsWith('.opus')) {
    const { samples, rate } = readOpus(file);
    return [resampled(samples, rate / RATE)];
  }
  const bytes = tool('sox', [file, '-t', 'f32', '-r', RATE, '-c', 1, '-']);
  return [new Float32Array(bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + (bytes.length & ~3)))];
}

// Its first channel, at its own rate.
function readOpus(file) {
  sndfile ??= loadSndfile();
  const info = {};
  const handle = sndfile.open(file, READ, info);
  if (!handle || info.frames > LONGEST) throw new ContentError(`${file} can't be read`);
  const heard = new Float32Array(info.frames * info.channels);
  sndfile.read(handle, heard, info.frames);
  sndfile.close(handle);
  return { samples: heard.filter((_, i) => i % info.channels === 0), rate: info.rate };
}

// The words that a recording was given as its title, if any: "title=Hello!" stands in an Ogg file after its length.
function titleOf(file) {
  const bytes = fs.readFileSync(file);
  const start = bytes.toString('latin1').search(/[^]{3}\0title=/i) + 4;
  return start < 4 ? undefined : bytes.toString('utf8', start + 'title='.length, start + bytes.readUInt32LE(start - 4));
}

// The samples (16 bits, one channel) of a WAV file.
function readWave(bytes) {
  const start = bytes.indexOf('data') + 8;
  const samples = new Int16Array(Uint8Array.from(bytes.subarray(start, start + ((bytes.length - start) & ~1))).buffer);
  return { samples, rate: bytes.readUInt32LE(24) };
}

// What a synthesiser said, played faster by "speed".
const played = ({ samples, rate }, speed) => resampled(Float32Array.from(samples, (sample) => sample / 32768), (speed * rate) / RATE);

function resampled(heard, step) {
  const samples = new Float32Array(Math.max(0, Math.floor((heard.length - 3) / step)));
  for (let i = 0; i < samples.length; i++) {
    const at = Math.floor(i * step);
    const t = i * step - at;
    const [a, b, c, d] = [heard[at], heard[at + 1], heard[at + 2], heard[at + 3]];
    samples[i] = b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
  }
  return samples;
}

function writeSound(signal, folder, file, { rate = RATE, quality = 4 } = {}) {
  const [left, right] = signal;
  const all = right ? new Float32Array(2 * left.length) : left;
  if (right) for (let i = 0; i < left.length; i++) [all[2 * i], all[2 * i + 1]] = [left[i], right[i]];
  const target = path.join(folder, file);
  fs.mkdirSync(path.dirname(target), { recursive: true });
  if (rate === RATE) writeVorbis(all, signal.length, target, quality);
  else {
    const bytes = Buffer.from(all.buffer, all.byteOffset, all.byteLength);
    tool('sox', ['-R', '-t', 'f32', '-r', RATE, '-c', signal.length, '-', '-C', quality, '-r', rate, target], bytes);
  }
  return { files: [file], length: Math.round((1000 * left.length) / RATE) / 1000 };
}

const [READ, WRITE] = [0x10, 0x20]; // libsndfile's numbers
const LONGEST = 1e9; // samples; a file without its end seems to have more
const OGG_VORBIS = 0x200060;
const SET_QUALITY = 0x1301;

function writeVorbis(samples, channels, target, quality) {
  sndfile ??= loadSndfile();
  const file = sndfile.open(target, WRITE, { frames: 0, rate: RATE, channels, format: OGG_VORBIS, sections: 0, seekable: 0 });
  if (!file) throw new ContentError(`${target} can't be written`);
  sndfile.command(file, SET_QUALITY, [quality / 10], 8);
  const written = sndfile.write(file, samples, samples.length);
  if (sndfile.close(file) || Number(written) !== samples.length) throw new ContentError(`${target} can't be written`);
}

let sndfile;

function loadSndfile() {
  const functions = library('libsndfile.so.1');
  koffi.struct('SoundInfo', { frames: 'int64_t', rate: 'int', channels: 'int', format: 'int', sections: 'int', seekable: 'int' });
  return {
    open: functions.func('void *sf_open(const char *file, int mode, _Inout_ SoundInfo *info)'),
    read: functions.func('int64_t sf_readf_float(void *file, _Out_ float *samples, int64_t frames)'),
    command: functions.func('int sf_command(void *file, int command, double *value, int size)'),
    write: functions.func('int64_t sf_write_float(void *file, const float *samples, int64_t count)'),
    close: functions.func('int sf_close(void *file)'),
  };
}

// Opus, because Vorbis begins every file with code books as large as a short line itself.
function writeSpeech([samples], folder, file) {
  const target = path.join(folder, file);
  fs.mkdirSync(path.dirname(target), { recursive: true });
  opus ??= loadOpus();
  const encoder = opus.create(target, opus.comments, RATE, 1, 0, null);
  if (!encoder) throw new ContentError(`${target} can't be written`);
  for (const [setting, value] of Object.entries(SPEECH_SETTINGS)) opus.set(encoder, Number(setting), 'int', value);
  const failed = opus.write(encoder, samples, samples.length) || opus.finish(encoder);
  opus.close(encoder);
  if (failed) throw new ContentError(`${target} can't be written`);
  return { files: [file], length: Math.round((1000 * samples.length) / RATE) / 1000 };
}

let opus;

function loadOpus() {
  const encoder = library('libopusenc.so.0');
  return {
    comments: encoder.func('void *ope_comments_create()')(),
    create: encoder.func('void *ope_encoder_create_file(const char *file, void *comments, int rate, int channels, int family, int *error)'),
    set: encoder.func('int ope_encoder_ctl(void *encoder, int setting, ...)'),
    write: encoder.func('int ope_encoder_write_float(void *encoder, const float *samples, int count)'),
    finish: encoder.func('int ope_encoder_drain(void *encoder)'),
    close: encoder.func('void ope_encoder_destroy(void *encoder)'),
  };
}

// Silence at both ends goes, but for a few milliseconds; a short fade keeps the cut from clicking.
function trim(signal, floor = 0.004, tail = 0.04) {
  const loud = (i) => signal.some((channel) => Math.abs(channel[i]) > floor);
  const length = signal[0].length;
  let start = 0;
  let end = length - 1;
  while (start < length && !loud(start)) start++;
  while (end > start && !loud(end)) end--;
  start = Math.max(0, start - 0.005 * RATE);
  end = Math.min(length, Math.round(end + tail * RATE));
  return signal.map((channel) => fade(channel.slice(start, end), 0.002, 0.02));
}

function fade(channel, lengthIn, lengthOut) {
  const steps = (seconds) => Math.min(Math.floor(seconds * RATE), channel.length);
  for (let i = 0, n = steps(lengthIn); i < n; i++) channel[i] *= i / n;
  for (let i = 0, n = steps(lengthOut); i < n; i++) channel[channel.length - 1 - i] *= i / n;
  return channel;
}

// What brings the loudest quarter of a second to a level in decibels.
function gainTo(decibels, [left, right = left], rate = RATE) {
  const window = Math.min(Math.round(rate / 4), left.length);
  let sum = 0;
  let loudest = 0;
  for (let i = 0; i < left.length; i++) {
    sum += (left[i] ** 2 + right[i] ** 2) / 2;
    if (i >= window) sum -= (left[i - window] ** 2 + right[i - window] ** 2) / 2;
    if (sum > loudest) loudest = sum;
  }
  return 10 ** (decibels / 20) / Math.sqrt(loudest / (rate / 4) || 1);
}

// Peaks are rounded off rather than cut.
function level(signal, decibels) {
  const gain = gainTo(decibels, signal);
  return signal.map((channel) => {
    const out = new Float32Array(channel.length);
    for (let i = 0; i < out.length; i++) {
      const sample = channel[i] * gain;
      const over = Math.abs(sample) - 0.6;
      out[i] = over < 0 ? sample : Math.sign(sample) * (0.6 + 0.35 * Math.tanh(over / 0.35));
    }
    return out;
  });
}

// Ears take what lies above 3 kHz for louder than it is, small ears most of all.
function soften(channel) {
  const share = 1 - Math.exp((-2 * Math.PI * 3000) / RATE);
  let low = channel.at(-1); // a loop goes on from its end
  return channel.map((sample) => {
    low += share * (sample - low);
    return low + 0.35 * (sample - low);
  });
}

module.exports = { RATE, tool, library, readSound, readOpus, titleOf, readWave, played, writeSound, writeSpeech, trim, fade, gainTo, level, soften };
