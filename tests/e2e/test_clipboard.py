"""Copying, pasting and printing in the real editor, judged by other programs."""
import io
import subprocess

from PIL import Image
from rdkit import Chem

from molfiles import drawn_smiles, molfile_of, smiles_of
from screen import press, wait_for

ALANINE = Chem.CanonSmiles("C[C@H]([NH3+])C(=O)[O-]")


def output_of(*command):
    return subprocess.run(command, capture_output=True, timeout=30).stdout


def clipboard(target):
    return output_of("xclip", "-o", "-selection", "clipboard", "-t", target)


def start_with_alanine(start, folder):
    (folder / "alanine.mol").write_text(molfile_of(ALANINE))
    return start("alanine.mol")


def test_a_cut_structure_goes_to_other_programs_and_comes_back(start, tmp_path):
    editor = start_with_alanine(start, tmp_path)
    editor.press("ctrl+a", "ctrl+x")
    assert smiles_of(wait_for(lambda: clipboard("UTF8_STRING"), "the molfile").decode()) == ALANINE
    picture = Image.open(io.BytesIO(clipboard("image/png"))).convert("L")
    assert picture.width > 200 and picture.getextrema() == (0, 255)

    editor.press("ctrl+shift+v")
    press("ctrl+v")
    editor.place((700, 500))
    assert drawn_smiles(editor) == f"{ALANINE}.{ALANINE}"


def test_a_poster_is_printed_on_two_sheets(start, tmp_path):
    editor = start_with_alanine(start, tmp_path)
    editor.menu("f", "u")
    editor.dialog("^Page Setup$")
    press("ctrl+Tab", "ctrl+Tab", "alt+c", "ctrl+a")
    editor.finish_dialog("^Page Setup$", "Return", text="1.2")
    editor.wait_until_active()

    press("ctrl+p")
    editor.finish_dialog("^Print$", "Return")
    editor.choose_file("^Print to PDF$", "poster.pdf")
    wait_for((tmp_path / "poster.pdf").exists, "the job")
    first, second, _ = output_of("pdftotext", tmp_path / "poster.pdf", "-").decode().split("\f")
    assert "O" in first and not second.strip()
