#include "chemobjects/panel/PanelAtom.h"

namespace qor::chemobjects {

void TPanelAtom::SetCounts(TBondCounts counts)
{
    m_counts = counts;
    ReleaseLayout();
}

void TPanelAtom::TakeSample(const TEdAtom& source)
{
    TAtomProperties::operator=(source);
    SetStyle(source.Style());
    SetCounts(source.BondCounts());
}

} // namespace qor::chemobjects
