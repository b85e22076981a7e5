"""Speaks with online voices through the package edge_tts.

Commands come as JSON lines on standard input, replies go to standard output with the id of their command:

  {"id", "action": "synthesize", "text", "voice", "rate", "pitch", "output_mp3", "limit_sec",
   "allow_fallback", "fallback_voices"}
      gives {"id", "status": "ok", "output_mp3", "used_voice", "used_rate", "fallback_used", "incomplete"}
  {"id", "action": "voices", "limit_sec"}
      gives {"id", "status": "ok", "voices": [{"id", "gender", "locale"}]}

A failure is {"id", "status": "error", "kind", "message"}. Its kind is "offline" (no connection), "refused",
"timeout", "silent" (an answer without sound) or "other".
"""

import os
import sys

# Before any other import: libraries may print, and nothing but replies belongs to the output.
OUTPUT = os.fdopen(os.dup(1), "w", encoding="utf-8", newline="\n", buffering=1)
os.dup2(2, 1)

import asyncio  # noqa: E402
import json  # noqa: E402
import threading  # noqa: E402
import time  # noqa: E402

NEUTRAL_RATE = "+0%"
SILENCE_SEC = 20  # A connection that says nothing for so long is given up.
BYTES_A_SECOND = 6000
UNITS_A_SECOND = 10_000_000
TOLERANCE_SEC = 0.1  # Between the end of the last sentence as it is reported and as it is heard.


def say(**line):
    OUTPUT.write(json.dumps(line, ensure_ascii=False) + "\n")


try:
    import edge_tts
except Exception as error:  # A half-installed package fails in many ways.
    say(status="error", message=f"edge_tts cannot be imported: {error}")
    sys.exit(1)


class Failure(Exception):
    def __init__(self, kind, message):
        super().__init__(message)
        self.kind = kind


def explain(error):
    """The failure behind an error of the package; by names, because its classes move between releases."""
    if isinstance(error, Failure):
        return error
    names = {cls.__name__ for cls in type(error).__mro__}
    text = f"{type(error).__name__}: {error}"
    if "NoAudioReceived" in names:
        return Failure("silent", text)
    if names & {"WSServerHandshakeError", "ClientResponseError", "SkewAdjustmentError"}:
        # The error's own text holds the whole address.
        return Failure("refused", f"refused with status {getattr(error, 'status', 'unknown')}")
    if "ConnectionTimeoutError" in names:
        return Failure("offline", text)
    if "TimeoutError" in names:
        return Failure("timeout", f"timed out: {text}")
    if names & {"ClientConnectionError", "OSError"}:
        return Failure("offline", text)
    return Failure("other", text)


async def within(deadline, awaitable):
    task = asyncio.ensure_future(awaitable)
    done, _ = await asyncio.wait({task}, timeout=max(0, min(SILENCE_SEC, deadline - time.monotonic())))
    if not done:
        # Not awaited: the package takes ten seconds to leave a silent connection.
        task.cancel()
        raise TimeoutError
    return task.result()


async def listen(text, voice, rate, pitch, deadline):
    """The sound of a text, and whether its end is missing."""
    communicate = edge_tts.Communicate(text, voice, rate=rate, pitch=pitch)
    stream = communicate.stream()
    sound = bytearray()
    spoken_sec = 0
    try:
        while True:
            piece = await within(deadline, stream.__anext__())
            if piece["type"] == "audio":
                sound += piece["data"]
            else:
                spoken_sec = (piece["offset"] + piece["duration"]) / UNITS_A_SECOND
    except StopAsyncIteration:
        pass
    except Exception:
        if sound:
            return sound, True
        raise
    if not sound:
        raise Failure("silent", "the answer holds no sound")
    # When a connection closes early the stream ends as always; the package sets this only at the service's last word.
    state = getattr(communicate, "state", None)
    is_cut = isinstance(state, dict) and state.get("offset_compensation") == 0
    return sound, is_cut or len(sound) / BYTES_A_SECOND < spoken_sec - TOLERANCE_SEC


async def listen_patiently(*request):
    """The same, once more when the first connection got stuck or broke; half an answer is better than none."""
    half = b""
    for is_last in (False, True):
        try:
            sound, incomplete = await listen(*request)
            if not incomplete:
                return sound, False
            half = max(half, sound, key=len)
        except Exception as error:
            failure = explain(error)
            if not half and (is_last or failure.kind not in ("timeout", "other")):
                raise failure from error
    return half, True


async def speak(command, deadline):
    asked = (command["voice"], command["rate"])
    tries = [asked]
    if command["rate"] != NEUTRAL_RATE:
        tries.append((command["voice"], NEUTRAL_RATE))
    if command.get("allow_fallback", True):
        tries += [(voice, command["rate"]) for voice in command.get("fallback_voices", [])]
    silence = None
    for voice, rate in tries:
        try:
            sound, incomplete = await listen_patiently(command["text"], voice, rate, command["pitch"], deadline)
        except Failure as failure:
            # Only silence is worth another speed or voice.
            if failure.kind != "silent":
                raise
            silence = silence or failure
            continue
        with open(command["output_mp3"], "wb") as file:
            file.write(sound)
        return {
            "output_mp3": command["output_mp3"],
            "used_voice": voice,
            "used_rate": rate,
            "fallback_used": voice != command["voice"],
            "incomplete": incomplete,
        }
    raise silence


async def list_voices(_command, deadline):
    try:
        voices = await within(deadline, edge_tts.list_voices())
    except Exception as error:
        raise explain(error) from error
    return {
        "voices": [
            {
                "id": voice.get("ShortName") or voice.get("Name", ""),
                "gender": voice.get("Gender", ""),
                "locale": voice.get("Locale", ""),
            }
            for voice in voices
        ]
    }


ACTIONS = {"synthesize": speak, "voices": list_voices}


async def answer(command):
    try:
        deadline = time.monotonic() + command["limit_sec"]
        say(id=command["id"], status="ok", **await ACTIONS[command["action"]](command, deadline))
    except Exception as error:
        kind = getattr(error, "kind", "other")
        say(id=command["id"], status="error", kind=kind, message=str(error) or type(error).__name__)


def read_commands(loop):
    """In a thread, because on Windows the event loop can't read a pipe."""
    for line in sys.stdin.buffer:
        asyncio.run_coroutine_threadsafe(answer(json.loads(line)), loop)
    os._exit(0)


loop = asyncio.new_event_loop()
asyncio.set_event_loop(loop)
threading.Thread(target=read_commands, args=(loop,), daemon=True).start()
say(status="ready")
loop.run_forever()
