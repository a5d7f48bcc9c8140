"""The tautomer library through its exports, judged by RDKit."""
import ctypes
import subprocess
import sys

import pytest
from rdkit import Chem
from rdkit.Chem import rdDepictor
from rdkit.Chem.rdMolDescriptors import CalcMolFormula

from screen import find_window, fixture_program, press, running, suite_file

MAJOR, MIXED, MINOR = 0, 1, 2
library = ctypes.CDLL(str(suite_file("libequilo.so")))
library.HasTautomersExt.restype = library.CheckTautomersExt.restype = ctypes.c_bool


def molfile(smiles):
    molecule = Chem.MolFromSmiles(smiles)
    rdDepictor.Compute2DCoords(molecule)
    return Chem.MolToMolBlock(molecule).encode()


def flat(molecule):
    """Keeps isotopes and stereocentres, but not the geometry that a new double bond has in the old drawing."""
    for bond in molecule.GetBonds():
        bond.SetStereo(Chem.BondStereo.STEREONONE)
        bond.SetBondDir(Chem.BondDir.NONE)
    return Chem.CanonSmiles(Chem.MolToSmiles(Chem.RemoveHs(molecule)).replace("/", "").replace("\\", ""))


@pytest.fixture
def forms(tmp_path):
    """The forms of a molfile with their stabilities, as its list file has them."""
    def search(text):
        path = tmp_path / "forms"
        if not library.HasTautomersExt(text, 0, bytes(path)):
            return []
        records = Chem.SDMolSupplier()
        records.SetData(subprocess.check_output([fixture_program("tautomer_probe"), path], text=True))
        return [(flat(record), record.GetIntProp("Stability")) for record in records]
    return search


@pytest.mark.parametrize("drawn, favoured", [
    ("CC(O)=C", "CC(C)=O"),
    ("CC=CC=CO", "CC=CCC=O"),
    ("CC(O)=N", "CC(N)=O"),
    ("CCN=O", "CC=NO"),
    ("C#CO", "C=C=O"),
    ("C[NH+](C)[O-]", "CN(C)O"),
    ("Oc1ccccn1", "O=c1cccc[nH]1"),
    ("Oc1ccncc1", "O=c1cc[nH]cc1"),
    ("Oc1ccnc2ccccc12", "O=c1cc[nH]c2ccccc12"),
    ("Oc1ccnc(O)n1", "O=c1cc[nH]c(=O)[nH]1"),
    ("Oc1ccc(N=O)cc1", "O=C1C=CC(=NO)C=C1"),
    ("N=c1cccc[nH]1", "Nc1ccccn1"),
    ("O=C1CC=CC=C1", "Oc1ccccc1"),
    ("C1C=CC=N1", "c1cc[nH]c1"),
    ("[2H]OC(C)=C", "[2H]CC(C)=O"),
    ("[2H]c1cccc(O)n1", "[2H]c1cccc(=O)[nH]1"),
    ("C[C@H](N)CC(C)(C)C(O)=N", "C[C@H](N)CC(C)(C)C(N)=O"),
])
def test_a_minor_form_is_offered_the_favoured_one(forms, drawn, favoured):
    found = forms(molfile(drawn))
    assert found[0] == (Chem.CanonSmiles(drawn), MINOR)
    assert (Chem.CanonSmiles(favoured), MAJOR if len(found) == 2 else MIXED) in found[1:]
    assert {CalcMolFormula(Chem.MolFromSmiles(smiles)) for smiles, _ in found} == {
        CalcMolFormula(Chem.MolFromSmiles(drawn))}


@pytest.mark.parametrize("first, second", [
    ("CC(=O)CC(C)=O", "CC(=O)C=C(C)O"),
    ("CN=C(C)N", "CNC(C)=N"),
    ("Cc1c[nH]cn1", "Cc1cnc[nH]1"),
    ("Cc1cc[nH]n1", "Cc1ccn[nH]1"),
    ("O=c1ccnc[nH]1", "O=c1cc[nH]cn1"),
])
def test_equally_favoured_forms_lead_to_each_other(forms, first, second):
    for drawn, other in (first, second), (second, first):
        assert forms(molfile(drawn)) == [(Chem.CanonSmiles(drawn), MIXED), (Chem.CanonSmiles(other), MIXED)]


def test_a_favoured_or_symmetric_form_has_no_others(forms):
    for smiles in ["CCCCCC", "CC(C)=O", "CC(N)=O", "Oc1ccccc1", "Nc1ccccn1", "O=c1cccc[nH]1", "CC(=O)O", "c1c[nH]cn1"]:
        assert forms(molfile(smiles)) == [], smiles


def test_forms_that_are_mirror_images_along_a_chain_are_merged(forms):
    # Of the 16 ways to place the four hydrogens, 4 read the same from both ends.
    assert len(forms(molfile("C" + "C(c1c[nH]cn1)" * 4 + "C"))) == 4 + 12 // 2


def test_a_hydrogen_on_a_wedge_keeps_its_stereocentre(forms):
    molecule = Chem.AddHs(Chem.MolFromSmiles("C[C@H](N)CC(C)(C)C(O)=N"), onlyOnAtoms=[1])
    rdDepictor.Compute2DCoords(molecule)
    text = Chem.MolToMolBlock(molecule)
    assert f"  2 {molecule.GetNumAtoms()}  1  " in text
    assert forms(text.encode())[1][0] == Chem.CanonSmiles("C[C@H](N)CC(C)(C)C(N)=O")


def test_a_search_with_very_many_forms_ends(forms):
    assert len(forms(molfile("N" + "C(C(=N)NC)" * 11 + "C"))) > 100


def test_structures_beyond_the_rules_are_left_as_they_are():
    for smiles in ["C=C(O)C[Sn](C)(C)C", "C=C(O)C[O-]", "C=CO.C", "C=C(O)[CH2]"]:
        stability = ctypes.c_int(7)
        assert not library.HasTautomersExt(molfile(smiles), 0, None), smiles
        assert library.CheckTautomersExt(molfile(smiles), 0, 0, ctypes.byref(stability), 1), smiles
        assert stability.value == 0
    assert library.HasTautomersExt(molfile("C=C(O)CC[N+](=O)[O-]"), 0, None)


def test_unreadable_input_and_an_unwritable_list_fail(tmp_path):
    for text, is_file in [(None, 0), (b"", 0), (b"no molfile", 0), (b"/no/such/file", 1), (molfile("C" * 256), 0)]:
        stability = ctypes.c_int(7)
        assert not library.CheckTautomersExt(text, is_file, 0, ctypes.byref(stability), 1)
        assert stability.value == 7
    assert not library.HasTautomersExt(molfile("C=CO"), 0, bytes(tmp_path / "no" / "folder"))


OFFER_LIST = """
import ctypes, sys
offer = ctypes.CDLL(sys.argv[1]).CheckTautomersFromFileExt
offer.restype, stability = ctypes.c_bool, ctypes.c_int()
print(offer(sys.argv[2].encode(), 0, 0, ctypes.byref(stability), 1, sys.argv[3].encode()), stability.value)
"""


@pytest.mark.parametrize("stored, key, answer", [(True, "alt+c", f"True {MIXED}"), (False, "Escape", f"False {MINOR}")])
def test_a_stored_list_is_offered_in_place_of_a_search(tmp_path, stored, key, answer):
    path = tmp_path / "forms"
    if stored:
        assert library.HasTautomersExt(molfile("CN=C(C)N"), 0, bytes(path))
    with running(sys.executable, "-c", OFFER_LIST, suite_file("libequilo.so"), molfile("C=CO").decode(), path,
                 stdout=subprocess.PIPE, text=True) as caller:
        find_window("^Check Tautomeric Forms$").activate()
        press(key)
        assert caller.communicate(timeout=30)[0].strip() == answer
        assert caller.returncode == 0


@pytest.mark.parametrize("by_mouse", [True, False])
def test_a_cancelled_search_gives_the_forms_found_so_far(forms, by_mouse):
    text = molfile("N" + "C(c1c[nH]cn1)" * 4 + "C")
    assert len(forms(text)) == 2**4
    with running(fixture_program("tautomer_probe"), "--cancel", text.decode(), stdout=subprocess.PIPE) as search:
        dialog = find_window("^Checking Tautomeric Forms$")
        dialog.activate()
        width, height = dialog.screenshot().size
        dialog.click(width // 2, height * 84 // 96) if by_mouse else press("Escape")
        assert search.communicate(timeout=30)[0].count(b"$$$$") == 1 + 4
