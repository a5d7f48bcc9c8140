#pragma once

#include "graphics/ports/DCPort.h"

namespace qor::gui {
class TControl;
}

namespace qor::graphics {

/// Draws on a control's window, directly or through an off-screen buffer.
class TWindowPort : public TDCPort
{
public:
    explicit TWindowPort(gui::TControl* control);
    ~TWindowPort() override;

    void AttachDC(gui::HDC dc) override;
    /// What the buffer still holds is dropped.
    void DetachDC() override;

    /// Sends drawing to a bitmap that covers the clip box. False when it cannot be made: drawing stays direct.
    bool BeginBuffering(bool copyScreen);
    /// Shows what has changed in the buffer; buffering goes on.
    void FlushBuffer();
    /// What was drawn after the last `FlushBuffer` is dropped.
    void EndBuffering();

    /// Only while tracking.
    void AddChangedRect(const TRect& rect);
    /// In logical units.
    TRect GetChangedRect() const;
    void SetClipToClient(bool clip) { ClipToClient = clip; }

    gui::TControl* Control;
    bool ClipToClient = true;
    bool Buffering = false;
    gui::TOwned<gui::HBITMAP> BufferBitmap;
    gui::TOwned<gui::HDC> BufferDC;
    /// The window's context while `DC` is the buffer's.
    gui::HDC WindowDC;

private:
    TPoint m_bufferOrigin;
    bool m_bufferHoldsScreen = false;
};

} // namespace qor::graphics
