"""What the name tables cannot hold: sugars drawn in projection, and a missing table of natural parents."""
import shutil

import pytest
from namer import SUITE, molfile_of, onomix

WEDGE = 1


def name_of_drawing(folder, atoms, bonds, *options):
    lines = ["", "", "", f"{len(atoms):3}{len(bonds):3}  0  0  0  0  0  0  0  0999 V2000"]
    lines += [f"{x:10.4f}{y:10.4f}    0.0000 {element:3} 0  0" for element, x, y in atoms]
    lines += ["".join(f"{field:3}" for field in (*bond, 0)[:4]) for bond in bonds]
    (folder / "sugar.mol").write_text("\n".join([*lines, "M  END", ""]))
    run = onomix("--option", "NameCarbohydrates=on", *options, folder / "sugar.mol")
    return run.stdout.strip() or run.stderr


@pytest.mark.parametrize("hydrogens", [False, True])
@pytest.mark.parametrize("turn", [1, -1])
@pytest.mark.parametrize("sides, name", [("RLRR", "D-glucose"), ("LRLL", "L-glucose"), ("RLLR", "D-galactose")])
def test_fischer_projections(tmp_path, sides, name, turn, hydrogens):
    atoms = [("C", 0, -1.5 * row) for row in range(6)] + [("O", 1.3, 0.75), ("O", 1.3, -8.25)]
    bonds = [(carbon, carbon + 1, 1) for carbon in range(1, 6)] + [(1, 7, 2), (6, 8, 1)]
    for row, side in enumerate(sides, 1):
        for element, x in [("O", 1.5), ("H", -1.5)][:1 + hydrogens]:
            atoms.append((element, x if side == "R" else -x, -1.5 * row))
            bonds.append((row + 1, len(atoms), 1))
    assert name_of_drawing(tmp_path, [(element, turn * x, turn * y) for element, x, y in atoms], bonds) == name


@pytest.mark.parametrize("hydrogens", [False, True])
@pytest.mark.parametrize("sides, name", [("UDUDU", "beta-D-glucopyranose"), ("DDUDU", "alpha-D-glucopyranose"),
                                         ("UDUUU", "beta-D-galactopyranose"), ("DUDUD", "beta-L-glucopyranose")])
def test_haworth_projections(tmp_path, sides, name, hydrogens):
    atoms = [("C", 2, 0), ("C", 1, -1.2), ("C", -1, -1.2), ("C", -2, 0), ("C", -1, 1.2), ("O", 1, 1.2)]
    bonds = [(1, 2, 1, WEDGE), (2, 3, 1, WEDGE), (4, 3, 1, WEDGE), (4, 5, 1), (5, 6, 1), (6, 1, 1)]
    for carbon, side in enumerate(sides, 1):
        _, x, y = atoms[carbon - 1]
        rise = 0.9 if side == "U" else -0.9
        atoms.append(("C" if carbon == 5 else "O", x, y + rise))
        bonds.append((carbon, len(atoms), 1))
        if carbon == 5:
            atoms.append(("O", x + 0.9, y + 1.2 * rise))
            bonds.append((len(atoms) - 1, len(atoms), 1))
        if hydrogens:
            atoms.append(("H", x, y - rise))
            bonds.append((carbon, len(atoms), 1))
    assert name_of_drawing(tmp_path, atoms, bonds, "--option", "WedgeAtBothEnds=on") == name


def test_the_table_of_natural_parents_is_needed_only_with_their_options(tmp_path):
    for path in [SUITE / "onomix", SUITE / "libqorsystem.so", *SUITE.glob("I*.DAT")]:
        shutil.copy(path, tmp_path)
    (tmp_path / "ISTER.DAT").unlink()
    (tmp_path / "in.mol").write_text(molfile_of("CCO"))
    assert onomix(tmp_path / "in.mol", suite=tmp_path).stdout == "ethanol\n"
    run = onomix("--option", "NameSteroids=on", tmp_path / "in.mol", suite=tmp_path)
    assert (run.returncode, run.stdout) == (1, "\n")
    assert "ISTER.DAT not found" in run.stderr
