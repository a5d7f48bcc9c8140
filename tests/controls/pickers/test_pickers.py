"""A floating panel and its pickers under real keys and clicks."""
import time

import pytest

import screen
from screen import find_window, press, type_text, wait_for, wait_until_closed, xdotool

TABS = {"Fill": 70, "Values": 140, "Atom": 185}
CAPTION_MIDDLE = 12


def on_page(x, y):
    """From the dialog units of a page's template to the pixels of the panel."""
    return 12 + 2 * x, 60 + 1.875 * y


class Panel:
    def __init__(self, log):
        self.log = log
        self.window = find_window("^Styles$")
        self.window.settled_screenshot()

    def size(self):
        left, top, right, bottom = self.window.box
        return right - left, bottom - top

    def lines(self):
        return self.log.read_text().splitlines()

    def says(self, line):
        wait_for(lambda: self.lines()[-1:] == [line], f"{line!r}", 5)

    def click(self, x, y):
        self.window.click(*on_page(x, y))
        time.sleep(0.3)

    def show(self, page):
        self.window.click(TABS[page], 40)
        time.sleep(0.3)

    def enter(self, x, y, text, key="Return"):
        self.click(x, y)
        press("ctrl+a")
        type_text(text)
        press(key)


@pytest.fixture
def panel(tmp_path):
    log = tmp_path / "log"
    with log.open("w") as out, screen.running(screen.fixture_program("picker_sample"), stdout=out) as process:
        yield Panel(log)
        print(log.read_text())
        assert process.poll() is None
    wait_until_closed("^Sample$")


def test_the_panel_moves_rolls_up_and_closes(panel):
    width, height = panel.size()
    left = panel.window.box[0]
    panel.window.drag((150, CAPTION_MIDDLE), (110, CAPTION_MIDDLE))
    wait_for(lambda: panel.window.box[0] < left, "the panel to move", 5)
    press("alt+a")
    panel.says("clicked 60")

    def unroll_by_menu():
        panel.window.click(150, CAPTION_MIDDLE, screen.RIGHT)
        time.sleep(0.3)
        press("Down", "Return")  # the first item that is not greyed

    for unroll in (lambda: panel.window.click(150, CAPTION_MIDDLE, repeat=2), unroll_by_menu):
        panel.window.click(width - 12, CAPTION_MIDDLE)
        wait_for(lambda: panel.size()[1] <= 2 * CAPTION_MIDDLE, "the panel to roll up", 5)
        unroll()
        wait_for(lambda: panel.size() == (width, height), "the panel to unroll", 5)
    panel.window.click(12, CAPTION_MIDDLE)
    wait_until_closed("^Styles$")


def test_pen_pickers_report_their_choices(panel):
    panel.click(45, 54)
    press("Escape")
    panel.click(45, 54)
    panel.click(45, 90)
    assert panel.lines()[-1].startswith("colour")

    panel.click(60, 22)
    press("Down", "Return")
    panel.says("width 12")
    panel.window.drag(on_page(130, 30), on_page(60, 100))
    panel.says("head 0 0")
    panel.click(8, 79)
    panel.says("Formula 1")
    press("space")
    panel.says("Formula 0")


def test_fill_and_font_pickers_report_their_choices(panel):
    panel.show("Fill")
    panel.enter(160, 6, "-25")
    panel.says("fill 3 0 2 -32")
    panel.click(25, 5)
    panel.says("fill 2 0 2 -32")
    panel.click(112, 7)
    panel.click(132, 55)
    panel.says("fill 2 3 2 -32")
    panel.enter(92, 26, "11")
    panel.says("font Times New Roman 22 0")
    panel.click(136, 25)
    panel.says("font Times New Roman 22 4")


def test_values_are_typed_stepped_and_held(panel):
    panel.show("Values")
    panel.enter(50, 6, "10 mm")
    panel.says("length 1")
    press("Up")
    panel.says("length 1.5")
    panel.window.move_to(*on_page(87, 3))
    xdotool("mousedown", screen.LEFT)
    wait_for(lambda: "length 4" in panel.lines(), "the button to repeat", 5)
    xdotool("mouseup", screen.LEFT, "sleep", 0.3)
    steps = len(panel.lines())
    time.sleep(0.4)
    assert len(panel.lines()) == steps


def test_a_validator_edit_refuses_letters_and_corrects_the_range(panel):
    panel.show("Values")
    panel.click(36, 63)
    panel.says("seconds 60")
    press("alt+o", "ctrl+a")
    type_text("5x00")
    panel.says("refused")
    press("Tab")
    panel.says("seconds 300")


def test_structure_controls_report_when_they_are_confirmed(panel):
    panel.show("Atom")
    panel.enter(150, 38, "1 mm")
    panel.says("line 12")
    for value in (0, 1, 255):
        panel.click(4, 55)
        panel.says(f"carbons {value}")
