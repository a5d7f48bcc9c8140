"""What the Preferences dialog and the template organizer leave in the user's files, with real input."""
import configparser
import shutil

import pytest

from screen import press, suite_file, type_text, wait_for

PROFILE = r"HKEY_CURRENT_USER\Software\Qorsoft (Qor)\QORSOFT32"
GENERAL_TAB, STRUCTURE_TAB, REACTION_TAB = (35, 19), (95, 19), (165, 19)
DEFAULT_FOLDER, BOLD = (250, 306), (87, 104)
GENERAL_BOXES = {"RULLER": (33, 68), "PALETTE": (33, 91), "SHOWGRID": (275, 193), "SNAPGRID": (399, 193),
                 "KEEPTOOLACTIVE": (33, 228), "INFOCURSOR": (275, 228)}
STRUCTURE_BOXES = {"FixedBondAngle": (32, 72), "FixedBondLength": (32, 101), "SwitchTo3DRotation": (280, 68),
                   "AddHydrogens": (280, 89), "HideActionCenter": (32, 167), "TemplateShadow": (32, 190),
                   "ShowHiddenAtoms": (32, 212), "Intersections": (280, 171), "ProportionalResize": (32, 249),
                   "WireframeRotation": (32, 276), "SelectGraphics": (32, 302), "KeepStereoOnClean": (293, 270),
                   "KeepStereoOnFlips": (393, 270)}
FIRST_CHECK_MARK = (28, 20)
ERROR_TITLE = "Error$"

# Values that the dialog does not offer or would round: an underlined plus sign, an odd colour, odd lengths.
UNUSUAL = {"VARDEX": {"HLCOLOR": '"1193046"'}, "MolPref": {"WhiteSpace": "7"},
           "ReactPref": {"FontStyle": "16", "PenWidth": "37", "ArrowLength": "1001"}}


def add_settings(folder, sections):
    with open(folder / "config/qorsoft/registry.conf", "a") as file:
        for section, values in sections.items():
            file.write(f"\n[{PROFILE}\\{section}]\n" + "".join(f'"{name}"={value}\n' for name, value in values.items()))


def settings(folder):
    parser = configparser.RawConfigParser(delimiters="=")
    parser.optionxform = lambda name: name.strip('"')
    parser.read(folder / "config/qorsoft/registry.conf")
    return {name: value.strip('"') for section in UNUSUAL for name, value in parser[f"{PROFILE}\\{section}"].items()}


def run_preferences(editor, *clicks):
    editor.menu("o", "p")
    dialog = editor.dialog("^Preferences$")
    for point in clicks:
        dialog.click(*point)
    dialog.settled_screenshot()
    editor.finish_dialog("^Preferences$", "Return")
    editor.wait_until_active()


def test_ok_stores_what_was_changed_and_nothing_else(start, tmp_path):
    add_settings(tmp_path, UNUSUAL)
    editor = start()
    run_preferences(editor)
    editor.exit()
    before = settings(tmp_path)
    for values in UNUSUAL.values():
        assert {name: before[name] for name in values} == {name: value.strip('"') for name, value in values.items()}

    editor = start()
    run_preferences(editor, STRUCTURE_TAB, *STRUCTURE_BOXES.values(), REACTION_TAB, BOLD, GENERAL_TAB, *GENERAL_BOXES.values())
    editor.exit()
    changed = before | {name: str(1 - int(before[name])) for name in GENERAL_BOXES | STRUCTURE_BOXES} | {"FontStyle": "17"}
    assert settings(tmp_path) == changed

    editor = start()
    run_preferences(editor)
    editor.exit()
    assert settings(tmp_path) == changed


def test_the_next_file_dialog_starts_in_a_new_default_folder(editor, tmp_path):
    (tmp_path / "work").mkdir()
    shutil.copy(suite_file("templates/Rings.vx2"), tmp_path / "work/rings.vx2")
    editor.save_as("first.vx2")
    editor.menu("o", "p")
    dialog = editor.dialog("^Preferences$")
    dialog.click(*DEFAULT_FOLDER, repeat=3)
    dialog.settled_screenshot()
    editor.finish_dialog("^Preferences$", "Return", text=str(tmp_path / "work"))
    editor.wait_until_active()
    press("F3")
    editor.finish_dialog("^Open Document$", "Return", text="rings.vx2")
    editor.wait_for_document("rings.vx2")


@pytest.fixture
def template_list(start, tmp_path):
    add_settings(tmp_path, {"GLOBAL": {"PrivateDir": f'"{tmp_path}"'}})
    return tmp_path / "template.cfg"


def open_organizer(editor):
    editor.menu("m", "o")
    return editor.dialog("Organizer$")


def test_the_template_list_keeps_odd_names_and_a_cleared_check_mark(start, template_list, tmp_path):
    file = tmp_path / "Rings, n=5.vx2"
    shutil.copy(suite_file("templates/Rings.vx2"), file)
    editor = start()
    organizer = open_organizer(editor)
    organizer.click(*FIRST_CHECK_MARK)
    organizer.settled_screenshot()
    press("alt+n")
    editor.dialog("^Create User Template$")
    type_text("1,3-Diols")
    press("Tab")
    editor.finish_dialog("^Create User Template$", "Return", text=str(file))
    editor.finish_dialog("Organizer$", "alt+a", "Tab", "Return")
    editor.wait_until_active()
    editor.exit()
    written = template_list.read_text()
    assert "Template = Amino Acids,templates/AminoAcids.vx2\n" in written
    assert written.endswith(f"[User]\nTemplate = 1%2C3-Diols,{tmp_path}/Rings%2C n%3D5.vx2, Page\n")

    editor = start()
    template_list.unlink()
    open_organizer(editor)
    editor.finish_dialog("Organizer$", "Return")
    wait_for(template_list.exists, "the list to be written")
    assert template_list.read_text() == written


def test_a_template_that_could_not_be_saved_is_reported_and_not_listed(start, template_list):
    editor = start()
    editor.save_as("first.vx2")
    editor.menu("m", "s")
    editor.dialog("^Save User Template$")
    press("Tab")
    editor.finish_dialog("^Save User Template$", "Return", text="/proc/template.vx2")
    editor.finish_dialog(ERROR_TITLE, "Return")
    editor.wait_until_active()
    assert editor.document_name == "first.vx2" and not template_list.exists()

    template_list.mkdir()
    open_organizer(editor)
    editor.finish_dialog("Organizer$", "Return")
    editor.dialog(ERROR_TITLE)
