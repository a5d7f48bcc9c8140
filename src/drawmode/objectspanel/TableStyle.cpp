#include "drawmode/objectspanel/TableStyle.h"

#include "controls/mixed/MixedFontControls.h"
#include "controls/values/PanelValueEdits.h"
#include "drawmode/panels/PaintPages.h"
#include "drawmode/panels/ParagraphPages.h"
#include "graphics/objects/MixedFields.h"
#include "lib/core/ResourceStrings.h"
#include "spectra/table/GraphTable.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;
using spectra::TGraphTable;

namespace {

static_assert(TParAlignment{AlignLeft} == TParAlignment::Left && TParAlignment{AlignRight} == TParAlignment::Right &&
              TParAlignment{AlignCentre} == TParAlignment::Centred);

class TGrTblTextPage : public TStylePage<TTableTextInfo>
{
public:
    TGrTblTextPage(TControl* panel, TControl* pages, const TTableTextInfo& text)
        : TStylePage(panel, pages, IDD_TABLE_TEXT_PAGE, text)
    {
        m_face.SetMixedItem(true);
        m_size.SetMixedItem(true);
        m_colour.AllowMixed();
    }

    void ShowValues() override
    {
        m_face.SelectName(Info.Font.Face);
        m_size.ShowSize(Info.Font.Size);
        m_colour.SetColor(Info.Font.Color);
        m_alignment.SetValue(TParAlignment{Info.Alignment});
        // A long table is pasted in more parts than are offered here, and must not lose them to an Apply.
        m_parts.Maximum = std::max(MostParts, Info.Parts);
        m_parts.SetIntValue(Info.Parts);
    }

private:
    static constexpr int IdFace = 101, IdSize = 102, IdColour = 103, IdAlignment = 104, IdParts = 105;
    static constexpr int MostParts = 4;

    void ReadValues() override
    {
        m_face.GetName(Info.Font.Face);
        m_size.GetSize(Info.Font.Size);
        Info.Font.Color = m_colour.GetColor();
        Info.Alignment = static_cast<std::uint8_t>(m_alignment.GetValue());
        const int parts = m_parts.GetIntValue();
        Info.Parts = m_parts.IsMixed() ? MixedMarker : parts;
    }

    mixed::TFontNameCombo& m_face = Make<mixed::TFontNameCombo>(this, IdFace);
    mixed::TFontSizeCombo& m_size = Make<mixed::TFontSizeCombo>(this, IdSize);
    TColorButton& m_colour = Make<TColorButton>(this, IdColour);
    TParStyleControl& m_alignment = Make<TParStyleControl>(this, IdAlignment, IDT_TABLE_ALIGNMENT);
    TPnlMixIntValueEdit& m_parts = Make<TPnlMixIntValueEdit>(this, IdParts, 1, MostParts, 1);
};

struct TObjGrTablePage : TObjPageControl
{
    TObjGrTablePage(TControl* panel, const TRect& bounds, const TTableTextInfo& text, const TGrPenInfo& pen,
                    const TGrBrushInfo& brush)
        : TObjPageControl(panel, bounds), TextTab(AddTab<TGrTblTextPage>(text)), PenTab(AddTab<TPenMixStylePage>(pen)),
          FillTab(AddTab<TFillMixStylePage>(brush))
    {}

    TGrTblTextPage& TextTab;
    TPenMixStylePage& PenTab;
    TFillMixStylePage& FillTab;
};

} // namespace

TObjGrTableStyle::TObjGrTableStyle() : TGraphObjectStyle(TOPIC_TABLE_OBJECTS) {}

bool TObjGrTableStyle::ServesTypeCode(TObjectType typeCode) const
{
    return typeCode == TObjectType::Table;
}

std::string TObjGrTableStyle::PageCaption() const
{
    return core::LoadStringRes(IDS_TABLE_PAGE);
}

void TObjGrTableStyle::CollectFrom(const TGraphObject& object)
{
    const auto* table = dynamic_cast<const TGraphTable*>(&object);
    if (!table)
        return;
    table->CollectStyle(m_fontFirst, m_text.Font);
    m_pen.CollectFrom(*table);
    m_brush.CollectFrom(*table);
    if (std::exchange(m_first, false)) {
        m_text.Alignment = table->Alignment;
        m_text.Parts = table->BlockCount();
    }
    MergeField(m_text.Alignment, table->Alignment, MixedCode);
    MergeField(m_text.Parts, table->BlockCount(), MixedMarker);
}

void TObjGrTableStyle::ApplyTo(TGraphObject& object) const
{
    auto* table = dynamic_cast<TGraphTable*>(&object);
    if (!table)
        return;
    table->SetStyleAttribute(m_text.Font);
    table->SetStyleAttribute(m_pen.Info);
    table->SetStyleAttribute(m_brush.Info);
    if (m_text.Parts != MixedMarker)
        table->SetBlockCount(m_text.Parts);
    ApplyField(table->Alignment, m_text.Alignment, MixedCode);
}

TGrSubDlgControl* TObjGrTableStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &Make<TObjGrTablePage>(panel, bounds, m_text, m_pen.Info, m_brush.Info);
}

void TObjGrTableStyle::ReadFromPage(TPageControl& page)
{
    const auto& tabs = static_cast<TObjGrTablePage&>(page);
    m_text = tabs.TextTab.GetStyle();
    m_pen.Info = tabs.PenTab.GetStyle();
    m_brush.Info = tabs.FillTab.GetStyle();
}

void TObjGrTableStyle::UpdatePage(TPageControl& page) const
{
    const auto& tabs = static_cast<TObjGrTablePage&>(page);
    tabs.TextTab.SetStyle(m_text);
    tabs.PenTab.SetStyle(m_pen.Info);
    tabs.FillTab.SetStyle(m_brush.Info);
}

void TObjGrTableStyle::TakeGroup(const TDrStyleGroup& group)
{
    m_pen.Take(group.Pen);
    m_brush.Take(group.Brush);
    m_text.Font = group.Font.value_or(m_text.Font);
}

void TObjGrTableStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    GetBrush(group.Brush);
    GetFont(group.Font);
}

} // namespace qor::drawmode
