"""Stands for the package of the online voices: the same interface, but espeak-ng speaks, and trouble comes on request.

The folder named by FAKE_EDGE_DIR holds `plan.json`, which may change at any time, and receives `log.jsonl`, one line
for each start of a worker and each request. The plan says how long an answer takes ("takes"), what it holds when it
isn't the spoken text ("sound": arguments of ffmpeg), what goes wrong with every request ("trouble": "offline",
"refused", "hang", "silent", "cut", or "crash" once; a list is met by turns), which voices stay silent
("silent_voices"), whether only the normal speed is spoken ("neutral_only"), and which voices the service has added
("voices", or "hang" when it doesn't say).
"""

import asyncio
import json
import os
import subprocess
import time
from itertools import count
from pathlib import Path

import aiohttp

from .exceptions import NoAudioReceived

FOLDER = Path(os.environ["FAKE_EDGE_DIR"])
LOG = FOLDER / "log.jsonl"
CRASHED = FOLDER / "crashed"
BYTES_A_SECOND = 6000
PIECE = 720


def log(**line):
    with LOG.open("a", encoding="utf-8") as file:
        file.write(json.dumps({"pid": os.getpid(), "at": time.time(), **line}, ensure_ascii=False) + "\n")


def plan():
    return json.loads((FOLDER / "plan.json").read_text(encoding="utf-8"))


async def reach_service(trouble):
    """What stands between every request and its answer."""
    if trouble == "offline":
        raise aiohttp.ClientConnectorError("Cannot connect to host")
    if trouble == "refused":
        raise aiohttp.WSServerHandshakeError("Invalid response status, address?token=secret")
    if trouble == "hang":
        await asyncio.sleep(999)
    if trouble == "crash" and not CRASHED.exists():
        CRASHED.touch()
        os._exit(3)


made = {}
turns = count()


async def make_sound(text, voice, sound):
    """An MP3 as the service sends it; the same sound is made once."""
    if sound and str(sound) in made:
        return made[str(sound)]
    source = sound or ["-f", "wav", "-i", "pipe:"]
    speech = b""
    if not sound:
        language = voice.split("-")[0].replace("zh", "cmn")
        speak = ["espeak-ng", "-v", f"{language}+{'m3' if 'NamMinh' in voice else 'f2'}", "--stdout", text]
        speech = await asyncio.to_thread(subprocess.check_output, speak)
    encode = ["ffmpeg", "-v", "error", *source, "-ac", "1", "-ar", "24000", "-b:a", "48k", "-f", "mp3", "pipe:"]
    run = await asyncio.to_thread(subprocess.run, encode, input=speech, capture_output=True, check=True)
    made[str(sound)] = run.stdout
    return run.stdout


class Communicate:
    def __init__(self, text, voice, *, rate="+0%", volume="+0%", pitch="+0Hz"):
        assert rate[0] in "+-" and rate.endswith("%") and volume == "+0%" and pitch == "+0Hz"
        self.text, self.voice, self.rate = text, voice, rate
        self.state = {"offset_compensation": 0}

    async def stream(self):
        print("a line that no reply may be mixed with")
        wish = plan()
        trouble = wish.get("trouble")
        if isinstance(trouble, list):
            trouble = trouble[next(turns) % len(trouble)]
        log(text=self.text, voice=self.voice, rate=self.rate)
        await asyncio.sleep(wish.get("takes", 0))
        await reach_service(trouble)
        refuses_rate = wish.get("neutral_only") and self.rate != "+0%"
        if trouble == "silent" or refuses_rate or self.voice in wish.get("silent_voices", []):
            raise NoAudioReceived("No audio was received.")
        sound = await make_sound(self.text, self.voice, wish.get("sound"))
        end = len(sound) // 2 if trouble == "cut" else len(sound)
        for start in range(0, end, PIECE):
            yield {"type": "audio", "data": sound[start : min(end, start + PIECE)]}
        if trouble == "cut":
            return  # The package says nothing of it.
        duration = len(sound) * 10_000_000 // BYTES_A_SECOND
        yield {"type": "SentenceBoundary", "offset": 0, "duration": duration, "text": self.text}
        self.state["offset_compensation"] = duration + 8_750_000


async def list_voices():
    voices = plan().get("voices", [])
    log(list=True)
    await reach_service(voices)
    return voices


log(start=True)
