"""The compiler of the naming tables refuses an inconsistent table and says where."""

import os
import subprocess
from pathlib import Path

import pytest

COMPILER = Path(os.environ["QOR_TEST_PROGRAMS"]).parent / "tools" / "naming" / "compile_naming"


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
    source = tmp_path / "replacements.txt"
    source.write_text(text)
    result = subprocess.run([COMPILER, tmp_path, source], capture_output=True, text=True, check=False)
    assert result.returncode == 1
    assert result.stderr.startswith(f"{source}:{len(text.splitlines())}: ")
    assert complaint in result.stderr
    assert not list(tmp_path.glob("*.DAT"))
