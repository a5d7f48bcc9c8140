"""Importing and exporting in the real editor, judged by RDKit."""
import subprocess

import pytest
from rdkit import Chem
from rdkit.Chem import AllChem

from molfiles import (MOLFILES, RXNFILES, choose_file, export_file, exported_text, import_file, molfile_of, sides_of,
                      smiles_of)

# Chiral, charged and isotopic.
ALANINE = "[13CH3][C@H]([NH3+])C(=O)[O-]"


def test_a_molfile_is_imported_and_exported_unchanged_in_meaning(editor, tmp_path):
    (tmp_path / "my alanine.mol").write_text(molfile_of(ALANINE))
    import_file(editor, "my alanine.mol")
    editor.place((400, 300))
    assert smiles_of(exported_text(editor, "out.mol")) == Chem.CanonSmiles(ALANINE)


def test_an_oversized_molfile_is_rescaled_when_the_user_agrees(editor, tmp_path):
    molecule = Chem.MolFromSmiles(ALANINE)
    AllChem.Compute2DCoords(molecule, bondLength=15)
    (tmp_path / "large.mol").write_text(Chem.MolToMolBlock(molecule))
    import_file(editor, "large.mol")
    editor.finish_dialog("^Import Warning$", "Return")
    editor.place((400, 300))
    placed = Chem.MolFromMolBlock(exported_text(editor, "out.mol"))
    assert Chem.MolToSmiles(placed) == Chem.CanonSmiles(ALANINE)
    assert abs(AllChem.GetBondLength(placed.GetConformer(), 0, 1) - 1.33) < 0.01


def test_a_truncated_molfile_says_so_and_places_nothing(editor, tmp_path):
    whole = molfile_of(ALANINE)
    (tmp_path / "cut.mol").write_text(whole[:whole.index("M  ISO")])
    import_file(editor, "cut.mol")
    editor.finish_dialog("^File Error$", "Return")
    editor.wait_until_active()
    choose_file(editor, "Export", "out.mol", MOLFILES)
    editor.finish_dialog("^Nothing to Export$", "Return")
    assert not (tmp_path / "out.mol").exists()


def test_a_reaction_is_imported_and_exported(editor, tmp_path):
    reaction = AllChem.ReactionFromSmarts("CC(=O)O.C[C@H](N)CC>>CC(=O)N[C@@H](C)CC", useSmiles=True)
    rxnfile = AllChem.ReactionToRxnBlock(reaction)
    (tmp_path / "amide.rxn").write_text(rxnfile)
    import_file(editor, "amide.rxn", RXNFILES)
    assert sides_of(exported_text(editor, "out.rxn", RXNFILES)) == sides_of(rxnfile)


def test_a_refused_export_is_reported_once_and_writes_nothing(start, tmp_path):
    (tmp_path / "alanine.MOL").write_text(molfile_of(ALANINE))
    editor = start("alanine.MOL")
    choose_file(editor, "Export", "out.rxn", RXNFILES)
    editor.finish_dialog("^Cannot Export$", "Return")
    assert smiles_of(exported_text(editor, "out.mol")) == Chem.CanonSmiles(ALANINE)
    assert not (tmp_path / "out.rxn").exists()


def test_a_drawn_reaction_is_exported(editor):
    editor.draw_bond((200, 300), (240, 280))
    editor.draw_bond((580, 300), (620, 280))
    editor.press("o")
    editor.window.click(370, 290)
    editor.window.click(580, 300)
    editor.choose_tool("Reaction Plus")
    editor.window.click(310, 290)
    editor.choose_tool("Reaction Arrow")
    editor.window.drag((430, 290), (520, 290))
    editor.window.settled_screenshot()
    assert sides_of(exported_text(editor, "out.rxn", RXNFILES)) == (["CC", "O"], ["CO"])


@pytest.mark.parametrize("name, file_type", [("out.skc", "ISIS/Sketch"), ("out.chm", "CS ChemDraw")])
def test_a_structure_survives_the_file_of_another_drawing_program(start, tmp_path, name, file_type):
    serine = "OC[C@H]([NH3+])C(=O)[O-]"
    (tmp_path / "serine.mol").write_text(molfile_of(serine))
    editor = start("serine.mol")
    export_file(editor, name, file_type)
    import_file(editor, name, file_type)
    editor.window.settled_screenshot()
    assert smiles_of(exported_text(editor, "out.mol")) == Chem.CanonSmiles(serine)


def test_cml_is_well_formed_and_open_babel_reads_it(start, tmp_path):
    # Drawn with a wedge and a hashed bond.
    nitrile = "N#Cc1ccccc1[C@H](O)[C@@H](C)C[C@H](F)[C@H](Cl)C(=O)[O-]"
    (tmp_path / "nitrile.mol").write_text(molfile_of(nitrile))
    written = export_file(start("nitrile.mol"), "out.cml", "CML files")
    assert ">W<" in written.read_text() and ">H<" in written.read_text()
    subprocess.run(["xmllint", "--noout", written], check=True, timeout=30)
    read = subprocess.run(["obabel", written, "-osmi"], capture_output=True, text=True, check=True, timeout=30)
    assert Chem.CanonSmiles(read.stdout.split()[0]) == Chem.CanonSmiles(nitrile)
