#pragma once

#include "platform/system/Points.h"

#include <string>

namespace qor::document {

class TGrBaseHandler;

/// A hint beside the mouse, drawn in XOR. It stays away while hints are switched off.
class TTextMarker
{
public:
    explicit TTextMarker(TGrBaseHandler& handler) : m_handler(handler) {}

    bool IsShown() const { return m_shown; }
    TPoint Point() const { return m_point; }
    const std::string& Text() const { return m_text; }

    void SetText(std::string text);
    /// The logical point becomes the text's top left corner.
    void ShowAt(TPoint point);
    void Hide();

    /// Draws a hint that is shown once more: around a paint, that takes it off the screen and puts it back.
    void Toggle() const;

private:
    TGrBaseHandler& m_handler;
    std::string m_text;
    TPoint m_point;
    bool m_shown = false;
};

} // namespace qor::document
