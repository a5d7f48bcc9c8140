"""The 3D viewer with real input, and with the editor as its tool."""
import os
import resource
import struct
import subprocess

import pytest
from rdkit import Chem
from rdkit.Chem import AllChem

from editor import SETTINGS, Editor
from screen import find_window, press, suite_file, wait_for, wait_until_closed

TITLE = r"^Qor/3D( - .*)?$"
OPTIMIZE = (523, 39)
TO_EDITOR, COPY_TO_3D = (36, 868), (118, 868)
RADII_OK = (250, 171)
DRAW_MODE = (82, 39)
OBJECT = (600, 500)
PICTURE = (300, 100, 980, 800)
# What follows the coordinates in a document: view, colours, radii, size and end.
SETTINGS_SIZE = 4 + 123 + 241 + 9 + 1


class Viewer(Editor):
    def __init__(self, folder, *arguments):
        self.folder = folder
        environment = dict(os.environ, XDG_CONFIG_HOME=str(folder / "config"), XDG_DATA_HOME=str(folder / "data"))
        # With the signal of the size limit ignored, a write beyond the limit just fails.
        self.process = subprocess.Popen([suite_file("rotavue"), "/NOBANNER", *arguments], cwd=folder, env=environment,
                                        restore_signals=False)

    def wait_for_title(self, pattern):
        self.window = find_window(pattern)
        self.wait_until_active()
        self.window.settled_screenshot()

    def picture(self):
        return self.window.settled_screenshot().crop(PICTURE)

    def change_picture(self, action):
        before = self.picture()
        action()
        wait_for(lambda: self.picture() != before, "the picture to change")

    def save_as(self, name):
        self.press("shift+F2")
        self.choose_file("^Save As$", name)
        self.wait_for_title(f"{name}]$")
        return (self.folder / name).read_bytes()


@pytest.fixture
def start_viewer(tmp_path):
    (tmp_path / "config/qorsoft").mkdir(parents=True)
    (tmp_path / "config/qorsoft/registry.conf").write_text(SETTINGS)
    started = []

    def start(*arguments):
        started.append(Viewer(tmp_path, *arguments))
        return started[-1]

    yield start
    for viewer in started:
        viewer.kill()
    # The editor that the viewer has started.
    for window in subprocess.run(["xdotool", "search", "--name", "^Qor/(3D|Vardex)"], capture_output=True).stdout.split():
        subprocess.run(["xdotool", "windowkill", window])
    wait_until_closed(TITLE)


def isomer_in(document, drawn):
    """The stereoisomer that the user sees. The viewer's z points away from them."""
    molecule = Chem.AddHs(drawn, addCoords=True)
    coordinates = document[-SETTINGS_SIZE - 12 * molecule.GetNumAtoms():-SETTINGS_SIZE]
    conformer = molecule.GetConformer()
    conformer.Set3D(True)
    for atom, (x, y, z) in enumerate(struct.iter_unpack("<fff", coordinates)):
        conformer.SetAtomPosition(atom, (x, y, -z))
    Chem.AssignStereochemistryFrom3D(molecule)
    return Chem.MolToSmiles(Chem.RemoveHs(molecule))


def count_cyan(picture):
    return sum(red + 60 < min(green, blue) for red, green, blue in picture.getdata())


def test_a_molfile_is_optimised_from_behind_saved_and_printed(start_viewer, tmp_path):
    drawn = Chem.MolFromSmiles("C[C@@H](O)[C@H](N)C(=O)O")
    AllChem.Compute2DCoords(drawn)
    Chem.MolToMolFile(drawn, str(tmp_path / "threonine.mol"))
    viewer = start_viewer(str(tmp_path / "threonine.mol"))
    viewer.wait_for_title(r"threonine\.mol]$")

    viewer.change_picture(lambda: viewer.menu("v", "b"))
    viewer.change_picture(lambda: viewer.window.drag((300, 400), (600, 400), (940, 400)))
    # The second run must add no more hydrogens.
    for _ in range(2):
        viewer.change_picture(lambda: viewer.window.click(*OPTIMIZE))
    viewer.change_picture(lambda: press("Up", "Up", "Left"))
    assert isomer_in(viewer.save_as("threonine.k3d"), drawn) == Chem.MolToSmiles(drawn)

    limits = resource.prlimit(viewer.process.pid, resource.RLIMIT_FSIZE, (100, resource.RLIM_INFINITY))
    press("shift+F2")
    viewer.choose_file("^Save As$", "refused.k3d")
    viewer.finish_dialog("^Error$", "Return")
    resource.prlimit(viewer.process.pid, resource.RLIMIT_FSIZE, limits)
    viewer.wait_for_title(r"threonine\.k3d]$")

    press("ctrl+p")
    viewer.choose_file("^Print to", "model.pdf")
    wait_for((tmp_path / "model.pdf").exists, "the printout")
    assert b" 1000  1000 " in subprocess.check_output(["pdfimages", "-list", tmp_path / "model.pdf"])

    viewer.wait_until_active()
    viewer.press("ctrl+F4")
    viewer.wait_for_title("^Qor/3D$")
    viewer.menu("f", "1")
    viewer.wait_for_title(r"threonine\.k3d]$")
    press("alt+x")
    viewer.wait_for_exit()


def test_settings_go_through_their_dialogs_and_a_second_start_asks_first(start_viewer, tmp_path):
    for name, smiles in (("éther.mol", "CCOCC"), ("other.mol", "CN")):
        (tmp_path / name).write_text(Chem.MolToMolBlock(Chem.MolFromSmiles(smiles)))
    viewer = start_viewer("-Léther.mol")
    viewer.wait_for_title(r"/éther\.mol]$")
    plain = viewer.picture()
    viewer.change_picture(lambda: viewer.menu("v", "f"))

    def enlarge_carbon():
        viewer.menu("o", "r")
        viewer.dialog("^Atomic Radii$")
        press(*["Down"] * 5, "Return")
        viewer.finish_dialog("^Change Radius$", "Return", text="1.9")
        viewer.dialog("^Atomic Radii$").click(*RADII_OK)
        viewer.wait_until_active()

    viewer.change_picture(enlarge_carbon)
    own = viewer.picture()
    viewer.menu("o", "s")
    viewer.finish_dialog("^Save Settings$", "Return")
    viewer.choose_file("^Save Settings$", "own.3ds")
    viewer.wait_until_active()
    viewer.menu("o", "o")
    wait_for(lambda: viewer.picture() == plain, "the standard settings")
    viewer.menu("o", "l")
    viewer.choose_file("^Load Settings$", "own.3ds")
    wait_for(lambda: viewer.picture() == own, "the saved settings")

    viewer.wait_until_active()
    viewer.menu("o", "p")
    start_viewer("-Cother.mol")
    viewer.finish_dialog("^Qor/3D$", "alt+n")
    viewer.wait_for_title(r"other\.mol]$")
    wait_for(lambda: any(min(pixel) > 200 for pixel in viewer.picture().getdata()), "the hydrogens")


def test_a_drawing_goes_to_the_viewer_and_comes_back_as_an_object(start_viewer):
    viewer = start_viewer()
    viewer.wait_for_title("^Qor/3D$")
    viewer.window.click(*TO_EDITOR)
    viewer.wait_for_title("Vardex Window")
    viewer.draw_bond()
    viewer.window.settled_screenshot()
    viewer.window.click(*COPY_TO_3D)
    viewer.wait_for_title(r"noname01\.k3d]$")

    viewer.change_picture(lambda: viewer.window.click(*OPTIMIZE))
    viewer.press("ctrl+c")
    png = subprocess.check_output(["xclip", "-o", "-selection", "clipboard", "-t", "image/png"], timeout=30)
    assert png.startswith(b"\x89PNG")

    viewer.window.click(*TO_EDITOR)
    viewer.wait_for_title("Vardex Window")
    viewer.press("ctrl+v")
    viewer.place(OBJECT)
    pasted = viewer.picture()

    viewer.window.click(*OBJECT, repeat=2)
    viewer.wait_for_title(" in Qor/Vardex]$")
    viewer.change_picture(lambda: viewer.menu("v", "f"))
    press("ctrl+F4")
    viewer.finish_dialog("^Qor/3D$", "alt+y")
    viewer.wait_for_title("Vardex Window")
    wait_for(lambda: count_cyan(viewer.picture()) > 10 * count_cyan(pasted) > 0, "the space-filling model on the page")

    press("shift+F2")
    viewer.choose_file("^Save Document As$", "page.vx2")
    viewer.wait_for_title(r"page\.vx2]$")
    press("alt+F4")
    viewer.wait_for_exit()
    wait_until_closed("Vardex Window")

    # The viewer that the editor starts calls the editor, which is waiting for it.
    editor = Editor(viewer.folder, "page.vx2").wait_until_ready()
    editor.window.click(*DRAW_MODE)
    editor.window.settled_screenshot()
    editor.window.click(*OBJECT, repeat=2)
    viewer.wait_for_title(" in Qor/Vardex]$")
    assert count_cyan(viewer.picture()) > 10 * count_cyan(pasted)
    editor.kill()
    viewer.wait_for_title(r"noname01\.k3d]$")
