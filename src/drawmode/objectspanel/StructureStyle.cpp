#include "drawmode/objectspanel/StructureStyle.h"

#include "controls/mixed/MixedFontControls.h"
#include "controls/mixed/PenWidthCombos.h"
#include "drawmode/panels/StylePage.h"
#include "graphics/units/Units.h"
#include "lib/core/ResourceStrings.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;

namespace {

constexpr std::uint16_t BoldAndItalic = FontBold | FontItalic, BoldAndItalicMixed = 2 * BoldAndItalic;

std::uint16_t AtomStyleWord(std::uint16_t textStyle)
{
    return textStyle & BoldAndItalicMixed ? mixed::MixedStyleWord : textStyle & BoldAndItalic;
}

/// A tab whose record follows its combo boxes at once.
template <typename Record>
class TObjMolPage : public TStylePage<Record>
{
public:
    void SelectionChanged(int id) override
    {
        // The box reports a choice before its field shows it.
        if (auto* box = dynamic_cast<window::TOWLComboBox*>(this->ChildById(id)); box && box->ItemIndex() >= 0)
            box->SetItemIndex(box->ItemIndex());
        this->GetStyle();
    }

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_VALUEEDITED && !this->IsDestroying())
            this->GetStyle();
        else
            TStylePage<Record>::Dispatch(message);
    }

protected:
    using TStylePage<Record>::TStylePage;
};

class TObjAtomPage : public TObjMolPage<TGrFontInfo>
{
public:
    TObjAtomPage(TControl* panel, TControl* pages, const TGrFontInfo& font)
        : TObjMolPage(panel, pages, IDD_OBJECT_ATOM_PAGE, font)
    {
        m_size.SetMixedItem(true);
        m_face.SetMixedItem(true);
        m_colour.AllowMixed();
    }

    void ShowValues() override
    {
        m_size.ShowSize(Info.Size);
        m_face.SelectName(Info.Face);
        m_style.SetStyle(Info.Style);
        m_colour.SetColor(Info.Color);
    }

private:
    static constexpr int IdSize = 117, IdFace = 121, IdStyle = 122, IdColour = 123;

    void ReadValues() override
    {
        m_size.GetSize(Info.Size);
        m_face.GetName(Info.Face);
        m_style.GetStyle(Info.Style);
        Info.Color = m_colour.GetColor();
    }

    mixed::TFontSizeCombo& m_size = Make<mixed::TFontSizeCombo>(this, IdSize);
    mixed::TFontNameCombo& m_face = Make<mixed::TFontNameCombo>(this, IdFace);
    mixed::TFontStyleControl& m_style = Make<mixed::TFontStyleControl>(this, IdStyle);
    TColorButton& m_colour = Make<TColorButton>(this, IdColour);
};

class TObjBondPage : public TObjMolPage<TGrPenInfo>
{
public:
    TObjBondPage(TControl* panel, TControl* pages, const TGrPenInfo& pen)
        : TObjMolPage(panel, pages, IDD_OBJECT_BOND_PAGE, pen)
    {
        m_width.SetMixedItem(true);
        m_colour.AllowMixed();
    }

    void ShowValues() override
    {
        m_width.SetLogicalWidth(Info.Width);
        m_colour.SetColor(Info.Color);
    }

private:
    static constexpr int IdWidth = 125, IdColour = 126;
    static constexpr int WidestBond = 100;

    void ReadValues() override
    {
        m_width.GetLogicalWidth(Info.Width);
        Info.Color = m_colour.GetColor();
    }

    TOwnPenWidthCombo& m_width = Make<TOwnPenWidthCombo>(this, IdWidth, LogicalResolution, WidestBond);
    TColorButton& m_colour = Make<TColorButton>(this, IdColour);
};

struct TObjMolControl : TObjPageControl
{
    TObjMolControl(TControl* panel, const TRect& bounds, const TGrFontInfo& font, const TGrPenInfo& pen)
        : TObjPageControl(panel, bounds), AtomTab(AddTab<TObjAtomPage>(font)), BondTab(AddTab<TObjBondPage>(pen))
    {}

    TObjAtomPage& AtomTab;
    TObjBondPage& BondTab;
};

} // namespace

TObjMolStyle::TObjMolStyle() : TGraphObjectStyle(TOPIC_STRUCTURE_OBJECTS) {}

bool TObjMolStyle::ServesTypeCode(TObjectType typeCode) const
{
    return typeCode == TObjectType::Structure;
}

std::string TObjMolStyle::PageCaption() const
{
    return core::LoadStringRes(IDS_STRUCTURE_PAGE);
}

void TObjMolStyle::CollectFrom(const TGraphObject& object)
{
    m_font.CollectFrom(object);
    m_font.Info.Style = AtomStyleWord(m_font.Info.Style);
    m_pen.CollectFrom(object);
}

void TObjMolStyle::ApplyTo(TGraphObject& object) const
{
    object.SetStyleAttribute(m_font.Info);
    object.SetStyleAttribute(m_pen.Info);
}

void TObjMolStyle::GetFont(std::optional<TGrFontInfo>& font) const
{
    TGrFontInfo own = m_font.Info;
    if (own.Style == mixed::MixedStyleWord)
        own.Style = BoldAndItalicMixed;
    MergeInto(font, own);
}

void TObjMolStyle::SetPen(const TGrPenInfo& pen)
{
    ApplyPenInfo(m_pen.Info, pen);
    m_pen.Info.Style = TLineStyle::Solid;
}

void TObjMolStyle::SetFont(const TGrFontInfo& font)
{
    ApplyFontInfo(m_font.Info, font);
    m_font.Info.Style = AtomStyleWord(font.Style);
}

TGrSubDlgControl* TObjMolStyle::CreatePage(TControl* panel, const TRect& bounds)
{
    return &Make<TObjMolControl>(panel, bounds, m_font.Info, m_pen.Info);
}

void TObjMolStyle::ReadFromPage(TPageControl& page)
{
    const auto& tabs = static_cast<TObjMolControl&>(page);
    m_font.Info = tabs.AtomTab.GetStyle();
    m_pen.Info = tabs.BondTab.GetStyle();
}

void TObjMolStyle::UpdatePage(TPageControl& page) const
{
    const auto& tabs = static_cast<TObjMolControl&>(page);
    tabs.AtomTab.SetStyle(m_font.Info);
    tabs.BondTab.SetStyle(m_pen.Info);
}

void TObjMolStyle::TakeGroup(const TDrStyleGroup& group)
{
    m_pen.Take(group.Pen);
    m_font.Take(group.Font);
    m_font.Info.Style = AtomStyleWord(m_font.Info.Style);
}

void TObjMolStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    GetFont(group.Font);
}

} // namespace qor::drawmode
