"""German: Pico says a line."""
import subprocess
import tempfile
import wave

import numpy as np

from sound import RATE, resampled

COMPANY = ["Das Wort ist: | {}", "Ein Wort: | „{}“", "Wir sagen: | {}", "„{}“ | So heißt das."]
PACE = {"few words": [0.9, 0.8, 1], "sentence": [0.9, 0.8, 1, 0.75]}
PIECES = {}
SEMITONES = {"girl": 4, "boy": 3, "man": -4, "bear": -5}

# Words that it reads as if they were spelled otherwise, mostly borrowed ones.
SPELLED = {
    "Hi!": "Hai!", "Wow": "Wau", "Orange": "Orongsche", "Clever": "Klewer", "Jeep": "Dschiep", "Yo-Yo": "Jojo", "Cupcake": "Kapp-Kehk", "Clown": "Klaun",
    "T-Shirt": "Tie Schört", "Hallöchen": "Hallöh-chen", "Puzzles": "Pusels", "baby": "bebi", "Pizzazeit": "Pitza-Zeit", "Papagei": "Papagai", "Nilpferd": "Nihl-Pferd",
    "Koala": "Ko-ala", "Keks": "Kehks", "Teddybär": "Teddi-Bär", "Oval": "Owahl", "Saxofon": "Saksofohn", "Erntezeit": "Ernte-Zeit", "Delfin": "Delfien",
}

# It is muffled: over music, half of its words were lost. So it gets the English narrator's timbre (hertz: decibels).
BRIGHTER = {0: -2, 150: -3, 250: 0, 350: -5, 450: 6, 600: 6.4, 850: 7.4, 1200: 9.6, 1700: 8.2, 2400: 10.2, 3400: 7.1, 4800: 12.3, 6500: 9.5, 7600: 4, 8200: -40, 12000: -60}


def say(text, who, speed):
    size = 2 ** (SEMITONES.get(who, 0) / 12)  # a smaller speaker speaks slower and is played faster
    for word, spelled in SPELLED.items():
        text = text.replace(word, spelled)
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        subprocess.run(["pico2wave", "-l", "de-DE", "-w", file.name, f'<speed level="{round(100 * speed / size)}">{text}</speed>'], check=True)
        with wave.open(file.name) as said:
            sound = np.frombuffer(said.readframes(said.getnframes()), dtype="<i2") / 32768
    return evened(brighter(resampled(sound, round(len(sound) * 1.5 / size))))


def brighter(sound):
    gains = np.interp(np.fft.rfftfreq(len(sound), 1 / RATE), list(BRIGHTER), [10 ** (gain / 20) for gain in BRIGHTER.values()])
    return np.fft.irfft(np.fft.rfft(sound) * gains, len(sound))


def evened(sound):
    """Faint sounds come nearer to the loud ones, silence doesn't."""
    loudness = np.sqrt(np.convolve(sound**2, 0.004 * 0.996 ** np.arange(2000))[: len(sound)] + 1e-9)
    return sound / np.sqrt(np.maximum(loudness / np.percentile(loudness, 95), 0.03))


def noise(words, who):
    if "[" in words:
        raise ValueError("the German voice can't read the phonemes in [ ]; write a word for them, or record the line by hand")
    return None, words
