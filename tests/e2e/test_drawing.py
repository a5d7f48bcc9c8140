"""Drawing, undoing and moving about in the real editor."""
import pytest
from PIL import ImageChops

from editor import CANVAS, OFF_THE_CANVAS
from molfiles import drawn_smiles, drawn_structure
from screen import LEFT, press, wait_for, xdotool

BOND_LENGTH = 34
FORMULA_FIELD = (255, 860, 520, 880)
BENZENE, TERT_BUTYL = (125, 265), (195, 110)  # in the Table of Radicals
SECOND_OF_THE_RADICAL_BAR = (1260, 169)
# Antialiased edges that were drawn in two strips differ a little from those drawn at once, and a lone pixel by more.
SHADE_TOLERANCE = 24
LONE_PIXELS = 5


def difference(first, second):
    """The box around the pixels that differ, or None."""
    changed = ImageChops.difference(first, second).point(lambda shade: 255 * (shade > SHADE_TOLERANCE))
    return changed.getbbox() if sum(map(any, changed.getdata())) > LONE_PIXELS else None


def test_two_bonds_and_an_oxygen_make_ethanol(editor):
    editor.draw_bond((400, 300), (400 + BOND_LENGTH, 300))
    editor.draw_bond((400 + BOND_LENGTH, 300), (451, 271))
    editor.press("o")
    editor.window.click(400, 300)
    assert drawn_smiles(editor) == "CCO"


def test_clicks_on_a_bond_step_through_its_orders(editor):
    editor.draw_bond((400, 300), (400 + BOND_LENGTH, 300))
    for smiles in "C=C", "C#C", "CC":
        editor.window.click(400 + BOND_LENGTH / 2, 300)
        assert drawn_smiles(editor) == smiles


def test_benzene_and_tert_butyl_from_the_radical_bar(editor):
    def formula():
        editor.window.move_to(*OFF_THE_CANVAS)
        return editor.window.settled_screenshot().crop(FORMULA_FIELD)

    for radical in TERT_BUTYL, BENZENE:
        press("F6")
        editor.dialog("^Table of Radicals$").click(*radical)
        editor.wait_until_active()
    editor.place((400, 300))
    benzene = formula()
    editor.window.click(*SECOND_OF_THE_RADICAL_BAR)
    editor.place((400, 300))
    assert drawn_smiles(editor) == "CC(C)(C)c1ccccc1"
    shown = formula()
    assert shown != benzene

    # Another C10H14 must read the same.
    press("ctrl+F3")
    editor.wait_for_document("noname01.vx2")
    editor.draw_smiles("CCc1ccccc1CC")
    wait_for(lambda: formula() == shown, "the same formula")


def test_the_last_fifty_edits_can_be_undone(editor):
    for edit in range(55):
        editor.window.click(150 + edit % 11 * 60, 200 + edit // 11 * 60)
    editor.press(*["ctrl+z"] * 60)
    assert drawn_structure(editor).GetNumAtoms() == 5
    editor.press(*["ctrl+y"] * 60)
    assert drawn_structure(editor).GetNumAtoms() == 55


def test_a_held_arrow_key_is_one_step(editor):
    editor.draw_bond()
    editor.choose_tool("Select/Move")
    editor.press("ctrl+a")
    before = editor.canvas()
    xdotool("keydown", "Right")
    try:
        wait_for(lambda: (difference(before, editor.window.screenshot().crop(CANVAS)) or [0] * 4)[2] > 400,
                 "the bond to travel")
    finally:
        xdotool("keyup", "Right")
    editor.press("ctrl+z")
    wait_for(lambda: not difference(before, editor.canvas()), "the bond to be back")


def hover(window):
    for step in range(20):
        window.move_to(410 - 8 * step, 300 + step % 5 * 8)


def select_with_a_band(window):
    window.drag((180, 180), (500, 420), (330, 420))


def drag_an_atom(window):
    window.drag((400, 300), (300, 320), (500, 400))


def drag_until_it_scrolls(window):
    ruler = (36, CANVAS[1], 64, CANVAS[3])
    before = window.screenshot().crop(ruler)
    window.move_to(400, 300)
    xdotool("mousedown", LEFT)
    window.move_to(420, 500)
    window.move_to(420, CANVAS[3] + 30)
    wait_for(lambda: window.screenshot().crop(ruler) != before, "the page to scroll")
    window.move_to(420, 600)
    xdotool("mouseup", LEFT)


@pytest.mark.parametrize("gesture", [hover, select_with_a_band, drag_an_atom, drag_until_it_scrolls])
def test_the_screen_equals_a_repaint(editor, gesture):
    editor.draw_smiles("CC(=O)Oc1ccccc1C(=O)O")
    editor.choose_tool("Select/Move")
    gesture(editor.window)
    editor.window.move_to(*OFF_THE_CANVAS)
    left_behind = editor.canvas()
    # Showing the grid and hiding it again repaints everything.
    editor.press("ctrl+w")
    wait_for(lambda: difference(left_behind, editor.canvas()), "the grid")
    editor.press("ctrl+w")
    wait_for(lambda: not difference(left_behind, editor.canvas()), "the same picture", seconds=10)


def test_an_atom_lands_under_the_pointer_in_the_far_corner_at_500_percent(editor):
    editor.set_zoom(500)
    left, top, right, bottom = CANVAS
    for start, end in ((right + 10, top + 25), (right + 10, bottom)), ((left + 25, bottom + 10), (right, bottom + 10)):
        editor.window.drag(start, end)
    editor.press("o")
    empty = editor.canvas()
    x, y = right - 200, bottom - 150
    editor.window.click(x, y)
    editor.window.move_to(*OFF_THE_CANVAS)
    label = wait_for(lambda: difference(empty, editor.canvas()), "the atom")
    assert label[0] < x - left < label[2] and label[1] < y - top < label[3]

    editor.press("n")
    editor.window.click(x, y)
    assert drawn_smiles(editor) == "N"
