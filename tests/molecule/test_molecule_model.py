"""RDKit judges what the molecule model reads, perceives and writes."""

import ast
import collections
import os
import random
import subprocess
from pathlib import Path

import pytest
from rdkit import Chem
from rdkit.Chem import AllChem, Descriptors

LINES = Path(__file__).with_name("structures.smi").read_text().splitlines()
STRUCTURES = {name: smiles for smiles, name in map(str.split, LINES)}


def drawn(smiles):
    molecule = Chem.MolFromSmiles(smiles)
    AllChem.Compute2DCoords(molecule)
    return molecule


def probe(molecules, kekulize=True):
    """The records that the model writes for the molecules, read back by RDKit."""
    text = "".join(Chem.MolToMolBlock(molecule, kekulize=kekulize) + "$$$$\n" for molecule in molecules)
    program = Path(os.environ["QOR_TEST_PROGRAMS"]) / "molecule_probe"
    records = Chem.SDMolSupplier()
    records.SetData(subprocess.run([program], input=text, capture_output=True, text=True, check=True).stdout,
                    removeHs=False)
    return list(records)


def listed(record, name):
    return ast.literal_eval(record.GetProp(name))


def formula(molecule):
    counts = collections.Counter()
    for atom in Chem.AddHs(molecule).GetAtoms():
        symbol = atom.GetSymbol().upper()
        counts[f"({atom.GetIsotope()}{symbol})" if atom.GetIsotope() else symbol] += 1
    return "".join(f"{symbol}{count}" for symbol, count in sorted(counts.items()))


@pytest.fixture(params=STRUCTURES)
def molecule(request):
    return drawn(STRUCTURES[request.param])


@pytest.mark.parametrize("kekulize", [True, False], ids=["alternating", "aromatic"])
def test_formula_hydrogens_and_structure_survive(molecule, kekulize):
    [record] = probe([molecule], kekulize)
    assert record.GetProp("formula") == formula(molecule)
    assert listed(record, "hydrogens") == [atom.GetTotalNumHs() for atom in molecule.GetAtoms()]
    assert Chem.MolToSmiles(record) == Chem.MolToSmiles(molecule)
    if not any(atom.GetIsotope() for atom in molecule.GetAtoms()):
        assert float(record.GetProp("mass")) == pytest.approx(Descriptors.MolWt(molecule), abs=0.02)


def test_rings_are_cycles_that_cover_every_ring_bond(molecule):
    [record] = probe([molecule])
    assert listed(record, "in_ring") == [atom.IsInRing() for atom in molecule.GetAtoms()]

    rings = listed(record, "rings")
    covered = {frozenset(pair) for ring in rings for pair in zip(ring, ring[1:] + ring[:1])}
    assert covered == {frozenset((bond.GetBeginAtomIdx(), bond.GetEndAtomIdx()))
                       for bond in molecule.GetBonds() if bond.IsInRing()}
    assert len(rings) >= molecule.GetNumBonds() - molecule.GetNumAtoms() + len(Chem.GetMolFrags(molecule))


def test_a_renumbered_molecule_is_the_same_structure(molecule):
    # Fixing the double bonds keeps the comparison apart from the two toolkits' views of aromaticity.
    Chem.Kekulize(molecule, clearAromaticFlags=True)
    shuffle = random.Random(1)
    count = molecule.GetNumAtoms()
    copies = [Chem.RenumberAtoms(molecule, shuffle.sample(range(count), count)) for _ in range(5)]
    assert [listed(record, "same_as_previous") for record in probe(copies, kekulize=False)] == [0, 1, 1, 1, 1]
