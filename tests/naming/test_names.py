"""The tables in names/: which name a structure gets.

A row is a SMILES and its name, or "!" and a part of the message that refuses it. A line such as "[--cas]" gives the
options of the onomix command for the rows after it, and "[]" ends them.
"""
import math
import random
from collections import defaultdict
from pathlib import Path

import pytest
from namer import names_of
from rdkit import Chem
from rdkit.Chem import rdDepictor, rdMolTransforms


def sections():
    found = defaultdict(list)
    for path in sorted(Path(__file__).with_name("names").glob("*.txt")):
        options = ()
        for line in map(str.strip, path.read_text().splitlines()):
            if line == "[]" or line.startswith("[--"):
                options = tuple(line[1:-1].split())
            elif line and not line.startswith("#"):
                found[path.stem, options].append(line.split(maxsplit=1))
    return [pytest.param(options, rows, id=" ".join((stem, *options))) for (stem, options), rows in found.items()]


def misses(rows, names):
    def fits(name, expected):
        return name == expected or (name[0] == expected[0] == "!" and expected[1:] in name)

    return [f"{smiles}: {name}, not {expected}"
            for (smiles, expected), name in zip(rows, names, strict=True) if not fits(name, expected)]


def redrawn(smiles, chance):
    molecule = Chem.MolFromSmiles(smiles)
    molecule = Chem.RenumberAtoms(molecule, chance.sample(range(molecule.GetNumAtoms()), molecule.GetNumAtoms()))
    rdDepictor.Compute2DCoords(molecule)
    angle = chance.uniform(0, math.tau)
    turn = rdMolTransforms.ComputeCanonicalTransform(molecule.GetConformer())
    turn[:] = [[math.cos(angle), -math.sin(angle), 0, 0], [math.sin(angle), math.cos(angle), 0, 0], [0, 0, 1, 0], [0, 0, 0, 1]]
    rdMolTransforms.TransformConformer(molecule.GetConformer(), turn)
    return molecule


@pytest.mark.parametrize("options, rows", sections())
def test_structures_get_their_names(options, rows):
    assert misses(rows, names_of([smiles for smiles, _ in rows], *options)) == []


@pytest.mark.parametrize("options, rows", sections())
def test_renumbering_and_turning_change_no_name(options, rows):
    chance = random.Random(1)
    assert misses(rows * 3, names_of([redrawn(smiles, chance) for smiles, _ in rows * 3], *options)) == []
