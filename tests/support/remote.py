"""A client of the editor on the session bus."""
import dbus

from screen import wait_for

SERVICE = "com.qorsoft.Vardex"
WINDOW, STRUCTURE_EDITOR, SCRIPT_LINK = ("{04D2B4AF-97A6-40A9-9B74-F48FC277F03F}", "{2DFE3E16-E2FE-49CF-ACDD-6FC13C8F4D95}",
                                         "{29370CB1-ACA1-430D-BB61-E947E57B68BF}")
OK, IO_ERROR, NOT_SUPPORTED, BAD_ARGUMENT = 0, 2, 3, 4
MOLFILE, SDFILE, SKC, GIF = 2, 3, 4, 14


def on_the_wire(value):
    return value.path if isinstance(value, Remote) else dbus.ByteArray(value) if isinstance(value, bytes) else value


class Remote:
    """Makes objects of the paths that calls answer, and paths of those passed in."""

    def __init__(self, bus, path):
        self.bus, self.path = bus, path

    def __getattr__(self, name):
        def call(*arguments):
            method = self.bus.get_object(SERVICE, self.path).get_dbus_method(name)
            answer = method(*map(on_the_wire, arguments), byte_arrays=True)
            if isinstance(answer, dbus.ObjectPath):
                return None if answer == "/" else Remote(self.bus, answer)
            return answer
        return call


def connect():
    bus = dbus.SessionBus(private=True)
    bus.set_exit_on_disconnect(False)
    wait_for(lambda: bus.name_has_owner(SERVICE), "the server")
    return Remote(bus, "/com/qorsoft/Vardex").CreateInstance()
