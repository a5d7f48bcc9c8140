"""Tables in the real editor."""
import subprocess

from screen import press, wait_for

ROWS = "Compound\tShift\r\n" + "".join(f"C~d{n}~nH~d{2 * n + 2}\t{n / 10}\r\n" for n in range(1, 26))
XCLIP = ["xclip", "-selection", "clipboard"]


def clipboard_text():
    return subprocess.run([*XCLIP, "-o"], capture_output=True, timeout=30).stdout.decode().splitlines()


def test_a_pasted_table_is_saved_and_copied_as_text(start):
    subprocess.run(XCLIP, input=ROWS.encode(), check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
    editor = start()
    editor.menu("e", "p", "t")
    editor.place((600, 450))
    assert b"C~d25~nH~d52" in editor.save_as("table.vx2").body
    editor.exit()

    subprocess.run(XCLIP, input=b"other", check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
    editor = start("table.vx2")
    editor.press("space", "ctrl+a")
    press("ctrl+c")
    wait_for(lambda: clipboard_text() == ROWS.splitlines(), "the text of the table")
