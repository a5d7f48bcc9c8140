#include "drawmode/panels/FontPages.h"

#include "controls/mixed/MixedControls.h"
#include "drawmode/styles/StyleGroup.h"

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;
using namespace window;

namespace {

constexpr int IdFace = 101, IdSize = 102, IdColour = 103;
constexpr int IdStyleRow = 104, IdPreview = 105, IdPreviewFrame = 106, IdTogglePreview = 71;
constexpr int IdSuperscript = 108, IdSubscript = 109;
constexpr int IdArtistic = 101, IdAngle = 103;
constexpr int TenthsPerDegree = 10;
constexpr TValueRange AngleRange{-360, 360, 5};

/// Posted, since a combo box reports a choice before its field shows it.
constexpr unsigned WM_FONTEDITED = 0x46A;

/// A check box, and the values of its field of the style word.
struct TAttribute
{
    int Id;
    std::uint16_t On;
    std::uint16_t Mixed;
};

constexpr TAttribute Attributes[] = {
    {104, FontBold, 2 * FontBold},
    {105, FontItalic, 2 * FontItalic},
    {106, FontUnderline, 2 * FontUnderline},
    {107, FontStrikeOut, 2 * FontStrikeOut},
    {IdSuperscript, FontSuperscript, FontPosition},
    {IdSubscript, FontSubscript, FontPosition},
};

} // namespace

TFontPage::TFontPage(TControl* panel, TControl* pages, const TRecord& font, bool mixed)
    : TStylePage(panel, pages, mixed ? IDD_MIXED_FONT_PAGE : IDD_FONT_PAGE, font),
      m_face(Make<TFontNameCombo>(this, IdFace, mixed)), m_size(Make<TFontSizeCombo>(this, IdSize, mixed)),
      m_colour(Make<TColorButton>(this, IdColour))
{
    m_colour.MixedAllowed = mixed;
}

void TFontPage::ShowValues()
{
    m_face.ShowFontInfo(Info);
    m_size.ShowFontInfo(Info);
    m_colour.SetColor(Info.Color);
}

void TFontPage::ReadValues()
{
    m_face.StoreFontInfo(Info);
    m_size.StoreFontInfo(Info);
    Info.Color = m_colour.GetColor();
}

TFontStylePage::TFontStylePage(TControl* panel, TControl* pages, const TRecord& font)
    : TFontPage(panel, pages, font, false), m_style(Make<TFontStyleControl>(this, IdStyleRow)),
      m_preview(Make<TFontPreview>(this, IdPreview, IdPreviewFrame)),
      m_toggle(Make<TPanelSysButton>(this, IdTogglePreview, AddToolImageFromResource(IDB_COLLAPSE)))
{
    m_toggle.Placement = AlignRight | AlignMiddle;
}

const THandlerTable& TFontStylePage::Handlers() const
{
    static const THandlerTable table{TFontPage::Handlers(), {{WM_FONTEDITED, &TFontStylePage::RefreshPreview}}};
    return table;
}

void TFontStylePage::ShowValues()
{
    TFontPage::ShowValues();
    m_style.ShowFontInfo(Info);
    m_preview.SetFont(Info);
}

void TFontStylePage::ReadValues()
{
    TFontPage::ReadValues();
    m_style.StoreFontInfo(Info);
}

void TFontStylePage::SelectionChanged(int /*id*/)
{
    PostMessage(Handle(), WM_FONTEDITED);
}

void TFontStylePage::ControlClicked(int id)
{
    if (id == IdTogglePreview)
        TogglePreview();
    else
        SelectionChanged(id);
}

void TFontStylePage::TogglePreview()
{
    const bool show = !m_preview.Visible();
    for (const int id : {IdPreviewFrame, IdPreview})
        ShowDlgItem(id, show);
    m_toggle.SetImage(AddToolImageFromResource(show ? IDB_COLLAPSE : IDB_EXPAND));
    FitPageToContents(*this);
}

TFontStylePanel::TFontStylePanel(TComponent* owner, const TRecord& font, document::TGraphInterface* host)
    : TOnePagePanel(owner, {TPanelKind::Font, IDD_FONT_PANEL, IDS_FONT_PANEL, TOPIC_FONT_PANEL, StylePart::Font}, font,
                    host)
{}

TFontMixStylePage::TFontMixStylePage(TControl* panel, TControl* pages, const TRecord& font)
    : TFontPage(panel, pages, font, true)
{
    for (const TAttribute& attribute : Attributes)
        Make<TMixedCheckBox>(this, attribute.Id);
}

void TFontMixStylePage::ShowValues()
{
    TFontPage::ShowValues();
    for (const auto& [id, on, mixed] : Attributes) {
        const int field = Info.Style & (on | mixed);
        DlgItem<TOWLCheckBox>(id).SetCheck(field == on      ? BST_CHECKED
                                           : field == mixed ? BST_INDETERMINATE
                                                            : BST_UNCHECKED);
    }
}

void TFontMixStylePage::ReadValues()
{
    TFontPage::ReadValues();
    Info.Style = 0;
    for (const auto& [id, on, mixed] : Attributes)
        if (const int state = DlgItem<TOWLCheckBox>(id).GetCheck(); state != BST_UNCHECKED)
            Info.Style |= state == BST_CHECKED ? on : mixed;
}

void TFontMixStylePage::ControlClicked(int id)
{
    if (id != IdSuperscript && id != IdSubscript)
        return;
    const int state = DlgItem<TOWLCheckBox>(id).GetCheck();
    auto& other = DlgItem<TOWLCheckBox>(id == IdSuperscript ? IdSubscript : IdSuperscript);
    if (state == BST_INDETERMINATE)
        other.SetCheck(BST_INDETERMINATE);
    else if (state == BST_CHECKED || other.GetCheck() == BST_INDETERMINATE)
        other.SetCheck(BST_UNCHECKED);
}

TTextAttributesPage::TTextAttributesPage(TControl* panel, TControl* pages, const TRecord& attributes)
    : TStylePage(panel, pages, IDD_TEXT_ATTRIBUTES_PAGE, attributes),
      m_angle(Make<TDrPnlMixValueEdit>(this, IdAngle, TUnit::Degree, AngleRange))
{
    Make<TMixedCheckBox>(this, IdArtistic);
}

void TTextAttributesPage::ShowValues()
{
    const bool mixed = Info.Stretch == TTextStretch::Mixed;
    DlgItem<TOWLCheckBox>(IdArtistic).SetCheck(mixed ? BST_INDETERMINATE : static_cast<int>(Info.Stretch));
    m_angle.SetNumber(Info.Angle, TenthsPerDegree);
}

void TTextAttributesPage::ReadValues()
{
    const int state = DlgItem<TOWLCheckBox>(IdArtistic).GetCheck();
    Info.Stretch = state == BST_INDETERMINATE ? TTextStretch::Mixed : static_cast<TTextStretch>(state);
    Info.Angle = m_angle.GetNumber(TenthsPerDegree);
}

} // namespace qor::drawmode
