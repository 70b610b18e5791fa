"""What is done to a sound: an array of samples, 24,000 a second."""
import os
import subprocess

import numpy as np

RATE = 24000
STEP = RATE // 100


def resampled(sound, length):
    """The same with so many samples: longer is slower and lower."""
    heights = np.fft.rfft(sound)[: length // 2 + 1]
    return np.fft.irfft(heights, length) * length / len(sound)


def between_pauses(sound, parts, which):
    """One of the parts that the longest pauses divide, without silence at its ends; nothing, if there are fewer pauses."""
    power = np.sqrt((sound[: len(sound) // STEP * STEP].reshape(-1, STEP) ** 2).mean(axis=1))
    power /= power.max()
    heard = np.flatnonzero(power > 0.02)
    gaps = np.diff(heard)
    pauses = sorted(np.argsort(-gaps, kind="stable")[: parts - 1])
    if any(gaps[pause] < 7 for pause in pauses):
        return None
    first = heard[[0, *(pause + 1 for pause in pauses)]][which]
    last = heard[[*pauses, -1]][which]
    while first > 0 and 0.004 < power[first - 1] <= 0.02:  # an f or a breath begins softly
        first -= 1
    while last + 1 < len(power) and 0.004 < power[last + 1] <= 0.02:
        last += 1
    return faded(sound[max(0, first - 1) * STEP : (last + 2) * STEP], 0.01, 0.01)


def faded(sound, start, end):
    begins, ends = int(start * RATE), int(end * RATE)
    shape = np.ones(len(sound))
    shape[:begins] = np.linspace(0, 1, begins)
    shape[-ends:] = np.linspace(1, 0, ends)
    return sound * shape


def stretched(sound, seconds):
    """As high as before, but slower, until it lasts so long."""
    tempo = len(sound) / RATE / seconds if seconds else 1
    if tempo >= 1:
        return sound
    slower = f"apad=pad_dur=1,rubberband=tempo={tempo},atrim=duration={seconds}"  # it keeps the end back until more comes
    return np.frombuffer(ffmpeg(sound, "-af", slower, "-f", "f32le"), dtype="<f4")


def save(sound, words, file):
    """With its words as the title. The file appears whole or not at all."""
    louder = 0.7 / np.abs(sound).max()
    opus = ffmpeg(louder * sound, "-c:a", "libopus", "-b:a", "28k", "-application", "voip", "-fflags", "+bitexact", "-metadata", f"title={words}", "-f", "opus")
    file.parent.mkdir(parents=True, exist_ok=True)
    beside = file.with_suffix(".part")
    try:
        beside.write_bytes(opus)
        os.replace(beside, file)
    finally:
        beside.unlink(missing_ok=True)


def ffmpeg(sound, *options):
    given = ["-f", "f32le", "-ar", str(RATE), "-ac", "1", "-i", "-"]
    return subprocess.run(["ffmpeg", "-v", "error", *given, *options, "-"], input=sound.astype("<f4").tobytes(), stdout=subprocess.PIPE, check=True).stdout
