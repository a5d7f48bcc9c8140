"""OPSIN judges the names and numberings of the fused parent components."""
import re
from pathlib import Path

from rdkit import Chem

from namer import names_of, read_back

TABLE = Path(__file__).parents[2] / "data/naming/rings.txt"
ROWS = [row.split() for row in TABLE.read_text().splitlines() if row and not row.startswith("#")]


def skeleton(smiles, hydrogens=False):
    """Without bond orders, since a name does not tell where the double bonds of pentalene lie."""
    molecule = Chem.RWMol(Chem.MolFromSmiles(smiles))
    for bond in molecule.GetBonds():
        bond.SetBondType(Chem.BondType.SINGLE)
        bond.SetIsAromatic(False)
    for atom in molecule.GetAtoms():
        atom.SetIsAromatic(False)
        atom.SetNumExplicitHs(atom.GetTotalNumHs() if hydrogens else 0)
        atom.SetNoImplicit(True)
    return Chem.MolToSmiles(molecule)


def test_each_name_is_that_of_its_skeleton_and_numbers_it_rightly():
    parents = read_back(re.sub(r"%\{(.*?)\}", r"\1", row[1]) for row in ROWS)
    assert [row[1] for row, parent in zip(ROWS, parents) if not parent or skeleton(parent) != skeleton(row[0])] == []

    chlorides = sorted({Chem.CanonSmiles(Chem.MolToSmiles(product))
                        for parent in parents for product in chlorinated(parent)})
    names = names_of(chlorides)
    assert [(smiles, name) for smiles, name, read in zip(chlorides, names, read_back(names))
            if not read or skeleton(read, hydrogens=True) != skeleton(smiles, hydrogens=True)] == []


def chlorinated(smiles):
    parent = Chem.MolFromSmiles(smiles)
    for atom in parent.GetAtoms():
        if atom.GetSymbol() == "C" and atom.GetTotalNumHs():
            product = Chem.RWMol(parent)
            product.AddBond(atom.GetIdx(), product.AddAtom(Chem.Atom("Cl")), Chem.BondType.SINGLE)
            Chem.SanitizeMol(product)
            yield product
