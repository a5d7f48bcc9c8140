#include "tautomers/engine/ListFile.h"

#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "molecule/streams/ListStream.h"

namespace qor::tautomers {

using namespace molecule;

namespace {

constexpr int ListDelta = 10;

} // namespace

TTautItem TTautItem::CreateFromStream(core::TBaseStream& stream)
{
    TTautItem item{TMolecule::CreateFromStream(stream), stream.ReadBoolean(),
                   static_cast<TStability>(stream.ReadInt16())};
    CheckRead(stream, item.Molecule.Count() > 0);
    return item;
}

void TTautItem::WriteTo(core::TBaseStream& stream) const
{
    Molecule.WriteTo(stream);
    stream.WriteBoolean(IsInput);
    stream.WriteInt16(static_cast<int>(Stability));
}

TTautCollection TTautCollection::CreateFromSearch(const TTautomerList& forms)
{
    TTautCollection list;
    for (const auto& form : forms)
        list.Items.push_back({form->Structure(), form->IsInput, form->Stability});
    return list;
}

std::optional<TTautCollection> TTautCollection::CreateFromFile(const std::string& fileName)
{
    TTautCollection list;
    try {
        core::TBufStream stream(fileName, core::TFileMode::Read);
        ReadList(stream, [&] { list.Items.push_back(TTautItem::CreateFromStream(stream)); });
    } catch (const core::EQorException&) {
        return {};
    }
    if (list.Items.empty())
        return {};
    for (TTautItem& item : list.Items)
        item.Molecule.PerceiveStructure();
    return list;
}

bool TTautCollection::SaveToFile(const std::string& fileName) const
{
    return core::SaveStreamToFile(fileName, [&](core::TBaseStream& stream) {
        WriteList(stream, static_cast<int>(Items.size()), ListDelta, [&](int index) { Items[index].WriteTo(stream); });
    });
}

TStability TTautCollection::InputStability() const
{
    const auto input = std::ranges::find_if(Items, &TTautItem::IsInput);
    return input == Items.end() ? TStability::Stable : input->Stability;
}

void TTautCollection::CopyIsotopesFrom(TMolecule input)
{
    input.FoldAllExplicitHydrogens();
    for (TTautItem& item : Items)
        for (const TAtom& atom : input.Atoms())
            if (item.Molecule.AtomSymbol(atom.Number) == atom.Element)
                item.Molecule.Atom(atom.Number).Isotope = atom.Isotope;
}

} // namespace qor::tautomers
