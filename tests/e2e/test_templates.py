"""The standard templates, and picking and saving templates with real input."""
import re

from rdkit import Chem

from namer import SUITE, read_back
from remote import MOLFILE, WINDOW, connect

AROMATICS, FIRST_USER_TEMPLATE = (40, 67), (40, 274)
BENZENE_ATOM, BENZENE_BOND, ETHANE_BOND = (193, 66), (161, 103), (212, 49)

# It reads no cis or trans on a ring system, and prefers the 7H purines.
NOT_FOR_OPSIN = {"cis-decalin": "C1CC[C@H]2CCCC[C@H]2C1", "trans-decalin": "C1CC[C@H]2CCCC[C@@H]2C1",
                 "adenine": "Nc1ncnc2[nH]cnc12", "guanine": "Nc1nc2[nH]cnc2c(=O)[nH]1"}


def test_each_standard_template_is_what_its_caption_says(editor, tmp_path):
    window, file = connect().GetWindow(WINDOW), tmp_path / "template.mol"
    drawn = []
    for template in re.findall(r",(.*?),", (SUITE / "template.cfg").read_text()):
        document = window.OpenDocument("", str(SUITE / template), 0)
        for picture in (document.Pages(page).get_Picture() for page in range(document.get_PagesCount())):
            for index in range(0, picture.get_ObjectsCount(), 2):
                picture.Objects(index).FileExport(str(file), MOLFILE, False)
                caption = re.sub(r"(?<=[\d-])([ab])-|^([ab])-", lambda greek: {"a": "alpha-", "b": "beta-"}[greek[0][0]],
                                 picture.Objects(index + 1).GetPlain())
                drawn.append((caption, Chem.MolToSmiles(Chem.MolFromMolFile(str(file)))))

    assert len(drawn) > 100
    expected = [NOT_FOR_OPSIN.get(caption, read) for (caption, _), read in zip(drawn, read_back([caption for caption, _ in drawn]))]
    assert [pair for pair, smiles in zip(drawn, expected) if pair[1] != smiles] == []


def formulas():
    picture = connect().GetWindow(WINDOW).get_ActiveDocument().Pages(0).get_Picture()
    return [picture.Objects(index).get_BruttoFormula().strip() for index in range(picture.get_ObjectsCount())]


def pick(editor, template, point):
    editor.press("F5")
    window = editor.dialog("^Template Window$")
    window.click(*template)
    window.settled_screenshot()
    window.move_to(point[0] + 1, point[1])
    window.click(*point)


def test_a_template_is_fused_onto_a_bond_and_joined_to_an_atom(editor):
    editor.draw_bond((400, 300), (434, 300))
    pick(editor, AROMATICS, BENZENE_BOND)
    editor.place((417, 300))
    assert formulas() == ["C6 H6"]
    pick(editor, AROMATICS, BENZENE_ATOM)
    editor.place((400, 300))
    assert formulas() == ["C12 H10"]


def test_a_user_template_is_found_after_a_restart(start):
    editor = start()
    editor.draw_bond((200, 200), (234, 200))
    editor.save_as("ethane.vx2")
    editor.menu("m", "s")
    editor.finish_dialog("Template$", "Return", text="Two carbons")
    editor.wait_until_active()
    editor.exit()

    editor = start()
    pick(editor, FIRST_USER_TEMPLATE, ETHANE_BOND)
    editor.place((400, 300))
    assert formulas() == ["C2 H6"]
