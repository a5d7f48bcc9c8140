"""Each standard label expands to the group that its table names, as RDKit sees it."""
import os
import subprocess
from pathlib import Path

from rdkit import Chem

TABLE = Path(__file__).parents[2] / "data/libraries/labels.txt"


def smiles_of(atoms, bonds):
    molecule = Chem.RWMol()
    for symbol, hydrogens, charge in map(str.split, atoms.split(",")[:-1]):
        atom = Chem.Atom(symbol)
        atom.SetNoImplicit(True)
        atom.SetNumExplicitHs(int(hydrogens))
        atom.SetFormalCharge(int(charge))
        molecule.AddAtom(atom)
    for first, second, order in map(str.split, bonds.split(",")[:-1]):
        molecule.AddBond(int(first), int(second), Chem.BondType.values[int(order)])
    return Chem.CanonSmiles(Chem.MolToSmiles(molecule))


def test_every_standard_label_expands_to_its_group():
    rows = [line.split() for line in TABLE.read_text().splitlines() if line and not line.startswith("#")]
    output = subprocess.check_output([Path(os.environ["QOR_TEST_PROGRAMS"]) / "expand_labels"], text=True)
    expanded = {label: smiles_of(*rest) for label, *rest in (line.split(";") for line in output.splitlines())}
    assert expanded == {label: Chem.CanonSmiles("I" + smiles) for label, smiles in rows}
