"""The running editor as its user sees it, and the documents that it saves."""
import itertools
import os
import re
import struct
import subprocess
from dataclasses import dataclass

from screen import find_window, press, suite_file, type_text, wait_for, windows_titled, xdotool

MAIN_TITLE = r"^Qor/Vardex( SE)? - "
MESSAGE_TITLE = r"^Qor/Vardex$"
ZOOM_BOX = (568, 39)
TOOLS = {"Select/Move": (16, 72), "Draw Continuous": (164, 72), "Reaction Plus": (348, 72), "Reaction Arrow": (374, 70)}
CANVAS = (68, 111, 1220, 818)
OFF_THE_CANVAS = (900, 39)

# Else the host asks about each editor that a test has killed, and its question takes the next test's keys.
# The tip of the day would take them too.
SETTINGS = r"""[HKEY_CURRENT_USER\Software\Qorsoft (Qor)\HOST]
"AutoReload"=0

[HKEY_CURRENT_USER\Software\Qorsoft (Qor)\QORSOFT32\TIPS]
"Vardex"="0"
"""


@dataclass(frozen=True)
class Document:
    """What can be told of a document's file without reading its objects."""
    body: bytes
    page_count: int
    page: int
    zoom_percent: float

    @staticmethod
    def read(path):
        data = path.read_bytes()
        assert data[2:12] == b"(C) Qor $$"
        (length,) = struct.unpack_from("<I", data, 28)
        body = data[32:32 + length]
        _, page, zoom, _, _ = struct.unpack("<ihhhh", data[32 + length:])
        return Document(body, struct.unpack_from("<h", body, 1)[0], page, zoom / 2)


class Editor:
    """`folder` takes its settings and is its current folder. Points are relative to the inside of its window."""

    def __init__(self, folder, *arguments, **options):
        self.folder = folder
        self.window = None
        environment = dict(os.environ, XDG_CONFIG_HOME=str(folder / "config"), XDG_DATA_HOME=str(folder / "data"))
        self.process = subprocess.Popen([suite_file("vardex"), "/NOBANNER", *arguments], cwd=folder, env=environment,
                                        **options)

    def wait_until_ready(self):
        self.window = find_window(MAIN_TITLE)
        self.window.settled_screenshot()
        return self

    def kill(self):
        self.process.kill()
        self.process.wait()

    def wait_for_exit(self):
        assert self.process.wait(30) == 0

    def exit(self):
        self.menu("f", "x")
        self.wait_for_exit()

    @property
    def document_name(self):
        return os.path.basename(re.search(r"\[(.*)\]", self.window.title)[1])

    def wait_for_document(self, name):
        wait_for(lambda: self.document_name == name, f"{name} to be shown")

    def visible_windows(self):
        """Menus count too."""
        return set(xdotool("search", "--onlyvisible", "--pid", self.process.pid).split())

    def menu(self, popup, *mnemonics):
        """Chooses an item by the underlined letters."""
        before = self.visible_windows()
        press(f"alt+{popup}")
        opened = wait_for(lambda: self.visible_windows() - before, "the menu to open")
        press(*mnemonics)
        wait_for(lambda: not opened & self.visible_windows(), "the menu to close")

    def dialog(self, title):
        """Waits until the dialog takes keys."""
        window = find_window(title)
        wait_for(lambda: xdotool("getactivewindow") == str(window.id), f"{title!r} to be active")
        return window

    def finish_dialog(self, title, *keys, text=""):
        window = self.dialog(title)
        if text:
            type_text(text)
        press(*keys)
        wait_for(lambda: window not in windows_titled(title), f"{title!r} to close")

    def answer(self, key):
        """Answers a message that has the program's title."""
        self.finish_dialog(MESSAGE_TITLE, key)

    def choose_file(self, title, name):
        self.finish_dialog(title, "Return", text=str(self.folder / name))

    def wait_until_active(self):
        wait_for(lambda: xdotool("getactivewindow") == str(self.window.id), "the editor to be active")

    def open(self, name):
        press("F3")
        self.choose_file("^Open Document$", name)

    def save_as(self, name):
        press("shift+F2")
        self.choose_file("^Save Document As$", name)
        self.wait_for_document(name)
        self.wait_until_active()
        return Document.read(self.folder / name)

    def save(self):
        """For a document of the editor's folder. Each save makes a new file, which then takes the old one's place."""
        path = self.folder / self.document_name
        old = path.stat().st_ino
        press("F2")
        wait_for(lambda: path.stat().st_ino != old, f"{path.name} to be saved")
        return Document.read(path)

    def add_page(self):
        self.menu("p", "n")

    def set_zoom(self, percent):
        self.window.click(*ZOOM_BOX, repeat=3)
        type_text(str(percent))
        press("Return")
        self.window.settled_screenshot()

    def draw_bond(self, start=(400, 300), end=(440, 280)):
        self.window.drag(start, end)

    def press(self, *keys):
        """For keys after the mouse: a click passes through the window manager, so a key can overtake it."""
        self.window.settled_screenshot()
        press(*keys)
        self.window.settled_screenshot()

    def choose_tool(self, name):
        self.window.click(*TOOLS[name])

    def canvas(self):
        return self.window.settled_screenshot().crop(CANVAS)

    def place(self, point):
        """Puts down the structure that hangs on the pointer."""
        self.wait_until_active()
        self.window.move_to(*OFF_THE_CANVAS)
        before = self.canvas()
        nudges = itertools.cycle((0, 1))

        def shadow_is_shown():
            self.window.move_to(point[0] + next(nudges), point[1])
            return self.canvas() != before
        wait_for(shadow_is_shown, "the shadow of the structure")
        self.window.click(*point)
        self.window.settled_screenshot()

    def draw_smiles(self, smiles, point=(400, 300)):
        self.menu("t", "m")
        self.finish_dialog("^Generate Structure from SMILES$", "Return", text=smiles)
        self.place(point)
