#include "naming/codes/StereoBonds.h"

#include "molecule/Molecule.h"

namespace qor::naming {

TStereoBonds::TStereoBonds(const TMolecule& molecule)
{
    for (const TAtom& atom : molecule.Atoms())
        for (const TNeighbourEntry& bond : atom.Bonds())
            if (molecule::HasStereoMark(bond.Bond))
                Add(atom.Number, bond.Atom, bond.Bond);
}

void TStereoBonds::Add(int a, int b, int code)
{
    m_codes.emplace(std::minmax(a, b), a < b ? code : molecule::ReverseBondCode(code));
}

} // namespace qor::naming
