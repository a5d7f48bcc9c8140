#pragma once

// The font controls of the structure pages. They share their names with those of the drawing panels.

#include "controls/mixed/MixedControls.h"
#include "controls/pickers/ToolsControl.h"

namespace qor::controls::mixed {

/// The mixed face is empty.
inline constexpr std::string_view OwnFace = "~";
inline constexpr std::uint16_t MixedStyleWord = 0xFFFF, OwnStyleWord = 0x7FFF;

class TFontNameDI : public TDlgDrawItem
{
public:
    explicit TFontNameDI(std::string name, bool isMixed = false) : TDlgDrawItem(isMixed), Name(std::move(name)) {}

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;

    const std::string Name;
};

class TFontNameCombo : public TPDComboBox
{
public:
    TFontNameCombo(gui::TControl* page, int id);

    void SetMixedItem(bool on) { SetSpecialEntry(Switched(m_special, TSpecialEntry::Mixed, on)); }
    void SetOwnItem(bool on) { SetSpecialEntry(Switched(m_special, TSpecialEntry::Own, on)); }

    /// A name that is not listed selects nothing.
    void SelectName(std::string_view name);
    std::string GetSelectedText() const;
    /// False, and no change, for the own face.
    bool GetName(std::string& name) const;

protected:
    std::string EntryText(const TDlgDrawItem& item) const override;

private:
    void SetSpecialEntry(TSpecialEntry entry);

    TSpecialEntry m_special = TSpecialEntry::None;
};

/// Shows points; its sizes are half points, `MixedMarker` or `OwnMarker`.
class TFontSizeCombo : public TBigComboBox
{
public:
    TFontSizeCombo(gui::TControl* page, int id);

    void SetMixedItem(bool on) { SetSpecialEntry(Switched(m_special, TSpecialEntry::Mixed, on)); }
    void SetOwnItem(bool on) { SetSpecialEntry(Switched(m_special, TSpecialEntry::Own, on)); }

    virtual void ShowSize(int size);
    /// A text that is no size reads as the special entry, or else as mixed.
    virtual int ReadSize() const;
    /// False, and no change, for the own size. A text that is no size and no special entry changes nothing either.
    virtual bool GetSize(int& size);

private:
    void InsertSize(int position, int points);
    void SetSpecialEntry(TSpecialEntry entry);

    TSpecialEntry m_special = TSpecialEntry::None;
};

/// Bold and italic. It starts with the mixed button. A change reaches the parent's `ControlClicked`.
class TFontStyleControl : public TToolsControl
{
public:
    TFontStyleControl(gui::TControl* page, int id);

    void SetMixedButton(bool on) { SetSpecialButton(Switched(m_special, TSpecialEntry::Mixed, on)); }
    void SetOwnButton(bool on) { SetSpecialButton(Switched(m_special, TSpecialEntry::Own, on)); }

    void SetStyle(std::uint16_t style);
    /// False, and no change, for the own style.
    bool GetStyle(std::uint16_t& style) const;
    std::uint16_t GetRawStyle() const { return m_fontStyle; }
    void ToolClicked(int command) override;

private:
    void SetSpecialButton(TSpecialEntry entry);

    std::uint16_t m_fontStyle = 0;
    TSpecialEntry m_special = TSpecialEntry::Mixed;
};

} // namespace qor::controls::mixed
