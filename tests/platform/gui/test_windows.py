"""The window layer under a real mouse and keyboard."""
import ctypes
import io
import os
import subprocess
import time

import pytest
from PIL import Image
from screen import (RIGHT, find_window, fixture_program, press, running, type_text, wait_for, wait_until_closed,
                    xdotool)

MENU_BAR = 24
SCROLLED = 27000


class Showcase:
    def __init__(self, process, log):
        self.process, self.log, self.seen = process, log, 0
        self.window = find_window("^Showcase$").activate()

    def lines(self):
        return self.log.read_text().splitlines()

    def expect(self, *wanted):
        """Waits for the lines, in their order, behind those already expected."""
        for line in wanted:
            wait_for(lambda: line in self.lines()[self.seen:], f"{line!r} in {self.lines()}", 10)
            self.seen = self.lines().index(line, self.seen) + 1

    def open_dialog(self):
        press("ctrl+d")
        return find_window("^Sample Dialog$").activate()


@pytest.fixture
def app(tmp_path):
    log = tmp_path / "log"
    with log.open("w") as output, running(fixture_program("gui_showcase"), stdout=output, cwd=tmp_path) as process:
        yield Showcase(process, log)
        assert process.poll() in (None, 0)
    wait_until_closed("^Showcase$")


def test_a_huge_window_gets_plain_presses_and_captured_releases(app):
    app.window.click(30, MENU_BAR + 40, repeat=2)
    app.expect(*[f"down {SCROLLED + 30} 40", f"up {SCROLLED + 30} 40"] * 2)
    app.window.drag((50, MENU_BAR + 10), (-60, MENU_BAR + 10))
    app.expect(f"up {SCROLLED - 60} 10")


def test_drawing_outside_a_paint_survives_being_covered_and_xor_undoes_it(app):
    clean = app.window.settled_screenshot().tobytes()
    app.window.click(210, MENU_BAR + 110)
    marked = app.window.settled_screenshot().tobytes()
    assert marked != clean

    press("ctrl+p")
    wait_for(lambda: app.window.screenshot().getpixel((250, MENU_BAR + 130)) == (0, 160, 0), "the pop-up")
    app.window.click(250, MENU_BAR + 130)
    app.expect("popup inactive")
    assert app.window.settled_screenshot().tobytes() == marked

    app.window.click(210, MENU_BAR + 110)
    assert app.window.settled_screenshot().tobytes() == clean


def test_the_window_follows_the_window_manager_and_the_wheel(app):
    scroll_bar = 16
    xdotool("windowsize", app.window.id, 600, 500, "windowmove", app.window.id, 300, 200)
    app.expect(f"size {600 - scroll_bar} {500 - MENU_BAR - scroll_bar} 0")
    assert app.window.settled_screenshot().getpixel((570, 470)) == (255, 255, 255)
    app.window.click(500, 400, button=5)
    app.window.click(500, MENU_BAR + 400)
    app.expect(f"down {SCROLLED + 500} {400 + 3 * 16}")
    press("alt+F4")
    assert app.process.wait(10) == 0


def test_keys_arrive_as_windows_1252(app):
    # Keys that the layout lacks are mapped only while they are pressed.
    xdotool("key", "--delay", 400, "a", "ctrl+b", "degree", "dead_acute", "e")
    app.expect("char 97", "char 2", "char 176", "char 233")


def test_menus_by_key_mouse_and_accelerator(app):
    press("ctrl+g", "alt+h", "t")
    app.expect("command 105")
    assert "command 103" not in app.lines()
    find_window("^Sample Help$").activate()
    press("Escape")
    wait_until_closed("^Sample Help$")

    app.window.activate().click(100, 100, RIGHT)
    app.window.click(130, 110)
    app.expect("command 101")


def test_an_exception_in_a_handler_is_shown_and_the_program_goes_on(app):
    app.window.click(15, 10)
    press("m", "c")
    find_window("^Trouble$").activate()
    press("Return")
    wait_until_closed("^Trouble$")
    app.window.click(30, MENU_BAR + 40)
    app.expect(f"down {SCROLLED + 30} 40")


def test_a_dialog_works_by_keyboard(app):
    app.open_dialog()
    press("alt+n")
    type_text("a#b")
    press("BackSpace", "Tab", "space", "alt+p", "Down", "Tab", "Down", "x")
    app.expect("name a", "name ab", "name a", "check 1", "radio &Positive", "radio Ne&gative", "combo 0 oxygen",
               "combo -1 x")
    press("ctrl+Tab", "Return")
    app.expect("page 1", "lines 3")
    press("Escape")
    app.expect("dialog 2")
    wait_until_closed("^Sample Dialog$")

    app.window.activate()
    app.open_dialog()
    press("Return", "z")
    app.expect("dialog 1", "char 122")


def test_a_dialog_works_by_mouse_and_blocks_its_owner(app):
    dialog = app.open_dialog()
    app.window.click(30, MENU_BAR + 40)
    assert dialog.settled_screenshot().getpixel((150, 172)) == (255, 0, 0)
    for x, y in [(28, 80), (250, 70), (325, 140), (274, 166), (104, 172), (50, 210)]:
        dialog.click(x, y)
        time.sleep(0.45)
    app.expect("check 1", "list nitrogen", "bar 1", "up", "combo 1 carbon")
    for x, y in [(75, 20), (136, 53), (260, 91), (220, 215)]:
        dialog.click(x, y)
    app.expect("page 1", "ticked 1", "simple sdf", "dialog 1")
    assert not any(line.startswith("down") for line in app.lines())


def test_a_frameless_panel_is_dragged_by_its_caption(app):
    press("ctrl+e")
    panel = find_window("^Panel$")
    left, top, _, _ = panel.box
    xdotool("mousemove", left + 10, top + 10, "mousedown", 1, "sleep", 0.2, "mousemove", left + 50, top + 30, "sleep",
            0.2, "mouseup", 1)
    wait_for(lambda: panel.box[:2] == (left + 40, top + 20), "the panel to move", 10)


def test_the_save_dialog_answers_a_native_path(app, tmp_path):
    press("ctrl+s")
    find_window("^Save As$").activate()
    press("Return")
    app.expect(f"saved {tmp_path}/éther.mol 1")


def test_the_folder_dialog_answers_the_typed_folder(app):
    press("ctrl+f")
    dialog = find_window("^Folder$").activate()
    type_text("/usr")
    dialog.settled_screenshot()
    press("Return", "Return")
    app.expect("folder /usr")


def cursor_hot_spot():
    x11, fixes = ctypes.CDLL("libX11.so.6"), ctypes.CDLL("libXfixes.so.3")
    x11.XOpenDisplay.restype = ctypes.c_void_p
    fixes.XFixesGetCursorImage.restype = ctypes.POINTER(ctypes.c_short)
    display = ctypes.c_void_p(x11.XOpenDisplay(None))
    _x, _y, _width, _height, *spot = fixes.XFixesGetCursorImage(display)[:6]
    x11.XCloseDisplay(display)
    return spot


@pytest.mark.parametrize("scale", [1, 2])
def test_a_cursor_points_with_its_hot_spot(scale):
    with running(fixture_program("gui_showcase"), env={**os.environ, "QT_SCALE_FACTOR": str(scale)}):
        window = find_window("^Showcase$").activate()
        window.move_to(100, 100)
        window.move_to(110, 110)
        wait_for(lambda: cursor_hot_spot() == [10 * scale, 14 * scale], "the cursor", 10)
    wait_until_closed("^Showcase$")


def offer(data, *options):
    subprocess.run(["xclip", "-selection", "clipboard", *options], input=data, check=True, stdout=subprocess.DEVNULL,
                   stderr=subprocess.DEVNULL)
    wait_for(lambda: pasted(*options) == data, "the offer")


def pasted(*options):
    return subprocess.run(["xclip", "-o", "-selection", "clipboard", *options], capture_output=True).stdout


def test_text_and_pictures_cross_the_clipboard(app):
    offer("25 °C".encode())
    press("ctrl+v")
    app.expect("clipboard 25 °C")
    wait_for(lambda: pasted().decode() == "± 1\n2", "our text", 10)

    picture, file = Image.frombytes("RGB", (3, 2), bytes(range(0, 180, 10))), io.BytesIO()
    picture.save(file, "PNG")
    offer(file.getvalue(), "-t", "image/png")
    press("ctrl+v")
    wait_for(lambda: b"qorsoft" in pasted("-t", "TARGETS"), "our picture", 10)
    assert Image.open(io.BytesIO(pasted("-t", "image/png"))).convert("RGB").tobytes() == picture.tobytes()


def test_another_program_reaches_a_window_by_its_handle(app):
    handle = next(line.split()[1] for line in app.lines() if line.startswith("window"))
    ask = lambda: subprocess.run([fixture_program("gui_showcase"), handle], capture_output=True, text=True).stdout
    assert ask() == "1 42\n"
    assert app.process.wait(10) == 0
    assert ask() == "0 0\n"


def test_an_idle_program_sleeps(app):
    def busy_seconds():
        with open(f"/proc/{app.process.pid}/stat") as stat:
            return sum(map(int, stat.read().split()[13:15])) / os.sysconf("SC_CLK_TCK")
    app.window.settled_screenshot()
    before = busy_seconds()
    time.sleep(1)
    assert busy_seconds() - before <= 0.01
