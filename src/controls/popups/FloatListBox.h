#pragma once

#include "controls/popups/ListWindows.h"

namespace qor::controls {

/// A pop-up list of texts. A pick carries the index, or -1.
class TFloatListBox : public TCustomListWnd
{
public:
    /// The width is in letters "W".
    TFloatListBox(gui::TControl* owner, int widthChars);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Listbox"; }

    void Show(std::vector<std::string> texts = {}, int selected = -1);

    int Count() const { return static_cast<int>(m_texts.size()); }
    std::string ItemText(int index) const;
    TRect ItemRect(int index) const;
    int SelectedIndex() const { return m_selected; }
    void Select(int index);
    int TopIndex() const { return m_top; }
    void SetTopIndex(int index);
    int LastVisibleIndex() const;
    int VisibleRows() const;

    const int WidthChars;

protected:
    void PaintContents() override;
    void Hover(TPoint point) override;
    void LeftPick(TPoint point) override;
    void WMLButtonDown(gui::TMessage& message) override;
    void WMMouseMove(gui::TMessage& message) override;
    void WMLButtonUp(gui::TMessage& message) override;

private:
    enum class TDrag
    {
        None,
        Items,
        Thumb
    };

    int RowHeight() const;
    TRect ItemsRect() const;
    /// Empty when all items show.
    TRect ScrollTrack() const;
    void DragThumb(int y);
    void DragSelection(int y);
    void WMMouseWheel(gui::TMessage& message);

    std::vector<std::string> m_texts;
    int m_selected = -1;
    int m_top = 0;
    TDrag m_drag = TDrag::None;
};

} // namespace qor::controls
