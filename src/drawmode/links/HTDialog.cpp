#include "drawmode/links/HTDialog.h"

#include "controls/pickers/DropDownButtons.h"
#include "controls/values/PanelValueEdits.h"
#include "drawmode/res/Links.rh"
#include "lib/core/ErrorBox.h"
#include "lib/core/Exceptions.h"

namespace qor::drawmode {

using namespace controls;
using namespace document;
using namespace window;

namespace {

constexpr int LastPage = 100;
constexpr int KindCount = static_cast<int>(TLinkKind::WebPage) + 1;
static_assert(THTDialog::DestroyLink == IDC_DESTROY);

} // namespace

THTDialog::THTDialog(gui::TComponent* owner, unsigned disabledKinds, std::string basePath, bool showDestroy,
                     THTDialogOptions& options)
    : TLinkDialogBase(owner, IDD_LINK, std::move(basePath)), m_options(options), m_disabledKinds(disabledKinds),
      m_kinds(this, {IDC_GO_TO, IDC_EXECUTE, IDC_STEP_BACK, IDC_QUIT, IDC_GO_TO_WEB}),
      m_targets(this, {IDC_THIS_DOCUMENT, IDC_OTHER_DOCUMENT}),
      m_page(gui::Make<TPnlIntValueEdit>(this, IDC_LINK_PAGE, 1, LastPage, 1)),
      m_colourFrom(gui::Make<TColorButton>(this, IDC_LINK_COLOR_FROM)),
      m_colourTo(gui::Make<TColorButton>(this, IDC_LINK_COLOR_TO))
{
    HelpContext = TOPIC_LINK_DIALOG;
    SetText(core::LoadStringRes(options.Link.Spatial ? IDS_SPATIAL_LINK : IDS_OBJECTIVE_LINK));
    ShowDlgItem(IDC_DESTROY, showDestroy);
    BindField(IDC_DOCUMENT, [this] { ChooseOtherDocument(); });
    BindField(IDC_LINK_PROGRAM, [this] { m_kinds.SelectById(IDC_EXECUTE); });
    BindField(IDC_WEB_PAGE, [this] { m_kinds.SelectById(IDC_GO_TO_WEB); });
    BindField(IDC_LINK_SOUND, [this] { CheckDlgButton(IDC_PLAY_SOUND, true); });
    m_page.OnChange = [this](auto&&...) {
        if (m_page.Focused())
            m_kinds.SelectById(IDC_GO_TO);
    };
}

int THTDialog::ExecuteModal()
{
    try {
        core::NotImplementedPrompt();
    } catch (const core::EAbort&) {
        return gui::IDCANCEL;
    }
    return TLinkDialogBase::ExecuteModal();
}

void THTDialog::TransferData(TTransfer direction)
{
    if (direction == TTransfer::ToControls) {
        ShowLink(m_options.Link);
        DisableKinds();
    } else if (direction == TTransfer::FromControls) {
        ReadLink(m_options.Link);
    }
}

void THTDialog::ShowLink(const THTLink& link)
{
    int kind = static_cast<int>(link.Kind);
    for (int other = 0; (kind >= KindCount || IsDisabled(kind)) && other < KindCount; ++other)
        if (!IsDisabled(other))
            kind = other;

    const auto is = [kind](TLinkKind wanted) { return kind == static_cast<int>(wanted); };
    m_page.SetIntValue(is(TLinkKind::GoToPage) ? std::max(link.Page, 1) : 1);
    if (is(TLinkKind::GoToPage))
        ShowFileName(IDC_DOCUMENT, link.Target);
    else if (is(TLinkKind::Execute))
        ShowFileName(IDC_LINK_PROGRAM, link.Target);
    else if (is(TLinkKind::WebPage))
        SetDlgItemText(IDC_WEB_PAGE, link.Target);
    ShowFileName(IDC_LINK_SOUND, link.SoundFile);

    m_kinds.SetSelection(kind);
    m_targets.SelectById(is(TLinkKind::GoToPage) && !link.Target.empty() ? IDC_OTHER_DOCUMENT : IDC_THIS_DOCUMENT);
    CheckDlgButton(IDC_PLAY_SOUND, link.PlaySound);
    m_colourFrom.SetColor(link.ColorFrom);
    m_colourTo.SetColor(link.ColorTo);
}

void THTDialog::DisableKinds()
{
    const std::vector<int> itemsOfKind[KindCount]{
        {IDC_GO_TO, IDC_THIS_DOCUMENT, IDC_OTHER_DOCUMENT, IDC_DOCUMENT, IDC_BROWSE_DOCUMENT, IDC_LINK_PAGE},
        {IDC_EXECUTE, IDC_LINK_PROGRAM, IDC_BROWSE_PROGRAM},
        {IDC_STEP_BACK},
        {IDC_QUIT},
        {IDC_GO_TO_WEB, IDC_WEB_PAGE}};
    for (int kind = 0; kind < KindCount; ++kind)
        for (const int id : itemsOfKind[kind])
            EnableDlgItem(id, !IsDisabled(kind));
}

bool THTDialog::CanClose()
{
    const auto filled = [this](bool needed, int id, int messageId) { return !needed || RequireText(id, messageId); };
    return m_kinds.GetSelection() >= 0 &&
           filled(IsDlgButtonChecked(IDC_GO_TO) && IsDlgButtonChecked(IDC_OTHER_DOCUMENT), IDC_DOCUMENT,
                  IDS_NO_ACTION_FILE) &&
           filled(IsDlgButtonChecked(IDC_EXECUTE), IDC_LINK_PROGRAM, IDS_NO_PROGRAM) &&
           filled(IsDlgButtonChecked(IDC_GO_TO_WEB), IDC_WEB_PAGE, IDS_NO_WEB_PAGE) &&
           filled(IsDlgButtonChecked(IDC_PLAY_SOUND), IDC_LINK_SOUND, IDS_NO_SOUND_FILE);
}

void THTDialog::ReadLink(THTLink& link)
{
    link.Kind = static_cast<TLinkKind>(m_kinds.GetSelection());
    switch (link.Kind) {
    case TLinkKind::GoToPage:
        link.Target = IsDlgButtonChecked(IDC_OTHER_DOCUMENT) ? FileNameIn(IDC_DOCUMENT) : std::string();
        link.Page = m_page.GetIntValue();
        break;
    case TLinkKind::Execute:
        link.Target = FileNameIn(IDC_LINK_PROGRAM);
        break;
    case TLinkKind::StepBack:
        link.Target.clear();
        link.Page = 1;
        break;
    case TLinkKind::Quit:
        break;
    case TLinkKind::WebPage:
        link.Target = GetDlgItemText(IDC_WEB_PAGE);
    }
    link.PlaySound = IsDlgButtonChecked(IDC_PLAY_SOUND);
    link.SoundFile = FileNameIn(IDC_LINK_SOUND);
    link.ColorFrom = m_colourFrom.GetColor();
    link.ColorTo = m_colourTo.GetColor();
}

void THTDialog::ChooseOtherDocument()
{
    m_kinds.SelectById(IDC_GO_TO);
    m_targets.SelectById(IDC_OTHER_DOCUMENT);
}

bool THTDialog::BrowseFor(int id, int titleId, const core::TTextOrId& type, const core::TTextOrId& mask)
{
    appbase::TFileFilters filters;
    appbase::AddFileFilter(filters, type, mask);
    appbase::AddFileFilter(filters, "", "*.*");
    return Browse(id, titleId, std::move(filters)) != 0;
}

void THTDialog::ControlClicked(int id)
{
    switch (id) {
    case IDC_BROWSE_DOCUMENT:
        if (BrowseFor(IDC_DOCUMENT, IDS_SELECT_DOCUMENT, "Vardex 2.0 Document", "*.vx2"))
            ChooseOtherDocument();
        break;
    case IDC_BROWSE_PROGRAM:
        if (BrowseFor(IDC_LINK_PROGRAM, IDS_SELECT_PROGRAM, IDS_PROGRAM_TYPE, IDS_PROGRAM_MASK))
            m_kinds.SelectById(IDC_EXECUTE);
        break;
    case IDC_BROWSE_LINK_SOUND:
        if (BrowseFor(IDC_LINK_SOUND, IDS_SELECT_SOUND, IDS_WAVE_TYPE, IDS_WAVE_MASK))
            CheckDlgButton(IDC_PLAY_SOUND, true);
        break;
    case IDC_DESTROY:
        if (CanClose()) {
            ReadLink(m_options.Link);
            EndModalRun(DestroyLink);
        }
        break;
    default:
        m_kinds.SelectById(id);
        m_targets.SelectById(id);
    }
}

} // namespace qor::drawmode
