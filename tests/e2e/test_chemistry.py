"""The commands that call the chemistry libraries, in the real editor."""
import re

from rdkit import Chem
from rdkit.Chem.rdMolTransforms import GetBondLength

from molfiles import drawn_smiles, drawn_structure
from screen import press, wait_for

ASPIRIN = "CC(=O)Oc1ccccc1C(=O)O"


def bond_lengths(structure):
    return [GetBondLength(structure.GetConformer(), bond.GetBeginAtomIdx(), bond.GetEndAtomIdx())
            for bond in structure.GetBonds()]


def unevenness(structure):
    return max(bond_lengths(structure)) / min(bond_lengths(structure))


def test_clean_evens_out_a_ring_and_undo_restores_it(editor):
    editor.draw_smiles("C1CCCCC1", (400, 300))
    editor.choose_tool("Select/Move")
    editor.window.drag((400, 300), (470, 240))
    editor.window.click(750, 700)
    distorted = drawn_structure(editor)
    assert unevenness(distorted) > 1.5
    editor.press("ctrl+a", "F9")
    assert unevenness(drawn_structure(editor)) < 1.02
    editor.press("ctrl+z")
    assert bond_lengths(drawn_structure(editor)) == bond_lengths(distorted)


def test_aspirin_from_smiles_through_properties_and_3d_back_to_smiles(editor):
    editor.draw_smiles(ASPIRIN)
    flat = drawn_structure(editor)
    assert Chem.MolToSmiles(flat) == ASPIRIN and unevenness(flat) < 1.02

    editor.menu("t", "u", "Up", "Return")  # All Properties
    editor.finish_dialog("^Calculation Results$", "alt+e")
    editor.wait_until_active()
    body = editor.save_as("aspirin.vx2").body
    assert b"180.157" in body and b"180.04226" in body

    editor.press("space")  # back from drawing mode
    editor.menu("t", "3")
    in_space = wait_for(lambda: (drawn := drawn_structure(editor)).GetNumAtoms() == 21 and drawn, "the hydrogens")
    assert Chem.MolToSmiles(Chem.RemoveHs(in_space)) == ASPIRIN
    heights = in_space.GetConformer().GetPositions()[:, 2]
    assert max(heights) - min(heights) > min(bond_lengths(in_space))

    editor.menu("t", "i")
    written = wait_for(lambda: re.search(rb"[CO(][CO()=1c]{19,}", editor.save().body), "the SMILES on the page")
    assert Chem.CanonSmiles(written[0].decode()) == ASPIRIN


def test_the_name_is_written_under_the_structure(editor):
    editor.draw_smiles("CCN(C)C(=O)CCCl")
    editor.save_as("named.vx2")
    editor.menu("t", "n")
    wait_for(lambda: b"methylpropanamide" in editor.save().body, "the name on the page")


def test_replacing_a_tautomer_changes_the_drawing(editor):
    editor.draw_smiles("Oc1ccccn1")
    press("ctrl+shift+t")
    editor.finish_dialog("^Check Tautomeric Forms$", "Return", "alt+r")
    assert drawn_smiles(editor) == "O=c1cccc[nH]1"
    editor.press("ctrl+z")
    assert drawn_smiles(editor) == "Oc1ccccn1"
