"""Speech of the package vieneu: a model that reads Vietnamese on any processor and can imitate a recording."""

import os
import sys
import threading
import unicodedata
from array import array
from queue import Queue

from vieneu import Vieneu


def nfc(text):
    return unicodedata.normalize("NFC", text)


def choose_presets(rows, names):
    """A voice of the package for each of ours; one that it lacks gives way to another of its sex and region."""
    known = [row for row in rows if row["preset"] in names]

    def nearest(row):
        return max(
            known,
            key=lambda other: (
                other is row,
                other["sex"] == row["sex"],
                other["accent"] == row["accent"],
            ),
        )

    if not known:
        raise RuntimeError("the package has none of the known voices")
    return {row["id"]: names[nearest(row)["preset"]] for row in rows}


class NaturalSpeech:
    speed_applied = False

    def __init__(self, rows, threads):
        self.threads = threads
        self.clips = {}
        self.encoding = threading.Lock()
        first = self.load()
        self.rate = first.sample_rate
        names = {nfc(name): name for _, name in first.list_preset_voices()}
        self.presets = choose_presets(rows, names)
        self.lacking = [row["preset"] for row in rows if row["preset"] not in names]
        self.idle = Queue()
        self.idle.put(first)

    def load(self):
        # Said in full: the package would take a graphics card, and its smaller files sound garbled on many computers.
        return Vieneu(backend="onnx", precision="fp32", threads=self.threads)

    def load_others(self, slots, on_ready):
        """Loads further copies of the model, one for each text that is spoken at the same time."""
        for count in range(2, slots + 1):
            try:
                self.idle.put(self.load())
            except Exception as error:  # the first copy speaks on
                print(f"no further copy of the model: {error}", file=sys.stderr)
                return
            on_ready(count)

    def imitate(self, model, clip):
        """What the model keeps of a recording; worked out once for each."""
        key = (clip, os.path.getmtime(clip))
        with self.encoding:
            if key not in self.clips:
                speaker, codes = model.encode_reference(clip)
                self.clips[key] = {"speaker_emb": speaker, "codes": codes}
            return self.clips[key]

    def bring_to_level(self, samples, _rate):
        return samples  # The voices of the model are even; the program gives each narration its loudness.

    def speak(self, voice, command):
        model = self.idle.get()
        try:
            clip = command.get("ref_audio")
            chosen = self.imitate(model, clip) if clip else self.presets[voice["id"]]
            sound = model.infer(command["text"], voice=chosen)
        finally:
            self.idle.put(model)
        samples = array("h")
        samples.frombytes((sound.clip(-1, 1) * 32767).astype("=i2").tobytes())
        return samples, self.rate
