"""What goes into the running editor and comes out of it, as RDKit reads it."""
from rdkit import Chem
from rdkit.Chem import AllChem

from screen import press, type_text, wait_for

MOLFILES, RXNFILES = "MDL Molfiles", "REACCS Rxnfiles"
FILE_TYPES_ABOVE_BOTTOM = 50


def choose_file(editor, title, name, file_type):
    """The file type is the beginning of an entry in the dialog's list."""
    editor.menu("f", title[0].lower())
    dialog = editor.dialog(f"^{title}$")
    left, top, right, bottom = dialog.box
    before = editor.visible_windows()
    dialog.click((right - left) / 2, bottom - top - FILE_TYPES_ABOVE_BOTTOM)
    opened = wait_for(lambda: editor.visible_windows() - before, "the list of file types")
    type_text(file_type)
    press("Return")
    wait_for(lambda: not opened & editor.visible_windows(), "the list to close")
    press("alt+n", "ctrl+a")
    editor.choose_file(f"^{title}$", name)


def import_file(editor, name, file_type=MOLFILES):
    choose_file(editor, "Import", name, file_type)


def export_file(editor, name, file_type):
    editor.wait_until_active()
    (editor.folder / name).unlink(missing_ok=True)
    choose_file(editor, "Export", name, file_type)
    wait_for((editor.folder / name).exists, f"{name} to be written")
    editor.wait_until_active()
    return editor.folder / name


def exported_text(editor, name, file_type=MOLFILES):
    return export_file(editor, name, file_type).read_text()


def molfile_of(smiles):
    return Chem.MolToMolBlock(Chem.MolFromSmiles(smiles))


def smiles_of(molfile):
    return Chem.MolToSmiles(Chem.MolFromMolBlock(molfile))


def sides_of(rxnfile):
    molfiles = [smiles_of(text) for text in rxnfile.split("$MOL\n")[1:]]
    reactants = AllChem.ReactionFromRxnBlock(rxnfile).GetNumReactantTemplates()
    return molfiles[:reactants], molfiles[reactants:]


def drawn_structure(editor):
    editor.window.settled_screenshot()
    return Chem.MolFromMolBlock(exported_text(editor, "drawn.mol"), removeHs=False)


def drawn_smiles(editor):
    return Chem.MolToSmiles(drawn_structure(editor))
