#pragma once

#include "molecule/Sketch.h"

#include <cmath>
#include <numbers>
#include <vector>

namespace qor::naming::test {

/// A structure drawn bond by bond. Atom 1 is a carbon.
class TDrawing
{
public:
    TDrawing() { m_file.Atoms.push_back({.Symbol = "C"}); }

    /// Adds an atom in a direction, anticlockwise from the right, and answers its number.
    /// The bond is one of - = # and the wedges ^ (solid) and _ (hashed).
    int Add(int from, char bond, const std::string& symbol, double degrees, double length = 1)
    {
        const double angle = degrees * std::numbers::pi / 180;
        const molecule::TMolFileAtom start = m_file.Atoms[from - 1];
        m_file.Atoms.push_back(
            {.X = start.X + length * std::cos(angle), .Y = start.Y + length * std::sin(angle), .Symbol = symbol});
        const auto atom = static_cast<int>(m_file.Atoms.size());
        m_file.Bonds.push_back(
            molecule::test::SketchFile("", std::to_string(from) + bond + std::to_string(atom)).Bonds.front());
        return atom;
    }

    molecule::TMolecule Molecule() const { return molecule::TSDFMolecule(m_file); }

private:
    molecule::TMolFile m_file;
};

} // namespace qor::naming::test
