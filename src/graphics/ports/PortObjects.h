#pragma once

#include "graphics/ports/StyleRecords.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/drawing/Objects.h"

#include <string_view>
#include <vector>

// The pen, brush and font of a port. Setters only record; the port realises a change when it next needs it.
namespace qor::graphics {

class TGraphPort;

class TPortObject
{
public:
    explicit TPortObject(TGraphPort* port) : Port(port) {}

    TGraphPort* Port;
    /// The device does not yet reflect the object.
    bool Changed = true;

protected:
    /// Stores the value and marks the object when it differs.
    template <typename Field, typename Value>
    bool Update(Field& field, const Value& value)
    {
        if (field == value)
            return false;
        field = value;
        return Changed = true;
    }
};

class TPortPen : public TPortObject
{
public:
    using TPortObject::TPortObject;

    void Reset();
    void SetInfo(const TGrPenInfo& info) { Update(Info, info); }
    void SetInvisible() { SetStyle(TLineStyle::None); }
    void SetStyle(TLineStyle style) { Update(Info.Style, style); }
    void SetWidth(int width) { Update(Info.Width, width); }
    void SetColor(COLORREF colour) { Update(Info.Color, colour); }
    void Define(TLineStyle style, int width, COLORREF colour) { SetInfo({width, style, colour}); }
    void SetSolid(int width, COLORREF colour) { Define(TLineStyle::Solid, width, colour); }

    /// A wide pen is always solid: the port draws its dashes.
    gui::LOGPEN GetLogPen() const;

    TGrPenInfo Info;
};

class TPortBrush : public TPortObject
{
public:
    using TPortObject::TPortObject;

    void Reset();
    void SetInfo(const TGrBrushInfo& info);
    void SetInvisible() { Update(Info.Kind, TBrushKind::None); }
    void SetSolid(COLORREF colour);
    void SetHatch(THatchStyle hatch, COLORREF colour);
    void SetGradient(TGradientDirection direction, COLORREF colour, int amount);
    void SetColor(COLORREF colour) { Update(Info.Color, colour); }

    /// A gradient is solid in its base colour.
    gui::LOGBRUSH GetLogBrush() const;

    TGrBrushInfo Info;
};

class TPortFont : public TPortObject
{
public:
    using TPortObject::TPortObject;

    void Reset();
    void SetInfo(const TGrFontInfo& info);
    void Define(std::string_view face, int size, std::uint16_t style, COLORREF colour);
    void SetFace(std::string_view face) { Update(Info.Face, face); }
    void SetSize(int halfPoints);
    void SetWidth(int width) { Update(Width, width); }
    void SetEscapement(int tenthsOfDegree) { Update(Escapement, tenthsOfDegree); }
    void SetStyle(std::uint16_t style);
    /// Does nothing when any of the bits is already set.
    void AddStyle(std::uint16_t bits);
    void RemoveStyle(std::uint16_t bits);
    void SetColor(COLORREF colour);
    void AllowAnyFont() { Update(ScalableOnly, false); }
    void RequireScalable() { Update(ScalableOnly, true); }

    /// The size of the em in the port's units.
    int ScaledHeight() const;

    // These realise a changed font first. For a super- or subscript they place the small letters on the full-size
    // line: drawn with their top `Ascent()` above the baseline, they come out raised or lowered.
    int Height();
    int Ascent();
    int Descent();
    int AverageCharWidth();
    int WideLetterWidth();
    int TextWidth(std::string_view text);
    /// Replaces `advances` by one for each character and returns their sum.
    int GetTextWidths(std::string_view text, std::vector<int>& advances);
    const gui::TCharWidths& GetCharWidths();

    gui::LOGFONT GetLogFont() const;
    /// Whether the font selected in `dc` is acceptable.
    bool CheckScalable(gui::HDC dc);
    /// Takes widths and metrics from the font selected in `dc`.
    void LoadMetrics(gui::HDC dc);

    TGrFontInfo Info;
    int Width = 0;      ///< The average character width to stretch to; 0 for the natural one.
    int Escapement = 0; ///< Tenths of a degree, counter-clockwise.
    bool ScalableOnly = true;
    gui::TCharWidths CharWidths{};
    gui::TEXTMETRIC Metrics;
    gui::TEXTMETRIC FullMetrics; ///< Of the full-size face, when the font is a super- or subscript.

private:
    bool IsScript() const { return (Info.Style & FontPosition) != 0; }
    int FullHeight() const;
    int ScriptOverhang() const;
    void Realise();
};

} // namespace qor::graphics
