"""Dialogs, commands and scrolling under real keys and clicks."""
import os
import subprocess
import time

import pytest

import screen
from screen import find_window, press, type_text, wait_for, wait_until_closed, xdotool


class Sample:
    def __init__(self, process, log):
        self.process, self.log, self.read = process, log, 0
        self.window = find_window("^Sample$").activate()

    def lines(self):
        return self.log.read_text().splitlines()[self.read:]

    def says(self, *expected, focus=False):
        """Waits for exactly these lines; changes of the focus count only when asked for."""
        def heard():
            return [line for line in self.lines() if focus or not line.startswith("focus")]
        deadline = time.monotonic() + 10
        while len(heard()) < len(expected) and time.monotonic() < deadline:
            time.sleep(0.03)
        assert heard() == list(expected)
        self.read += len(self.lines())

    def open(self, key, title):
        press(key)
        dialog = find_window(f"^{title}$")
        wait_for(lambda: xdotool("getactivewindow") == str(dialog.id), f"{title} to become active")
        return dialog


@pytest.fixture
def sample(tmp_path):
    log = tmp_path / "log"
    with log.open("w") as out, screen.running(screen.fixture_program("dialog_sample"), stdout=out) as process:
        yield Sample(process, log)
    wait_until_closed("^Sample$")


def test_a_menu_command_reaches_the_focused_child_before_its_parent(sample):
    sample.window.click(20, 10)
    time.sleep(0.3)
    sample.window.click(30, 35)
    sample.says("pane", "frame")
    press("ctrl+g")
    sample.says("pane", "frame")
    press("alt+s", "x")
    assert sample.process.wait(10) == 0


def test_enter_accepts_and_escape_cancels(sample):
    sample.open("ctrl+o", "Options")
    type_text("12")
    press("Return")
    sample.says("count 12, checked 22", "result 1")
    for key, title in [("ctrl+o", "Options"), ("ctrl+n", "Notice")]:
        sample.window.activate()
        sample.open(key, title)
        press("Escape")
        sample.says("result 2")


def test_a_validator_blocks_ok_and_takes_the_focus(sample):
    sample.open("ctrl+o", "Options")
    type_text("x")
    press("Tab", "Return")
    sample.says("invalid")
    type_text("7")
    press("Return")
    sample.says("count 7, checked 22", "result 1")


def test_tab_stops_once_in_a_radio_group_and_arrows_move_within_it(sample):
    sample.open("ctrl+o", "Options")
    sample.says()
    press(*["Tab"] * 7)
    sample.says(*(f"focus {id}" for id in (22, 30, 40, 1, 2, 50, 10)), focus=True)
    press("Tab", "Down", "Down", "Tab", "shift+Tab")
    sample.says(*(f"focus {id}" for id in (22, 23, 21, 30, 21)), focus=True)
    press("Return")
    sample.says("count 6, checked 21", "result 1")


def test_mnemonics_reach_labels_groups_and_buttons(sample):
    sample.open("ctrl+o", "Options")
    sample.says()
    press("alt+b", "alt+u", "alt+c", "alt+t", "alt+h")
    sample.says(*(f"focus {id}" for id in (22, 40, 10, 23, 30)), focus=True)
    press("alt+r")
    sample.says("reset")
    press("alt+c", "Return")
    sample.says("count 6, checked 23 30", "result 1")


def test_a_modal_dialog_blocks_its_owner_until_it_closes(sample):
    dialog = sample.open("ctrl+n", "Notice")
    sample.window.click(100, 100)
    press("ctrl+g")
    dialog.activate()
    press("Return")
    sample.says("result 1")
    sample.window.click(100, 100)
    sample.says("line 0")


def test_a_page_hears_its_own_controls(sample):
    sample.open("ctrl+p", "Pages")
    press("ctrl+Tab", "alt+c")
    sample.says("clean")
    press("Escape")
    sample.says("result 2")


def test_dragging_out_of_a_window_scrolls_it(sample):
    before = sample.window.settled_screenshot()
    sample.window.move_to(100, 100)
    xdotool("mousedown", 1)
    sample.window.move_to(100, 500)
    wait_for(lambda: sample.window.screenshot().tobytes() != before.tobytes(), "the pane to scroll")
    sample.window.settled_screenshot()
    xdotool("mouseup", 1)
    sample.says("line 12")


ANSWER_NO = 3


def asking(text, **environment):
    return screen.running(screen.fixture_program("dialog_sample"), text, env={**os.environ, **environment})


def test_dont_ask_me_again_holds_in_a_new_process(tmp_path):
    with asking("Go on?", XDG_CONFIG_HOME=str(tmp_path)) as process:
        find_window("^Question$").activate()
        press("shift+Tab", "space")
        press("Escape")
        assert process.wait(10) == ANSWER_NO
    with asking("Go on?", XDG_CONFIG_HOME=str(tmp_path)) as process:
        assert process.wait(10) == ANSWER_NO


@pytest.mark.parametrize("scale", [1, 2])
def test_a_long_message_without_an_owner_is_a_dialog_that_shows_whole_lines(scale):
    with asking("HHHH\n" * 90, QT_SCALE_FACTOR=str(scale)):
        box = find_window("^Question$")
        kind = subprocess.run(["xprop", "-id", str(box.id), "_NET_WM_WINDOW_TYPE"], capture_output=True, text=True)
        assert "DIALOG" in kind.stdout

        picture = box.settled_screenshot().convert("L")
        text = picture.crop((picture.width // 2 - 20 * scale, 0, picture.width // 2, picture.height - 75 * scale))
        rows = "".join("#" if text.crop((0, y, text.width, y + 1)).getextrema()[0] < 100 else " "
                       for y in range(text.height))
        assert len(rows.split()) > 5 and len(set(rows.split())) == 1
    wait_until_closed("^Question$")
