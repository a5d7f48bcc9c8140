// Hangs each standard label on an iodine atom and expands it. Prints "label;symbol hydrogens charge,...;a b order,...".

#include "TestPaths.h"
#include "chemobjects/editing/Editing.h"
#include "document/model/Picture.h"
#include "panels/files/StringDB.h"

#include <iostream>

using namespace qor;
using namespace qor::chemobjects;

int main()
{
    panels::TStringDB(QOR_SUITE_DIR "/BasicLab.vx", true, true).ForEach([](const std::string& label) {
        document::TPicture picture(nullptr, 300);
        TEdAtom& iodine =
            *CreateEdAtom(picture, *molecule::TElementCollection::FindBySymbol("I"), nullptr, 1, 900, 900);
        TEdMol& structure = iodine.Structure();
        TEdAtom& group = *CreateEdAtom(picture, molecule::TElementCollection::Carbon(), &structure, 1, 1005, 900);
        ConnectAtoms(iodine, group);
        group.SetLabelText(label);
        group.ExpandLabel();

        std::cout << label << ';';
        for (const auto& atom : structure.Atoms())
            std::cout << atom->Element->Symbol << ' ' << atom->HCount << ' ' << atom->Charge << ',';
        std::cout << ';';
        for (const auto& bond : structure.Bonds())
            std::cout << bond->Atom1().Index() << ' ' << bond->Atom2().Index() << ' ' << bond->Order() << ',';
        std::cout << '\n';
    });
}
