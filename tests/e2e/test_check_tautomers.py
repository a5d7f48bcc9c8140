from rdkit import Chem
from rdkit.Chem import rdDepictor

from screen import press

TITLE = "^Check Tautomeric Forms$"


def open_structure(start, folder, smiles):
    molecule = Chem.MolFromSmiles(smiles)
    rdDepictor.Compute2DCoords(molecule)
    Chem.MolToMolFile(molecule, str(folder / "drawn.mol"))
    return start(str(folder / "drawn.mol"))


def test_replace_puts_the_favoured_form_on_the_page(start, tmp_path):
    editor = open_structure(start, tmp_path, "Oc1ccccn1")
    press("ctrl+shift+t")
    dialog = editor.dialog(TITLE)
    first = dialog.settled_screenshot()
    width, height = first.size
    dialog.click(width * 196 // 272, height * 182 // 192)  # Next
    assert dialog.settled_screenshot() != first
    editor.finish_dialog(TITLE, "alt+r")

    # For 2-pyridone there is only a message that it is the favoured form.
    editor.wait_until_active()
    press("ctrl+shift+t")
    assert editor.dialog(TITLE).settled_screenshot().height < height / 2
    editor.finish_dialog(TITLE, "Return")
