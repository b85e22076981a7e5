"""Stands for PyTorch: as much of it as the speech worker touches."""

from . import cuda  # noqa: F401

float16 = "float16"
