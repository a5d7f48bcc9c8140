#pragma once

#include "controls/panels/PortControl.h"
#include "controls/toolbars/ToolImage.h"

namespace qor::controls {

/// The side of a small square button, and the width of a spin button.
int SystemButtonSize();

/// A push button whose click reaches `ControlClicked`. BM_SETCHECK latches it.
class TPanelBtn : public TPortControl
{
public:
    TPanelBtn(gui::TControl* parent, int id, int left, int top, int width, int height);
    /// In the place of the item with that id, as all constructors without bounds are.
    TPanelBtn(gui::TControl* parent, int id) : TPortControl(parent, id) {}

    const window::THandlerTable& Handlers() const override;
    void Click() override { Clicked(); }
    void Clicked();

    bool Latched() const { return m_latched; }
    void SetLatched(bool latched);

protected:
    virtual void DrawUp(graphics::TDCPort& port);
    virtual void DrawDown(graphics::TDCPort& port);
    virtual void DrawFace(graphics::TDCPort& /*port*/, const TRect& /*rect*/) {}

    void PaintContents(graphics::TDCPort& port) override;
    void MouseDown(gui::TMouseButton button, TPoint point) override;
    void KeyPress(char& key) override;

private:
    void CMDialogChar(gui::TMessage& message);

    bool m_latched = false;
};

class TPanelBmpBtn : public TPanelBtn
{
public:
    TPanelBmpBtn(gui::TControl* parent, int id, TToolImage image, int left, int top, int width, int height);
    TPanelBmpBtn(gui::TControl* parent, int id, TToolImage image);

    void SetImage(TToolImage image);

protected:
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

private:
    TToolImage m_image;
};

class TPanelTextBtn : public TPanelBtn
{
public:
    TPanelTextBtn(gui::TControl* parent, int id, int left, int top, int width, int height, std::string_view text);
    /// Takes the item's text.
    TPanelTextBtn(gui::TControl* parent, int id) : TPanelBtn(parent, id) {}

protected:
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;
};

/// A small square button somewhere within its item.
class TPanelSysButton : public TPanelBmpBtn
{
public:
    TPanelSysButton(gui::TControl* page, int id, TToolImage image) : TPanelBmpBtn(page, id, std::move(image)) {}

    void InitWindow() override;

    std::uint8_t Placement = graphics::AlignLeft | graphics::AlignTop;
};

} // namespace qor::controls
