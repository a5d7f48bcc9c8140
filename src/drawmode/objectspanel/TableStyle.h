#pragma once

#include "drawmode/objectspanel/ObjectStyle.h"

namespace qor::drawmode {

/// What the text tab of the tables edits.
struct TTableTextInfo
{
    graphics::TGrFontInfo Font;
    std::uint8_t Alignment = graphics::MixedCode;
    /// The number of blocks side by side.
    int Parts = graphics::MixedMarker;
};

/// The provider for tables.
class TObjGrTableStyle : public TGraphObjectStyle
{
public:
    TObjGrTableStyle();

    bool ServesTypeCode(graphics::TObjectType typeCode) const override;
    std::string PageCaption() const override;
    void ResetCollect() override { m_pen.First = m_brush.First = m_fontFirst = m_first = true; }
    void CollectFrom(const TGraphObject& object) override;
    void ApplyTo(TGraphObject& object) const override;
    void GetPen(std::optional<graphics::TGrPenInfo>& pen) const override { MergeInto(pen, m_pen.Info); }
    void GetBrush(std::optional<graphics::TGrBrushInfo>& brush) const override { MergeInto(brush, m_brush.Info); }
    void GetFont(std::optional<graphics::TGrFontInfo>& font) const override { MergeInto(font, m_text.Font); }
    void SetPen(const graphics::TGrPenInfo& pen) override { ApplyPenInfo(m_pen.Info, pen); }
    void SetBrush(const graphics::TGrBrushInfo& brush) override { ApplyBrushInfo(m_brush.Info, brush); }
    void SetFont(const graphics::TGrFontInfo& font) override { ApplyFontInfo(m_text.Font, font); }
    TPageControl* CreatePage(gui::TControl* panel, const TRect& bounds) override;
    void ReadFromPage(TPageControl& page) override;
    void UpdatePage(TPageControl& page) const override;
    int StyleMask() const override { return StylePart::Pen | StylePart::Brush | StylePart::Font; }
    void TakeGroup(const TDrStyleGroup& group) override;
    void StoreInto(TDrStyleGroup& group) const override;

private:
    TCollected<graphics::TGrPenInfo> m_pen;
    TCollected<graphics::TGrBrushInfo> m_brush;
    TTableTextInfo m_text;
    bool m_fontFirst = true;
    bool m_first = true;
};

} // namespace qor::drawmode
