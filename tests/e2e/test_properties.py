"""The properties panel and the preferences, with real input."""
from PIL import ImageChops

from editor import OFF_THE_CANVAS
from screen import find_window, press, type_text

STYLE_NAME, SAVE_STYLE, BOND_LENGTH, APPLY, SET_DEFAULT = (80, 38), (206, 38), (160, 211), (70, 341), (70, 369)
RULER = (33, 68)
DRAWING = (100, 100, 700, 500)


def show_panel(editor):
    editor.press("alt+shift+s")
    return find_window("^Properties$")


def fill(window, field, text):
    window.click(*field, repeat=3)
    window.settled_screenshot()
    type_text(text)
    press("Tab")
    window.settled_screenshot()


def drawing(editor):
    """With nothing selected or under the pointer."""
    editor.press("ctrl+a")
    editor.window.click(200, 700)
    editor.window.move_to(*OFF_THE_CANVAS)
    return editor.canvas().crop(DRAWING)


def corner(editor):
    return editor.window.settled_screenshot().crop((40, 92, 200, 108))


def size_of_drawing(editor):
    left, top, right, bottom = ImageChops.invert(drawing(editor).convert("L")).getbbox()
    return right - left, bottom - top


def test_doubling_the_bond_length_doubles_the_letters_and_is_one_step_to_undo(editor):
    editor.draw_smiles("OO")
    before, (width, height) = drawing(editor), size_of_drawing(editor)
    editor.press("ctrl+a")
    panel = show_panel(editor)
    fill(panel, BOND_LENGTH, "17.8")
    panel.click(*APPLY)
    new_width, new_height = size_of_drawing(editor)
    assert 1.8 < new_width / width < 2.2 and 1.7 < new_height / height < 2.3
    editor.press("ctrl+z")
    assert drawing(editor) == before


def test_a_default_style_and_the_preferences_survive_a_restart(start):
    editor = start()
    with_rulers = corner(editor)
    editor.draw_smiles("OO")
    width, _ = size_of_drawing(editor)
    panel = show_panel(editor)
    fill(panel, BOND_LENGTH, "17.8")
    fill(panel, STYLE_NAME, "Twice")
    panel.click(*SAVE_STYLE)
    editor.finish_dialog("^Save Style$", "y")
    panel.click(*SET_DEFAULT)
    panel.settled_screenshot()
    editor.wait_until_active()
    editor.menu("o", "p")
    dialog = editor.dialog("^Preferences$")
    dialog.click(*RULER)
    dialog.settled_screenshot()
    editor.finish_dialog("^Preferences$", "Return")
    editor.wait_until_active()
    without_rulers = corner(editor)
    assert without_rulers != with_rulers
    editor.save_as("peroxide.vx2")
    editor.exit()

    editor = start()
    assert corner(editor) == without_rulers
    editor.draw_smiles("OO")
    assert 1.8 < size_of_drawing(editor)[0] / width < 2.2
