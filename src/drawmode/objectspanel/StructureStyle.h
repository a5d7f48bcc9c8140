#pragma once

#include "drawmode/objectspanel/ObjectStyle.h"

namespace qor::drawmode {

/// The provider for structures: the font of their atoms and the pen of their bonds.
class TObjMolStyle : public TGraphObjectStyle
{
public:
    TObjMolStyle();

    bool ServesTypeCode(graphics::TObjectType typeCode) const override;
    std::string PageCaption() const override;
    void ResetCollect() override { m_pen.First = m_font.First = true; }
    void CollectFrom(const TGraphObject& object) override;
    void ApplyTo(TGraphObject& object) const override;
    void GetPen(std::optional<graphics::TGrPenInfo>& pen) const override { MergeInto(pen, m_pen.Info); }
    void GetFont(std::optional<graphics::TGrFontInfo>& font) const override;
    void SetPen(const graphics::TGrPenInfo& pen) override;
    void SetFont(const graphics::TGrFontInfo& font) override;
    TPageControl* CreatePage(gui::TControl* panel, const TRect& bounds) override;
    void ReadFromPage(TPageControl& page) override;
    void UpdatePage(TPageControl& page) const override;
    int StyleMask() const override { return StylePart::Pen | StylePart::Font; }
    void TakeGroup(const TDrStyleGroup& group) override;
    void StoreInto(TDrStyleGroup& group) const override;

private:
    TCollected<graphics::TGrPenInfo> m_pen;
    /// Its style word has only bold and italic, or is `MixedStyleWord`.
    TCollected<graphics::TGrFontInfo> m_font;
};

} // namespace qor::drawmode
