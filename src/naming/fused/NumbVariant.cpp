#include "naming/fused/NumbVariant.h"

#include "molecule/streams/ListStream.h"
#include "naming/fused/RingRows.h"

namespace qor::naming {

using namespace molecule;

namespace {

constexpr int ListGrowth = 10;

int AtomWithPlainLocant(const TNumbVariant& variant, int number)
{
    for (int atom = 1; atom <= variant.AtomCount(); ++atom)
        if (variant.Numbers[atom] == number && variant.Letters[atom] == 0)
            return atom;
    return 0;
}

} // namespace

TLocant TLocant::CreateFromStream(core::TBaseStream& stream)
{
    const auto [from, to, letter] = stream.ReadValue<std::array<std::uint8_t, 3>>();
    return {from, static_cast<char>(letter), to};
}

void TLocant::WriteTo(core::TBaseStream& stream) const
{
    for (const int value : {FromAtom, ToAtom, int{Letter}})
        stream.WriteByte(static_cast<std::uint8_t>(value));
}

TNumbVariant TNumbVariant::CreateFromNumbering(const TMolecule& component, std::span<const TAtomInfo> numbering)
{
    TNumbVariant variant(component.Count());
    for (int atom = 1; atom <= component.Count(); ++atom) {
        const TAtomInfo& position = numbering[atom - 1];
        variant.Numbers[atom] = position.Locant;
        variant.Letters[atom] = position.Letter == NoLocantLetter ? '\0' : position.Letter;
    }
    variant.AssignBondLetters(component);
    return variant;
}

TNumbVariant TNumbVariant::CreateFromStream(core::TBaseStream& stream)
{
    const int count = stream.ReadInt16();
    CheckRead(stream, count >= 0 && count <= MaxAtoms);
    TNumbVariant variant(count);
    for (int& number : std::span(variant.Numbers).subspan(1))
        number = stream.ReadInt16();
    for (char& letter : std::span(variant.Letters).subspan(1))
        letter = static_cast<char>(stream.ReadByte());
    ReadList(stream, [&] {
        const TLocant& side = variant.Locants.emplace_back(TLocant::CreateFromStream(stream));
        CheckRead(stream, side.FromAtom <= count && side.ToAtom <= count);
    });
    return variant;
}

void TNumbVariant::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInt16(AtomCount());
    for (const int number : std::span(Numbers).subspan(1))
        stream.WriteInt16(number);
    for (const char letter : std::span(Letters).subspan(1))
        stream.WriteByte(static_cast<std::uint8_t>(letter));
    WriteList(stream, static_cast<int>(Locants.size()), ListGrowth, [&](int index) { Locants[index].WriteTo(stream); });
}

void TNumbVariant::AssignBondLetters(const TMolecule& component)
{
    Locants.clear();
    const TRib first{AtomWithPlainLocant(*this, 1), AtomWithPlainLocant(*this, 2)};
    if (!component.IsBonded(first.First, first.Second) || !first.IsPeripheral(component.Rings))
        return;
    for (TRibs onward{first}; !onward.empty() && std::ssize(Locants) < component.Count();) {
        const TRib edge = onward.front();
        Locants.push_back({edge.First, static_cast<char>('a' + Locants.size()), edge.Second});
        onward = edge.Second == first.First ? TRibs() : OnwardPeripheralEdges(component, edge);
    }
}

TNumbVariants BuildVariantsFromNumberings(const TMolecule& component, const TNumerings& numberings)
{
    TNumbVariants variants;
    for (const TAtomsInfo& numbering : numberings)
        variants.push_back(TNumbVariant::CreateFromNumbering(component, numbering));
    return variants;
}

TNumbVariants BuildMonocycleVariants(const TMolecule& component)
{
    const TRing& ring = component.Rings[0];
    TNumbVariants variants;
    for (const int start : ring.Atoms)
        for (const int second : {ring.NextInCycle(start), ring.PreviousInCycle(start)}) {
            TNumbVariant& variant = variants.emplace_back(component.Count());
            int number = 0;
            for (const TRib edge : TRib{start, second}.RingEdges(ring))
                variant.Numbers[edge.First] = ++number;
            variant.AssignBondLetters(component);
        }
    return variants;
}

} // namespace qor::naming
