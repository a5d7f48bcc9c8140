// Prints each of the built-in radicals as "name|atom;atom;...|bond;bond;...".

#include "panels/radicals/Radicals.h"

#include <iostream>

int main()
{
    using namespace qor::molecule;
    for (const qor::panels::TRadical& radical : qor::panels::LoadRadicals()->Items()) {
        std::cout << radical.Name << '|';
        for (const TAtom& atom : radical.Atoms()) {
            const TPosition2D place = radical.Position(atom.Number);
            std::cout << atom.Element.Symbol() << ' ' << atom.Charge << ' ' << atom.HCount << ' ' << place.X << ' '
                      << place.Y << ';';
        }
        std::cout << '|';
        for (const TAtom& atom : radical.Atoms())
            for (const TNeighbourEntry& bond : atom.Bonds())
                if (bond.Atom > atom.Number)
                    std::cout << atom.Number - 1 << ' ' << bond.Atom - 1 << ' ' << BondOrderOfCode(bond.Bond) << ';';
        std::cout << '\n';
    }
}
