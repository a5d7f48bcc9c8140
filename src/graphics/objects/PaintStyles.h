#pragma once

#include "graphics/objects/GraphStyle.h"
#include "graphics/ports/StyleRecords.h"

namespace qor::graphics {

class TGraphPort;

class TPenStyle final : public TGraphStyle
{
public:
    explicit TPenStyle(const TGrPenInfo& info) : TGraphStyle(TStyleKind::Pen), Info(info) {}
    explicit TPenStyle(core::TBaseStream& stream);

    TGrPenInfo Info;

    /// The width under an object's line-width factor.
    int ScaledWidth(float lineWidthFactor) const;
    void SelectInto(TGraphPort& port, float lineWidthFactor = 1) const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
};

class TBrushStyle final : public TGraphStyle
{
public:
    explicit TBrushStyle(const TGrBrushInfo& info) : TGraphStyle(TStyleKind::Brush), Info(info) {}
    explicit TBrushStyle(core::TBaseStream& stream);

    TGrBrushInfo Info;

    void SelectInto(TGraphPort& port) const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
};

} // namespace qor::graphics
