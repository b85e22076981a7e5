"""Speaks with the package omnivoice: a model on a graphics card that imitates a recording.

Commands come as JSON lines on standard input and are done one after the other; each reply has the id of its command:

  {"id", "cmd": "infer", "text", "ref", "ref_text", "output", "lang", "num_step"}
      writes a WAV file and gives {"id", "ok": true}
  {"id", "cmd": "batch", "items": [commands as above]}
      gives {"id", "ok": true, "results": [a reply for each]}
  {"id", "cmd": "ping"} and {"id", "cmd": "keep_warm"}
      give {"id", "ok": true}
  {"cmd": "shutdown"}
      ends the program

A failure is {"id", "ok": false, "error"}; without an id it says that the model could not be loaded.
"""
# ruff: noqa: E402

import os
import sys

# Before any other import: libraries may print, and nothing but replies belongs to the output.
OUTPUT = os.fdopen(os.dup(1), "w", encoding="utf-8", newline="\n", buffering=1)
os.dup2(2, 1)
# Otherwise the card's memory falls into pieces that are too small for long texts.
os.environ.setdefault("PYTORCH_CUDA_ALLOC_CONF", "expandable_segments:True")

import json


def say(**line):
    OUTPUT.write(json.dumps(line, ensure_ascii=False) + "\n")


try:
    import soundfile
    import torch
    from omnivoice import OmniVoice

    MODEL = OmniVoice.from_pretrained(
        os.environ["OMNIVOICE_MODEL_DIR"], device_map="cuda:0", dtype=torch.float16
    )
except Exception as error:  # a half-installed package fails in many ways
    say(ok=False, error=f"{type(error).__name__}: {error}")
    sys.exit(1)

PROMPTS = {}


def prompt_of(command):
    """What the model keeps of a recording; worked out once for each."""
    key = (command["ref"], command["ref_text"])
    if key not in PROMPTS:
        PROMPTS[key] = MODEL.create_voice_clone_prompt(ref_audio=key[0], ref_text=key[1])
    return PROMPTS[key]


def speak(commands):
    """Speaks texts together and writes a file for each."""
    sounds = MODEL.generate(
        # The model would glue words together at line breaks.
        text=[" ".join(command["text"].split()) for command in commands],
        language=[command["lang"] for command in commands],
        voice_clone_prompt=[prompt_of(command) for command in commands],
        num_step=commands[0]["num_step"],
    )
    for command, sound in zip(commands, sounds):
        soundfile.write(command["output"], sound, MODEL.sampling_rate, subtype="PCM_16")


def infer(command):
    try:
        speak([command])
        return {"id": command["id"], "ok": True}
    except Exception as error:  # whatever went wrong belongs to this one text
        if isinstance(error, torch.cuda.OutOfMemoryError):
            torch.cuda.empty_cache()
        return {"id": command["id"], "ok": False, "error": f"{type(error).__name__}: {error}"}


def batch(command):
    items = command["items"]
    try:
        speak(items)
        results = [{"id": item["id"], "ok": True} for item in items]
    except Exception as error:
        # One text may have spoilt it, or all together needed too much memory.
        print(f"a batch of {len(items)} failed: {error}", file=sys.stderr)
        torch.cuda.empty_cache()
        results = [infer(item) for item in items]
    return {"id": command["id"], "ok": True, "results": results}


def awake(command):
    return {"id": command["id"], "ok": True}


COMMANDS = {"infer": infer, "batch": batch, "ping": awake, "keep_warm": awake}

say(status="ready")
for line in sys.stdin.buffer:
    command = json.loads(line)
    if command["cmd"] == "shutdown":
        break
    say(**COMMANDS[command["cmd"]](command))
