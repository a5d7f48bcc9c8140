"""Draws ethanol in the running editor and saves it: python3 ethanol.py FILE.vx2"""
import os
import sys

import dbus

SERVICE = "com.qorsoft.Vardex"
EDITOR_WINDOW = "{04D2B4AF-97A6-40A9-9B74-F48FC277F03F}"
SINGLE = 1

bus = dbus.SessionBus()


def at(path):
    return bus.get_object(SERVICE, path)


application = at(at("/com/qorsoft/Vardex").CreateInstance())
window = at(application.GetWindow(EDITOR_WINDOW))
document = at(window.NewDocument(""))
picture = at(at(document.get_ActivePage()).get_Picture())

molecule = at(picture.CreateMolecule())
for name, x, y in [("C", 500, 550), ("C", 591, 498), ("O", 682, 550)]:
    molecule.AddAtom(name, x, y, 0)
molecule.SetBond(0, 1, SINGLE)
molecule.SetBond(1, 2, SINGLE)
picture.UpdateChanges()

print(molecule.get_BruttoFormula().replace(" ", ""), round(molecule.get_MolWeight(), 2))
sys.exit(document.Save(os.path.abspath(sys.argv[1]), 0))
