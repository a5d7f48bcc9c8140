#pragma once

// Controls of the structure pages. Besides a value each can show that the selected objects differ ("Mixed") or that
// each keeps its own value ("Own"), but offers only one of the two at a time.

#include "controls/AcceleratorPause.h"
#include "controls/panels/DrawItems.h"
#include "controls/pickers/DropDownButtons.h"
#include "controls/pickers/PanelCombos.h"
#include "lib/window/controls/Buttons.h"
#include "platform/gui/Keyboard.h"

namespace qor::controls {

enum class TSpecialEntry
{
    None,
    Mixed,
    Own
};

/// The special entry that a control has after one was switched on or off.
constexpr TSpecialEntry Switched(TSpecialEntry present, TSpecialEntry entry, bool on)
{
    return on ? entry : present == entry ? TSpecialEntry::None : present;
}

class TStringDrawItem : public TDlgDrawItem
{
public:
    /// Throws EFail for an empty text.
    explicit TStringDrawItem(std::string text);

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override { DrawEntryText(port, rect, Text); }

    const std::string Text;
};

/// The look of a `TEditLabelDI` is one of the colours, with `Regular` added unless it is bold.
namespace LabelLook {
inline constexpr std::uint16_t Black = 1, Navy = 2, Maroon = 3, Blue = 4;
inline constexpr std::uint16_t Regular = 0x100;
} // namespace LabelLook

class TEditLabelDI : public TStringDrawItem
{
public:
    TEditLabelDI(std::string text, std::uint16_t look) : TStringDrawItem(std::move(text)), LookFlags(look) {}

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;

    std::uint16_t LookFlags = 0;
};

/// Sends its parent WM_VALUEEDITED on Enter, on Escape and when the focus leaves. While it has the focus, the
/// program's accelerators are off.
class TBigComboBox : public TPnlComboBox
{
public:
    using TPnlComboBox::TPnlComboBox;

    const window::THandlerTable& Handlers() const override;

    /// Answers the index of the new entry. The item stays the caller's, and must outlive the entry.
    int AddLabelItem(const TStringDrawItem* item);

protected:
    void KeyPress(char& key) override;

private:
    void WMSetFocus(gui::TMessage& message);
    void WMKillFocus(gui::TMessage& message);

    std::optional<TAcceleratorPause> m_acceleratorPause;
};

/// `NoColor` stands for each object's own colour.
class TMixedColorButton : public TColorButton
{
public:
    using TColorButton::TColorButton;

    void SetMixedMode(bool on) { m_mode = Switched(m_mode, TSpecialEntry::Mixed, on); }
    void SetOwnMode(bool on) { m_mode = Switched(m_mode, TSpecialEntry::Own, on); }
    TSpecialEntry Mode() const { return m_mode; }

    /// Leaves the colour as it is while the button shows the own one.
    void GetColor(gui::COLORREF& colour) const;
    gui::COLORREF GetRawColor() const { return TColorButton::GetColor(); }

protected:
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

private:
    TSpecialEntry m_mode = TSpecialEntry::None;
};

/// Its values are 0, 1 and `MixedCode`.
class TMixedCheckBox : public window::TOWLCheckBox
{
public:
    TMixedCheckBox(gui::TControl* page, int id);

    /// Whether clicks reach the mixed state.
    void SetThreeState(bool on) { m_threeState = on; }
    void SetValue(std::uint8_t value);
    std::uint8_t GetValue() const;
    void Toggle() override;

private:
    bool m_threeState = true;
};

} // namespace qor::controls
