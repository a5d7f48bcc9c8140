"""Times RDKit on the file that ReadAndPerceive reads."""

import timeit
from pathlib import Path

from rdkit import Chem

ROUNDS = 500
text = Path(__file__).with_name("quinine.mol").read_text()
best = min(timeit.repeat(lambda: Chem.MolFromMolBlock(text), number=ROUNDS, repeat=5))
print(f"RDKit reads the molfile in {best / ROUNDS * 1e6:.0f} us")
