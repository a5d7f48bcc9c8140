"""Importing and exporting in the real editor, judged by RDKit."""
from rdkit import Chem
from rdkit.Chem import AllChem

from screen import press, wait_for

# Chiral, charged and isotopic.
ALANINE = "[13CH3][C@H]([NH3+])C(=O)[O-]"
MOLFILES, RXNFILES = 0, 1
FILE_TYPES_ABOVE_BOTTOM = 50


def choose_file(editor, title, name, file_type):
    editor.menu("f", title[0].lower())
    dialog = editor.dialog(f"^{title}$")
    left, top, right, bottom = dialog.box
    dialog.click((right - left) / 2, bottom - top - FILE_TYPES_ABOVE_BOTTOM)
    press("Home", *["Down"] * file_type, "Return", "alt+n", "ctrl+a")
    editor.choose_file(f"^{title}$", name)


def import_file(editor, name, file_type=MOLFILES):
    choose_file(editor, "Import", name, file_type)


def exported_text(editor, name, file_type=MOLFILES):
    editor.wait_until_active()
    choose_file(editor, "Export", name, file_type)
    wait_for((editor.folder / name).exists, f"{name} to be written")
    editor.wait_until_active()
    return (editor.folder / name).read_text()


def molfile_of(smiles):
    return Chem.MolToMolBlock(Chem.MolFromSmiles(smiles))


def smiles_of(molfile):
    return Chem.MolToSmiles(Chem.MolFromMolBlock(molfile))


def sides_of(rxnfile):
    molfiles = [smiles_of(text) for text in rxnfile.split("$MOL\n")[1:]]
    reactants = AllChem.ReactionFromRxnBlock(rxnfile).GetNumReactantTemplates()
    return molfiles[:reactants], molfiles[reactants:]


def click_into_place(editor, point):
    editor.wait_until_active()
    editor.window.move_to(*point)
    editor.window.settled_screenshot()
    editor.window.click(*point)


def place(editor, name, point):
    import_file(editor, name)
    click_into_place(editor, point)


def test_a_molfile_is_imported_and_exported_unchanged_in_meaning(editor, tmp_path):
    (tmp_path / "in é.mol").write_text(molfile_of(ALANINE))
    place(editor, "in é.mol", (400, 300))
    assert smiles_of(exported_text(editor, "out.mol")) == Chem.CanonSmiles(ALANINE)


def test_an_oversized_molfile_is_rescaled_when_the_user_agrees(editor, tmp_path):
    molecule = Chem.MolFromSmiles(ALANINE)
    AllChem.Compute2DCoords(molecule, bondLength=15)
    (tmp_path / "large.mol").write_text(Chem.MolToMolBlock(molecule))
    import_file(editor, "large.mol")
    editor.finish_dialog("^Import Warning$", "Return")
    click_into_place(editor, (400, 300))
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
