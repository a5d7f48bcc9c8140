"""What a client that knows only D-Bus sees of a server."""
import dbus
import pytest

from screen import fixture_program, running, wait_for

SERVICE = "com.qorsoft.Shelf"


def new_shelf(bus):
    factory = bus.get_object(SERVICE, "/com/qorsoft/Shelf")
    return bus.get_object(SERVICE, factory.CreateInstance())


@pytest.fixture
def bus():
    connection = dbus.SessionBus(private=True)
    with running(fixture_program("shelf_server"), "-Embedding"):
        wait_for(lambda: connection.name_has_owner(SERVICE))
        yield connection
    wait_for(lambda: not connection.name_has_owner(SERVICE))
    connection.close()


def test_plain_values_do_for_arguments_and_introspection_lists_the_events(bus):
    shelf = new_shelf(bus)
    shelf.put_Label(("µ-oxo", 46, 1))
    assert shelf.get_Label(dbus_interface="com.qorsoft.IShelf") == ("µ-oxo", 46.0, 1)
    assert shelf.Divide(17, 5) == (2, 3)
    assert '<signal name="Stocked">' in shelf.Introspect(dbus_interface=dbus.INTROSPECTABLE_IFACE)


def test_stale_and_forged_paths_and_wrong_types_give_errors(bus):
    shelf = new_shelf(bus)
    stale = shelf.NewBottle()
    bus.get_object(SERVICE, stale).Release()
    assert shelf.NewBottle() != stale

    for path in (stale, stale + "999", "/com/qorsoft/object", "/com/qorsoft/object/9_9/1"):
        with pytest.raises(dbus.DBusException, match="There is no object"):
            bus.call_blocking(SERVICE, path, None, "get_Label", "", ())
    with pytest.raises(dbus.DBusException, match="There is no object"):
        shelf.ReadLabel(stale)
    with pytest.raises(dbus.DBusException, match="takes 2 arguments"):
        shelf.Divide(17)
    with pytest.raises(dbus.DBusException, match="Type mismatch"):
        shelf.Divide("17", 5)
    with pytest.raises(dbus.DBusException, match="Unsupported type"):
        shelf.Echo({"a": 1})
    assert shelf.LiveBottles() == 1


def test_the_references_of_a_client_end_with_its_connection(bus):
    shelf = new_shelf(bus)
    other = dbus.SessionBus(private=True)
    bottle = new_shelf(other).NewBottle()
    bus.get_object(SERVICE, bottle).Release()
    assert shelf.LiveBottles() == 1, "one client must not release what another holds"
    other.close()
    wait_for(lambda: shelf.LiveBottles() == 0)
