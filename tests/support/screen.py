"""Real mouse, keys and screenshots on the desktop that `tests/support/desktop` provides."""
import contextlib
import os
import subprocess
import time
from dataclasses import dataclass
from pathlib import Path

from PIL import ImageGrab

LEFT, RIGHT = 1, 3


def suite_file(name):
    return Path(os.environ["QOR_SUITE"]) / name


def fixture_program(name):
    return Path(os.environ["QOR_TEST_PROGRAMS"]) / name


def wait_for(condition, what="the condition", seconds=30):
    """Polls until the condition gives something true, and answers that."""
    deadline = time.monotonic() + seconds
    while not (result := condition()):
        assert time.monotonic() < deadline, f"waited in vain for {what}"
        time.sleep(0.03)
    return result


@contextlib.contextmanager
def running(*command, **options):
    process = subprocess.Popen([str(word) for word in command], **options)
    try:
        yield process
    finally:
        process.kill()
        process.wait()


def xdotool(*words):
    return subprocess.run(["xdotool", *map(str, words)], capture_output=True, text=True).stdout.strip()


def press(*keys):
    xdotool("key", "--delay", 30, *keys)


def type_text(text):
    xdotool("type", "--delay", 10, "--", text)


def windows_titled(pattern):
    return [Window(int(id)) for id in xdotool("search", "--onlyvisible", "--name", pattern).split()]


def find_window(pattern):
    """Waits for a visible window whose title matches the regular expression."""
    return wait_for(lambda: windows_titled(pattern), f"a window titled {pattern!r}")[-1]


def wait_until_closed(pattern):
    wait_for(lambda: not windows_titled(pattern), f"{pattern!r} to close")


@dataclass(frozen=True)
class Window:
    """A top-level window. Points are relative to the inside of its frame."""
    id: int

    @property
    def title(self):
        return xdotool("getwindowname", self.id)

    @property
    def box(self):
        """Left, top, right and bottom on the screen."""
        report = subprocess.run(["xwininfo", "-id", str(self.id)], capture_output=True, text=True, check=True).stdout
        fields = dict(line.strip().split(":", 1) for line in report.splitlines() if ":" in line)
        left, top, width, height = (int(fields[name]) for name in
                                    ("Absolute upper-left X", "Absolute upper-left Y", "Width", "Height"))
        return left, top, left + width, top + height

    def activate(self):
        xdotool("windowactivate", "--sync", self.id)
        return self

    def move_to(self, x, y):
        left, top, _, _ = self.box
        xdotool("mousemove", left + round(x), top + round(y), "sleep", 0.03)

    def click(self, x, y, button=LEFT, repeat=1):
        self.move_to(x, y)
        xdotool("click", "--repeat", repeat, "--delay", 60, button)

    def drag(self, start, *path):
        self.move_to(*start)
        xdotool("mousedown", LEFT)
        for end in path:
            self.move_to((start[0] + end[0]) / 2, (start[1] + end[1]) / 2)
            self.move_to(*end)
            start = end
        xdotool("mouseup", LEFT, "sleep", 0.05)

    def screenshot(self):
        return ImageGrab.grab(self.box).convert("RGB")

    def settled_screenshot(self):
        """A screenshot taken once the window has stopped changing."""
        def unchanged():
            before = self.screenshot()
            time.sleep(0.25)
            return before.tobytes() == self.screenshot().tobytes() and [before]
        return wait_for(unchanged, "the window to settle")[0]
