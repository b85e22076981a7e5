"""Finds the subtitles that are burnt into a clip.

Commands come as JSON lines on standard input, replies go to standard output with the id of their command:

  {"id", "videoPath", "durationSec", "frameWidth", "frameHeight", "maxRegions", "searchRegion": {"x", "y", "w", "h"},
   "ffmpeg", "inputOptions", "tesseract"}
      gives {"id", "type": "result", "ok", "regions": [{"x", "y", "w", "h"}]}

All places are fractions of the frame. "inputOptions" stand before each file that ffmpeg opens. "tesseract" is empty
where it isn't installed. A failure is {"id", "type": "error", "kind", "message"}; its kind is "no-engine" when nothing
here can read, else "other". Lines without an id tell the progress, {"type": "progress", "percent", "msg"}, or something
for the log, {"type": "log", "msg"}.
"""

import os
import signal
import sys

# Before any other import: libraries may print, and nothing but replies belongs to the output.
OUTPUT = os.fdopen(os.dup(1), "w", encoding="utf-8", newline="\n", buffering=1)
os.dup2(2, 1)

import json  # noqa: E402
import subprocess  # noqa: E402
import tempfile  # noqa: E402
from collections import namedtuple  # noqa: E402

FRAMES = 10
ONE_PASS_SEC = 60  # Longer clips are read at their key frames.
MAX_WIDTH = 1280
LIMITS = (200, 235)  # Yellow letters are lost with the higher one, white ones on white with the lower one.
MOST_JOBS = 1000  # Then a fresh process takes over; text recognition loses memory by and by.
FETCH_MODELS = f"\"{sys.executable}\" -c \"import easyocr; easyocr.Reader(['vi', 'en'], gpu=False)\""

SEARCHED_SIDE = 640  # Of the strips of upright clips; in full they would take most of the time that there is.

Line = namedtuple("Line", "frame left top right bottom")
Strips = namedtuple("Strips", "width height pictures")


def say(**line):
    OUTPUT.write(json.dumps(line, ensure_ascii=False) + "\n")


def progress(percent, msg):
    say(type="progress", percent=percent, msg=msg)


class NoEngine(Exception):
    """Nothing on this computer can read pictures."""


# --- Frames --------------------------------------------------------------------------------------------------------


def in_one_pass(job, shape, step):
    """The input and the filters that take the frames of a short clip."""
    moments = f"select='gte(t,(selected_n+0.5)*{step:.4f})'"
    return [*job["inputOptions"], "-i", job["videoPath"]], f"[0:V:0]{moments},{shape},setpts=N/TB,fps=1[out]"


def at_key_frames(job, shape, step):
    """The same for a long one: one process looks into it at every moment, and decodes one whole picture there."""
    inputs, chains = [], []
    for place in range(FRAMES):
        inputs += ["-threads", "1", "-fpsprobesize", "0", "-skip_frame", "nokey", "-noaccurate_seek"]
        inputs += ["-ss", f"{(place + 0.5) * step:.2f}", "-t", "0.05"]
        inputs += [*job["inputOptions"], "-i", job["videoPath"]]
        chains.append(f"[{place}:V:0]trim=end_frame=1,{shape},setpts=0[at{place}]")
    labels = "".join(f"[at{place}]" for place in range(FRAMES))
    return inputs, ";".join([*chains, f"{labels}concat=n={FRAMES},setpts=N/TB,fps=1[out]"])


def read_frames(job, inputs, graph, size):
    command = [job["ffmpeg"], "-v", "error", "-nostdin", "-filter_complex_threads", "1", *inputs]
    command += ["-filter_complex", graph, "-map", "[out]", "-frames:v", str(FRAMES)]
    command += ["-f", "rawvideo", "-pix_fmt", "gray", "pipe:1"]
    pictures = []
    with subprocess.Popen(command, stdin=subprocess.DEVNULL, stdout=subprocess.PIPE) as ffmpeg:
        while len(picture := ffmpeg.stdout.read(size)) == size:
            pictures.append(picture)
            progress(10 + 4 * len(pictures), f"Đang lấy khung hình {len(pictures)}/{FRAMES}")
    return pictures


def take_strips(job):
    """The part of the picture in which subtitles are looked for, at ten moments of the clip."""
    region = job["searchRegion"]
    width = min(MAX_WIDTH, job["frameWidth"]) // 2 * 2
    height = max(16, round(job["frameHeight"] * region["h"] * width / job["frameWidth"]) // 2 * 2)
    shape = f"crop=iw:ih*{region['h']:.4f}:0:ih*{region['y']:.4f},scale={width}:{height}"
    duration = job["durationSec"]
    pictures = []
    for way in [in_one_pass] if duration <= ONE_PASS_SEC else [at_key_frames, in_one_pass]:
        pictures = read_frames(job, *way(job, shape, duration / FRAMES), width * height)
        # Some long clips have a single key frame.
        if len(set(pictures)) > 1:
            break
    if not pictures:
        raise ValueError("no frame could be read")
    return Strips(width, height, pictures)


def as_pgm(strips, pixels):
    return b"P5 %d %d 255\n" % (strips.width, strips.height) + pixels


# --- Reading -------------------------------------------------------------------------------------------------------


def letters(text):
    return sum(letter.isalnum() for letter in text)


def is_line(texts):
    """Whether this is writing, and not a pattern that looks like a letter or two."""
    return len(texts) >= 2 or sum(map(letters, texts)) >= 6


class Tesseract:
    def __init__(self, program):
        self.program = program
        self.env = {**os.environ, "OMP_THREAD_LIMIT": "1"}
        known = subprocess.run([program, "--list-langs"], capture_output=True, env=self.env, check=False)
        # Without the Vietnamese data the lines are found all the same; they are only read worse.
        self.language = "vie" if b"vie" in known.stdout.split() else "eng"

    def read(self, strips):
        """The lines of text of some pictures, each of them made black on white in two ways."""
        with tempfile.TemporaryDirectory(prefix="lumetra-subtitles-") as folder:
            runs = [self.start(strips, limit, folder) for limit in LIMITS]
            lines = []
            for number, run in enumerate(runs, 1):
                table, errors = run.communicate()
                if run.returncode != 0:
                    raise ValueError(errors.decode("utf-8", "replace").strip()[-300:])
                lines += self.lines_of(table.decode("utf-8", "replace"))
                progress(50 + 20 * number, "Đang đọc chữ trong khung hình")
            return lines

    def start(self, strips, limit, folder):
        black_on_white = bytes(0 if value > limit else 255 for value in range(256))
        paths = []
        for number, pixels in enumerate(strips.pictures):
            paths.append(os.path.join(folder, f"{limit}-{number}.pgm"))
            with open(paths[-1], "wb") as file:
                file.write(as_pgm(strips, pixels.translate(black_on_white)))
        names = os.path.join(folder, f"{limit}.txt")
        with open(names, "w", encoding="utf-8") as file:
            file.write("\n".join(paths))
        command = [self.program, names, "stdout", "-l", self.language, "--psm", "11", "--dpi", "300", "tsv"]
        return subprocess.Popen(
            command, stdin=subprocess.DEVNULL, stdout=subprocess.PIPE, stderr=subprocess.PIPE, env=self.env
        )

    @staticmethod
    def lines_of(table):
        words = {}
        for row in table.splitlines()[1:]:
            level, page, block, paragraph, line, _, *box, confidence, text = row.split("\t", 11)
            if level == "5" and float(confidence) >= 60 and letters(text) >= 2:
                words.setdefault((int(page), block, paragraph, line), []).append((*map(int, box), text))
        for (page, *_), found in words.items():
            if is_line([word[4] for word in found]):
                yield Line(
                    page - 1,
                    min(left for left, *_ in found),
                    min(top for _, top, *_ in found),
                    max(left + width for left, _, width, *_ in found),
                    max(top + height for _, top, _, height, _ in found),
                )


class EasyOcr:
    """Reads better, and needs its package and models."""

    def __init__(self):
        import easyocr

        # A download of the models could take longer than anybody waits.
        self.reader = easyocr.Reader(["vi", "en"], gpu=False, download_enabled=False, verbose=False)

    def read(self, strips):
        lines = []
        side = SEARCHED_SIDE if strips.height > 0.4 * strips.width else strips.width
        for number, pixels in enumerate(strips.pictures):
            for box, text, confidence in self.reader.readtext(as_pgm(strips, pixels), canvas_size=side):
                if confidence >= 0.4 and is_line(text.split()):
                    across, down = zip(*box)
                    lines.append(Line(number, *map(int, (min(across), min(down), max(across), max(down)))))
            progress(50 + 4 * (number + 1), "Đang đọc chữ trong khung hình")
        return lines


class Engines:
    """The engine that reads for this process: the better one that works."""

    def __init__(self):
        self.better = None
        self.is_tried = False

    def choose(self, tesseract):
        if not self.is_tried:
            self.is_tried = True
            try:
                self.better = EasyOcr()
            except ModuleNotFoundError as error:
                if error.name != "easyocr":
                    say(type="log", msg=f"EasyOCR cannot start: {error}")
            except FileNotFoundError:
                say(type="log", msg=f"EasyOCR has no models. This fetches them: {FETCH_MODELS}")
            except Exception as error:  # A half-installed package fails in many ways.
                say(type="log", msg=f"EasyOCR cannot start: {error}")
        if self.better:
            return self.better
        if not tesseract:
            raise NoEngine("neither EasyOCR nor Tesseract can be used")
        return Tesseract(tesseract)


# --- Bands ---------------------------------------------------------------------------------------------------------


def median(values):
    return sorted(values)[(len(values) - 1) // 2]


class Band:
    """Lines of text at the same height of the picture."""

    def __init__(self, line):
        self.lines = [line]

    @property
    def top(self):
        return median([line.top for line in self.lines])

    @property
    def bottom(self):
        return median([line.bottom for line in self.lines])

    @property
    def line_height(self):
        return median([line.bottom - line.top for line in self.lines])

    def holds(self, line):
        distance = abs((line.top + line.bottom) - (self.top + self.bottom)) / 2
        return distance < 0.5 * self.line_height

    @property
    def frames(self):
        return len({line.frame for line in self.lines})


def find_bands(lines):
    """The bands that are seen more than once, from top to bottom, those of one subtitle together."""
    bands = []
    for line in lines:
        band = next((band for band in bands if band.holds(line)), None)
        if band:
            band.lines.append(line)
        else:
            bands.append(Band(line))
    groups = []
    for band in sorted((band for band in bands if band.frames >= 2), key=lambda band: band.top):
        last = groups[-1][-1] if groups else None
        if last and band.top - last.bottom < 0.6 * min(band.line_height, last.line_height):
            groups[-1].append(band)
        else:
            groups.append([band])
    return groups


def hold(value, least, most):
    return max(least, min(most, value))


def box_of(group, strips, region):
    """The box of one subtitle in fractions of the frame; as wide as the region, and wider where the text is."""
    room = 0.3 * max(band.line_height for band in group)
    top = min(band.top for band in group) - room
    bottom = max(band.bottom for band in group) + room
    left, right = region["x"], region["x"] + region["w"]
    lines = [line for band in group for line in band.lines]
    left = hold(min(left, (min(line.left for line in lines) - room) / strips.width), 0, 1)
    right = hold(max(right, (max(line.right for line in lines) + room) / strips.width), 0, 1)
    y = hold(region["y"] + top / strips.height * region["h"], 0, 1)
    end = hold(region["y"] + bottom / strips.height * region["h"], 0, 1)
    return {"x": round(left, 4), "y": round(y, 4), "w": round(right - left, 4), "h": round(end - y, 4)}


def find_subtitles(job, engines):
    engine = engines.choose(job["tesseract"])
    strips = take_strips(job)
    region = job["searchRegion"]
    left, right = region["x"] * strips.width, (region["x"] + region["w"]) * strips.width
    lines = [line for line in engine.read(strips) if line.right > left and line.left < right]
    groups = find_bands(lines)
    groups.sort(key=lambda group: -sum(len(band.lines) for band in group))
    boxes = [box_of(group, strips, region) for group in groups[: job["maxRegions"]]]
    return {"type": "result", "ok": bool(boxes), "regions": boxes}


def main():
    # A stop runs the clean-up of temporary folders.
    signal.signal(signal.SIGTERM, lambda *_: sys.exit(0))
    engines = Engines()
    say(status="ready")
    for count, line in enumerate(sys.stdin.buffer, 1):
        job = json.loads(line)
        try:
            say(id=job["id"], **find_subtitles(job, engines))
        except NoEngine as error:
            say(id=job["id"], type="error", kind="no-engine", message=str(error))
        except Exception as error:
            say(id=job["id"], type="error", kind="other", message=f"{type(error).__name__}: {error}")
        if count == MOST_JOBS:
            break


main()
