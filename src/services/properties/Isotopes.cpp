#include "services/properties/Isotopes.h"

#include "lib/core/Numbers.h"
#include "lib/core/ResourceStream.h"
#include "lib/core/Strings.h"
#include "services/properties/Resources.rh"

namespace qor::properties {

using core::TBaseStream;

int TIsotopeItem::NominalMass() const
{
    return core::TrueRound(ExactMass);
}

double TIsotopeList::MostAbundantMass() const
{
    return IsEmpty() ? 0 : (*std::ranges::max_element(*this, {}, &TIsotopeItem::Abundance))->ExactMass;
}

double TIsotopeList::MeanMass() const
{
    double sum = 0;
    for (const TIsotopeItem* isotope : *this)
        sum += isotope->Abundance * isotope->ExactMass / 100;
    return sum;
}

TIsotopeList::Slot TIsotopeList::LoadItem(TBaseStream& stream)
{
    return std::make_unique<TIsotopeItem>(TIsotopeItem{stream.ReadDouble(), stream.ReadDouble()});
}

void TIsotopeList::StoreItem(TBaseStream& stream, const TIsotopeItem* isotope) const
{
    stream.WriteDouble(isotope->Abundance);
    stream.WriteDouble(isotope->ExactMass);
}

std::unique_ptr<TIsotopeTable> TIsotopeTable::CreateFromResource()
{
    core::TResStream stream(TABLE_RESOURCE, ISOTOPE_TABLE);
    auto table = core::LoadCollection<TIsotopeTable>(stream);
    if (!stream.IsOk())
        table->Fail();
    return table;
}

const TIsotopeElement* TIsotopeTable::FindBySymbol(std::string_view symbol) const
{
    std::string key = core::TrimStr(symbol);
    if (key.size() > 1)
        key[1] = core::LowerCaseChar(key[1]);
    return Find(key);
}

TIsotopeTable::Slot TIsotopeTable::LoadItem(TBaseStream& stream)
{
    auto element = std::make_unique<TIsotopeElement>();
    element->AtomicNumber = stream.ReadInt16();
    element->Symbol = stream.ReadShortString();
    element->Isotopes.ReadItems(stream);
    return element;
}

void TIsotopeTable::StoreItem(TBaseStream& stream, const TIsotopeElement* element) const
{
    stream.WriteInt16(element->AtomicNumber);
    stream.WriteShortString(element->Symbol);
    element->Isotopes.WriteTo(stream);
}

} // namespace qor::properties
