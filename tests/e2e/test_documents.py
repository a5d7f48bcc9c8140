"""Saving, opening and closing documents in the real editor."""
import os
import resource
import signal
import struct
import subprocess

import dbus

from editor import MESSAGE_TITLE, Document
from screen import LEFT, press, suite_file, wait_for, xdotool

HOST = "com.qorsoft.BridgeonCom"


def test_two_drawn_pages_survive_a_restart(start):
    editor = start()
    empty = editor.save_as("route.vx2")
    editor.draw_bond()
    editor.add_page()
    editor.draw_bond((500, 400), (540, 420))
    saved = editor.save()
    assert (saved.page_count, saved.page) == (2, 1)
    assert len(saved.body) > 2 * len(empty.body) + 100
    editor.exit()

    editor = start()
    editor.menu("f", "0")
    editor.wait_for_document("route.vx2")
    assert editor.save() == saved


def test_closing_with_changes_asks(editor, tmp_path):
    editor.save_as("a.vx2")
    editor.add_page()
    press("ctrl+F4")
    editor.answer("Escape")
    editor.wait_until_active()
    editor.menu("f", "x")
    editor.answer("alt+y")
    editor.wait_for_exit()
    assert Document.read(tmp_path / "a.vx2").page_count == 2


def test_undo_after_a_save_counts_as_a_change(editor, tmp_path):
    editor.add_page()
    editor.save_as("a.vx2")
    press("ctrl+z", "ctrl+F4")
    editor.answer("alt+y")
    editor.wait_for_document("noname01.vx2")
    assert Document.read(tmp_path / "a.vx2").page_count == 1


def test_a_save_to_a_full_disk_is_reported_and_keeps_the_old_file(start, tmp_path):
    # Python ignores the signal of the size limit, so for a child that inherits this a write just fails.
    editor = start(restore_signals=False)
    old = editor.save_as("a.vx2")
    editor.add_page()
    size = (tmp_path / "a.vx2").stat().st_size
    resource.prlimit(editor.process.pid, resource.RLIMIT_FSIZE, (size, size))

    press("F2")
    editor.answer("Return")
    editor.finish_dialog("^Save Document As$", "Escape")
    assert Document.read(tmp_path / "a.vx2") == old
    assert [path.name for path in tmp_path.glob("*vx2*")] == ["a.vx2"]

    editor.wait_until_active()
    press("ctrl+F4")
    assert editor.dialog(MESSAGE_TITLE), "the changes are still unsaved"


def test_a_damaged_file_is_reported_and_a_wild_view_is_tamed(editor, tmp_path):
    editor.save_as("good.vx2")
    data = (tmp_path / "good.vx2").read_bytes()
    (tmp_path / "cut.vx2").write_bytes(data[:40])
    (tmp_path / "wild.vx2").write_bytes(data[:-8] + struct.pack("<hhhh", 77, -5, -30000, 30000))

    editor.open("cut.vx2")
    editor.answer("Return")
    editor.wait_until_active()
    assert editor.document_name == "good.vx2"

    editor.open("wild.vx2")
    editor.wait_for_document("wild.vx2")
    editor.wait_until_active()
    saved = editor.save()
    assert (saved.page, saved.zoom_percent) == (0, 10)


def test_the_command_line_opens_ten_documents_and_refuses_the_eleventh(start, tmp_path):
    editor = start()
    editor.save_as("first.vx2")
    editor.exit()
    names = [f"{letter} & é.vx2" for letter in "abcdefghijk"]
    for name in names:
        (tmp_path / name).write_bytes((tmp_path / "first.vx2").read_bytes())

    editor = start(*reversed(names))
    editor.finish_dialog("^Cannot Open Document$", "Return")
    editor.wait_until_active()
    editor.wait_for_document(names[9])
    press("ctrl+Tab")
    editor.wait_for_document(names[0])


def test_a_second_start_hands_its_file_to_the_running_editor(editor, tmp_path):
    editor.save_as("a.vx2")
    (tmp_path / "other").mkdir()
    (tmp_path / "other/b.vx2").write_bytes((tmp_path / "a.vx2").read_bytes())
    subprocess.run([suite_file("vardex"), "b.vx2"], cwd=tmp_path / "other", timeout=15, check=True)
    editor.wait_for_document("b.vx2")


def test_a_killed_host_loses_no_unsaved_drawing(editor, tmp_path):
    empty = editor.save_as("a.vx2")
    editor.draw_bond()
    bus = dbus.SessionBus()
    os.kill(bus.get_object("org.freedesktop.DBus", "/").GetConnectionUnixProcessID(HOST), signal.SIGKILL)
    wait_for(lambda: not bus.name_has_owner(HOST), "the host to end")

    editor.add_page()
    editor.menu("f", "x")
    editor.answer("Escape")
    editor.wait_until_active()
    editor.menu("f", "x")
    editor.answer("alt+y")
    editor.wait_for_exit()
    saved = Document.read(tmp_path / "a.vx2")
    assert saved.page_count == 2 and len(saved.body) > 2 * len(empty.body) + 50


def test_no_to_all_closes_every_modified_document(editor, tmp_path):
    for number in range(3):
        editor.wait_for_document(f"noname0{number}.vx2")
        editor.add_page()
        press("ctrl+F3")
    editor.menu("d", "c")
    editor.answer("alt+o")
    editor.wait_for_document("noname03.vx2")
    editor.wait_until_active()
    editor.exit()
    assert not list(tmp_path.glob("*.vx2"))


def test_a_typed_zoom_is_saved_and_gives_the_keys_back(editor):
    editor.set_zoom(250)
    assert editor.save_as("a.vx2").zoom_percent == 250
    editor.add_page()
    press("Prior")
    assert editor.save().page == 0


def test_opening_a_modified_document_again_offers_to_reload_it(editor):
    editor.save_as("a.vx2")
    # No keeps the page that was added; Yes then drops the next one.
    for key in "alt+n", "alt+y":
        editor.add_page()
        editor.open("a.vx2")
        editor.answer(key)
        editor.wait_until_active()
        assert editor.save().page_count == 2


def test_undo_and_close_wait_for_the_end_of_a_drag(editor):
    editor.draw_bond()
    one_bond = editor.save_as("a.vx2")
    editor.window.settled_screenshot()
    editor.window.move_to(500, 400)
    xdotool("mousedown", LEFT)
    editor.window.move_to(540, 420)
    # A click passes through the window manager, so a key can overtake it.
    editor.window.settled_screenshot()
    press("ctrl+z", "ctrl+F4")
    xdotool("mouseup", LEFT)
    editor.window.settled_screenshot()
    assert len(editor.save().body) > len(one_bond.body)
