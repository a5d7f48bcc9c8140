"""The host and two small programs, as real processes."""
import os
import re
import shutil
import signal
import stat
import subprocess
import tempfile
from pathlib import Path

import dbus
import pytest

from screen import (find_window, fixture_program, press, running, suite_file, wait_for, wait_until_closed,
                    windows_titled, xdotool)

HOST = "com.qorsoft.BridgeonCom"
EDITOR_ID = 10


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


def without(variable):
    return {name: value for name, value in os.environ.items() if name != variable}


class PrivateBus:
    def __init__(self):
        self.folder = Path(os.environ["XDG_RUNTIME_DIR"]) / "qorsoft"
        self.address = f"unix:path={self.folder}/bus"
        connection = dbus.bus.BusConnection(self.address)
        self.host, self.daemon = pid_of(connection, HOST), pid_of(connection, "org.freedesktop.DBus")
        connection.close()

    def __enter__(self):
        return self

    def __exit__(self, *_):
        kill(self.host)
        kill(self.daemon)


def test_a_program_brings_up_a_private_bus_and_the_host_which_ends_with_it(guests):
    editor, viewer = guests
    editor.start(env=without("DBUS_SESSION_BUS_ADDRESS"))
    with PrivateBus() as bus:
        assert stat.S_IMODE(bus.folder.stat().st_mode) == 0o700
        kill(bus.daemon)
        # The old host has not noticed yet, and still holds its mutex.
        viewer.start(env=without("DBUS_SESSION_BUS_ADDRESS"))
        with PrivateBus():
            wait_for(lambda: not is_running(bus.host), "the old host to end")
    assert is_running(editor.pids[0])


@pytest.mark.skipif(os.geteuid() != 0, reason="only root can act as another user")
def test_the_private_bus_refuses_another_user_even_at_an_open_socket(guests):
    guests[0].start(env=without("DBUS_SESSION_BUS_ADDRESS"))
    with PrivateBus() as bus, tempfile.TemporaryDirectory(dir="/tmp") as public:
        os.chmod(public, 0o755)
        os.link(bus.folder / "bus", f"{public}/bus")
        os.chmod(f"{public}/bus", 0o777)

        def is_admitted(user, address):
            ask = ["dbus-send", f"--bus={address}", "--print-reply", f"--dest={HOST}", "/", "org.freedesktop.DBus.Peer.Ping"]
            return subprocess.run(ask, user=user, capture_output=True, timeout=60).returncode == 0

        for address in bus.address, f"unix:path={public}/bus":
            assert is_admitted("root", address) and not is_admitted("nobody", address)


def test_each_session_of_a_user_has_its_own_host(guests):
    editor, viewer = guests
    editor.start()
    viewer.start(env=without("DBUS_SESSION_BUS_ADDRESS"))
    with PrivateBus() as bus:
        assert bus.host != pid_of(dbus.SessionBus(), HOST)


def test_a_host_started_without_a_screen_ends_with_its_last_client(guests):
    editor, viewer = guests
    viewer.run("/INSTALL", env=without("DISPLAY"))
    wait_for(lambda: not dbus.SessionBus().name_has_owner(HOST), "the host to end")
    editor.start()
    press("1")
    viewer.window()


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


def test_a_locked_program_takes_no_files_and_stops_close_all(guests):
    editor, _ = guests
    editor.start()
    bus = dbus.SessionBus()
    host = bus.get_object(HOST, bus.get_object(HOST, "/com/qorsoft/BridgeonCom").CreateInstance())
    host.RegisterAuxProgram(str(editor.path))
    for lock in True, True, False:
        host.LockProgram(EDITOR_ID, lock)

    def dismiss_refusal():
        find_window("Disabled Option").activate().settled_screenshot()
        press("Return")
        wait_until_closed("Disabled Option")

    with running(editor.path, "/a.vx2") as second:
        dismiss_refusal()
        second.wait(30)
    editor.window()
    press("4")
    dismiss_refusal()
    assert "open" not in editor.log and "ended" not in editor.log

    host.LockProgram(EDITOR_ID, False)
    editor.window()
    press("4")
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
