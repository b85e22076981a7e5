"""Stands for the speech model omnivoice: the same interface, but it gives tones.

The folder named by FAKE_OMNIVOICE_DIR holds `plan.json` and receives `log.jsonl`, one line for each start and call.
In the plan, "seconds" is how long the tone of a text is, by its last word, "takes" how long a call takes for each
character of its longest text, "memory" how many texts fit into the card at once, and "crash" names words at which the
process ends, once.
"""

import json
import os
import time
from pathlib import Path

import numpy as np
import torch

FOLDER = Path(os.environ["FAKE_OMNIVOICE_DIR"])
LOG = FOLDER / "log.jsonl"


def plan():
    file = FOLDER / "plan.json"
    return json.loads(file.read_text(encoding="utf-8")) if file.exists() else {}


def log(**line):
    with LOG.open("a", encoding="utf-8") as file:
        file.write(json.dumps({"pid": os.getpid(), **line}, ensure_ascii=False) + "\n")


class OmniVoice:
    sampling_rate = 24000

    @classmethod
    def from_pretrained(cls, folder, device_map, dtype):
        print("Loading weights: 100%")  # libraries do
        if not (Path(folder) / "model.safetensors").exists():
            raise OSError(f"{folder} does not appear to have a file named model.safetensors")
        log(start=True, device=device_map, dtype=dtype)
        if plan().get("trouble") == "start":
            raise RuntimeError("no CUDA")
        return cls()

    def create_voice_clone_prompt(self, ref_audio, ref_text):
        assert ref_text, "the package would load another model now"
        log(prompt=ref_audio, words=ref_text)
        return (ref_audio, ref_text)

    def generate(self, text, language, voice_clone_prompt, num_step, **unknown):
        assert not unknown and len(text) == len(language) == len(voice_clone_prompt)
        wish = plan()
        before = LOG.read_text(encoding="utf-8")
        log(texts=text, languages=language, steps=num_step)
        for word in wish.get("crash", []):
            if word in " ".join(text) and f"crashed at {word}" not in before:
                log(note=f"crashed at {word}")
                os._exit(9)
        if len(text) > wish.get("memory", 99):
            raise torch.cuda.OutOfMemoryError("CUDA out of memory")
        time.sleep(wish.get("takes", 0) * max(map(len, text)))
        return [self.tone(wish.get("seconds", {}).get(words.split()[-1], 1)) for words in text]

    def tone(self, seconds):
        return (0.2 * np.sin(np.arange(round(seconds * self.sampling_rate)) / 10)).astype(np.float32)
