"""The built-in radicals are what their names say, and are drawn evenly."""
import itertools
import math
import subprocess

import pytest
from rdkit import Chem

from screen import fixture_program

BOND = 1.05
OPSIN = ["java", "-jar", "/usr/share/java/opsin-cli.jar", "-osmi", "--allowRadicals", "--wildcardRadicals"]
# Where the name in the table is not one that OPSIN takes for the radical.
SYSTEMATIC = {
    "Isobutiryl": "isobutyryl",
    "i-Amyl": "3-methylbutyl",
    "Sulfamoyl (Sulfamyl)": "sulfamoyl",
    "Phosphito": "dihydroxyphosphanyloxy",
    "Phosphato": "phosphonooxy",
    "Sulfato": "sulfooxy",
    "Carboxyl": "carboxy",
    "Tetrahydropyranyl": "oxan-2-yl",
    "9-Fluorenylmethoxycarbonyl": "(9H-fluoren-9-yl)methoxycarbonyl",
    "9-Borabicyclo[3.3.1]nonyl": "9-borabicyclo[3.3.1]nonan-9-yl",
    "Asparagine (C-radical)": "asparaginyl",
    "Aspartic Acid (C-radical)": "2-amino-3-carboxypropanoyl",
    "Cysteine (C-radical)": "cysteinyl",
    "Glutamine (C-radical)": "glutaminyl",
    "Glutamic Acid (C-radical)": "2-amino-4-carboxybutanoyl",
    "Tryptophan (C-radical)": "tryptophyl",
}
# Crowded or bridged, so that some bonds are drawn longer or shorter.
STRETCHED = {"Triisopropylmethyl", "Trityl", "Dansyl", "9-Borabicyclo[3.3.1]nonyl"}


def records(field):
    return [record.split() for record in field.split(";") if record]


@pytest.fixture(scope="module")
def radicals():
    listing = subprocess.run([fixture_program("list_radicals")], capture_output=True, text=True, check=True).stdout
    return {name: (records(atoms), [tuple(map(int, bond)) for bond in records(bonds)])
            for name, atoms, bonds in (line.split("|") for line in listing.splitlines())}


def test_bonds_are_even_and_atoms_apart(radicals):
    for name, (atoms, bonds) in radicals.items():
        places = [(float(x), float(y)) for *_, x, y in atoms]
        assert min(itertools.starmap(math.dist, itertools.combinations(places, 2))) > 0.5 * BOND, name
        if name not in STRETCHED:
            lengths = [math.dist(places[first], places[second]) for first, second, _ in bonds]
            assert lengths == pytest.approx([BOND] * len(bonds), abs=0.02), name


def identity(molecule):
    """Without configurations, and with iodine in the place of R."""
    for atom in molecule.GetAtoms():
        if atom.GetAtomicNum() == 0:
            atom.SetAtomicNum(53)
    Chem.SanitizeMol(molecule)
    return Chem.MolToSmiles(molecule, isomericSmiles=False)


def build(atoms, bonds):
    molecule = Chem.RWMol()
    for symbol, charge, hydrogens, *_ in atoms:
        atom = Chem.Atom(symbol.replace("R", "*"))
        atom.SetFormalCharge(int(charge))
        atom.SetNumExplicitHs(int(hydrogens))
        atom.SetNoImplicit(True)
        molecule.AddAtom(atom)
    for first, second, order in bonds:
        molecule.AddBond(first, second, Chem.BondType.values[order])
    return molecule


def test_structures_match_their_names(radicals):
    names = [SYSTEMATIC.get(name, name.replace("ine (C-radical)", "yl")) for name in radicals]
    answers = subprocess.run(OPSIN, input="\n".join(names) + "\n", capture_output=True, text=True).stdout.splitlines()
    wrong = {name: smiles for (name, structure), smiles in zip(radicals.items(), answers, strict=True)
             if not smiles or identity(build(*structure)) != identity(Chem.MolFromSmiles(smiles))}
    assert wrong == {}
