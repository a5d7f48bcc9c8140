#pragma once

#include "controls/mixed/MixedControls.h"

namespace qor::controls {

/// To a tenth, halves away from zero.
float RoundForPoints(float points);

class TDMPenWidthDI : public TDlgDrawItem
{
public:
    explicit TDMPenWidthDI(float points);
    explicit TDMPenWidthDI(TSpecialEntry entry);

    void DrawContents(graphics::TDCPort& port, const TRect& rect) override;

    const std::string Label;
    const int Width; ///< logical units, `MixedMarker` or `OwnMarker`
};

/// An editable box for a line width in points. Enter and Escape send the parent WM_VALUEEDITED.
class TDMPenWidthCombo : public TPDComboBox
{
public:
    /// Widths snap to device units at that resolution, in which `maximum` is given too.
    TDMPenWidthCombo(gui::TControl* page, int id, int resolution, int maximum);

    void InitWindow() override;

    virtual void ShowWidth(float points);
    /// Reads the text, and shows what it has made of it.
    virtual float GetWidth();
    virtual void SetLogicalWidth(int width);
    virtual void GetLogicalWidth(int& width);
    virtual int LogicalWidth();

protected:
    virtual bool AcceptText(std::string_view text);
    virtual std::string FormatCurrent() const;
    virtual void SetWidthPoints(float points);

    void SetEditText(std::string_view text);
    std::string EntryText(const TDlgDrawItem& item) const override;
    void KeyPress(char& key) override;

private:
    void SetCurrent(float points);

    int m_resolution = 0;
    float m_maximum = 0;
    float m_current = 0;
};

class TOwnPenWidthCombo : public TDMPenWidthCombo
{
public:
    using TDMPenWidthCombo::TDMPenWidthCombo;

    void SetMixedItem(bool on) { SetSpecialEntry(Switched(m_special, TSpecialEntry::Mixed, on)); }
    void SetOwnItem(bool on) { SetSpecialEntry(Switched(m_special, TSpecialEntry::Own, on)); }

    /// A marker without its entry is ignored.
    void SetLogicalWidth(int width) override;
    /// Leaves the width as it is while the box shows "Own"; `LogicalWidth` then answers `OwnMarker`.
    void GetLogicalWidth(int& width) override;

protected:
    bool AcceptText(std::string_view text) override;
    std::string FormatCurrent() const override;
    void SetWidthPoints(float points) override;

private:
    void SetSpecialEntry(TSpecialEntry entry);

    TSpecialEntry m_special = TSpecialEntry::None;
    bool m_showsSpecial = false;
};

} // namespace qor::controls
