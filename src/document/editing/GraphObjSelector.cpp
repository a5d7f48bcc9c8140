#include "document/editing/GraphObjSelector.h"

#include "document/editing/GrBaseHandler.h"
#include "document/editing/Lasso.h"
#include "graphics/geometry/Rects.h"

namespace qor::document {

using namespace graphics;

namespace {

bool Holds(const TObjectList& objects, const TGraphObject* object)
{
    return std::ranges::find(objects, object) != objects.end();
}

void MoveOver(TObjectList& from, TObjectList& to)
{
    for (TGraphObject* object : std::exchange(from, {}))
        if (!Holds(to, object))
            to.push_back(object);
}

} // namespace

TGraphObjSelector::TGraphObjSelector(TGrBaseHandler& handler, std::function<bool()> enabled)
    : m_handler(handler), m_enabled(std::move(enabled))
{}

const TObjectList& TGraphObjSelector::Objects() const
{
    static const TObjectList none;
    return m_enabled() ? m_selected : none;
}

bool TGraphObjSelector::Contains(const TGraphObject* object) const
{
    return Holds(Objects(), object);
}

void TGraphObjSelector::Add(TGraphObject* object)
{
    if (object && m_enabled() && !Holds(m_selected, object) && !Holds(m_saved, object))
        m_selected.push_back(object);
}

void TGraphObjSelector::Remove(const TGraphObject* object)
{
    for (TObjectList* list : {&m_selected, &m_saved, &m_markedBefore})
        std::erase(*list, object);
    if (m_hot == object)
        m_hot = nullptr;
}

void TGraphObjSelector::PutAside()
{
    MoveOver(m_selected, m_saved);
}

void TGraphObjSelector::BringBack()
{
    MoveOver(m_saved, m_selected);
}

std::vector<int> TGraphObjSelector::SaveIndexes(TSet set) const
{
    std::vector<int> indexes;
    for (const TGraphObject* object : set == TSet::Saved ? m_saved : Objects())
        indexes.push_back(m_handler.Picture->IndexOf(object));
    return indexes;
}

void TGraphObjSelector::RestoreIndexes(TSet set, const std::vector<int>& indexes)
{
    TObjectList& list = set == TSet::Saved ? m_saved : m_selected;
    list.clear();
    m_markedBefore.clear();
    for (const int index : indexes)
        if (TGraphObject* object = m_handler.Picture->ObjectAt(index); object && m_enabled())
            list.push_back(object);
}

void TGraphObjSelector::HandOver(TObjectList& objects) const
{
    objects.insert(objects.end(), Objects().begin(), Objects().end());
}

// Bands and marks

TObjectList TGraphObjSelector::Marked() const
{
    TObjectList marked = Objects();
    if (m_enabled())
        marked.insert(marked.end(), m_saved.begin(), m_saved.end());
    return marked;
}

void TGraphObjSelector::StartCandidates()
{
    m_markedBefore = Marked();
}

void TGraphObjSelector::SelectIfInside(TGraphObject& object, const TRect& band, const TLasso* lasso)
{
    TRect area = band;
    NormalizeRect(area);
    const bool inside = lasso ? lasso->Contains(RealRectToRect(object.GetExtent())) : object.InsideRect(area);
    if (inside)
        Add(&object);
    else
        std::erase(m_selected, &object);
}

void TGraphObjSelector::DrawMarks(const TObjectList& objects) const
{
    if (objects.empty())
        return;
    const TMarksDrawing marks(m_handler);
    const int margin = m_handler.HitTolerance();
    for (const TGraphObject* object : objects) {
        const auto outline = RectToPolygon(RealRectToRect(object->GetExtent()).Inflated(margin, margin));
        for (const TPoint corner : std::span(outline).first(outline.size() - 1))
            m_handler.DrawHandleMark(corner, true);
    }
}

void TGraphObjSelector::DrawSelectionMarks() const
{
    DrawMarks(Marked());
}

void TGraphObjSelector::RedrawChangedMarks()
{
    TObjectList now = Marked();
    std::ranges::sort(now);
    std::ranges::sort(m_markedBefore);
    TObjectList changed;
    std::ranges::set_symmetric_difference(now, m_markedBefore, std::back_inserter(changed));
    DrawMarks(changed);
    m_markedBefore = std::move(now);
}

void TGraphObjSelector::SetHotObject(TGraphObject* object)
{
    TGraphObject* const hot = m_enabled() ? object : nullptr;
    if (hot == m_hot)
        return;
    ToggleHotObject();
    m_hot = hot;
    ToggleHotObject();
}

void TGraphObjSelector::ToggleHotObject() const
{
    if (m_hot)
        m_handler.DrawObjectSelection(*m_hot);
}

void TGraphObjSelector::DropHotObject(bool erase)
{
    if (erase)
        ToggleHotObject();
    m_hot = nullptr;
}

// Changing the objects

TRect TGraphObjSelector::GetBounds() const
{
    TRect bounds;
    for (const TGraphObject* object : Marked())
        bounds = bounds.United(object->GetBounds());
    return bounds;
}

void TGraphObjSelector::Change(const std::function<void(TGraphObject&)>& change) const
{
    for (TGraphObject* object : Objects()) {
        change(*object);
        object->Revalidate();
    }
}

void TGraphObjSelector::MoveBy(float dx, float dy) const
{
    Change([=](TGraphObject& object) { object.MoveBy(dx, dy); });
}

void TGraphObjSelector::RotateAbout(TRPoint centre, double sine, double cosine) const
{
    Change([=](TGraphObject& object) { object.RotateAbout(centre, sine, cosine); });
}

void TGraphObjSelector::ScaleBy(const TRMapping& mapping) const
{
    Change([&](TGraphObject& object) { object.ScaleBy(mapping); });
}

void TGraphObjSelector::Flip(TRPoint a, TRPoint b) const
{
    if (a == b)
        return;
    const TRPoint axis = UnitDirection(a, b);
    const float cosine = axis.X * axis.X - axis.Y * axis.Y;
    const float sine = 2 * axis.X * axis.Y;
    const TRTransform mirror{.Sx = cosine,
                             .Sy = -cosine,
                             .Kx = sine,
                             .Ky = sine,
                             .Dx = a.X - cosine * a.X - sine * a.Y,
                             .Dy = a.Y - sine * a.X + cosine * a.Y};
    Change([&](TGraphObject& object) { object.Transform(mirror); });
}

void TGraphObjSelector::SetVisible(bool visible) const
{
    for (TGraphObject* object : Objects())
        object->Hidden = !visible;
}

void TGraphObjSelector::DrawOutlines(TGraphPort& port) const
{
    for (const TGraphObject* object : Objects())
        object->DrawOutline(port);
}

TRect TGraphObjSelector::DeleteSelected()
{
    TRect area;
    for (TGraphObject* object : TObjectList(Objects())) {
        area = area.United(object->GetBounds());
        Remove(object);
        m_handler.Picture->DeleteObject(object);
    }
    return area;
}

} // namespace qor::document
