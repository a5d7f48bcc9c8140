"""The optimiser's file export, judged by RDKit."""
import ctypes
import os

import pytest
from rdkit import Chem
from rdkit.Chem import rdMolDescriptors

relaxa = ctypes.CDLL(os.path.join(os.environ["QOR_SUITE"], "librelaxa.so"))
relaxa.MolOptimize3D_File_File.restype = relaxa.GetLastError.restype = ctypes.c_bool


def optimise(source, target):
    return relaxa.MolOptimize3D_File_File(bytes(source), bytes(target), None)


def last_error(size=255):
    buffer = ctypes.create_string_buffer(size + 1)
    return buffer.value.decode() if relaxa.GetLastError(buffer, size) else None


@pytest.fixture
def model_of(tmp_path):
    def run(smiles, runs=1):
        path = tmp_path / "structure.mol"
        path.write_text(Chem.MolToMolBlock(Chem.MolFromSmiles(smiles)))
        for _ in range(runs):
            assert optimise(path, path), last_error()
        return Chem.MolFromMolFile(str(path), removeHs=False)

    return run


@pytest.mark.parametrize("runs", [1, 2])
@pytest.mark.parametrize("smiles", [
    "C[C@H](N)C(=O)O", "C[C@@H](N)C(=O)O", "CC[C@](C)(O)c1ccccc1", "C/C=C\\CO", "C/C=C/CO", "C[S@](=O)c1ccccc1",
    "OC[C@H]1O[C@@H](O)[C@H](O)[C@@H](O)[C@@H]1O", "C[C@]12CC[C@H]3[C@@H](CCC4=CC(=O)CC[C@]34C)[C@@H]1CC[C@@H]2O"])
def test_the_model_is_the_isomer_drawn(model_of, smiles, runs):
    model = model_of(smiles, runs)
    Chem.AssignStereochemistryFrom3D(model)
    assert Chem.MolToSmiles(Chem.RemoveHs(model)) == Chem.CanonSmiles(smiles)


@pytest.mark.parametrize("smiles", [
    "C", "O", "[NH4+]", "Cl", "C[CH+]C", "CC=[OH+]", "C[O+]=C", "c1cc[nH+]cc1", "c1cc[nH]c1", "C[NH-]", "C[CH2-]", "C[CH2]",
    "C[NH3+]", "CC=[NH2+]", "CC#C", "CC(N)=O", "CS", "O=[N+]([O-])c1ccccc1O"])
def test_every_hydrogen_is_placed_and_clear_of_other_atoms(model_of, smiles):
    model, drawn = model_of(smiles), Chem.AddHs(Chem.MolFromSmiles(smiles))
    assert rdMolDescriptors.CalcMolFormula(model) == rdMolDescriptors.CalcMolFormula(drawn)
    assert model.GetNumAtoms() == drawn.GetNumAtoms()
    distance, steps = Chem.Get3DDistanceMatrix(model), Chem.GetDistanceMatrix(model)
    assert ((distance[steps == 1] > 0.9) & (distance[steps == 1] < 1.9)).all()
    assert (distance[steps == 2] > 1.45).all()


def test_each_call_has_its_own_error_text(tmp_path):
    source, target = tmp_path / "in.sdf", tmp_path / "out.sdf"
    assert not optimise(source, target)
    assert (last_error(), last_error(6)) == (f"Cannot open {source}", "Cannot")
    source.write_text("no structure")
    assert not optimise(source, target)
    assert last_error() == f"Cannot read chemical structure from {source}"
    source.write_text(Chem.MolToMolBlock(Chem.MolFromSmiles("CP")))
    assert not optimise(source, target) and not target.exists()

    source.write_text(3 * (Chem.MolToMolBlock(Chem.MolFromSmiles("CO")) + "$$$$\n"))
    assert not optimise(source, source / "out.sdf")
    assert last_error() == f"Cannot create {source}/out.sdf"
    assert not optimise(source, b"/dev/full")
    assert last_error() == "Cannot write chemical structure to /dev/full"
    assert optimise(source, target) and last_error() is None
    assert target.read_text().count("M  END") == 1 and "$$$$" not in target.read_text()
