#!/usr/bin/python3
"""Fits the additive models to references.txt and writes models.txt.

    data/properties/fit.py build/dev/tools/properties/codes/fragment_codes

The increment of a code is the published value of its atom type (schemes.txt), plus a correction for the type, plus
one for the type in that environment. Both corrections are held towards zero, so a code with few references stays near
the published value. Errors come from predicting each reference from all the others.
"""
import subprocess
import sys
from collections import Counter, namedtuple
from pathlib import Path

import numpy

FOLDER = Path(__file__).resolve().parent

Reference = namedtuple("Reference", "smiles density index tension permittivity")
Scheme = namedtuple("Scheme", "hydrogens refraction volume parachor dipole")
# `noise` is the relative scatter of the references about a perfect sum; `freedom` is the size of a likely correction.
Model = namedtuple("Model", "name title label unit least most measured published noise freedom")
# A set holds the codes that at least `support` references have; with 0, every published type. The later sets serve
# only compounds unlike the references, hence their `caution`, a factor on the error.
CodeSet = namedtuple("CodeSet", "environment support caution")

# No aromatic bond letters: single and double bonds are what tells pyrrole's nitrogen from pyridine's.
BOND_OPTIONS = 0x7C
CODE_SETS = [CodeSet(0x55, 2, 1), CodeSet(0x41, 1, 1.5), CodeSet(0x00, 0, 2.5)]
ENVIRONMENT_FREEDOM = 0.5
WHOLE_MOLECULE_CODES = ["_RINGSAROM", "_SQRTNUM"]

MODELS = [
    Model("MR", "Molar Refractivity", "R_{m}", "cm^{3}", 1, 2000,
          lambda r, volume: r.index and volume * (r.index**2 - 1) / (r.index**2 + 2),
          lambda s: s.refraction, 0.008, 0.5),
    Model("MV", "Molar Volume", "V_{m}", "cm^{3}", 10, 6000,
          lambda r, volume: volume,
          lambda s: s.volume, 0.02, 4),
    Model("PR", "Parachor", "P_{r}", "cm^{3}", 20, 15000,
          lambda r, volume: r.tension and volume * r.tension**0.25,
          lambda s: s.parachor, 0.012, 5),
    # Permittivity times volume: an electronic part that goes with the refraction, and Onsager's term for dipoles.
    Model("MVE", "Molar Permittivity", "", "cm^{3}", 10, 30000,
          lambda r, volume: r.permittivity and volume * r.permittivity,
          lambda s: 8 * s.refraction + 150 * s.dipole**2, 0.15, 60),
]


def rows(name):
    lines = (FOLDER / name).read_text().splitlines()
    return [line.split() for line in lines if line.strip() and not line.startswith("#")]


def coded(tool, references, code_set):
    """The formula weight and the counts of the codes of each reference."""
    output = subprocess.run([tool, str(code_set.environment), str(BOND_OPTIONS)], check=True, text=True,
                            input="".join(r.smiles + "\n" for r in references), stdout=subprocess.PIPE).stdout
    return [(float(words[0]), dict(zip(words[1::2], map(float, words[2::2]))))
            for words in map(str.split, output.splitlines())]


def starting_value(model, schemes, code):
    """A molecule has 1 + sum(neighbours - 2) / 2 rings, so the term for rings can be shared out among the atoms."""
    ring = model.published(schemes["ring"])
    if code == "constant":
        return model.published(schemes["molecule"]) + ring
    if code in WHOLE_MOLECULE_CODES:
        return 0
    scheme, neighbours = schemes[code[:4]], int(code[2])
    return (model.published(scheme) + scheme.hydrogens * model.published(schemes["hydrogen"])
            + ring * (neighbours - 2) / 2)


def corrections_of(code):
    """The corrections that add to a code, each with its share of the model's freedom."""
    if code == "constant" or code in WHOLE_MOLECULE_CODES:
        return {code: 1}
    return {code[:4]: 1} if code.endswith("*") else {code[:4]: 1, code: ENVIRONMENT_FREEDOM}


def fit(model, schemes, cases):
    """Ridge regression on relative deviations. Answers the increment as a function, and the leave-one-out misses."""
    names = sorted({name for _, counts in cases for code in counts for name in corrections_of(code)})
    measured = numpy.array([value for value, _ in cases])
    start = numpy.array([sum(n * starting_value(model, schemes, code) for code, n in counts.items())
                         for _, counts in cases])
    design = numpy.zeros((len(cases), len(names)))
    for row, (_, counts) in enumerate(cases):
        for code, count in counts.items():
            for name, share in corrections_of(code).items():
                design[row, names.index(name)] += count * share * model.freedom

    scatter = model.noise * measured
    weighted = design / scatter[:, None]
    solver = numpy.linalg.solve(weighted.T @ weighted + numpy.eye(len(names)), weighted.T)
    solution = solver @ ((measured - start) / scatter)
    misses = (start + design @ solution - measured) / (1 - numpy.diag(weighted @ solver))
    found = dict(zip(names, solution * model.freedom))

    def increment(code):
        return starting_value(model, schemes, code) + sum(share * found.get(name, 0)
                                                          for name, share in corrections_of(code).items())
    return increment, misses


def set_lines(model, schemes, code_set, references, codings):
    cases = [(value, {"constant": 1, **counts}) for reference, (weight, counts) in zip(references, codings)
             if (value := model.measured(reference, weight / reference.density))]
    increment, misses = fit(model, schemes, cases)
    error = code_set.caution * numpy.sqrt(numpy.mean(misses**2))
    typical = numpy.median(abs(misses) / [value for value, _ in cases])

    support = Counter(code for _, counts in cases for code in counts if code != "constant")
    codes = ([code for code, count in support.items() if count >= code_set.support] if code_set.support else
             [name + "*" for name in schemes if name.isupper()] + WHOLE_MOLECULE_CODES)
    yield f"  # {len(cases)} references; half of them are predicted within {typical:.1%}"
    yield f"  set {code_set.environment:#04x} {BOND_OPTIONS:#04x} {increment('constant'):.3f} {error:.1f}"
    yield from (f"    {code:<10} {increment(code):9.3f}" for code in sorted(codes))


def main(tool):
    references = [Reference(row[0], *(None if word == "-" else float(word) for word in row[1:5]))
                  for row in rows("references.txt")]
    schemes = {row[0]: Scheme(*map(float, row[1:])) for row in rows("schemes.txt")}
    codings = {code_set: coded(tool, references, code_set) for code_set in CODE_SETS}

    lines = ["# The additive models of MEASURA.CLC. Written by fit.py from references.txt and schemes.txt: edit those.",
             "#", '# model short-name "name" "label" "unit" minimum maximum',
             "#   set environment-options bond-options constant error", "#     code increment"]
    for model in MODELS:
        lines += ["", f'model {model.name} "{model.title}" "{model.label}" "{model.unit}" {model.least} {model.most}']
        for code_set in CODE_SETS:
            lines += set_lines(model, schemes, code_set, references, codings[code_set])
    (FOLDER / "models.txt").write_text("\n".join(lines) + "\n")


if __name__ == "__main__":
    sys.exit(main(sys.argv[1]) if len(sys.argv) == 2 else __doc__)
