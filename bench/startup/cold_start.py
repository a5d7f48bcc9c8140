"""Times programs from their start until white shows on the screen, each run on a new desktop without a host.

usage: cold_start.py YARDSTICK PROGRAM
"""
import re
import statistics
import subprocess
import sys
import time
from pathlib import Path

from PIL import ImageGrab

DESKTOP = Path(__file__).parents[2] / "tests/support/desktop"
RUNS = 7
POINT_ON_PAGE = (300, 251)


def measure(program):
    """Prints the milliseconds and the resident megabytes."""
    start = time.monotonic()
    process = subprocess.Popen([program])
    while ImageGrab.grab().getpixel(POINT_ON_PAGE)[:3] != (255, 255, 255):
        assert process.poll() is None, f"{program} has ended"
    elapsed = time.monotonic() - start
    kilobytes = int(re.search(r"VmRSS:\s*(\d+)", Path(f"/proc/{process.pid}/status").read_text())[1])
    process.kill()
    print(elapsed * 1000, kilobytes / 1024)


def median_of_runs(program):
    command = [DESKTOP, sys.executable, __file__, program]
    runs = [subprocess.run(command, capture_output=True, check=True).stdout.split() for _ in range(RUNS)]
    milliseconds, megabytes = (statistics.median(map(float, column)) for column in zip(*runs))
    print(f"{Path(program).name:12} {milliseconds:6.0f} ms {megabytes:5.0f} MB")
    return milliseconds


if len(sys.argv) == 2:
    measure(sys.argv[1])
else:
    yardstick, program = map(median_of_runs, sys.argv[1:])
    print(f"{program / yardstick:.1f} times as long")
