#pragma once

#include "lib/core/BaseObject.h"
#include "platform/gui/drawing/Handles.h"
#include "platform/system/Points.h"

namespace qor::gui {
class TControl;
}

namespace qor::editor {

/// Keeps a copy of a part of a window, to put it back after drawing over it.
class TScreenSaver : public core::TBaseObject
{
public:
    explicit TScreenSaver(gui::TControl& control) : m_control(control) {}

    bool IsSaved() const { return static_cast<bool>(m_bitmap); }
    /// In pixels. Replaces what was saved; nothing is saved when there is no room for the copy.
    void Save(const TRect& rect);
    /// The copy is kept.
    void Restore() const;
    void Release();

private:
    gui::TControl& m_control;
    TRect m_rect;
    gui::TOwned<gui::HBITMAP> m_bitmap;
    gui::TOwned<gui::HDC> m_memory;
};

} // namespace qor::editor
