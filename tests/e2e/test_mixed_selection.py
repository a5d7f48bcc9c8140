"""The properties panel over structures of different styles, with real input."""
from PIL import ImageChops

from editor import OFF_THE_CANVAS
from screen import find_window, press, type_text, xdotool

STYLE_NAME, BOLD, ATOM_COLOUR, APPLY = (80, 38), (30, 293), (148, 295), (70, 341)
RED_FROM_ITS_BUTTON = (87, 23)
DRAWING, LEFT, RIGHT = (0, 0, 700, 400), (250, 130, 450, 230), (450, 130, 650, 230)


def unmarked(editor):
    editor.wait_until_active()
    editor.press("ctrl+a")
    editor.window.click(200, 700)
    editor.window.move_to(*OFF_THE_CANVAS)
    return editor.canvas().crop(DRAWING)


def ink(picture):
    """Black and pure red leave the same."""
    return picture.getchannel("G").point(lambda value: 255 * (value < 128))


def test_a_new_colour_keeps_the_other_differences_and_is_one_step_to_undo(editor):
    editor.draw_bond((400, 300), (440, 280))
    editor.draw_bond((600, 300), (640, 280))
    editor.choose_tool("Select/Move")
    plain = unmarked(editor)
    editor.window.drag((560, 240), (620, 300), (700, 340))
    editor.press("alt+shift+s")
    panel = find_window("^Properties$")
    panel.settled_screenshot()
    panel.click(*BOLD)
    panel.settled_screenshot()
    panel.click(*APPLY)
    panel.settled_screenshot()
    mixed = unmarked(editor)
    assert mixed.crop(LEFT) == plain.crop(LEFT) and mixed.crop(RIGHT) != plain.crop(RIGHT)

    editor.press("ctrl+a")
    editor.window.click(415, 292, repeat=2)
    panel.settled_screenshot()
    panel.click(*ATOM_COLOUR)
    panel.settled_screenshot()
    xdotool("mousemove_relative", *RED_FROM_ITS_BUTTON, "click", 1)
    panel.settled_screenshot()
    panel.click(*APPLY)
    panel.settled_screenshot()
    coloured = unmarked(editor)
    for part in LEFT, RIGHT:
        assert coloured.crop(part) != mixed.crop(part)
    assert ImageChops.difference(ink(coloured), ink(mixed)).getbbox() is None

    editor.press("ctrl+z")
    assert unmarked(editor) == mixed

    # Enter loads the style that is typed.
    editor.press("ctrl+a")
    panel.click(*STYLE_NAME)
    panel.settled_screenshot()
    type_text("Normal")
    press("Return")
    panel.settled_screenshot()
    panel.click(*APPLY)
    panel.settled_screenshot()
    assert unmarked(editor) == plain
