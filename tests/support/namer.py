"""Drives the onomix command, and lets OPSIN read its names back."""
import os
import subprocess
import tempfile
from pathlib import Path

from rdkit import Chem

SUITE = Path(os.environ["QOR_SUITE"])
OPSIN = ["java", "-jar", "/usr/share/java/opsin-cli.jar", "-osmi"]


def molfile_of(structure):
    return Chem.MolToMolBlock(Chem.MolFromSmiles(structure) if isinstance(structure, str) else structure)


def onomix(*arguments, suite=SUITE):
    return subprocess.run([suite / "onomix", *arguments], capture_output=True, text=True, timeout=300)


def names_of(structures, *options):
    """For each SMILES or molecule its name, or "!" and the message that refuses it."""
    with tempfile.NamedTemporaryFile("w", suffix=".sdf") as file:
        file.write("".join(molfile_of(structure) + "$$$$\n" for structure in structures))
        file.flush()
        run = onomix(*options, file.name)
    assert run.returncode in (0, 1), run.stderr
    messages = (line.split(": ", 2)[2] for line in run.stderr.splitlines())
    return [name or "!" + next(messages) for name in run.stdout.splitlines()]


def read_back(names):
    """For each name the canonical SMILES that OPSIN makes of it, or None."""
    run = subprocess.run(OPSIN, input="".join(name + "\n" for name in names), capture_output=True, text=True, check=True)
    molecules = (smiles and Chem.MolFromSmiles(smiles) for smiles in run.stdout.splitlines())
    return [Chem.MolToSmiles(molecule) if molecule else None for molecule in molecules]
