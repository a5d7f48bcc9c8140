#pragma once

// The providers for lines, shapes and texts.

#include "drawmode/objectspanel/ObjectStyle.h"
#include "graphics/objects/BaseDrawObject.h"
#include "graphics/text/DrawText.h"

namespace qor::drawmode {

class TObjLineAndArrowStyle : public TGraphObjectStyle
{
public:
    TObjLineAndArrowStyle();

    bool ServesTypeCode(graphics::TObjectType typeCode) const override;
    std::string PageCaption() const override { return "Lines & Arrows"; }
    void ResetCollect() override { m_pen.First = m_arrow.First = true; }
    void CollectFrom(const TGraphObject& object) override;
    void ApplyTo(TGraphObject& object) const override;
    void GetPen(std::optional<graphics::TGrPenInfo>& pen) const override { MergeInto(pen, m_pen.Info); }
    void SetPen(const graphics::TGrPenInfo& pen) override { ApplyPenInfo(m_pen.Info, pen); }
    TPageControl* CreatePage(gui::TControl* panel, const TRect& bounds) override;
    void ReadFromPage(TPageControl& page) override;
    void UpdatePage(TPageControl& page) const override;
    int StyleMask() const override { return StylePart::Pen | StylePart::Arrow; }
    void TakeGroup(const TDrStyleGroup& group) override;
    void StoreInto(TDrStyleGroup& group) const override;

private:
    TCollected<graphics::TGrPenInfo> m_pen;
    TCollected<graphics::TGrArrowInfo> m_arrow;
};

class TObjShapeStyle : public TGraphObjectStyle
{
public:
    TObjShapeStyle();

    bool ServesTypeCode(graphics::TObjectType typeCode) const override;
    std::string PageCaption() const override { return "Shapes"; }
    void ResetCollect() override { m_pen.First = m_brush.First = m_shadow.First = true; }
    void CollectFrom(const TGraphObject& object) override;
    void ApplyTo(TGraphObject& object) const override;
    void GetPen(std::optional<graphics::TGrPenInfo>& pen) const override { MergeInto(pen, m_pen.Info); }
    void GetBrush(std::optional<graphics::TGrBrushInfo>& brush) const override { MergeInto(brush, m_brush.Info); }
    void SetPen(const graphics::TGrPenInfo& pen) override { ApplyPenInfo(m_pen.Info, pen); }
    void SetBrush(const graphics::TGrBrushInfo& brush) override { ApplyBrushInfo(m_brush.Info, brush); }
    TPageControl* CreatePage(gui::TControl* panel, const TRect& bounds) override;
    void ReadFromPage(TPageControl& page) override;
    void UpdatePage(TPageControl& page) const override;
    int StyleMask() const override { return StylePart::Pen | StylePart::Brush; }
    void TakeGroup(const TDrStyleGroup& group) override;
    void StoreInto(TDrStyleGroup& group) const override;

private:
    TCollected<graphics::TGrPenInfo> m_pen;
    TCollected<graphics::TGrBrushInfo> m_brush;
    TCollected<graphics::TGrShadowInfo> m_shadow;
};

class TObjTextStyle : public TGraphObjectStyle
{
public:
    TObjTextStyle();

    bool ServesTypeCode(graphics::TObjectType typeCode) const override
    {
        return typeCode == graphics::TObjectType::Text;
    }
    std::string PageCaption() const override { return "Text"; }
    void ResetCollect() override { m_font.First = m_paragraph.First = m_attributes.First = true; }
    void CollectFrom(const TGraphObject& object) override;
    void ApplyTo(TGraphObject& object) const override;
    void GetFont(std::optional<graphics::TGrFontInfo>& font) const override { MergeInto(font, m_font.Info); }
    void SetFont(const graphics::TGrFontInfo& font) override { ApplyFontInfo(m_font.Info, font); }
    TPageControl* CreatePage(gui::TControl* panel, const TRect& bounds) override;
    void ReadFromPage(TPageControl& page) override;
    void UpdatePage(TPageControl& page) const override;
    int StyleMask() const override { return StylePart::Font | StylePart::Paragraph; }
    void TakeGroup(const TDrStyleGroup& group) override;
    void StoreInto(TDrStyleGroup& group) const override;

private:
    TCollected<graphics::TGrTextInfo> m_attributes;
    TCollected<graphics::TGrFontInfo> m_font{graphics::MixedFontInfo};
    TCollected<graphics::TGrParInfo> m_paragraph{graphics::MixedParInfo};
};

} // namespace qor::drawmode
