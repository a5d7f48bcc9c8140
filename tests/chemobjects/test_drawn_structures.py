"""RDKit judges what comes back from a drawing."""

import os
import re
import subprocess
from pathlib import Path

import pytest
from rdkit import Chem
from rdkit.Chem import AllChem, rdMolDescriptors

COMMON = Path(__file__).parents[1] / "molecule" / "structures.smi"
STRUCTURES = [line.split()[0] for line in COMMON.read_text().splitlines()] + [
    "[13CH3][C@H]([NH3+])C(=O)[O-]", "C/C=C/C=C\\C", "CC=CC", "[CH2]C", "C[N+]([O])=O", "[Na+].[BH4-]", "[Li+].[AlH4-]",
    "[Fe]", "[Fe+3]", "C[Mg]Br", "Cl[Sn]Cl", "CO[PH](=O)OC", "[O-][Cl+3]([O-])([O-])[O-]", "C[S@+]([O-])CC", "[2H]O[2H]"]

LABELS = {
    "CO2Et": "C(=O)OCC", "N(CH3)2": "N(C)C", "Boc": "C(=O)OC(C)(C)C", "CH2CH3": "CC", "COOH": "C(=O)O", "CHO": "C=O",
    "SSMe": "SSC", "SSPh": "SSc2ccccc2", "CH2T": "C[3H]",
    "CN": "C#N", "NO2": "[N+](=O)[O-]", "N3": "N=[N+]=[N-]", "SO3H": "S(=O)(=O)O", "SO2H": "S(=O)O", "CF3": "C(F)(F)F",
    "(CH2)3CH3": "CCCC", "C2H5": "CC", "C6H5": "c2ccccc2", "C6H4OMe": "c2ccc(OC)cc2", "PO3H2": "P(=O)(O)O",
    "P(O)(OEt)2": "P(=O)(OCC)OCC", "NHAc": "NC(C)=O", "OTs": "OS(=O)(=O)c2ccc(C)cc2", "CH=CH2": "C=C", "NCS": "N=C=S",
    "NHFmoc": "NC(=O)OCC2c3ccccc3-c3ccccc23", "OTMS": "O[Si](C)(C)C", "NMe3+": "[N+](C)(C)C", "CO2-": "C(=O)[O-]",
    "CH(OH)CH3": "C(O)C", "CONH2": "C(N)=O", "B(OH)2": "B(O)O", "t-Bu": "C(C)(C)C", "OCOCH3": "OC(C)=O",
    "HOOC": "C(=O)O", "MeO": "OC", "CH3CH2": "CC", "(CH3)2N": "N(C)C", "SO2NH2": "S(N)(=O)=O", "CH2CH2OH": "CCO"}


def drawn(smiles):
    molecule = Chem.MolFromSmiles(smiles)
    AllChem.Compute2DCoords(molecule)
    return molecule


def through_drawing(blocks):
    program = Path(os.environ["QOR_TEST_PROGRAMS"]) / "chemobjects_probe"
    text = "".join(block + "$$$$\n" for block in blocks)
    records = Chem.SDMolSupplier()
    records.SetData(subprocess.run([program], input=text, capture_output=True, text=True, check=True).stdout)
    return list(records)


def counts(formula):
    return {symbol: int(count or 1) for symbol, count in re.findall(r"([A-Z][a-z]?)(\d*)", formula)}


def test_structure_charges_isotopes_stereo_and_formula_survive():
    blocks = [Chem.MolToMolBlock(drawn(smiles)) for smiles in STRUCTURES]
    for block, result in zip(blocks, through_drawing(blocks), strict=True):
        original = Chem.MolFromMolBlock(block)
        assert Chem.MolToSmiles(result) == Chem.MolToSmiles(original)
        assert counts(result.GetProp("formula")) == counts(rdMolDescriptors.CalcMolFormula(original))


def test_aromatic_bonds_are_resolved():
    smiles = ["c1ccc2ccccc2c1", "c1ccncc1", "c1ccsc1", "C[n+]1ccccc1"]
    results = through_drawing(Chem.MolToMolBlock(drawn(text), kekulize=False) for text in smiles)
    assert [Chem.MolToSmiles(result) for result in results] == [Chem.CanonSmiles(text) for text in smiles]


@pytest.fixture(scope="module")
def expanded():
    def labelled(label):
        return Chem.MolToMolBlock(drawn("CC1CC1")).replace("M  END", f"A    1\n{label}\nM  END")

    return dict(zip(LABELS, through_drawing(map(labelled, LABELS)), strict=True))


@pytest.mark.parametrize("label", LABELS)
def test_label_expands_to_its_atoms_without_overlap(expanded, label):
    result = expanded[label]
    assert Chem.MolToSmiles(result) == Chem.CanonSmiles("C1CC1" + LABELS[label])
    distances = Chem.Get3DDistanceMatrix(result)
    assert distances[distances > 0].min() > 1.0 and (distances == 0).sum() == result.GetNumAtoms()
