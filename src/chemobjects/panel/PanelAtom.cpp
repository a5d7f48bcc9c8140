#include "chemobjects/panel/PanelAtom.h"

namespace qor::chemobjects {

void TPanelAtom::SetCounts(TBondCounts counts)
{
    m_counts = counts;
    ReleaseLayout();
}

void TPanelAtom::SetHydrogenCount(int count)
{
    HCount = count;
    ReleaseLayout();
}

void TPanelAtom::CopyMixedMarkers(const TEdAtom& other)
{
    for (const auto field : {&TAtomProperties::HCount, &TAtomProperties::Charge, &TAtomProperties::Valence})
        if (other.*field == MixedAtomValue)
            this->*field = MixedAtomValue;
    if (!other.HasElement())
        Element = other.Element;
    if (other.Isotope == graphics::MixedMarker)
        Isotope = other.Isotope;
    ReleaseLayout();
}

void TPanelAtom::TakeSample(const TEdAtom& source)
{
    TAtomProperties::operator=(source);
    SetStyle(source.Style());
    SetCounts(source.BondCounts());
}

} // namespace qor::chemobjects
