"""The editor as the server of another program's drawing, and as the desktop's program for its files."""
import io
import os
import signal
import struct
import subprocess

import olefile

from screen import find_window, fixture_program, press, running, suite_file, wait_for, xdotool

EMBEDDED_TITLE = r"^Qor/Vardex - Object in Report"


def contain(path):
    return running(fixture_program("sample_container"), path)


def stored_drawing(path):
    storage = olefile.OleFileIO(io.BytesIO(path.read_bytes()[12:]), raise_defects=olefile.DEFECT_INCORRECT)
    assert storage.root.clsid == "000465EC-0000-0000-C000-000000000046"
    assert storage.exists("\x01CompObj") and storage.exists("\x02OlePres000")
    native = storage.openstream("\x01Ole10Native").read()
    assert struct.unpack_from("<I", native)[0] == len(native) - 4
    return native


def wait_for_object(editor):
    find_window(EMBEDDED_TITLE).activate()
    editor.window.settled_screenshot()


def test_a_container_gets_its_drawing_back_and_a_lost_container_is_reported(editor, tmp_path):
    path = tmp_path / "figure"
    with contain(path) as container:
        wait_for_object(editor)
        editor.draw_smiles("c1ccccc1O")
        editor.press("ctrl+F4")
        editor.answer("y")
        assert container.wait(30) == 0
    phenol = stored_drawing(path)

    with contain(path) as container:
        wait_for_object(editor)
        editor.draw_bond((200, 200), (240, 180))
        editor.press("F2")
        wait_for(lambda: len(stored_drawing(path)) > len(phenol), "the update")

        container.kill()
        container.wait()
        editor.draw_bond((200, 600), (240, 580))
        press("ctrl+F4")
        editor.answer("y")
        editor.answer("Return")  # The object could not be updated.
        editor.answer("n")  # Close it anyway?
        wait_for_object(editor)


def test_a_new_object_starts_its_server(editor):
    editor.menu("e", "i")
    editor.finish_dialog("^Insert Object$", "alt+f", "alt+n", "Return")
    viewer = find_window(r"noname00.vx2 in Qor/Vardex")
    os.kill(int(xdotool("getwindowpid", viewer.id)), signal.SIGKILL)


def test_the_desktop_learns_of_the_file_types_only_when_that_is_asked_for(start, tmp_path):
    environment = dict(os.environ, XDG_CONFIG_HOME=str(tmp_path / "config"), XDG_DATA_HOME=str(tmp_path / "data"))
    defaults = tmp_path / "config/mimeapps.list"
    defaults.write_text("[Default Applications]\nimage/wmf=viewer.desktop\nchemical/x-mdl-molfile=other.desktop\n")
    untouched = defaults.read_text()

    def run(*command):
        return subprocess.run(command, env=environment, check=True, timeout=60, stdout=subprocess.PIPE, text=True).stdout

    editor = start()
    editor.finish_dialog("^File Associations", "Escape")
    assert defaults.read_text() == untouched and not (tmp_path / "data/applications").exists()
    editor.wait_until_active()
    editor.exit()

    run(suite_file("vardex"), "/INSTALL")
    (tmp_path / "a.vx2").write_text("x")
    assert "application/x-qorsoft-vx2" in run("gio", "info", "-a", "standard::content-type", tmp_path / "a.vx2")
    assert run("xdg-mime", "query", "default", "application/x-qorsoft-vx2") == "qor-vardex.desktop\n"
    assert "molfile=other.desktop" in defaults.read_text()

    editor = start()
    editor.finish_dialog("^File Associations", "Down", "space", "alt+y")  # Molfiles, but not metafiles.
    wait_for(lambda: "molfile=qor-vardex.desktop" in defaults.read_text(), "the molfiles to be taken")
    editor.wait_until_active()
    editor.exit()

    run(suite_file("vardex"), "/UNINSTALL")
    assert defaults.read_text().split() == ["[Default", "Applications]", "image/wmf=viewer.desktop"]
    assert not (tmp_path / "data/applications/qor-vardex.desktop").exists()
