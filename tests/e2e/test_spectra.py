"""The sample document of spectra in the real editor."""
from screen import find_window, suite_file, wait_for

# In the editor: a point of each spectrum, and a part of it that the panel does not cover.
CURVE, CURVE_PART = (500, 280), (420, 250, 790, 420)
LINES, LINES_PART = (620, 600), (420, 480, 790, 670)
# In the objects panel: the boxes for the integrals, and Apply.
CURVE_INTEGRALS, APPLY_TO_CURVE = (18, 118), (37, 230)
LINES_INTEGRAL, APPLY_TO_LINES = (18, 145), (37, 256)


def shows_red(editor, part):
    pixels = editor.window.screenshot().convert("RGB").crop(part).getdata()
    return any(red > green + 80 and red > blue + 80 for red, green, blue in pixels)


def restyle(editor, spectrum, *clicks):
    editor.window.click(*spectrum, repeat=2)
    panel = find_window("^Objects Panel$")
    panel.settled_screenshot()
    for point in clicks:
        panel.click(*point)


def test_the_objects_panel_hides_and_shows_integrals(start):
    editor = start(suite_file("samples/spectra.vx2"))
    editor.press("space")
    wait_for(lambda: shows_red(editor, CURVE_PART), "the integrals")
    assert not shows_red(editor, LINES_PART)

    restyle(editor, CURVE, CURVE_INTEGRALS, APPLY_TO_CURVE)
    wait_for(lambda: not shows_red(editor, CURVE_PART), "the integrals to go")
    restyle(editor, LINES, LINES_INTEGRAL, APPLY_TO_LINES)
    wait_for(lambda: shows_red(editor, LINES_PART), "the staircase")
