#include "chemobjects/model/EdBond.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Plane.h"

#include <algorithm>
#include <unordered_set>

namespace qor::chemobjects {

using namespace graphics;
using enum TBondKind;

namespace {

TDoubleBondPosition Mirrored(TDoubleBondPosition position)
{
    using enum TDoubleBondPosition;
    return position == Left ? Right : position == Right ? Left : position;
}

TBondKind NextOrder(TBondKind kind)
{
    return kind == Single ? Double : kind == Double ? Triple : Single;
}

void CycleOrder(TEdBond& bond, bool forced)
{
    const TBondKind start = bond.Kind;
    const auto fits = [&] { return bond.Atom1().ComputeHydrogens() && bond.Atom2().ComputeHydrogens(); };
    bond.Kind = NextOrder(start);
    // A single bond is always allowed, so that an invalid atom can be mended.
    while (!forced && bond.Kind != Single && !fits())
        bond.Kind = NextOrder(bond.Kind);
}

void StepVariant(TEdBond& bond)
{
    if (bond.IsWedge())
        bond.Variant = (bond.Variant + 1) % (bond.Kind == Hashed ? BondVariant::Dashed + 1 : BondVariant::Parallel + 1);
    if (bond.Variant < BondVariant::Parallel)
        bond.Reverse();
}

} // namespace

TEdBond::TEdBond(TEdAtom& atom1, TEdAtom& atom2, float scale, const TBondStyle& style)
    : TEdObject(atom1.Structure(), scale), m_atom1(&atom1), m_atom2(&atom2), m_style(Structure().Picture(), style)
{
    UpdateWidth();
}

TEdBond& TEdBond::CreateCopy(const TEdBond& source, TEdAtom& atom1, TEdAtom& atom2)
{
    TEdBond& copy = atom1.Structure().AddBond(std::make_unique<TEdBond>(atom1, atom2, source.Scale, source.Style()));
    copy.Assign(source);
    copy.m_atom1 = &atom1;
    copy.m_atom2 = &atom2;
    copy.InRing = source.InRing;
    return copy;
}

void TEdBond::Assign(const TEdBond& source)
{
    if (source.Atom1().Index() == m_atom2->Index() && source.Atom2().Index() == m_atom1->Index())
        Reverse();
    CopyStateFrom(source);
    TBondProperties::operator=(source);
    m_placed = source.m_placed;
    SetStyle(source.Style());
}

void TEdBond::Reverse()
{
    std::swap(m_atom1, m_atom2);
    Position = Mirrored(Position);
    m_placed = Mirrored(m_placed);
    for (TBondGap& gap : Gaps)
        gap = {1 - gap.To, 1 - gap.From, gap.Over};
    std::ranges::reverse(Gaps);
}

void TEdBond::SetStyle(const TBondStyle& style)
{
    if (!style.SameAs(*m_style))
        m_style = {Structure().Picture(), style};
    UpdateWidth();
}

void TEdBond::SetColor(COLORREF colour)
{
    TBondStyle style = Style();
    style.SetColor(colour);
    SetStyle(style);
}

int TEdBond::Order() const
{
    if (IsQuery())
        return 1;
    return Kind == Coordinating ? 0 : Kind == Double ? 2 : Kind == Triple ? 3 : 1;
}

void TEdBond::InvertWedge()
{
    if (!IsWedge())
        return;
    Kind = Kind == Wedge ? Hashed : Wedge;
    Variant = std::min(Variant, BondVariant::Parallel);
    UpdateWidth();
}

void TEdBond::Mirror(bool keepConfiguration)
{
    Position = Mirrored(Position);
    m_placed = Mirrored(m_placed);
    if (keepConfiguration)
        InvertWedge();
}

void TEdBond::ChangeKind(std::string_view queryText, TBondKind request, bool forced, TRect* changed)
{
    Widen(changed, GetBounds());
    if (!queryText.empty()) {
        QueryText = queryText;
        return Refresh(changed);
    }
    if (IsQuery())
        Kind = Triple;
    QueryText.clear();
    if (request != Single && request == Kind) {
        StepVariant(*this);
        return Refresh(changed);
    }
    if (request == Single)
        CycleOrder(*this, forced);
    SetKind(request == Single ? Kind : request, changed);
}

void TEdBond::SetKind(TBondKind kind, TRect* changed)
{
    Widen(changed, GetBounds());
    Kind = kind;
    Variant = BondVariant::Tapered;
    UnknownGeometry = false;
    QueryText.clear();
    Refresh(changed);
}

void TEdBond::Refresh(TRect* changed)
{
    PlaceSecondLine();
    UpdateWidth();
    m_atom1->Refresh(changed);
    m_atom2->Refresh(changed);
}

float TEdBond::Length2D() const
{
    return RealPointDistance(m_atom1->Point(), m_atom2->Point());
}

float TEdBond::Length3D() const
{
    return Distance3D(m_atom1->Point3D(), m_atom2->Point3D());
}

TRPoint TEdBond::Middle() const
{
    return MidPoint(m_atom1->Point(), m_atom2->Point());
}

float TEdBond::DrawnWidth() const
{
    const auto value = [&](int index) { return static_cast<float>(Style().Values[index]); };
    float width = 0;
    switch (Kind) {
    case Double:
        width = value(BondValue::DoubleDistance);
        break;
    case Triple:
        width = 2 * value(BondValue::TripleDistance);
        break;
    case Wedge:
        width = value(BondValue::WedgeWidth);
        break;
    case Hashed:
        width = value(BondValue::HashedWidth);
        break;
    case Coordinating:
        width = value(BondValue::HeadWidth);
        break;
    case Undefined:
        width = value(BondValue::UndefinedWidth);
        break;
    default:
        break;
    }
    return (std::abs(width) + static_cast<float>(KindPen().Width) * Structure().LineWidthFactor) * Scale;
}

TRect TEdBond::GetBounds() const
{
    TRRect box{m_atom1->Point(), m_atom2->Point()};
    NormalizeRealRect(box);
    // A second line may lie wholly to one side, and a wedge reaches along its neighbours.
    const float margin = 1.5F * DrawnWidth() + (IsQuery() ? m_atom1->LabelHeight() : 0) + 1;
    return Rounded(Inflated(box, margin));
}

bool TEdBond::HitTest(TPoint point, int tolerance) const
{
    const TRPoint at = PointToRealPoint(point);
    const float length = Length2D();
    const TRPoint along = m_atom2->Point() - m_atom1->Point();
    return length > 0 && std::abs(Cross(along, at - m_atom1->Point())) <= 2 * static_cast<float>(tolerance) * length &&
           RealPointDistance(at, m_atom1->Point()) <= length && RealPointDistance(at, m_atom2->Point()) <= length;
}

TEdBond* FindEdBond(const TEdAtom& a, const TEdAtom& b)
{
    const auto bond = std::ranges::find_if(a.Bonds(), [&](const TEdBond* bond) { return &bond->OtherAtom(a) == &b; });
    return bond == a.Bonds().end() ? nullptr : *bond;
}

std::vector<TEdAtom*> SmallestRingOf(const TEdBond& bond, int maxSize, const TEdAtom* via)
{
    struct TStep
    {
        TEdAtom* Atom;
        std::size_t Previous;
        int Size;
    };
    std::vector<TStep> steps{{&bond.Atom1(), 0, 1}};
    std::unordered_set<const TEdAtom*> seen{&bond.Atom1()};
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const TStep step = steps[i];
        if (step.Atom == &bond.Atom2()) {
            std::vector<TEdAtom*> ring(step.Size);
            for (std::size_t at = i, place = ring.size(); place > 0; at = steps[at].Previous)
                ring[--place] = steps[at].Atom;
            return ring;
        }
        for (const TEdBond* next : step.Atom->Bonds()) {
            TEdAtom& atom = next->OtherAtom(*step.Atom);
            const bool allowed = next != &bond && step.Size < maxSize && (i > 0 || !via || via == &atom);
            if (allowed && seen.insert(&atom).second)
                steps.push_back({&atom, i, step.Size + 1});
        }
    }
    return {};
}

bool IsRingBond(const TEdBond& bond)
{
    return !SmallestRingOf(bond, bond.Structure().AtomCount()).empty();
}

bool WouldChangeKind(const TEdBond& bond, std::string_view queryText, TBondKind request)
{
    const auto scratch = TEdMol::CreateCopy(bond.Structure(), bond.Structure().Picture());
    TEdBond& trial = *scratch->BondAt(bond.Index());
    trial.ChangeKind(queryText, request, false);
    return static_cast<const TBondProperties&>(trial) != bond || trial.Atom1().Index() != bond.Atom1().Index();
}

void SetDoubleBondPosition(TEdBond& bond, TDoubleBondPosition position)
{
    bond.Position = position;
    bond.PlaceSecondLine();
    bond.MarkChanged();
}

} // namespace qor::chemobjects
