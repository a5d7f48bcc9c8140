"""The compiler of the naming tables refuses an inconsistent table and says where."""

import os
import subprocess
from pathlib import Path

import pytest

COMPILER = Path(os.environ["QOR_TEST_PROGRAMS"]).parent / "tools" / "naming" / "compile_naming"


def assert_refused(source, text, complaint):
    source.write_text(text)
    result = subprocess.run([COMPILER, source.parent, source], capture_output=True, text=True, check=False)
    assert result.returncode == 1
    assert result.stderr.startswith(f"{source}:{len(text.splitlines())}: ")
    assert complaint in result.stderr
    assert not list(source.parent.glob("*.DAT"))


@pytest.mark.parametrize("text, complaint", [
    ("a  b", "before the first section"),
    ("== 256", "no number from 2 to 255"),
    ("== 2\nkey without replacement", "expected a key"),
    ("== 2\na  b\na  c  cas", "already"),
    ("== 2\na  %{b", "braces"),
    ("== 2\na  " + "b" * 256, "longer than"),
    ("== 5\nethane  acetate", "must end in"),
    ("== 14\noxo  C-316", "rule,number"),
    ("== 21\noxy:  methoxy", "empty"),
    ("== rules\n1-5  A-1,10\n5-9  A-2,20", "overlaps"),
])
def test_refuses_bad_replacements(tmp_path, text, complaint):
    assert_refused(tmp_path / "replacements.txt", text, complaint)


@pytest.mark.parametrize("text, complaint", [
    ("5590  R[OH]", "needs a code"),
    ("5590  R[OH  suffix ol", "malformed"),
    ("5590  RO  suffix ol", "wrong valence"),
    ("5590  RC#[CH]  suffix yne", "heteroatom"),
    ("5590  R[OH]  ending ol", "unknown"),
    ("590  R[OH]  suffix ol", "too low"),
    ("5590  X[OH]  suffix ol", "needs an R"),
    ("5590  R[OH]  suffix _/ol", "placeholder"),
    ("1  RF  prefix a\n2  RF  prefix b", "already"),
])
def test_refuses_bad_groups(tmp_path, text, complaint):
    assert_refused(tmp_path / "groups.txt", text, complaint)
