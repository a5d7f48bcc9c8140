"""Pages > Rename and Pages > Color."""
from screen import wait_for

ON_THE_PAGE = (400, 500)
THE_BUTTON, A_SWATCH = (130, 50), (205, 160)  # relative to the dialog


def test_a_page_name_is_kept_only_on_ok_and_counts_as_a_change(editor):
    editor.save_as("pages.vx2")
    for name, key in (("Aldol", "Return"), ("Wittig", "Escape")):
        editor.menu("p", "r")
        editor.finish_dialog("^Rename Page$", key, text=name)
        editor.wait_until_active()
    editor.menu("f", "x")
    editor.answer("y")
    editor.wait_for_exit()
    saved = (editor.folder / "pages.vx2").read_bytes()
    assert b"Aldol" in saved and b"Wittig" not in saved


def test_the_page_takes_the_colour_that_was_picked(editor):
    editor.menu("p", "c")
    dialog = editor.dialog("^Page Color$")
    before = editor.visible_windows()
    dialog.click(*THE_BUTTON)
    wait_for(lambda: editor.visible_windows() - before, "the palette")
    dialog.click(*A_SWATCH)
    wait_for(lambda: editor.visible_windows() == before, "the palette to close")
    picked = dialog.settled_screenshot().getpixel(THE_BUTTON)
    assert picked != (255, 255, 255)
    editor.finish_dialog("^Page Color$", "Return")
    wait_for(lambda: editor.window.screenshot().getpixel(ON_THE_PAGE) == picked, "the page to change")
