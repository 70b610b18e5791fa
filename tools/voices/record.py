"""Records what two lists of tools/content/lines have as missing, on all cores: record.py en.tsv de.tsv
Several takes are made of each line, and the one that is understood best stays."""
import csv
import os
import re
import signal
import sys
from concurrent.futures import ProcessPoolExecutor, as_completed
from dataclasses import dataclass
from importlib import import_module
from itertools import product
from multiprocessing import active_children
from pathlib import Path

import numpy as np

from ear import hears, understood
from sound import RATE, between_pauses, save

SURE = 0.9  # so well understood that no other take is made
POOR = 0.4
TALE = 5.4  # seconds: the pictures of a fairy tale wait no longer for a sentence


@dataclass
class Line:
    language: str
    who: str
    what: str
    words: str
    file: Path
    recording: Path | None


def read_lines(table):
    language = Path(table).stem
    with open(table, newline="") as rows:
        for row in csv.DictReader(rows, delimiter="\t", quoting=csv.QUOTE_NONE):
            file = Path(row["folder"], "voice", language, row["name"] + ".opus")
            yield Line(language, row["who"], row["what"], row["words"], file, Path(row["recorded"]) if row["recorded"] != "no" else None)


def make_room(file, lines):
    """What lies there may be the recording of another line by now: it moves to that one's place."""
    for line in lines:
        if line.recording == file != line.file:
            make_room(line.file, lines)
            line.file.parent.mkdir(parents=True, exist_ok=True)
            os.rename(file, line.file)


def record(line):
    """Its sound, how well it is understood, and what is heard if that isn't clear."""
    speaker = import_module({"en": "english", "de": "german"}[line.language])
    sound, words = speaker.noise(line.words, line.who)
    chance = None
    if words:
        chance, said = best_take(line, words, speaker)
        sound = said if sound is None else np.concatenate([0.5 * sound * np.abs(said).max() / np.abs(sound).max(), np.zeros(RATE // 12), said])
    unclear = chance is not None and (chance < POOR or "[" in words)
    return sound, chance, hears(sound, line.language) if unclear else None


def best_take(line, words, speaker):
    alone = product(["{}"], speaker.PACE["few words"])
    for ways in takes(words, speaker), alone:  # some words can't be cut out of what is said around them
        best = (-1, None)
        for text, speed in ways:
            sound = take(line, words, speaker, text, speed)
            if sound is not None:
                best = max(best, (understood(sound, words, line.language), sound), key=lambda each: each[0])
            if best[0] > SURE:
                break
        if best[1] is not None:
            return best


def take(line, words, speaker, text, speed):
    """Nothing, if there is no pause where it should be cut."""
    parts = text.split("|")
    which = next(i for i, part in enumerate(parts) if "{}" in part)
    said = text.replace("| ", "").format(words if words[-1] in ".!?" or "{}," in text else words.rstrip(":") + ".")
    sound = between_pauses(speaker.say(said, line.who, speed), len(parts), which)
    if line.what == "tale" and sound is not None and len(sound) > TALE * RATE:
        return take(line, words, speaker, text, speed + 0.05)
    return sound


def takes(words, speaker):
    """What to say, and how fast. A few words are said best in company, and cut out."""
    piece = speaker.PIECES.get(words)
    if len(re.sub(r"\[.*?\]", "it", words).split()) > 3 and not piece:
        return product(["{}"], speaker.PACE["sentence"])
    return [*product([piece] if piece else [], speaker.PACE["sentence"]), *product(speaker.COMPANY, speaker.PACE["few words"])]


def finish(job, line, progress):
    """Saves what is recorded, and tells of it."""
    try:
        sound, chance, heard = job.result()
        save(sound, line.words, line.file)
    except Exception as fault:
        print(f"{progress}  {line.file}  could not be recorded: {fault}", flush=True)
        return False
    mark = "a sound" if chance is None else f"{chance:.0%} understood"
    print(f"{progress}  {line.file}  “{line.words}”  {mark}" + (f", heard as “{heard}”" if heard else ""), flush=True)
    return True


def main():
    lines = [line for table in sys.argv[1:] for line in read_lines(table)]
    missing = [line for line in lines if not line.recording]
    for line in missing:
        make_room(line.file, lines)
    signal.signal(signal.SIGTERM, signal.default_int_handler)
    memory = os.sysconf("SC_PHYS_PAGES") * os.sysconf("SC_PAGE_SIZE") / 2**30
    processes = max(1, min(len(os.sched_getaffinity(0)), int(memory / 2)))  # each takes a gigabyte
    with ProcessPoolExecutor(processes, initializer=signal.signal, initargs=(signal.SIGINT, signal.SIG_IGN)) as pool:
        try:
            jobs = {pool.submit(record, line): line for line in missing}
            finished = [finish(job, jobs[job], f"{done}/{len(jobs)}") for done, job in enumerate(as_completed(jobs), 1)]
        except KeyboardInterrupt:
            for process in active_children():
                process.kill()
            sys.exit("voices: stopped. What is recorded stays, and the next run goes on with the rest.")
    sys.exit(0 if all(finished) else 1)


if __name__ == "__main__":
    main()
