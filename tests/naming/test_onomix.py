"""The naming library's exports and the onomix command."""
import ctypes
import itertools
import shutil

import pytest
from namer import SUITE, molfile_of, names_of, onomix, read_back
from rdkit import Chem

library = ctypes.CDLL(str(SUITE / "libonomix.so"))
library.GenerateNamesMolFile.restype = library.GetLastError.restype = ctypes.c_bool


def last_error(size=255):
    buffer = ctypes.create_string_buffer(b"?", size + 2)
    failed = library.GetLastError(buffer, size)
    assert failed == bool(buffer.value)
    return buffer.value.decode()


@pytest.fixture
def generate(tmp_path):
    """Answers the name that the export gives for a molfile's text, or None."""
    def run(text, size=1000, raw=False):
        path = tmp_path / "structure.mol"
        path.write_text(text)
        buffer = ctypes.create_string_buffer(b"untouched", 1000)
        if library.GenerateNamesMolFile(bytes(path), buffer, size, raw):
            return buffer.value.decode()
        assert buffer.value == b"untouched"
        return None

    last_error()
    return run


def test_the_export_writes_plain_text_or_markup(generate):
    butanol, phosphane = molfile_of("CC[C@@H](C)O"), molfile_of("CP(C)(C)(C)C")
    assert generate(butanol) == "(2R)-butan-2-ol"
    assert generate(butanol, raw=True) == "(2%{R})-butan-2-ol"
    assert generate(phosphane) == "pentamethyl-lambda~5~-phosphane"
    assert generate(phosphane, raw=True) == "pentamethyl-$l^{5}-phosphane"
    assert library.SetParentWindow(0) == 0


def test_a_name_is_never_cut_to_fit(generate):
    ethane = molfile_of("CC")
    assert generate(ethane, size=7) == "ethane"
    for size in (6, 1, 0, -1):
        assert generate(ethane, size=size) is None
        assert "7 bytes" in last_error()


@pytest.mark.parametrize("text, message", [
    ("no structure", "Cannot read chemical structure from "),
    (molfile_of("CCO")[:150], "Cannot read chemical structure from "),
    (molfile_of(""), "Structure contains a fragment which is not allowed"),
    (molfile_of("CC").replace("M  END", "A    1\nBoc\nM  END"), "Error: unknown alias(es) in the molfile"),
    (molfile_of("C1CCCC1").replace("  1  0\n", "  4  0\n"), "Error: bad aromaticity"),
    (molfile_of("CC").replace("  1  2  1  0", "  1  2  8  0"), "Structure contains a fragment which is not allowed"),
    (molfile_of("C" * 256), "Error: Structure contains more than 255 atoms"),
    (molfile_of("C[CH2]"), "Structure contains atom(s) in disallowed valence state!")], ids=itertools.count())
def test_each_failure_has_its_own_text(generate, text, message):
    assert generate(molfile_of("C[Hg][Hg]C")) is None
    assert generate(text) is None
    assert last_error().startswith(message)


def test_the_error_text_waits_until_it_is_read_once(generate):
    assert not library.GenerateNamesMolFile(b"/" + b"nowhere" * 50, None, 0, False)
    assert generate(molfile_of("C" * 255)) == "pentapentacontadictane"
    assert last_error(1000) == ("Cannot open /" + "nowhere" * 50)[:255]
    assert last_error() == ""
    assert generate("") is None
    assert (last_error(5), last_error()) == ("Canno", "")


def test_drawn_hydrogens_change_no_name():
    structures = ["O", "CCO", "C[C@H](Cl)CC", "C[C@@H](Cl)CC", "C/C=C\\CO", "CNC(C)=O", "C[C@H](O)[C@@H](C)Cl"]
    assert names_of(Chem.AddHs(Chem.MolFromSmiles(smiles)) for smiles in structures) == names_of(structures)
    assert names_of(["[2H]C([2H])([2H])O"]) == ["methanol d_3_"]


def test_a_crossed_double_bond_gets_no_descriptor(generate):
    trans = molfile_of("C/C=C/C")
    assert generate(trans) == "(2E)-but-2-ene"
    assert generate(trans.replace("  2  3  2  0", "  2  3  2  3")) == "but-2-ene"
    cumulene = molfile_of("CC=C=C=CCl").replace("  2  3\n", "  2  0\n")
    assert generate(cumulene).startswith("(1")
    for bond in ("  2  3  2", "  3  4  2", "  4  5  2"):
        assert generate(cumulene.replace(bond + "  0", bond + "  3")) == "1-chloropenta-1,2,3-triene"


def test_the_command_goes_on_after_a_refusal(tmp_path):
    records = [molfile_of("CC"), "broken\n", molfile_of("C[CH2]"), molfile_of("CO")]
    path = tmp_path / "all.sdf"
    path.write_text("".join(record + "$$$$\n" for record in records) + "\n")
    run = onomix(path, tmp_path / "missing.mol")
    assert (run.returncode, run.stdout) == (1, "ethane\n\n\nmethanol\n")
    assert run.stderr.splitlines() == [
        f"onomix: {path}, record 2: Cannot read chemical structure from {path}",
        f"onomix: {path}, record 3: Structure contains atom(s) in disallowed valence state!",
        f"onomix: Cannot open {tmp_path / 'missing.mol'}"]
    for arguments in ([], ["--option"], ["--option", "IgnoreStereo=maybe", path], ["--unknown", path]):
        run = onomix(*arguments)
        assert (run.returncode, run.stdout) == (2, "")


@pytest.mark.parametrize("table", ["IFGROUPS.DAT", "IUREPL.DAT"])
def test_a_missing_table_refuses_the_structure(tmp_path, table):
    for path in [SUITE / "onomix", SUITE / "libqorsystem.so", *SUITE.glob("I*.DAT")]:
        shutil.copy(path, tmp_path)
    (tmp_path / table).unlink()
    (tmp_path / "in.mol").write_text(molfile_of("CCO"))
    run = onomix(tmp_path / "in.mol", suite=tmp_path)
    assert (run.returncode, run.stdout) == (1, "\n")
    assert table in run.stderr


GROUPS = """F Br O S N NC N(C)CC OC SC OO C#N C=O C(C)=O C(=O)O C(=O)OC OC(C)=O C(=O)Cl C(N)=O C(=O)NC NC(C)=O C(=O)NN
    C(=N)N C(C)=NO C(=S)O C(N)=S [N+](=O)[O-] N=O N=[N+]=[N-] N=C=O NN NC(N)=O OC(N)=O S(=O)(=O)O S(N)(=O)=O S(C)=O
    S(C)(=O)=O P(=O)(O)O OP(=O)(O)O B(O)O [Si](C)(C)C C=C C#C""".split()


def test_pairs_of_groups_are_read_back_as_drawn():
    structures = [f"C({a})CC({b})CC" for a, b in itertools.combinations_with_replacement(GROUPS, 2)]
    names = names_of(structures)
    answers = [(Chem.CanonSmiles(smiles), answer, name)
               for smiles, name, answer in zip(structures, names, read_back(names), strict=True) if answer]
    assert [name for drawn, read, name in answers if drawn != read] == []
    assert len(answers) >= 0.95 * len(structures)
