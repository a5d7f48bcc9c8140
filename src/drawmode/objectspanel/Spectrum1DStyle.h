#pragma once

#include "drawmode/objectspanel/ObjectStyle.h"
#include "spectra/oned/StyleInfo.h"

namespace qor::drawmode {

/// One-dimensional spectra. With other objects they share the pen of the first curve and the font of the labels.
class TNMRSpectrumStyle : public TGraphObjectStyle
{
public:
    TNMRSpectrumStyle();

    bool ServesTypeCode(graphics::TObjectType typeCode) const override;
    std::string PageCaption() const override { return "Spectrum"; }

    void ResetCollect() override { m_settings = {}; }
    void CollectFrom(const TGraphObject& object) override;
    void ApplyTo(TGraphObject& object) const override;

    void GetPen(std::optional<graphics::TGrPenInfo>& pen) const override;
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
    spectra::TGraphSpectrumStyleInfo m_settings;
};

} // namespace qor::drawmode
