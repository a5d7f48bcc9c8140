#pragma once

#include "graphics/objects/ParStyle.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/gui/drawing/Metafiles.h"

#include <optional>
#include <set>
#include <variant>

namespace qor::exchange {

/// A pen, a brush, a font, or a placeholder for an object that is of no use here.
using TGDIObject = std::variant<std::monostate, gui::LOGPEN, gui::LOGBRUSH, gui::LOGFONT>;

/// The object table of a metafile.
class TGDIObjList
{
public:
    explicit TGDIObjList(std::size_t slots = 0) : m_slots(slots) {}

    /// Takes the lowest free slot; without one the object is dropped.
    void Add(TGDIObject object);
    void Delete(std::size_t index);
    /// A placeholder for a free slot.
    TGDIObject At(std::size_t index) const { return index < m_objects.size() ? m_objects[index] : TGDIObject(); }

private:
    std::size_t m_slots;
    std::vector<TGDIObject> m_objects;
    std::set<std::size_t> m_freed;
};

/// What the records of a metafile have set so far.
struct TGDIState
{
    double ScaleX = 1;
    double ScaleY = 1;
    double OffsetX = 0;
    double OffsetY = 0;
    TSize ViewportExt;
    std::optional<gui::LOGPEN> Pen;
    std::optional<gui::LOGBRUSH> Brush;
    std::optional<gui::LOGFONT> Font;
    int TextAlign = gui::TA_LEFT | gui::TA_TOP;
    gui::COLORREF TextColor = graphics::BlackColor;
    TPoint Position;
    int MapMode = gui::MM_TEXT;
    int Rop = gui::R2_COPYPEN;

    /// Into the picture's units.
    TPoint Map(TPoint point) const;
    TRect Map(const TRect& rect) const;
};

enum class TFigureKind : std::uint8_t
{
    Line = 1,
    Rectangle,
    Text,
    Ellipse,
    Arc,
    Comment,
    RoundRect,
    Polygon,
    Polyline
};

/// One drawing record, in the picture's units.
struct TGrListObject
{
    TFigureKind Kind = TFigureKind::Line;
    graphics::TGrPenInfo Pen;
    graphics::TGrBrushInfo Brush;
    graphics::TGrFontInfo Font;
    graphics::TGrParInfo Paragraph;
    /// A line runs from its first corner to the second, and a text starts at the first.
    TRect Rect;
    /// The vertices; of an arc, its end and its start.
    std::vector<TPoint> Points;
    /// Of a text or a comment.
    std::string Bytes;
    TSize CornerRadii;
    int Escapement = 0;
    int Rop = gui::R2_COPYPEN;
};

/// Interprets the records of a metafile.
class TMetafileReader
{
public:
    explicit TMetafileReader(int resolution) : m_resolution(resolution) {}

    /// False without a metafile, and for one that is cut short or nests its states beyond reason.
    bool Read(const gui::METAFILEPICT& metafile);
    const std::vector<TGrListObject>& Figures() const { return m_figures; }

private:
    class TRecord;
    enum class TFunction : std::uint16_t;

    TSize TargetSize(const gui::METAFILEPICT& metafile) const;
    TGDIState& State() { return m_states.back(); }

    // Each answers false for a record that is not of its kind.
    bool ReadSetting(TFunction function, TRecord& in);
    bool ReadMapping(TFunction function, TRecord& in);
    bool ReadObject(TFunction function, TRecord& in);
    bool ReadOutline(TFunction function, TRecord& in);
    bool ReadShape(TFunction function, TRecord& in);
    bool ReadText(TFunction function, TRecord& in);

    void Select(const TGDIObject& object);
    TGrListObject& AddFigure(TFigureKind kind, const TRect& rect = {});
    void AddPoints(TFigureKind kind, const std::vector<TPoint>& points);
    void AddText(TPoint at, std::string text, double ascentShare);

    int m_resolution;
    TGDIObjList m_objects;
    std::vector<TGrListObject> m_figures;
    /// The current one is the last.
    std::vector<TGDIState> m_states;
};

} // namespace qor::exchange
