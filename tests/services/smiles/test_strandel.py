"""Both directions of the SMILES library, judged by RDKit."""
import ctypes
import os
import random

import pytest
from rdkit import Chem
from rdkit.Chem import AllChem

STRUCTURES = r"""
C[C@H](O)N  F[C@](Cl)(Br)I  [C@@H](F)(Cl)Br  C[C@@H]1CC[C@H](C(C)C)[C@@H](O)C1  OC[C@H]1O[C@@H](O)[C@H](O)[C@@H](O)[C@@H]1O
C[C@]12CCCC[C@@H]1CCC2=O  C[C@H]([2H])O  F/C=C/F  F/C=C\F  C(/F)=C/F  C/C=C\C=C\C=C/C  C/C(Cl)=C(/C=C/F)C(\C)=C\Br
C/C=N/O  O=C1CCC/C1=C\C  C/C=C1/CCCC1=O  C/C=C1\CCCC1=O  C/C=C/c1ccccc1/C=C\F  C1=CCCCC1  C0CC0  C%12CC%12  C=1CCCC=1
c1cc[nH]c1  Cc1c[nH]cn1  O=c1cc[nH]c(=O)[nH]1  c1ccc2[nH]ccc2c1  c1cc[nH+]cc1  [cH-]1cccc1  c1cc[s+]cc1  c1cc[se]c1
c1ccccc1c1ccccn1  [O-][n+]1ccccc1  CS(=O)(=O)N  OP(=O)(O)O  [CH3]  C[O]  [CH2]  [13CH4]  [12CH4]  C[131I]  [SiH4]
[Na]  [Sn+4]  [Na+].[Cl-]  [NH4+].CC([O-])=O  [BH4-]  O=S=O  OP(=O)=O  N#CC[N+](=O)[O-]
""".split()

strandel = ctypes.CDLL(os.path.join(os.environ["QOR_SUITE"], "libstrandel.so"))
strandel.GetSmilesStr.restype = strandel.GetStructFromSmiles.restype = ctypes.c_bool


def written(file):
    text = ctypes.create_string_buffer(1000)
    assert strandel.GetSmilesStr(bytes(file), text, len(text))
    return Chem.CanonSmiles(text.value.decode())


@pytest.mark.parametrize("smiles", STRUCTURES)
def test_the_molfile_says_what_the_smiles_said(smiles, tmp_path):
    file = tmp_path / "out.mol"
    assert strandel.GetStructFromSmiles(smiles.encode(), bytes(file))
    assert Chem.MolToSmiles(Chem.MolFromMolFile(str(file))) == Chem.CanonSmiles(smiles)
    assert written(file) == Chem.CanonSmiles(smiles)


@pytest.mark.parametrize("explicit_hydrogens", [False, True])
@pytest.mark.parametrize("smiles", STRUCTURES + ["C1CCCC/C=C/CCCC1", r"C1CCC/C=C\C=C\CCCC1"])
def test_the_smiles_says_what_the_drawing_said_in_any_numbering(smiles, explicit_hydrogens, tmp_path):
    file = tmp_path / "in.mol"
    molecule = Chem.MolFromSmiles(smiles)
    drawn = Chem.AddHs(molecule) if explicit_hydrogens else molecule
    shuffle = random.Random(smiles)
    for _ in range(8):
        drawn = Chem.RenumberAtoms(drawn, shuffle.sample(range(drawn.GetNumAtoms()), drawn.GetNumAtoms()))
        AllChem.Compute2DCoords(drawn)
        file.write_text(Chem.MolToMolBlock(drawn))
        assert written(file) == Chem.MolToSmiles(Chem.MolFromMolFile(str(file)))
