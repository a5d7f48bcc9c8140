#include "document/shapes/DrawGroup.h"
#include "document/shapes/Shapes.h"
#include "editor/drawing/DrawLocalHandler.h"

#include <algorithm>
#include <limits>

namespace qor::editor {

using namespace document;
using namespace graphics;

namespace {

/// One way to continue a chain with another.
struct TJoint
{
    const TGeomShape* Other = nullptr;
    bool AtEnd = true;
    bool OtherFirstJoins = true;
    float Gap = std::numeric_limits<float>::infinity();
};

TRPoint EndOf(const TGeomShape& chain, bool first)
{
    return (first ? chain.First() : chain.Last())->Position;
}

TJoint NearestJoint(const TGeomShape& chain, const std::vector<const TGeomShape*>& others)
{
    constexpr std::pair<bool, bool> Ways[] = {{true, true}, {true, false}, {false, false}, {false, true}};
    TJoint nearest{others.front()};
    for (const TGeomShape* other : others) {
        for (const auto& [atEnd, otherFirst] : Ways) {
            const float gap = RealPointDistance(EndOf(chain, !atEnd), EndOf(*other, otherFirst));
            if (gap < nearest.Gap)
                nearest = {other, atEnd, otherFirst, gap};
        }
    }
    return nearest;
}

/// Starts with the first line, and always goes on with the one that has the nearest end.
TGeomShape JoinedChain(const TObjectList& lines)
{
    std::vector<const TGeomShape*> waiting;
    for (const TGraphObject* line : lines)
        if (const TGeomShape& chain = static_cast<const TBaseDrawObject*>(line)->Chain; chain.Count() > 0)
            waiting.push_back(&chain);

    TGeomShape joined;
    while (!waiting.empty()) {
        const TJoint joint = joined.Count() > 0 ? NearestJoint(joined, waiting) : TJoint{waiting.front()};
        if (joined.Count() > 0)
            joined.JoinChain(*joint.Other, joint.AtEnd, joint.OtherFirstJoins);
        else
            joined = *joint.Other;
        std::erase(waiting, joint.Other);
    }
    return joined;
}

} // namespace

void TDrawSelector::Reorder(TReorder kind)
{
    int bottom = 0;
    for (TGraphObject* object : InStackingOrder()) {
        Picture().Objects.Move(Picture().IndexOf(object), kind == TReorder::ToBack ? bottom++ : Picture().Count() - 1);
        object->Revalidate();
    }
    RepaintSelection(false);
}

void TDrawSelector::Group()
{
    if (Count() < 2)
        return;
    EraseMarks();
    bool notAdjacent = false;
    if (TDrawGroup* group = TDrawGroup::GroupObjects(Picture(), m_selected, notAdjacent))
        Replace({group});
    DrawMarks();
    if (notAdjacent)
        RepaintSelection(false);
}

void TDrawSelector::Ungroup()
{
    if (!IsSingleGroup())
        return;
    auto& group = static_cast<TDrawGroup&>(*m_selected.front());
    EraseMarks();
    UnmarkAll();
    Replace(TDrawGroup::Ungroup(Picture(), group));
    DrawMarks();
}

void TDrawSelector::ConvertToPolyline()
{
    Change([this] {
        for (TGraphObject*& object : m_selected)
            if (const auto* shape = dynamic_cast<const TBaseDrawObject*>(object))
                if (auto curve = shape->ConvertToCurve(&Picture()))
                    object = Picture().ReplaceObject(object, std::move(curve));
    });
    m_handler.UpdateCommandStates();
}

void TDrawSelector::ConnectLines()
{
    const TObjectList lines = Lines();
    if (lines.size() < 2)
        return;
    // The result is whole before any line is given up.
    const auto& first = static_cast<const TBaseDrawObject&>(*lines.front());
    auto polyline = std::make_unique<TDrawPolyline>(&Picture(), JoinedChain(lines), first.Pen.Get(), first.Arrow.Get());

    Change([&] {
        int lowest = Picture().Count();
        for (TGraphObject* line : lines) {
            lowest = std::min(lowest, Picture().IndexOf(line));
            std::erase(m_selected, line);
            Picture().DeleteObject(line);
        }
        m_selected.push_back(Picture().InsertObjectAt(lowest, std::move(polyline)));
    });
    m_handler.UpdateCommandStates();
}

void TDrawSelector::ApplyStyleRecords(std::span<const TDrStyleInfo> records)
{
    if (records.empty())
        return;
    Change([&] {
        for (TGraphObject* object : m_selected)
            for (const TDrStyleInfo& record : records)
                object->SetStyleAttribute(record);
    });
}

} // namespace qor::editor
