"""Speaks narration with the CPU voices.

With --natural the speech model of natural_speech.py reads; otherwise espeak-ng, which needs no model and nothing but
Python 3.9 or newer. Commands come as JSON lines on standard input, replies go out the same way. What each voice is
made of stands in the JSON file beside this program.
"""
# ruff: noqa: E402

import os
import sys

# Before any other import: libraries may print, and nothing but replies belongs to the output.
OUTPUT = os.fdopen(os.dup(1), "w", encoding="utf-8", newline="\n", buffering=1)
os.dup2(2, 1)

import json
import shutil
import subprocess
import threading
import unicodedata
import wave
from array import array
from concurrent.futures import ThreadPoolExecutor
from functools import lru_cache
from math import tanh
from operator import mul
from pathlib import Path

NORMAL_WORDS_PER_MINUTE = 142
RUN_LIMIT_SEC = 50
SILENCE = 130  # -48 dBFS
TARGET_RMS = 2920  # -21 dBFS
HIGHEST_PEAK = 28800  # -1.1 dBFS
KNEE = 16384  # -6 dBFS; louder peaks are rounded off
DEFAULT_ROW = 3
# Short codes that espeak-ng knows under another name; Indonesian comes nearest to Filipino.
LANGUAGE_VOICES = {"en": "en-us", "zh": "cmn", "pt": "pt-br", "fil": "id"}


def load_voices():
    rows = json.loads(Path(__file__).with_suffix(".json").read_text(encoding="utf-8"))
    return rows[DEFAULT_ROW], {unicodedata.normalize("NFC", row["id"]): row for row in rows}


def espeak_arguments(voice, speed, language):
    accent = voice["accent"] if language == "vi" else LANGUAGE_VOICES.get(language, language)
    words = round(NORMAL_WORDS_PER_MINUTE * voice["rate"] / 100 * speed)
    # Half the normal volume: at the full one the program clips.
    return ["-v", f"{accent}+{voice['variant']}", "-p", str(voice["pitch"]), "-s", str(words), "-a", "50"]


def cut_silence(samples):
    def first_loud(indexes):
        return next((i for i in indexes if not -SILENCE < samples[i] < SILENCE), -1)

    return samples[max(0, first_loud(range(len(samples)))) : first_loud(range(len(samples) - 1, -1, -1)) + 1]


@lru_cache(maxsize=8)
def gain_table(percent):
    """All 16-bit values after a gain, loud peaks rounded off; negative ones are found from the end."""
    room = HIGHEST_PEAK - KNEE
    up = [value * percent // 100 for value in range(32769)]
    up = [value if value < KNEE else int(KNEE + room * tanh((value - KNEE) / room)) for value in up]
    return up[:-1] + [-value for value in up[:0:-1]]


def bring_to_level(samples, rate):
    """Gives all voices one loudness, measured over the speech without its pauses."""
    # Every eighth sample tells the level well enough; plain Python is slow on all of them.
    thin, window = samples[::8], rate // 400
    blocks = [thin[start : start + window] for start in range(0, len(thin), window)]
    spoken = [block for block in blocks if max(block) > SILENCE] or blocks
    power = sum(sum(map(mul, block, block)) for block in spoken) / sum(map(len, spoken))
    table = gain_table(round(TARGET_RMS / power**0.5 * 50) * 2)
    return array("h", [table[sample] for sample in samples])


class SimpleSpeech:
    speed_applied = True
    bring_to_level = staticmethod(bring_to_level)

    def __init__(self, espeak):
        self.espeak = espeak

    def speak(self, voice, command):
        speed = float(command.get("speed") or 1)
        arguments = espeak_arguments(voice, speed, command.get("language") or "vi")
        # Double brackets would be read as phoneme codes.
        text = command["text"].replace("[[", "[ [")
        run = subprocess.run(
            [self.espeak, *arguments, "-b", "1", "--stdin", "--stdout"],
            input=text.encode("utf-8", "ignore"),
            capture_output=True,
            timeout=RUN_LIMIT_SEC,
            check=False,
        )
        if run.returncode != 0:
            raise RuntimeError(run.stderr.decode("utf-8", "replace").strip())
        rate = int.from_bytes(run.stdout[24:28], "little")
        # The header names a placeholder length, so everything after its 44 bytes is sound.
        samples = array("h", run.stdout[44 : len(run.stdout) // 2 * 2])
        if sys.byteorder == "big":
            samples.byteswap()
        return samples, rate


def write_narration(speech, voice, command):
    samples, rate = speech.speak(voice, command)
    samples = cut_silence(samples)
    if not samples:
        raise RuntimeError("the voice gave no sound")
    samples = speech.bring_to_level(samples, rate)
    pause = array("h", bytes(2 * round(rate * float(command.get("tail_pad_sec") or 0))))
    with wave.open(command["output_path"], "wb") as file:
        file.setparams((1, 2, rate, 0, "NONE", ""))
        file.writeframes((samples + pause).tobytes())


def open_speech(is_natural, voices):
    if is_natural:
        from natural_speech import NaturalSpeech

        return NaturalSpeech(list(voices.values()), int(os.environ.get("VIENEU_THREADS") or 0))
    espeak = shutil.which("espeak-ng")
    if espeak is None:
        raise RuntimeError("espeak-ng not found")
    return SimpleSpeech(espeak)


def main():
    sys.stdin.reconfigure(encoding="utf-8")
    writing = threading.Lock()

    def say(**line):
        with writing:
            OUTPUT.write(json.dumps(line, ensure_ascii=False) + "\n")

    is_natural = "--natural" in sys.argv
    slots = max(1, int(os.environ.get("VIENEU_SLOTS") or 1))
    default, voices = load_voices()

    def tell_ready(count):
        about = {"speaker": "natural", "lacking": speech.lacking} if is_natural else {"speaker": "simple"}
        say(status="ready", slots=count, **about)

    try:
        speech = open_speech(is_natural, voices)
    except Exception as error:  # a half-installed package fails in many ways
        say(type="error", message=str(error) or type(error).__name__)
        return 1

    def answer(command):
        try:
            voice = voices.get(unicodedata.normalize("NFC", command.get("voice") or ""), default)
            write_narration(speech, voice, command)
            say(id=command["id"], status="ok", speed_applied=speech.speed_applied)
        except Exception as error:  # whatever went wrong belongs to this one command
            say(id=command["id"], status="error", message=f"{type(error).__name__}: {error}")

    with ThreadPoolExecutor(slots) as pool:
        if is_natural:
            tell_ready(1)
            threading.Thread(target=speech.load_others, args=(slots, tell_ready), daemon=True).start()
        else:
            tell_ready(slots)
        for line in sys.stdin:
            if line.strip():
                pool.submit(answer, json.loads(line))
    return 0


if __name__ == "__main__":
    sys.exit(main())
