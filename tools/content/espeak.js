// eSpeak NG as a library: it starts once, and then says a line within milliseconds.
const fs = require('fs');
const koffi = require('koffi');
const os = require('os');
const path = require('path');
const { library } = require('./audio');

const SYNCHRONOUS = 2;
const [RATE, PITCH] = [1, 3]; // its numbers for these settings
const UTF8_WITH_PHONEMES_AND_PAUSE = 0x1 | 0x100 | 0x1000;

const SCRATCH = path.join(os.tmpdir(), `phonemes-${process.pid}.txt`);

let running;

// Gives { samples, rate }.
function say(voice, text, pace, pitch) {
  running ??= start();
  if (running.voice !== voice) running.setVoice(voice);
  running.voice = voice;
  running.set(RATE, pace, 0);
  running.set(PITCH, pitch, 0);
  running.heard = [];
  running.speak(text, Buffer.byteLength(text) + 1, 0, 0, 0, UTF8_WITH_PHONEMES_AND_PAUSE, null, null);
  const samples = Buffer.concat(running.heard.map((part) => Buffer.from(part.buffer)));
  return { samples: new Int16Array(Uint8Array.from(samples).buffer), rate: running.rate };
}

// How it would say a word, in its own phonemes.
function phonemesOf(voice, word) {
  running ??= start();
  const file = running.open(SCRATCH, 'w');
  running.trace(1, file);
  say(voice, word, 175, 50);
  running.trace(0, null);
  running.close(file);
  const phonemes = fs.readFileSync(SCRATCH, 'utf8').trim();
  fs.rmSync(SCRATCH);
  return phonemes;
}

function start() {
  const espeak = library('libespeak-ng.so.1');
  const libc = library('libc.so.6');
  const Listener = koffi.pointer(koffi.proto('int Listener(void *samples, int count, void *events)'));
  const rate = espeak.func('int espeak_Initialize(int output, int buffer, const char *data, int options)')(SYNCHRONOUS, 0, null, 0);
  const listen = (samples, count) => {
    if (count > 0) running.heard.push(koffi.decode(samples, 'int16_t', count));
    return 0;
  };
  espeak.func('espeak_SetSynthCallback', 'void', [Listener])(koffi.register(listen, Listener));
  return {
    rate,
    setVoice: espeak.func('int espeak_SetVoiceByName(const char *name)'),
    set: espeak.func('int espeak_SetParameter(int setting, int value, int isRelative)'),
    trace: espeak.func('void espeak_SetPhonemeTrace(int mode, void *file)'),
    open: libc.func('void *fopen(const char *file, const char *mode)'),
    close: libc.func('int fclose(void *file)'),
    speak: espeak.func('int espeak_Synth(const char *text, size_t size, uint position, int unit, uint end, uint flags, void *id, void *data)'),
  };
}

module.exports = { say, phonemesOf };
