#pragma once

#include "graphics/objects/GeomShape.h"
#include "graphics/objects/GraphObject.h"
#include "graphics/objects/PaintStyles.h"
#include "platform/gui/drawing/DeviceContext.h"

namespace qor::graphics {

enum class TShadowPresence : std::uint8_t
{
    Absent,
    Present,
    Mixed = MixedCode
};

/// A shadow as the style pages show it. Colour and offsets can hold their mixed markers.
struct TGrShadowInfo
{
    TShadowPresence Presence = TShadowPresence::Absent;
    COLORREF Color = 0;
    int DX = 0;
    int DY = 0;

    friend constexpr bool operator==(const TGrShadowInfo&, const TGrShadowInfo&) = default;
};

/// Base of the shapes: a chain of vertices, stroked with a pen. A closed chain is filled with the brush and may cast
/// a shadow; an open one is drawn as its arrow style says. A style that is empty is one that the kind does not have.
class TBaseDrawObject : public TGraphObject
{
public:
    /// Call `RebuildPoints` after changing it.
    TGeomShape Chain;
    TStyleRef<TPenStyle> Pen;
    TStyleRef<TBrushStyle> Brush;
    TStyleRef<TArrowStyle> Arrow;
    TStyleRef<TBrushStyle> ShadowBrush;
    TPoint ShadowOffset{15, 15};
    int RasterOp = gui::R2_COPYPEN;

    /// The flattened chain.
    std::span<const TPoint> Points() const { return m_points; }
    virtual void RebuildPoints();

    /// An equivalent polyline or polygon for a picture; null when the kind has none or already is one.
    virtual std::unique_ptr<TGraphObject> ConvertToCurve(TBasePicture* /*picture*/) const { return nullptr; }

    /// Null removes the shadow.
    void SetShadowBrush(const TBrushStyle* brush, TPoint offset);
    /// Copies the shadow into the record when `first` is set and merges it otherwise; clears `first`.
    void GetShadowSetting(TGrShadowInfo& shadow, bool& first) const;
    /// Applies what is not mixed.
    void SetShadowSetting(const TGrShadowInfo& shadow);

    /// Flags, four style references, shadow offsets (int16), raster operation (byte), line-width factor, chain.
    void WriteTo(core::TBaseStream& stream) const override;
    void Draw(TGraphPort& port) const override;
    void DrawOutline(TGraphPort& port) const override;
    TRect GetBounds() const override;
    TRRect GetExtent() const override { return m_extent; }
    /// On the line, or inside a filled shape.
    bool HitTest(TPoint point, int tolerance) const override;
    /// Only the geometry has to be inside.
    bool InsideRect(const TRect& rect) const override;
    void SetResolution(int resolution) override;
    void Transform(const TRTransform& transform) override;
    /// The shadow's distance grows with the shape.
    void Zoom(const TRMapping& mapping) override;
    void SetStyleAttribute(const TStyleRecord& record) override;
    void GetStyleAttribute(bool& first, TStyleRecord& record) const override;
    void Revalidate() override { RebuildPoints(); }

    /// As drawn, with the line-width factor; 0 without a pen.
    int PenWidth() const { return Pen ? Pen->ScaledWidth(LineWidthFactor) : 0; }
    bool IsFilled() const;

    /// Takes over the shadow, raster operation, line-width factor and link of the shape that this one replaces.
    void CopyAppearance(const TBaseDrawObject& source);

protected:
    /// Any of the styles may be null.
    TBaseDrawObject(TObjectType typeCode, TBasePicture* picture, TGeomShape chain, const TPenStyle* pen,
                    const TBrushStyle* brush, const TArrowStyle* arrow);
    TBaseDrawObject(const TBaseDrawObject& source, TBasePicture* picture);
    /// Throws `EFail` when the stream is damaged.
    TBaseDrawObject(TObjectType typeCode, core::TBaseStream& stream, TBasePicture* picture);

    /// Draws the geometry, moved by `offset`, with the pen and brush that the port has; called for the shadow too.
    virtual void DrawShape(TGraphPort& port, TPoint offset) const;

private:
    std::vector<TPoint> m_points;
    TRRect m_extent;
};

} // namespace qor::graphics
