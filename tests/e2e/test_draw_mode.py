"""Drawing mode in the real editor."""
from PIL import ImageChops

from editor import OFF_THE_CANVAS
from screen import RIGHT, press, type_text

SIZE_BOX = (292, 72)
ARC, POLYLINE, ARROW, TEXT, BRACKETS, CALLOUT = ((12, y) for y in (140, 196, 232, 384, 420, 448))
STEPS = 8  # four figures, and a text that is created, typed, made bold and made larger


def drawing(editor):
    """The page with nothing selected."""
    editor.press("Escape")
    editor.window.click(780, 780)
    editor.window.move_to(*OFF_THE_CANVAS)
    return editor.canvas()


def looks_alike(first, second):
    changed = ImageChops.difference(first, second).convert("L").point(lambda shade: shade > 24)
    return sum(changed.getdata()) <= 5


def test_a_scheme_is_drawn_saved_and_undone(editor):
    window = editor.window
    editor.draw_bond((400, 300), (434, 300))
    editor.press("space")
    before = drawing(editor)

    window.click(*ARROW)
    window.click(*ARC)
    window.drag((480, 290), (560, 290))
    window.click(*POLYLINE)
    for point in (200, 200), (300, 180), (700, 700):
        window.click(*point)
    editor.press("Delete")
    window.click(300, 180, button=RIGHT)
    window.click(*BRACKETS)
    window.click(417, 300)
    window.click(*CALLOUT)
    window.drag((600, 180), (740, 230))

    window.click(*TEXT)
    window.click(200, 420)
    editor.press("shift+h", "ctrl+minus", "2", "ctrl+minus", "shift+o", "space", "x", "shift+Home", "ctrl+b")
    window.click(*SIZE_BOX, repeat=3)
    window.settled_screenshot()
    type_text("20")
    press("Return")
    drawn = drawing(editor)
    assert looks_alike(drawn.crop((600, 550, 700, 650)), before.crop((600, 550, 700, 650)))

    assert b" x" in editor.save_as("scheme.vx2").body
    editor.press(*["ctrl+z"] * (STEPS - 1))
    assert not looks_alike(drawing(editor), before)
    editor.press("ctrl+z")
    assert looks_alike(drawing(editor), before)

    editor.open("scheme.vx2")
    editor.answer("y")
    editor.wait_until_active()
    assert looks_alike(drawing(editor), drawn)
