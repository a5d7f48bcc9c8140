"""The tables of the properties library: isotopes against RDKit's, models against liquids that they were not fitted to."""
import ctypes
import os
from pathlib import Path

import pytest
from rdkit import Chem

DATA = Path(__file__).resolve().parents[3] / "data"
NOBELIUM = 102  # the masses of heavier elements are estimates
measura = ctypes.CDLL(os.path.join(os.environ["QOR_SUITE"], "libmeasura.so"))
measura.CalculatePropertyMath.restype = ctypes.c_bool


def calculated(name, smiles):
    text = ctypes.create_string_buffer(1000)
    measura.GetPropertiesInfo(text, len(text) - 1)
    index = [entry.split("/")[0] for entry in text.value.decode().split(";")].index(name)
    value, error = ctypes.c_double(), ctypes.c_double()
    molfile = Chem.MolToMolBlock(Chem.MolFromSmiles(smiles)).encode()
    done = measura.CalculatePropertyMath(index, molfile, 0, ctypes.byref(value), ctypes.byref(error), None, 0)
    return value.value if done else None


def test_isotopes_agree_with_rdkit():
    elements = Chem.GetPeriodicTable()
    for line in (DATA / "isotopes/isotopes.txt").read_text().splitlines():
        if line.startswith("#") or int(line.split()[0]) > NOBELIUM:
            continue
        number, symbol, *isotopes = line.split()
        for mass, abundance in (map(float, isotope.split(":")) for isotope in isotopes):
            key = int(number), round(mass)
            assert mass == pytest.approx(elements.GetMassForIsotope(*key), abs=2e-4), symbol
            if abundance < 100:
                assert abundance == pytest.approx(elements.GetAbundanceForIsotope(*key), abs=1), symbol


@pytest.mark.parametrize("smiles, density, index, tension", [
    ("CCCCCCCCC", 0.718, 1.4054, 22.9), ("CCCc1ccccc1", 0.862, 1.4920, 29.0), ("CCCCCO", 0.814, 1.4101, 25.6),
    ("CCCOC(C)=O", 0.888, 1.3842, 24.3), ("CCCCCC(C)=O", 0.815, 1.4088, 26.6), ("Cc1cccnc1", 0.957, 1.5060, 35.5),
    ("CCCBr", 1.354, 1.4343, 25.9), ("Cc1ccccc1Cl", 1.083, 1.5268, 33.4), ("CCCC#N", 0.794, 1.3842, 27.4)])
def test_estimates_come_near_measurements(smiles, density, index, tension):
    assert calculated("Density", smiles) == pytest.approx(density, rel=0.03)
    assert calculated("Index of Refraction", smiles) == pytest.approx(index, rel=0.01)
    assert calculated("Surface Tension", smiles) == pytest.approx(tension, rel=0.12)


def test_only_weakly_polar_liquids_get_a_dielectric_constant():
    assert calculated("Dielectric Constant", "CCCCCCCCC") == pytest.approx(1.97, abs=0.15)
    assert calculated("Dielectric Constant", "CCCC#N") is None


def test_polarizability_follows_the_refraction():
    assert calculated("Polarizability", "CCCCCCCCC") == pytest.approx(17.4, abs=0.3)


@pytest.mark.parametrize("smiles", ["Cn1cnc2c1c(=O)n(C)c(=O)n2C", "CC(C)=S", "C[SiH3]", "CP", "IC#C", "O=S1(=O)NC(=O)c2ccccc12"])
def test_unusual_compounds_fall_to_a_coarser_set(smiles):
    assert 0.5 < calculated("Density", smiles) < 2.5
