#include "editor/drawing/DrawSelector.h"

#include "document/shapes/DrawGroup.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "graphics/objects/BaseDrawObject.h"
#include "platform/gui/Messages.h"

#include <algorithm>

namespace qor::editor {

using namespace document;
using namespace graphics;

namespace {

bool IsOneOf(const TGraphObject& object, std::initializer_list<TObjectType> types)
{
    return std::ranges::find(types, object.TypeCode()) != types.end();
}

TRRect UnionOf(const TObjectList& objects, TRRect (TGraphObject::*rectOf)() const)
{
    TRRect all = EmptyRealRect;
    for (const TGraphObject* object : objects) {
        TRRect rect = (object->*rectOf)();
        NormalizeRealRect(rect);
        all = UnionRealRect(all, rect);
    }
    return all;
}

} // namespace

bool IsRotatableObject(const TGraphObject& object)
{
    using enum TObjectType;
    if (const auto* group = dynamic_cast<const TDrawGroup*>(&object))
        return std::any_of(group->Members.begin(), group->Members.end(),
                           [](const TGraphObject* member) { return IsRotatableObject(*member); });
    return !IsOneOf(object,
                    {OldHNMRSpectrum, OldCNMRSpectrum, NMRSpectrum, Spectrum, SpectrumVariant, Spectrum2D, OleObject});
}

TGrBaseHandler& TDrawSelector::EditHandler() const
{
    return m_handler.EditHandler();
}

TPicture& TDrawSelector::Picture() const
{
    return *EditHandler().Picture;
}

// Queries

bool TDrawSelector::IsSingleGroup() const
{
    return IsSingle() && dynamic_cast<const TDrawGroup*>(m_selected.front());
}

bool TDrawSelector::CanTurn() const
{
    return std::ranges::any_of(m_selected, [](const TGraphObject* object) { return IsRotatableObject(*object); });
}

bool TDrawSelector::OnlyEmbeddedObjects() const
{
    return std::ranges::all_of(m_selected,
                               [](const TGraphObject* object) { return object->TypeCode() == TObjectType::OleObject; });
}

bool TDrawSelector::CanConvertToPolyline() const
{
    using enum TObjectType;
    return std::ranges::any_of(m_selected, [](const TGraphObject* object) {
        return IsOneOf(*object, {Rectangle, RoundRect, Ellipse, Arc, Brackets, Callout});
    });
}

TObjectList TDrawSelector::Lines() const
{
    TObjectList lines = m_selected;
    std::erase_if(lines, [](const TGraphObject* object) {
        return !IsOneOf(*object, {TObjectType::Line, TObjectType::Polyline}) ||
               !dynamic_cast<const TBaseDrawObject*>(object);
    });
    return lines;
}

bool TDrawSelector::CanConnectLines() const
{
    return Lines().size() > 1;
}

TObjectList TDrawSelector::InStackingOrder() const
{
    TObjectList objects;
    if (!IsEmpty())
        std::copy_if(Picture().Objects.begin(), Picture().Objects.end(), std::back_inserter(objects), IsSelected);
    return objects;
}

TRect TDrawSelector::SelectionBounds() const
{
    TRect bounds;
    for (const TGraphObject* object : m_selected)
        bounds = bounds.United(object->GetBounds());
    return bounds;
}

TRRect TDrawSelector::FrameBounds() const
{
    return UnionOf(m_selected, &TGraphObject::GetFrame);
}

TRRect TDrawSelector::ExtentBounds() const
{
    return UnionOf(m_selected, &TGraphObject::GetExtent);
}

TObjectHandle TDrawSelector::HitHandle(const TGraphObject* object, TPoint point) const
{
    return IsSelected(object) ? EditHandler().HitObjectHandle(*object, point, EditHandler().HitTolerance())
                              : TObjectHandle::None;
}

// The list

void TDrawSelector::RecomputeBounds()
{
    m_bounds = ExtentBounds();
    for (TGraphObject* object : m_selected)
        object->SetSelected(true);
}

void TDrawSelector::SelectionChanged()
{
    RecomputeBounds();
    m_handler.UpdateCommandStates();
}

void TDrawSelector::AddQuiet(TGraphObject* object)
{
    // The copy of a selected object has the flag without being listed.
    if (!object || (object->IsSelected() && std::ranges::count(m_selected, object) > 0))
        return;
    m_selected.push_back(object);
    object->SetSelected(true);
    DrawMarksOf(*object);
}

void TDrawSelector::RemoveQuiet(TGraphObject* object)
{
    if (!IsSelected(object))
        return;
    object->SetSelected(false);
    if (std::erase(m_selected, object) > 0)
        DrawMarksOf(*object);
}

void TDrawSelector::Add(TGraphObject* object)
{
    AddQuiet(object);
    SelectionChanged();
}

void TDrawSelector::Remove(TGraphObject* object)
{
    RemoveQuiet(object);
    SelectionChanged();
}

void TDrawSelector::UnmarkAll()
{
    for (TGraphObject* object : std::exchange(m_selected, {}))
        object->SetSelected(false);
}

void TDrawSelector::ClearQuiet()
{
    EraseMarks();
    UnmarkAll();
    RecomputeBounds();
}

void TDrawSelector::Clear()
{
    ClearQuiet();
    m_handler.UpdateCommandStates();
}

void TDrawSelector::Replace(TObjectList objects)
{
    UnmarkAll();
    m_selected = std::move(objects);
    SelectionChanged();
}

void TDrawSelector::SelectInRect(const TRect& rect, int keptCount, bool notAbortable)
{
    const auto isKept = [&](const TGraphObject* object) {
        return std::ranges::find(m_selected, object) - m_selected.begin() < keptCount;
    };
    {
        const TMarksDrawing marks(EditHandler());
        for (TGraphObject* object : Picture().Objects) {
            if (object->InsideRect(rect))
                AddQuiet(object);
            else if (object->IsSelected() && !isKept(object))
                RemoveQuiet(object);
            if (!notAbortable && EditHandler().SendInterfaceCommand(ifcPeekCanvasMessage, gui::WM_MOUSEMOVE))
                break;
        }
    }
    SelectionChanged();
}

// The screen

void TDrawSelector::DrawMarksOf(const TGraphObject& object) const
{
    if (MarksShown)
        EditHandler().DrawObjectHandles(object);
}

void TDrawSelector::DrawMarks() const
{
    if (!MarksShown || IsEmpty())
        return;
    const TMarksDrawing marks(EditHandler());
    for (const TGraphObject* object : m_selected)
        DrawMarksOf(*object);
}

void TDrawSelector::ShowMarks()
{
    if (!std::exchange(MarksShown, true))
        DrawMarks();
}

void TDrawSelector::DrawOutlines(TGraphPort& port) const
{
    for (const TGraphObject* object : m_selected)
        object->DrawOutline(port);
}

void TDrawSelector::HideSelected()
{
    for (TGraphObject* object : m_selected)
        object->Hidden = true;
}

void TDrawSelector::ShowSelected()
{
    for (TGraphObject* object : m_selected)
        object->Hidden = false;
}

void TDrawSelector::RepaintSelection(bool whole) const
{
    const TRect area = SelectionBounds();
    if (area.IsEmpty())
        return;
    if (whole)
        EditHandler().InvalidateRect(area);
    else
        EditHandler().InvalidateFromObject(area, InStackingOrder().front());
}

// Copying and removing

TGraphObject* TDrawSelector::Duplicate(TGraphObject* object)
{
    if (IsEmpty())
        return nullptr;
    TGraphObject* result = object;
    TObjectList copies;
    for (const TGraphObject* source : InStackingOrder()) {
        if (TGraphObject* copy = Picture().AddObject(source->Clone(&Picture()))) {
            copies.push_back(copy);
            if (source == object)
                result = copy;
        }
    }
    if (!copies.empty())
        Replace(std::move(copies));
    return result;
}

void TDrawSelector::CopyTo(TPicture& target) const
{
    for (const TGraphObject* source : InStackingOrder())
        if (TGraphObject* copy = target.AddObject(source->Clone(&target)))
            copy->SetSelected(false);
}

void TDrawSelector::DeleteSelected()
{
    if (IsEmpty())
        return;
    // Monomer brackets go with their structures, and reach beyond them.
    const TRect area = SelectionBounds().United(Picture().LinkedObjects.GetBounds());
    EraseMarks();
    for (TGraphObject* object : std::exchange(m_selected, {}))
        Picture().DeleteObject(object);
    SelectionChanged();
    EditHandler().InvalidateRect(area);
}

} // namespace qor::editor
