"""Stands for a speech model: same lines as the real worker, but it writes tones and makes trouble on request.

The folder named by FAKE_SPEECH_DIR holds `plan.json` and receives `log.jsonl`, one line for each start, command
and reply. In the plan, "slots" is what the worker announces, "speed_applied" whether it changes the speed itself,
"start" another first line than the usual one, and "texts" says by text how long its tone is ("seconds"), how
long the work takes ("takes") and what goes wrong ("trouble", in the first "runs" runs).
"""

import json
import math
import os
import sys
import threading
import time
import wave
from array import array
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

FOLDER = Path(os.environ["FAKE_SPEECH_DIR"])
LOG = FOLDER / "log.jsonl"
PLAN = json.loads((FOLDER / "plan.json").read_text(encoding="utf-8"))
RATE = 24000
writing = threading.Lock()


def say(**line):
    with writing:
        print(json.dumps(line, ensure_ascii=False), flush=True)


def log(**line):
    with writing, LOG.open("a", encoding="utf-8") as file:
        file.write(json.dumps({"pid": os.getpid(), **line}, ensure_ascii=False) + "\n")


def earlier_runs(text):
    lines = LOG.read_text(encoding="utf-8").splitlines()
    return sum(json.loads(line).get("text") == text for line in lines)


def write_tone(path, seconds):
    samples = array("h", (int(6000 * math.sin(i / 20)) for i in range(round(RATE * seconds))))
    with wave.open(path, "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(samples.tobytes())


def work(command, trouble, wish):
    time.sleep(999 if trouble == "hang" else wish.get("takes", 0.03))
    if trouble == "crash":
        os._exit(3)
    if trouble == "fail":
        return say(id=command["id"], status="error", message="out of tune")
    if trouble != "write nothing":
        write_tone(command["output_path"], wish.get("seconds", 1))
    log(answered=command["text"])
    say(id=command["id"], status="ok", speed_applied=PLAN.get("speed_applied", True))


def main():
    log(start=sys.argv[1:])
    slots = PLAN.get("slots", 2)
    pool = ThreadPoolExecutor(slots)
    say(**PLAN.get("start", {"status": "ready", "slots": slots}))
    for line in sys.stdin:
        command = json.loads(line)
        wish = PLAN.get("texts", {}).get(command["text"], {})
        trouble = wish.get("trouble") if earlier_runs(command["text"]) < wish.get("runs", 99) else None
        log(**command)
        pool.submit(work, command, trouble, wish)
    os._exit(0)


main()
