"""The style panels of drawing mode in the real editor."""
from editor import OFF_THE_CANVAS
from screen import find_window, press, wait_for, wait_until_closed

RECTANGLE, INSIDE = (12, 268), (700, 560)
# In the organizer.
FIRST_STYLE, SET_DEFAULT, NEW = (170, 64), (210, 295), (45, 324)
HIGHLIGHT_BLUE, BLUE = (170, 160), (0xDB, 0xEA, 0xFE)
APPLY = (70, 295)
# In the fill panel.
APPLY_FILL, UPDATE_FROM, LOAD, SECOND_LOADED = (57, 157), (169, 157), (57, 185), (57, 230)


def open_organizer(editor):
    editor.press("space")
    press("ctrl+shift+s")
    organizer = find_window("^Style Panel$")
    organizer.settled_screenshot()
    return organizer


def wait_for_fill(editor, colour):
    editor.window.move_to(*OFF_THE_CANVAS)
    wait_for(lambda: editor.window.screenshot().getpixel(INSIDE)[:3] == colour, f"the fill {colour}")


def test_a_saved_style_survives_a_restart(start, tmp_path):
    (tmp_path / "config/user-dirs.dirs").write_text(f'XDG_DOCUMENTS_DIR="{tmp_path}"\n')
    editor = start()
    organizer = open_organizer(editor)
    for point in HIGHLIGHT_BLUE, SET_DEFAULT, NEW:
        organizer.click(*point)
    editor.finish_dialog("^Save User Style$", "Return", text="Aqua")
    editor.window.click(*INSIDE)
    editor.wait_until_active()
    editor.exit()
    wait_until_closed("^Style Panel$")
    assert b"Aqua" in (tmp_path / "grstyles.stl").read_bytes()

    editor = start()
    organizer = open_organizer(editor)
    editor.window.click(*RECTANGLE)
    editor.window.drag((600, 500), (760, 600))
    editor.press("ctrl+a")
    for point in FIRST_STYLE, APPLY:
        organizer.click(*point)
    wait_for_fill(editor, BLUE)
    editor.wait_until_active()
    press("ctrl+z")
    wait_for_fill(editor, (255, 255, 255))


def test_a_fill_is_taken_from_an_object_and_from_a_named_style(editor):
    editor.press("space")
    editor.window.click(*RECTANGLE)
    editor.window.drag((600, 500), (760, 600))
    editor.press("ctrl+shift+f")
    panel = find_window("^Fill$")
    panel.settled_screenshot()

    def click(*points):
        for point in points:
            panel.click(*point)
            panel.settled_screenshot()

    click(LOAD, SECOND_LOADED, UPDATE_FROM)
    editor.window.click(*INSIDE)
    editor.window.settled_screenshot()
    click(APPLY_FILL)
    wait_for_fill(editor, (255, 255, 255))
    click(LOAD, SECOND_LOADED, APPLY_FILL)
    wait_for_fill(editor, BLUE)


def test_a_damaged_style_file_is_reported_and_kept(start, tmp_path):
    (tmp_path / "config/user-dirs.dirs").write_text(f'XDG_DOCUMENTS_DIR="{tmp_path}"\n')
    damaged = b"\2\0\0\1\5\0Aq"
    (tmp_path / "grstyles.stl").write_bytes(damaged)
    editor = start()
    editor.press("space")
    press("ctrl+shift+s")
    editor.answer("Return")
    find_window("^Style Panel$").settled_screenshot()
    editor.window.click(*INSIDE)
    editor.wait_until_active()
    editor.exit()
    assert (tmp_path / "grstyles.stl").read_bytes() == damaged
