"""The main window, its tool windows and the file dialogs, in real processes with the real host."""
import os
import re
import shutil
import signal
import subprocess
import time
from pathlib import Path

import dbus
import pytest

from screen import find_window, fixture_program, press, type_text, wait_for, wait_until_closed, windows_titled, xdotool

HOST = "com.qorsoft.BridgeonCom"


def kill_host():
    bus = dbus.SessionBus()
    if bus.name_has_owner(HOST):
        os.kill(int(bus.get_object("org.freedesktop.DBus", "/").GetConnectionUnixProcessID(HOST)), signal.SIGKILL)
    wait_for(lambda: not bus.name_has_owner(HOST))


def active(title):
    window = find_window(title)
    wait_for(lambda: xdotool("getactivewindow") == str(window.id), f"{title} to become active")
    return window


def height(window):
    _, top, _, bottom = window.box
    return bottom - top


def enter(text):
    type_text(text)
    press("Return")


def file_command(letter):
    press("alt+f", letter)


class Program:
    def __init__(self, folder, name):
        self.path = shutil.copy(fixture_program("frame_sample"), folder / name)

    @property
    def log(self):
        log = Path(f"{self.path}.log")
        return log.read_text() if log.exists() else ""

    @property
    def pids(self):
        return [int(pid) for pid in re.findall(r"started (\d+)\n", self.log)]

    def start(self, *arguments):
        subprocess.Popen([self.path, *arguments])
        self.expect("check 1")

    def expect(self, line):
        wait_for(lambda: line + "\n" in self.log, f"{line!r} from {self.path}")


@pytest.fixture
def programs(tmp_path, monkeypatch):
    monkeypatch.setenv("XDG_CONFIG_HOME", str(tmp_path / ".config"))
    monkeypatch.setenv("LD_LIBRARY_PATH", os.environ["QOR_SUITE"])
    both = Program(tmp_path, "vardex"), Program(tmp_path, "viewer")
    yield both
    for program in both:
        if program.pids and "ended\n" not in program.log:
            os.kill(program.pids[-1], signal.SIGKILL)
    kill_host()
    wait_until_closed("^Qor/")


@pytest.fixture
def editor(programs):
    programs[0].start()
    active("^Qor/vardex: Vardex$")
    return programs[0]


def test_the_command_line_arrives_once_without_the_switches(programs):
    editor, _ = programs
    editor.start("/NOBANNER", "/data/a.mol")
    file_command("x")
    editor.expect("ended")
    assert re.findall("open .*", editor.log) == ["open /data/a.mol"]


def test_the_main_bar_switches_tool_windows_by_mouse_and_keys(editor):
    press("ctrl+n")
    window = active("^Qor/vardex: Notes$")
    press("a")
    editor.expect("Notes got a")
    window.click(20, height(window) - 12)
    active("^Qor/vardex: Vardex$")
    press("b")
    editor.expect("Vardex got b")


def test_an_idle_program_sleeps(editor):
    def wake_ups():
        return int(re.search(r"\nvoluntary_ctxt_switches:\s*(\d+)", Path(f"/proc/{editor.pids[0]}/status").read_text())[1])
    time.sleep(1.5)
    before = wake_ups()
    time.sleep(1)
    assert wake_ups() - before < 10


def test_saving_asks_about_the_name_with_its_extension(editor, tmp_path):
    (tmp_path / "taken.mol").touch()
    file_command("s")
    dialog = active("^Save As$")
    enter("taken")
    wait_for(lambda: len(windows_titled("^Save As$")) == 2, "the question whether to replace")
    press("alt+n")
    wait_for(lambda: xdotool("getactivewindow") == str(dialog.id))
    press("alt+n", "ctrl+a")
    enter("free.")
    editor.expect(f"chose {tmp_path}/free.mol as type 1")
    active("^Qor/vardex")
    press("c")
    editor.expect("Vardex got c")


@pytest.mark.parametrize("typed, chosen", [("a.mol", "a.sdf"), ("a.txt", "a.txt")])
def test_only_a_listed_extension_follows_the_type(editor, tmp_path, typed, chosen):
    file_command("s")
    dialog = active("^Save As$")
    type_text(typed)
    dialog.click(200, height(dialog) - 50)
    press("Down", "Return", "alt+n", "Return")
    editor.expect(f"chose {tmp_path}/{chosen} as type 2")


def test_a_typed_folder_is_entered_and_leaves_the_name_empty(editor, tmp_path):
    (tmp_path / "drafts").mkdir()
    file_command("s")
    dialog = active("^Save As$")
    enter("drafts")
    dialog.settled_screenshot()
    enter("a")
    editor.expect(f"chose {tmp_path}/drafts/a.mol as type 1")


def test_an_opened_file_is_offered_again(editor, tmp_path):
    (tmp_path / "my file.mol").touch()
    file_command("o")
    active("^Open$")
    enter("my file")
    editor.expect(f"chose {tmp_path}/my file.mol as type 1")
    active("^Qor/vardex")
    file_command("o")
    active("^Open$")
    press("alt+Down", "Down", "Return", "Return")
    wait_for(lambda: editor.log.count("my file.mol") == 2, "the file from the history")


def test_the_splash_is_gone_and_the_about_boxes_open(editor):
    assert len(xdotool("search", "--onlyvisible", "--pid", editor.pids[0]).split()) == 1
    for keys, title in (["alt+h", "a"], "^About"), (["ctrl+shift+F12"], "^Technical Information$"):
        press(*keys)
        active(title)
        press("Return")
        active("^Qor/vardex")


def test_a_locked_program_does_not_close(editor):
    file_command("l")
    editor.expect("locked")
    file_command("x")
    active("^Disabled Option$")
    press("Return")
    active("^Qor/vardex")
    assert "ended" not in editor.log


def test_a_program_outlives_the_host(editor):
    kill_host()
    file_command("r")
    active("^Rename$")
    enter("Draft")
    active("^Qor/vardex: Draft$")
    file_command("x")
    editor.expect("ended")


def test_a_panel_moves_with_the_main_window(editor):
    main = active("^Qor/vardex")
    main.click(400, -10, repeat=2)
    wait_for(lambda: main.box[0] > 20, "the window to be restored")
    file_command("p")
    panel = find_window("^Panel$")
    panel.settled_screenshot()
    distance = panel.box[0] - main.box[0]
    xdotool("windowmove", "--sync", main.id, 200, 100)
    wait_for(lambda: panel.box[0] - main.box[0] == distance, "the panel to follow")


def test_the_viewer_uses_the_editor_as_its_tool_and_closes_it(programs):
    editor, viewer = programs
    subprocess.run([editor.path, "/INSTALL0"], check=True)
    viewer.start()
    active("^Qor/viewer: Model$")
    assert not windows_titled("Vardex$")
    file_command("g")
    viewer.expect("got 2 atoms")
    editor.expect("asked with 6")

    press("ctrl+v")
    active("^Qor/viewer: Vardex$")
    wait_until_closed("Model$")
    press("ctrl+m")
    active("^Qor/viewer: Model$")
    press("ctrl+v")
    wait_until_closed("Model$")
    active("^Qor/viewer: Vardex$").settled_screenshot()
    file_command("x")
    viewer.expect("ended")
    editor.expect("ended")
