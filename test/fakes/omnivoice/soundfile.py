"""Stands for the package soundfile: writes 16-bit WAV files."""

import wave


def write(path, sound, rate, subtype=None):
    assert subtype == "PCM_16"
    with wave.open(path, "wb") as file:
        file.setparams((1, 2, rate, 0, "NONE", ""))
        file.writeframes((sound.clip(-1, 1) * 32767).astype("<i2").tobytes())
