"""The editor as a client on the bus sees it."""
import struct
import subprocess
import sys
from pathlib import Path

import dbus
import pytest
from PIL import Image
from rdkit import Chem

from remote import (BAD_ARGUMENT, GIF, IO_ERROR, MOLFILE, NOT_SUPPORTED, OK, SCRIPT_LINK, SDFILE, SKC,
                    STRUCTURE_EDITOR, WINDOW, connect)
from screen import running, wait_for

EXAMPLE = Path(__file__).parents[2] / "docs/examples/ethanol.py"
SIGNATURE = bytes.fromhex("465EAD4C")


def chain(picture, *names):
    molecule = picture.CreateMolecule()
    for index, name in enumerate(names):
        molecule.AddAtom(name, 400 + 90 * index, 400 + 50 * (index % 2), 0)
        molecule.SetBond(index - 1, index, 1)
    return molecule


def test_the_example_saves_what_a_new_process_finds(start, tmp_path):
    editor = start()
    connect()
    file = tmp_path / "ethanol.vx2"
    assert subprocess.run([sys.executable, EXAMPLE, file], capture_output=True, text=True, check=True).stdout == "C2H6O 46.07\n"
    editor.exit()

    start()
    window = connect().GetWindow(WINDOW)
    molecule = window.OpenDocument("", str(file), 0).Pages(0).get_Picture().Objects(0)
    assert molecule.get_BruttoFormula() == " C2 H6 O"
    assert (window.NewDocument("no such type"), window.get_LastResult(), window.get_LastResult()) == (None, BAD_ARGUMENT, OK)


def test_objects_are_built_restyled_copied_and_exported(editor, tmp_path):
    application = connect()
    window = application.GetWindow(WINDOW)
    document = window.CreateVirtualDocument()
    picture = document.Pages(0).get_Picture()
    molecule = chain(picture, "", "n", "CO2Et")
    atom, bond = molecule.Atoms(1), molecule.Bonds(0)
    atom.put_Charge(7)
    assert (atom.get_Name(), atom.get_Charge(), molecule.Atoms(2).get_Name()) == ("N ", 4, "CO2Et")
    atom.put_Charge(0)
    for bond_type in range(1, 14):
        bond.put_BondType(bond_type)
        assert bond.get_BondType() == bond_type

    text = picture.CreateText()
    assert text.InsertPlain("25 °C\r\n2 h", 500)
    text.put_Font(("Courier New", 11, 0x21, 0x7F0000FF))
    assert (text.GetPlain(), text.get_Font(), text.get_Bounds()[2]) == ("25 °C\r\n2 h", ("Courier New", 11, 0x21, 0xFF), 510)
    text.Clear()
    assert text.GetPlain() == ""
    assert text.InsertRTF(r"{\rtf1 H{\sub 2}O\par ice}", -700) and not text.InsertRTF("{malformed", 0)
    assert (text.GetPlain(), text.get_Bounds()[2]) == ("H2O\r\nice", 710)

    stream = picture.Store()
    assert [picture.Load(bad) for bad in (b"junk", stream[:-9])] == [IO_ERROR] * 2
    covered, result = picture.LoadInRect(stream, (3000, 3000, 900, 900), True, False)
    assert (result, picture.get_ObjectsCount(), round(covered[0]), covered[2] < 2000) == (OK, 4, 900, True)

    kept = tmp_path / "kept"
    kept.write_text("precious")
    assert (text.FileExport(str(kept), MOLFILE, False), picture.FileExport(str(kept), MOLFILE, False)) == (IO_ERROR, NOT_SUPPORTED)
    assert kept.read_text() == "precious"
    assert picture.FileExport(str(kept), GIF, True) == OK and Image.open(kept).format == "GIF"
    assert picture.FileExport(str(kept), SKC, False) == OK and b"CO2Et" in kept.read_bytes()

    assert document.AddPageCopy(document.Pages(0), True).get_Picture().get_ObjectsCount() == 4
    assert window.AddDocument(document)
    assert application.IsSameObject(document.GetIdentity(), window.get_ActiveDocument().GetIdentity())
    application.bus.close()
    assert connect().GetWindow(WINDOW).get_ActiveDocument().get_PagesCount() == 2


def test_bad_indexes_stale_objects_and_a_lost_client_do_no_harm(editor):
    application = connect()
    window, link = application.GetWindow(WINDOW), application.GetObject(SCRIPT_LINK)
    document = window.NewDocument("")
    page = document.Pages(0)
    molecule = chain(page.get_Picture(), "C", "O")
    atom = molecule.Atoms(0)
    assert [molecule.Atoms(2), molecule.SetBond(0, 5, 1), document.Pages(-1), window.Documents(9)] == [None] * 4

    window.SelectAll()
    window.DeleteSelection()
    for stale in (atom.get_Charge, molecule.get_AtomsCount):
        with pytest.raises(dbus.DBusException, match="no longer"):
            stale()
    assert link.CloseDocUnsaved(document)
    with pytest.raises(dbus.DBusException, match="no longer"):
        page.get_Name()

    assert link.ProgramStarted() and not application.GetObject(SCRIPT_LINK).ProgramStarted()
    application.bus.close()
    other = connect().GetObject(SCRIPT_LINK)
    wait_for(other.ProgramStarted, "the editor to be enabled again")


def test_a_script_takes_a_structure_and_depicts_one(editor):
    def section(body):
        return struct.pack("<H", len(body)) + body

    def ring(last_atom):
        atoms = [section(struct.pack("<BBbd", 1, 6 if index == 0 else 5, 0, 0)) for index in range(6)]
        bonds = [section(struct.pack("<BhhB", 1, *ends, 10)) for ends in [(i, i + 1) for i in range(5)] + [(0, last_atom)]]
        return SIGNATURE + section(b"\0\6\0" + b"".join(atoms) + b"\6\0" + b"".join(bonds))

    application = connect()
    link = application.GetObject(SCRIPT_LINK)
    molecule = chain(application.GetWindow(WINDOW).get_ActiveDocument().Pages(0).get_Picture(), "C", "O")
    stream, state = link.GetMolecule(molecule)
    assert (state, stream[:4], struct.unpack_from("<h", stream, 7), stream[12:14]) == (0, SIGNATURE, (2,), b"\5\3")

    assert not link.DepictMolecule(ring(6), molecule) and molecule.get_AtomsCount() == 2
    assert link.DepictMolecule(ring(5), molecule) and molecule.get_BruttoFormula() == " C5 H5 N"
    left, _, right, _ = molecule.get_Bounds()
    assert right - left > 150


def test_an_edit_job_writes_back_only_on_ok_and_keeps_the_other_records(start, tmp_path):
    file = tmp_path / "set.sdf"
    rest = ">  <NAME>\nfirst\n\n$$$$\n" + Chem.MolToMolBlock(Chem.MolFromSmiles("CCC")) + "$$$$\n"
    file.write_text(original := Chem.MolToMolBlock(Chem.MolFromSmiles("CO")) + rest)
    start("/NOINTEGR7")
    application = connect()

    with open(tmp_path / "events", "w") as log, running("dbus-monitor", "member=FileEditingFinished", stdout=log):
        def edit_and_press(caption, event):
            assert application.GetObject(STRUCTURE_EDITOR).EditFile(str(file), SDFILE, 0, False, 0)
            application.GetWindow(WINDOW).get_ActiveDocument().Pages(0).get_Picture().Objects(0).Atoms(1).put_Name("S")
            application.ClickButton(wait_for(lambda: [index for index in range(application.get_ButtonsCount())
                                                      if caption in application.ButtonCaption(index)])[0])
            wait_for(lambda: event in " ".join(Path(log.name).read_text().split()), "the event")

        wait_for(lambda: "NameLost" in Path(log.name).read_text(), "the monitor")
        edit_and_press("Cancel", "boolean false int32 0 int32 7")
        assert file.read_text() == original
        edit_and_press("Ok", "boolean true int32 0 int32 7")
    assert [Chem.MolToSmiles(record) for record in Chem.SDMolSupplier(str(file))] == ["CS", "CCC"]
    assert file.read_text().endswith(rest)


def test_a_table_is_filled_by_blocks_and_survives_storing(editor):
    picture = connect().GetWindow(WINDOW).CreateVirtualDocument().Pages(0).get_Picture()
    table = picture.CreateTable()
    table.put_Dimensions((2, 3))
    assert table.SetBlock([["T / °C", "h"], ["25", "2"], ["80", "1"], ["no such line", ""]])
    assert not table.SetBlock(["one", "dimension"])
    assert table.SetBlock((2, 1, [[0.5]]))
    assert table.InsertLine(0) and not table.DeleteColumn(2)
    table.AdjustColumns(0, -1)
    table.put_Parts(50)

    assert picture.Load(picture.Store()) == OK
    copy = picture.Objects(picture.get_ObjectsCount() - 1)
    assert (copy.get_Dimensions(), copy.get_Parts(), copy.get_ColumnWidth(2)) == ((2, 4), 3, -1)
    assert copy.get_Font() == picture.CreateTable().get_Font()
    assert copy.GetBlock(1, 0, 100, 100) == (1, 0, [["T / °C", "h"], ["25", "2"], ["80", "0.5"]])
