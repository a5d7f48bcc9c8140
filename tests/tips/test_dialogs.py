"""The two dialogs of the tips library, called through its exports and worked with real keys and clicks."""
import subprocess
import sys

from screen import find_window, press, running, suite_file, type_text, wait_for, wait_until_closed

CALLER = f"from ctypes import *; hintel = CDLL({str(suite_file('libhintel.so'))!r}); flag = c_bool(True); "
TEXT, CHECK_BOX, SUBSCRIPT, SAVE = (100, 120), (16, 236), (325, 231), (65, 259)


def calling(code):
    return running(sys.executable, "-c", CALLER + code, stdout=subprocess.PIPE, text=True)


def test_the_viewer_turns_tips_and_keeps_the_choice_on_escape():
    with calling(f"hintel.ShowTipsFile(0, b'{suite_file('Vardex.tdb')}', byref(flag)); print(flag.value)") as caller:
        viewer = find_window("Tip of the Day")
        first = viewer.settled_screenshot()
        press("Return")
        wait_for(lambda: viewer.screenshot() != first, "the next tip")
        viewer.click(*CHECK_BOX)
        press("Escape")
        assert caller.communicate(timeout=30)[0] == "False\n"


def test_bold_and_subscript_survive_the_editor(tmp_path):
    file = tmp_path / "own.tdb"
    with calling("hintel.ExecTipsMaker(0)"):
        maker = find_window("Tip of the Day")
        maker.settled_screenshot()
        maker.click(*TEXT)
        press("ctrl+b")
        type_text("H")
        press("ctrl+b")
        maker.click(*SUBSCRIPT)
        type_text("2")
        subprocess.run(["xclip", "-selection", "clipboard"], input=b"pasted", check=True, timeout=30)
        press("ctrl+alt+v")
        find_window("Paste Special").settled_screenshot()
        press("alt+u", "Return")
        wait_until_closed("Paste Special")
        maker.click(*SAVE)
        find_window("Save").settled_screenshot()
        type_text(str(file))
        press("Return")
        wait_until_closed("Save")
        wait_for(lambda: "own.tdb" in maker.title, "the new title")
    bold, subscript = file.read_bytes().split(b"H", 1)
    assert b"\\b" in bold and b"\\sub" not in bold and b"\\sub" in subscript and b"pasted" in subscript
