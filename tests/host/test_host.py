"""The host and two small programs, as real processes."""
import os
import re
import shutil
import signal
import stat
import subprocess
from pathlib import Path

import dbus
import pytest

from screen import find_window, fixture_program, press, suite_file, wait_for, wait_until_closed, windows_titled, xdotool

HOST = "com.qorsoft.BridgeonCom"


def is_running(pid):
    try:
        return Path(f"/proc/{pid}/stat").read_text().rpartition(") ")[2][0] != "Z"
    except OSError:
        return False


def pid_of(bus, name):
    return int(bus.get_object("org.freedesktop.DBus", "/").GetConnectionUnixProcessID(name))


def kill(pid):
    if is_running(pid):
        os.kill(pid, signal.SIGKILL)
    wait_for(lambda: not is_running(pid))


class Guest:
    def __init__(self, folder, name):
        self.name = name
        self.path = shutil.copy(fixture_program("host_guest"), folder / name)

    @property
    def log(self):
        log = Path(f"{self.path}.log")
        return log.read_text() if log.exists() else ""

    @property
    def pids(self):
        return [int(pid) for pid in re.findall(r"started (\d+)\n", self.log)]

    def run(self, *arguments, **options):
        subprocess.run([self.path, *arguments], check=True, timeout=60, **options)

    def start(self, **options):
        process = subprocess.Popen([self.path], **options)
        self.expect(f"started {process.pid}")
        return self.window()

    def window(self):
        return find_window(f"Guest {self.name}").activate()

    def expect(self, line):
        wait_for(lambda: line + "\n" in self.log, f"{line!r} from the {self.name}")


@pytest.fixture
def guests(tmp_path, monkeypatch):
    monkeypatch.setenv("XDG_CONFIG_HOME", str(tmp_path / "config"))
    monkeypatch.setenv("LD_LIBRARY_PATH", os.environ["QOR_SUITE"])
    folder = tmp_path / "My Suite"
    folder.mkdir()
    both = Guest(folder, "editor"), Guest(folder, "viewer")
    yield both
    bus = dbus.SessionBus()
    if bus.name_has_owner(HOST):
        kill(pid_of(bus, HOST))
    for pid in both[0].pids + both[1].pids:
        kill(pid)
    wait_for(lambda: not bus.name_has_owner(HOST))


def test_a_program_brings_up_a_private_bus_and_the_host_which_ends_with_it(guests):
    editor, _ = guests
    editor.start(env={name: value for name, value in os.environ.items() if name != "DBUS_SESSION_BUS_ADDRESS"})
    folder = Path(os.environ["XDG_RUNTIME_DIR"]) / "qorsoft"
    bus = dbus.bus.BusConnection(f"unix:path={folder}/bus")
    bus.set_exit_on_disconnect(False)
    host = pid_of(bus, HOST)
    kill(pid_of(bus, "org.freedesktop.DBus"))
    assert stat.S_IMODE(folder.stat().st_mode) == 0o700
    wait_for(lambda: not is_running(host), "the host to end")
    assert is_running(editor.pids[0])


def test_a_second_launch_hands_its_files_over_and_ends(guests, tmp_path):
    editor, _ = guests
    editor.start()
    editor.run("/NOBANNER", 'µ "1".vx2', "/install/a.vx2", cwd=tmp_path)
    assert sorted(re.findall("open (.*)", editor.log)) == ["/install/a.vx2", f'{tmp_path}/µ "1".vx2']
    assert len(editor.pids) == 1

    host = pid_of(dbus.SessionBus(), HOST)
    subprocess.run([suite_file("bridgeon")], check=True, timeout=30)
    assert pid_of(dbus.SessionBus(), HOST) == host


def test_an_installed_program_starts_from_the_menu_and_takes_the_place_of_the_active_one(guests):
    editor, viewer = guests
    place = editor.start().box
    viewer.run("/INSTALL")
    editor.expect("menu|*1  editor\t(Loaded)|2  viewer|-|&Next Loaded\tShift+Esc|-|&Close All")
    press("1")
    assert viewer.window().box == place
    wait_until_closed("Guest editor")

    press("alt+F4")
    viewer.expect("ended")
    editor.window()


def test_the_switcher_moves_on_while_shift_is_held(guests):
    editor, viewer = guests
    editor.start()
    viewer.start()
    xdotool("keydown", "shift", "key", "Escape")
    find_window("^Qor/Vaze$").settled_screenshot()
    xdotool("key", "Escape", "keyup", "shift")
    wait_until_closed("^Qor/Vaze$")
    viewer.expect("master ''")
    assert not windows_titled("Guest editor")

    viewer.window()
    press("shift+Escape")
    editor.window()


def test_a_tool_is_installed_and_started_on_demand_and_ends_with_its_master(guests):
    editor, viewer = guests
    viewer.start()
    press("e")
    viewer.expect("CCO is ethanol")
    assert not windows_titled("Guest editor")
    press("t")
    editor.expect("master 'Qor/viewer'")
    editor.window()
    press("5")
    viewer.expect("ended")
    editor.expect("ended")


def test_close_all_stops_at_the_program_that_cancels(guests):
    editor, viewer = guests
    editor.start()
    press("r")
    editor.expect("refusing")
    viewer.start()
    press("5")
    viewer.expect("ended")
    editor.expect("stays")

    editor.window().settled_screenshot()
    assert editor.log.count("stays") == 1
    press("r", "5")
    editor.expect("ended")


def test_a_killed_program_is_offered_for_reloading(guests):
    editor, _ = guests
    editor.start()
    kill(editor.pids[0])
    find_window("Auto-Reloading System").activate()
    press("Return")
    wait_for(lambda: len(editor.pids) == 2, "a new editor")


def test_a_program_outlives_a_killed_host_and_still_closes(guests):
    editor, _ = guests
    editor.start()
    kill(pid_of(dbus.SessionBus(), HOST))
    press("0", "shift+Escape", "alt+F4")
    editor.expect("ended")
