"""Drawing mode in the real editor."""
import contextlib
import subprocess

from PIL import Image, ImageChops, ImageFilter

from editor import OFF_THE_CANVAS
from screen import RIGHT, find_window, press, type_text, wait_for, wait_until_closed, xdotool

SIZE_BOX = (292, 72)
SIZE_FIELD, BOLD_BUTTON, BELOW_THE_TEXT = (280, 62, 310, 82), (342, 58, 370, 86), (300, 457, 380, 500)
ARC, POLYLINE, ARROW, TEXT, BRACKETS, CALLOUT = ((12, y) for y in (140, 196, 232, 384, 420, 448))
RECTANGLE, SPATIAL_LINK = (12, 268), (12, 484)
NODES, ERASER, PDF_BUTTON = (72, 72), (336, 39), (236, 39)
FACE_BOX, FACE_FIELD = (180, 72), (130, 62, 240, 82)
LONG_FACE = "Liberation Sans Narrow"
SCHEME = (70, 60, 740, 420)  # of the canvas, inside the page's margins
STEPS = 8  # four figures, and a text that is created, typed, made bold and made larger


def drawing(editor):
    """The page with nothing selected."""
    editor.press("Escape")
    editor.window.click(780, 780)
    editor.window.move_to(*OFF_THE_CANVAS)
    return editor.canvas()


@contextlib.contextmanager
def changing(window, box):
    """Waits for a part of the window to change, since with a blinking caret the whole never settles."""
    before = window.screenshot().crop(box)
    yield
    wait_for(lambda: window.screenshot().crop(box) != before, f"{box} to change")


def looks_alike(first, second):
    changed = ImageChops.difference(first, second).convert("L").point(lambda shade: shade > 24)
    return sum(changed.getdata()) <= 5


def ink_missing_from(second, first):
    """How many dark pixels of the first picture have none near them in the second."""
    dark = first.convert("L").point(lambda shade: 255 * (shade < 128))
    near = second.convert("L").filter(ImageFilter.MinFilter(9)).point(lambda shade: 255 * (shade < 224))
    return sum(map(bool, ImageChops.subtract(dark, near).getdata()))


def exported_page(editor):
    editor.window.click(*PDF_BUTTON)
    editor.choose_file("^Export", "page.pdf")
    wait_for((editor.folder / "page.pdf").exists, "the export")
    subprocess.run(["pdftoppm", "-r", "96", "-png", "-singlefile", "page.pdf", "page"], cwd=editor.folder, check=True)
    return Image.open(editor.folder / "page.png")


def test_a_scheme_is_drawn_saved_and_undone(editor):
    window = editor.window
    editor.draw_bond((400, 300), (434, 300))
    editor.press("space")
    before = drawing(editor)

    window.click(*ARROW)
    find_window("^Arrow$")
    press("ctrl+shift+a")
    wait_until_closed("^Arrow$")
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
    with changing(window, SIZE_FIELD):
        window.click(200, 420)
    with changing(window, BOLD_BUTTON):
        press("shift+h", "ctrl+minus", "2", "ctrl+minus", "shift+o", "space", "x", "shift+Home", "ctrl+b")
    with changing(window, SIZE_FIELD):
        window.click(*SIZE_BOX, repeat=3)
    with changing(window, BELOW_THE_TEXT):
        type_text("20")
        press("Return")
    window.click(780, 780, button=RIGHT)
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

    shown, exported = drawn.crop(SCHEME), exported_page(editor).crop(SCHEME)
    assert ink_missing_from(exported, shown) == ink_missing_from(shown, exported) == 0


def test_a_long_face_name_is_kept_whole(editor):
    editor.press("space")
    editor.window.click(*TEXT)
    with changing(editor.window, SIZE_FIELD):
        editor.window.click(200, 420)
    with changing(editor.window, FACE_FIELD):
        editor.window.click(*FACE_BOX, repeat=3)
    type_text(LONG_FACE)
    press("Return", "x")
    assert LONG_FACE.encode() in editor.save_as("face.vx2").body


def test_a_shape_is_edited_one_step_at_a_time(editor):
    window = editor.window
    editor.press("space")
    window.click(*RECTANGLE)
    window.drag((200, 200), (360, 300))

    def rotate():
        window.click(700, 600, button=RIGHT)
        window.drag((526, 350), (480, 260))

    def duplicate():
        xdotool("keydown", "ctrl")
        window.drag((400, 350), (600, 550))
        xdotool("keyup", "ctrl")

    def round_the_corners():
        window.click(*NODES)
        window.drag((300, 300), (330, 330))

    def erase():
        window.click(*ERASER)
        window.click(600, 550)

    edits = [((250, 250), lambda: window.drag((280, 250), (380, 350))),
             ((350, 350), lambda: window.drag((466, 350), (526, 350))),
             ((350, 350), round_the_corners), ((350, 350), rotate), ((410, 350), duplicate), ((410, 350), erase)]
    states = [drawing(editor)]
    for shape, edit in edits:
        window.click(*shape)
        edit()
        states.append(drawing(editor))
        assert not looks_alike(states[-1], states[-2]), len(states)
    assert looks_alike(states[-1], states[-3])

    for state in reversed(states[:-1]):
        editor.press("ctrl+z")
        assert looks_alike(drawing(editor), state)


def test_links_are_set_in_their_dialogs(editor):
    editor.press("space")
    editor.window.click(*SPATIAL_LINK)
    editor.window.drag((400, 400), (500, 500))
    editor.finish_dialog("Error", "y")
    editor.dialog("Spatial Link").click(280, 186)
    editor.finish_dialog("Spatial Link", "Return", text="example.org")
    editor.wait_until_active()

    editor.menu("t", "e")
    editor.dialog("Page Options")
    press("alt+f")
    editor.finish_dialog("Error", "y")
    editor.dialog("Objective Link").click(260, 152)
    editor.finish_dialog("Objective Link", "Return", text=str(editor.folder / "plotter"))
    editor.dialog("Page Options").click(536, 30)
    editor.wait_until_active()

    saved = editor.save_as("talk.vx2").body
    assert b"example.org" in saved and b"plotter" in saved
