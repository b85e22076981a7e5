"""Speaks narration with espeak-ng: the voice of the studio when no speech model is installed.

Commands come as JSON lines on standard input, replies go out the same way. The sound of each voice stands in
the JSON file beside this program. Needs Python 3.9 or newer and nothing but its standard library.
"""

import json
import os
import shutil
import subprocess
import sys
import threading
import unicodedata
import wave
from array import array
from concurrent.futures import ThreadPoolExecutor
from functools import lru_cache
from operator import mul
from pathlib import Path

NORMAL_WORDS_PER_MINUTE = 142
RUN_LIMIT_SEC = 50
SILENCE = 130  # -48 dBFS
TARGET_RMS = 2920  # -21 dBFS
HIGHEST_PEAK = 28800  # -1.1 dBFS
DEFAULT_ROW = 3
# Short codes that espeak-ng knows under another name; Indonesian comes nearest to Filipino.
LANGUAGE_VOICES = {"en": "en-us", "zh": "cmn", "pt": "pt-br", "fil": "id"}

PROGRAM_FOLDERS = [
    os.path.join(os.environ.get("ProgramFiles", r"C:\Program Files"), "eSpeak NG"),
    "/opt/homebrew/bin",
    "/usr/local/bin",
]


def find_espeak():
    return shutil.which("espeak-ng") or shutil.which("espeak-ng", path=os.pathsep.join(PROGRAM_FOLDERS))


def load_voices():
    rows = json.loads(Path(__file__).with_suffix(".json").read_text(encoding="utf-8"))
    return rows[DEFAULT_ROW], {unicodedata.normalize("NFC", row["id"]): row for row in rows}


def espeak_arguments(voice, speed, language):
    accent = voice["accent"] if language == "vi" else LANGUAGE_VOICES.get(language, language)
    words = round(NORMAL_WORDS_PER_MINUTE * voice["rate"] / 100 * speed)
    # Half the normal volume: at the full one the program clips.
    return ["-v", f"{accent}+{voice['variant']}", "-p", str(voice["pitch"]), "-s", str(words), "-a", "50"]


def cut_silence(samples):
    loud = lambda index: not -SILENCE < samples[index] < SILENCE  # noqa: E731
    first = next((i for i in range(len(samples)) if loud(i)), None)
    if first is None:
        return samples[:0]
    last = next(i for i in range(len(samples) - 1, -1, -1) if loud(i))
    return samples[first : last + 1]


@lru_cache(maxsize=64)
def gain_table(percent):
    """Every 16-bit value after the gain; negative ones are found from the end, as Python counts."""
    scaled = [round(value * percent / 100) for value in range(32768)]
    return [min(32767, v) for v in scaled] + [max(-32768, -v) for v in [round(327.68 * percent), *scaled[:0:-1]]]


def bring_to_level(samples, rate):
    """One loudness for all voices, measured over the speech without its pauses."""
    thin, window = samples[::4], rate // 200  # windows of 20 ms
    blocks = [thin[start : start + window] for start in range(0, len(thin), window)]
    spoken = [block for block in blocks if max(block) > SILENCE * 2]
    count = sum(map(len, spoken))
    if count == 0:
        return samples
    rms = (sum(sum(map(mul, block, block)) for block in spoken) / count) ** 0.5
    gain = min(TARGET_RMS / rms, HIGHEST_PEAK / max(max(samples), -min(samples)))
    return array("h", map(gain_table(int(gain * 100)).__getitem__, samples))


def speak(espeak, voice, command):
    speed = float(command.get("speed") or 1)
    arguments = espeak_arguments(voice, speed, command.get("language") or "vi")
    # Double brackets would be read as phoneme codes.
    text = command["text"].replace("[[", "[ [")
    run = subprocess.run(
        [espeak, *arguments, "-b", "1", "--stdin", "--stdout"],
        input=text.encode("utf-8"),
        capture_output=True,
        timeout=RUN_LIMIT_SEC,
        check=False,
    )
    if run.returncode != 0 or len(run.stdout) <= 44:
        raise RuntimeError(run.stderr.decode("utf-8", "replace").strip() or "espeak-ng gave no sound")
    rate = int.from_bytes(run.stdout[24:28], "little")
    # The header names a placeholder length, so everything after its 44 bytes is sound.
    samples = array("h", run.stdout[44 : len(run.stdout) // 2 * 2])
    if sys.byteorder == "big":
        samples.byteswap()
    samples = bring_to_level(cut_silence(samples), rate)
    pause = array("h", bytes(2 * round(rate * float(command.get("tail_pad_sec") or 0))))
    with wave.open(command["output_path"], "wb") as file:
        file.setparams((1, 2, rate, 0, "NONE", ""))
        file.writeframes((samples + pause).tobytes())


def main():
    sys.stdin.reconfigure(encoding="utf-8")
    sys.stdout.reconfigure(encoding="utf-8")
    writing = threading.Lock()

    def say(**line):
        with writing:
            print(json.dumps(line, ensure_ascii=False), flush=True)

    espeak = find_espeak()
    if espeak is None:
        say(type="error", message="espeak-ng not found")
        return 1
    default, voices = load_voices()

    def answer(command):
        try:
            voice = voices.get(unicodedata.normalize("NFC", command.get("voice") or ""), default)
            speak(espeak, voice, command)
            say(id=command["id"], status="ok", speed_applied=True)
        except Exception as error:  # whatever went wrong belongs to this one command
            say(id=command["id"], status="error", message=f"{type(error).__name__}: {error}")

    slots = max(1, int(os.environ.get("VIENEU_SLOTS") or 1))
    pool = ThreadPoolExecutor(slots)
    say(status="ready", slots=slots)
    for line in sys.stdin:
        if line.strip():
            pool.submit(answer, json.loads(line))
    pool.shutdown(cancel_futures=True)
    return 0


if __name__ == "__main__":
    sys.exit(main())
