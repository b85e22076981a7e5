"""Stands for the speech model vieneu: the same interface, but it gives tones.

The folder named by FAKE_VIENEU_DIR holds `plan.json` and receives `log.jsonl`, one line for each start, text and
recording. In the plan, "takes" is how long each text takes in seconds for a character, "starts_in" how long a copy
needs to load, "missing" names voices that the package lacks, "espeak" lets real words be heard, and "trouble" is
"start", "crash", "silent" or "fail".
"""

import json
import os
import subprocess
import time
from pathlib import Path

import numpy as np

FOLDER = Path(os.environ.get("FAKE_VIENEU_DIR", "."))
PRESETS = (
    "Trúc Ly|Đoan Trang|Ngọc Huyền|Ngọc Linh|Quỳnh Anh|Mai Anh|Ngọc Trân|Thục Đoan|Mỹ Duyên|Kim Thanh|Thùy Dung|"
    "Phạm Tuyên|Hải Đăng|Adam bựa|Quốc Tuấn|Thanh Bình|Thiện Minh|Thiền Tâm Đức|Minh Đức|Quang Sơn|Adam|Xuân Vĩnh|"
    "Thái Sơn|Đức Trí|Minh Triết"
).split("|")
MODEL_FILES = ["onnx_update/vieneu_prefill.onnx", "onnx_update/vieneu_backbone_shared.data"]


def plan():
    file = FOLDER / "plan.json"
    return json.loads(file.read_text(encoding="utf-8")) if file.exists() else {}


def log(**line):
    with (FOLDER / "log.jsonl").open("a", encoding="utf-8") as file:
        file.write(json.dumps({"pid": os.getpid(), **line}, ensure_ascii=False) + "\n")


def model_folder():
    """Where the real package finds its model, and what it does without one."""
    cache = Path(os.environ.get("HF_HUB_CACHE") or Path(os.environ["HF_HOME"]) / "hub")
    model = cache / "models--pnnbao-ump--VieNeu-TTS-v3-Turbo"
    folder = model / "snapshots" / (model / "refs/main").read_text()
    for name in MODEL_FILES:
        if not (folder / name).is_file() or (folder / name).is_symlink():
            raise FileNotFoundError(f"LocalEntryNotFoundError: {name}")
    return folder


class Vieneu:
    sample_rate = 48000

    def __init__(self, backend="auto", precision="int8", threads=0):
        print("Loading the model...")  # libraries do
        log(start=True, backend=backend, precision=precision, offline=os.environ.get("HF_HUB_OFFLINE"))
        if plan().get("trouble") == "start":
            raise RuntimeError("onnxruntime: illegal instruction")
        model_folder()
        time.sleep(plan().get("starts_in", 0))

    def list_preset_voices(self):
        return [(f"{name} (giọng)", name) for name in PRESETS if name not in plan().get("missing", [])]

    def encode_reference(self, clip):
        log(encoded=clip)
        return np.zeros(4, dtype=np.float32), np.array([len(clip)])

    def infer(self, text, voice=None, **_ignored):
        wish = plan()
        imitates = isinstance(voice, dict)
        if not imitates and voice not in [name for _, name in self.list_preset_voices()]:
            raise ValueError(f"Voice '{voice}' not found")
        log(text=text, voice="clone" if imitates else voice)
        time.sleep(wish.get("takes", 0) * len(text))
        if wish.get("trouble") == "crash":
            os._exit(9)
        if wish.get("trouble") == "fail":
            raise RuntimeError("the model is out of tune")
        if wish.get("trouble") == "silent":
            return np.zeros(0, dtype=np.float32)
        if wish.get("espeak"):
            command = ["espeak-ng", "-v", "vi", "--stdout", text]
            sound = subprocess.run(command, capture_output=True, check=True).stdout[44:]
            speech = np.frombuffer(sound[: len(sound) // 2 * 2], dtype="<i2").astype(np.float32) / 32768
            return np.interp(np.arange(len(speech) * 48000 // 22050) * 22050 / 48000, np.arange(len(speech)), speech)
        pitch = 880 if imitates else 200 + 20 * PRESETS.index(voice)
        tone = 0.3 * np.sin(2 * np.pi * pitch * np.arange(48000) / 48000)
        silence = np.zeros(24000)
        return np.concatenate([silence, tone, silence]).astype(np.float32)
