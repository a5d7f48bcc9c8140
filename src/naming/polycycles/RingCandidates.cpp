#include "naming/polycycles/RingCandidates.h"

#include "naming/polycycles/KeepBest.h"
#include "naming/ringnames/PolyCycleMolecule.h"

namespace qor::naming {

TPolySelectItem::TPolySelectItem(TPolyCycleMolecule& part, int partNumber)
    : Part(&part), NameCopies(part.Names), PartNumber(partNumber)
{}

void FreeNameCopies(TPolySelectItems& items)
{
    for (TPolySelectItem& item : items)
        item.NameCopies.Clear();
}

bool KeepLowestLocantParts(TPolySelectItems& items, TNameLocantsBuilder builder)
{
    const auto lowest = [&](TPolySelectItem& item) {
        return LowestLocantsOfNames(builder, item.NameCopies, *item.Part);
    };
    return KeepBest(items, lowest, TLowerLocantSet());
}

} // namespace qor::naming
