#include "drawmode/objectspanel/DrawingStyles.h"

#include "document/editing/ViewPref.h"
#include "drawmode/panels/ArrowPages.h"
#include "drawmode/panels/FontPages.h"
#include "drawmode/panels/PaintPages.h"
#include "drawmode/panels/ParagraphPages.h"
#include "graphics/objects/MixedFields.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;

namespace {

class TShadowStylePage : public TStylePage<TGrShadowInfo>
{
public:
    TShadowStylePage(TControl* panel, TControl* pages, const TGrShadowInfo& shadow)
        : TStylePage(panel, pages, IDD_SHADOW_PAGE, shadow)
    {
        m_colour.AllowMixed();
    }

    void ShowValues() override
    {
        m_dx.SetLength(Info.DX);
        m_dy.SetLength(Info.DY);
        m_colour.SetColor(Info.Color);
        for (const auto& [id, presence] : Choices)
            CheckDlgButton(id, presence == Info.Presence);
    }

private:
    static constexpr int IdColour = 104, IdDX = 105, IdDY = 106;
    static constexpr std::pair<int, TShadowPresence> Choices[] = {
        {101, TShadowPresence::Present}, {102, TShadowPresence::Absent}, {103, TShadowPresence::Mixed}};

    void ReadValues() override
    {
        Info = {TShadowPresence::Mixed, m_colour.GetColor(), m_dx.GetLength(), m_dy.GetLength()};
        for (const auto& [id, presence] : Choices)
            if (IsDlgButtonChecked(id))
                Info.Presence = presence;
    }

    TDrPnlMixValueEdit& MakeOffsetEdit(int id)
    {
        const TUnit unit = document::ViewPref().Units;
        const float inch = ConvertUnitValue(TUnit::Inch, unit, 1);
        return Make<TDrPnlMixValueEdit>(this, id, unit, TValueRange{-inch, inch, GetUnitLimits(unit).Step});
    }

    TColorButton& m_colour = Make<TColorButton>(this, IdColour);
    TDrPnlMixValueEdit& m_dx = MakeOffsetEdit(IdDX);
    TDrPnlMixValueEdit& m_dy = MakeOffsetEdit(IdDY);
};

struct TObjLineAndArrowPage : TObjPageControl
{
    TObjLineAndArrowPage(TControl* panel, const TRect& bounds, const TGrPenInfo& pen, const TGrArrowInfo& arrow)
        : TObjPageControl(panel, bounds), PenTab(AddTab<TPenMixStylePage>(pen)),
          ArrowTab(AddTab<TArrowMixStylePage>(arrow))
    {}

    TPenMixStylePage& PenTab;
    TArrowMixStylePage& ArrowTab;
};

struct TObjShapePage : TObjPageControl
{
    TObjShapePage(TControl* panel, const TRect& bounds, const TGrPenInfo& pen, const TGrBrushInfo& brush,
                  const TGrShadowInfo& shadow)
        : TObjPageControl(panel, bounds), PenTab(AddTab<TPenMixStylePage>(pen)),
          FillTab(AddTab<TFillMixStylePage>(brush)), ShadowTab(AddTab<TShadowStylePage>(shadow))
    {}

    TPenMixStylePage& PenTab;
    TFillMixStylePage& FillTab;
    TShadowStylePage& ShadowTab;
};

struct TObjTextPage : TObjPageControl
{
    TObjTextPage(TControl* panel, const TRect& bounds, const TGrTextInfo& attributes, const TGrFontInfo& font,
                 const TGrParInfo& paragraph)
        : TObjPageControl(panel, bounds), AttributesTab(AddTab<TTextAttributesPage>(attributes)),
          FontTab(AddTab<TFontMixStylePage>(font)), ParagraphTab(AddTab<TParMixStylePage>(paragraph))
    {}

    TTextAttributesPage& AttributesTab;
    TFontMixStylePage& FontTab;
    TParMixStylePage& ParagraphTab;
};

} // namespace

// Lines

TObjLineAndArrowStyle::TObjLineAndArrowStyle() : TGraphObjectStyle(TOPIC_LINE_OBJECTS) {}

bool TObjLineAndArrowStyle::ServesTypeCode(TObjectType typeCode) const
{
    return typeCode == TObjectType::Line || typeCode == TObjectType::Polyline || typeCode == TObjectType::Arc;
}

void TObjLineAndArrowStyle::CollectFrom(const TGraphObject& object)
{
    m_pen.CollectFrom(object);
    m_arrow.CollectFrom(object);
}

void TObjLineAndArrowStyle::ApplyTo(TGraphObject& object) const
{
    object.SetStyleAttribute(m_pen.Info);
    object.SetStyleAttribute(m_arrow.Info);
}

TGrSubDlgControl* TObjLineAndArrowStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &Make<TObjLineAndArrowPage>(panel, bounds, m_pen.Info, m_arrow.Info);
}

void TObjLineAndArrowStyle::ReadFromPage(TPageControl& page)
{
    const auto& tabs = static_cast<TObjLineAndArrowPage&>(page);
    m_pen.Info = tabs.PenTab.GetStyle();
    m_arrow.Info = tabs.ArrowTab.GetStyle();
}

void TObjLineAndArrowStyle::UpdatePage(TPageControl& page) const
{
    const auto& tabs = static_cast<TObjLineAndArrowPage&>(page);
    tabs.PenTab.SetStyle(m_pen.Info);
    tabs.ArrowTab.SetStyle(m_arrow.Info);
}

void TObjLineAndArrowStyle::TakeGroup(const TDrStyleGroup& group)
{
    m_pen.Take(group.Pen);
    m_arrow.Take(group.Arrow);
}

void TObjLineAndArrowStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    MergeInto(group.Arrow, m_arrow.Info);
}

// Shapes

TObjShapeStyle::TObjShapeStyle() : TGraphObjectStyle(TOPIC_SHAPE_OBJECTS) {}

bool TObjShapeStyle::ServesTypeCode(TObjectType typeCode) const
{
    using enum TObjectType;
    return typeCode == Rectangle || typeCode == RoundRect || typeCode == Ellipse || typeCode == Polygon ||
           typeCode == Brackets || typeCode == Callout;
}

void TObjShapeStyle::CollectFrom(const TGraphObject& object)
{
    m_pen.CollectFrom(object);
    m_brush.CollectFrom(object);
    if (const auto* shape = dynamic_cast<const TBaseDrawObject*>(&object))
        shape->GetShadowSetting(m_shadow.Info, m_shadow.First);
}

void TObjShapeStyle::ApplyTo(TGraphObject& object) const
{
    object.SetStyleAttribute(m_pen.Info);
    object.SetStyleAttribute(m_brush.Info);
    if (auto* shape = dynamic_cast<TBaseDrawObject*>(&object))
        shape->SetShadowSetting(m_shadow.Info);
}

TGrSubDlgControl* TObjShapeStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &Make<TObjShapePage>(panel, bounds, m_pen.Info, m_brush.Info, m_shadow.Info);
}

void TObjShapeStyle::ReadFromPage(TPageControl& page)
{
    const auto& tabs = static_cast<TObjShapePage&>(page);
    m_pen.Info = tabs.PenTab.GetStyle();
    m_brush.Info = tabs.FillTab.GetStyle();
    m_shadow.Info = tabs.ShadowTab.GetStyle();
}

void TObjShapeStyle::UpdatePage(TPageControl& page) const
{
    const auto& tabs = static_cast<TObjShapePage&>(page);
    tabs.PenTab.SetStyle(m_pen.Info);
    tabs.FillTab.SetStyle(m_brush.Info);
}

void TObjShapeStyle::TakeGroup(const TDrStyleGroup& group)
{
    m_pen.Take(group.Pen);
    m_brush.Take(group.Brush);
}

void TObjShapeStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    GetBrush(group.Brush);
}

// Texts

TObjTextStyle::TObjTextStyle() : TGraphObjectStyle(TOPIC_TEXT_OBJECTS) {}

void TObjTextStyle::CollectFrom(const TGraphObject& object)
{
    m_font.CollectFrom(object);
    m_paragraph.CollectFrom(object);
    if (const auto* text = dynamic_cast<const TDrawText*>(&object)) {
        const TGrTextInfo own = text->GetTextInfo();
        if (std::exchange(m_attributes.First, false))
            m_attributes.Info = own;
        MergeField(m_attributes.Info.Stretch, own.Stretch, TTextStretch::Mixed);
        MergeField(m_attributes.Info.Angle, own.Angle, MixedMarker);
    }
}

void TObjTextStyle::ApplyTo(TGraphObject& object) const
{
    object.SetStyleAttribute(m_font.Info);
    object.SetStyleAttribute(m_paragraph.Info);
    if (auto* text = dynamic_cast<TDrawText*>(&object))
        text->SetTextInfo(m_attributes.Info);
}

TGrSubDlgControl* TObjTextStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &Make<TObjTextPage>(panel, bounds, m_attributes.Info, m_font.Info, m_paragraph.Info);
}

void TObjTextStyle::ReadFromPage(TPageControl& page)
{
    const auto& tabs = static_cast<TObjTextPage&>(page);
    m_attributes.Info = tabs.AttributesTab.GetStyle();
    m_font.Info = tabs.FontTab.GetStyle();
    m_paragraph.Info = tabs.ParagraphTab.GetStyle();
}

void TObjTextStyle::UpdatePage(TPageControl& page) const
{
    const auto& tabs = static_cast<TObjTextPage&>(page);
    tabs.FontTab.SetStyle(m_font.Info);
    tabs.ParagraphTab.SetStyle(m_paragraph.Info);
}

void TObjTextStyle::TakeGroup(const TDrStyleGroup& group)
{
    m_font.Take(group.Font);
    m_paragraph.Take(group.Paragraph);
}

void TObjTextStyle::StoreInto(TDrStyleGroup& group) const
{
    GetFont(group.Font);
    MergeInto(group.Paragraph, m_paragraph.Info);
}

} // namespace qor::drawmode
