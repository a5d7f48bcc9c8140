#include "controls/drawing/SharedObjects.h"

#include "platform/gui/drawing/DeviceContext.h"

#include <map>

namespace qor::controls {

using namespace gui;

namespace {

/// Drawing objects of one kind, by colour.
template <typename Handle>
class TColorObjects
{
public:
    Handle FindHandle(COLORREF colour, Handle (*create)(COLORREF))
    {
        TOwned<Handle>& object = m_objects[colour];
        if (!object)
            object.Reset(create(colour));
        return object.Get();
    }

private:
    std::map<COLORREF, TOwned<Handle>> m_objects;
};

/// A context tells what is selected only in exchange for something else.
template <typename Handle>
Handle Selected(HDC dc, Handle stockObject)
{
    const Handle selected = SelectObject(dc, stockObject);
    SelectObject(dc, selected);
    return selected;
}

} // namespace

HBRUSH SolidBrushFor(COLORREF colour)
{
    static TColorObjects<HBRUSH> brushCache;
    return brushCache.FindHandle(colour, CreateSolidBrush);
}

HPEN SolidPenFor(COLORREF colour)
{
    static TColorObjects<HPEN> penCache;
    return penCache.FindHandle(colour, [](COLORREF ink) { return CreatePen(PS_SOLID, 1, ink); });
}

void THDCStore::Save(HDC dc)
{
    if (!dc)
        return;
    m_font = Selected(dc, SYSTEM_FONT);
    m_textColor = GetTextColor(dc);
    m_backColor = GetBkColor(dc);
    m_backMode = GetBkMode(dc);
    m_rop = GetROP2(dc);
    m_pen = Selected(dc, NULL_PEN);
    m_brush = Selected(dc, NULL_BRUSH);
}

void THDCStore::Restore(HDC dc) const
{
    if (m_font)
        SelectObject(dc, m_font);
    SetTextColor(dc, m_textColor);
    SetBkColor(dc, m_backColor);
    SetBkMode(dc, m_backMode);
    SetROP2(dc, m_rop);
    if (m_pen)
        SelectObject(dc, m_pen);
    if (m_brush)
        SelectObject(dc, m_brush);
}

} // namespace qor::controls
