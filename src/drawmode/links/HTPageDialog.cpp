#include "drawmode/links/HTPageDialog.h"

#include "controls/pickers/DropDownButtons.h"
#include "controls/values/PanelValueEdits.h"
#include "document/model/GraphDocument.h"
#include "drawmode/links/HTDialog.h"
#include "drawmode/links/PageOptionControls.h"
#include "drawmode/res/Links.rh"
#include "lib/core/Numbers.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::drawmode {

using namespace controls;
using namespace document;
using namespace window;

namespace {

constexpr float TenthsPerSecond = 10;
constexpr float DelayStep = 0.1F;
constexpr float MaxDelay = 600;

} // namespace

THTPageDialog::THTPageDialog(gui::TComponent* owner, const TPicture& picture, THTPageOptions& options)
    : TLinkDialogBase(owner, IDD_PAGE_OPTIONS, picture.Document()->FileName), m_options(options),
      m_working(picture.Document(), options), m_pageIndex(picture.Document()->IndexOfPicture(&picture)),
      m_soundKinds(this, {IDC_NO_SOUND, IDC_WAVE, IDC_MIDI}), m_zoom(gui::Make<THTZoomControl>(this, IDC_PAGE_ZOOM)),
      m_effect(gui::Make<THTEffectList>(this, IDC_EFFECT)),
      m_delay(gui::Make<TDrPnlValueEdit>(this, IDC_DELAY, graphics::TUnit::None, DelayStep, MaxDelay, DelayStep)),
      m_colourFrom(gui::Make<TColorButton>(this, IDC_PAGE_COLOR_FROM)),
      m_colourTo(gui::Make<TColorButton>(this, IDC_PAGE_COLOR_TO)),
      m_bitmapFrom(gui::Make<TBMPChooseButton>(this, IDC_BITMAP_FROM, m_working.Picture, m_working.BitmapFrom)),
      m_bitmapTo(gui::Make<TBMPChooseButton>(this, IDC_BITMAP_TO, m_working.Picture, m_working.BitmapTo))
{
    HelpContext = TOPIC_PAGE_OPTIONS;
    BindField(IDC_PAGE_SOUND);
}

void THTPageDialog::TransferData(TTransfer direction)
{
    if (direction == TTransfer::ToControls)
        ShowOptions();
    else if (direction == TTransfer::FromControls)
        ReadOptions();
}

void THTPageDialog::ShowOptions()
{
    CheckDlgButton(IDC_PRESENTATION, m_working.PresentationEnabled);
    CheckDlgButton(IDC_TUTORIAL, m_working.TutorialMode);
    m_zoom.SetZoom(m_working.Zoom);
    m_delay.SetValue(static_cast<float>(m_working.Delay) / TenthsPerSecond);
    m_soundKinds.SetSelection(static_cast<int>(m_working.SoundKind));
    ShowFileName(IDC_PAGE_SOUND, m_working.SoundFile);
    m_colourFrom.SetColor(m_working.ColorFrom);
    m_colourTo.SetColor(m_working.ColorTo);
    m_effect.SetEffect(m_working.Effect);
    ShowLinkCaptions();
}

void THTPageDialog::ShowLinkCaptions()
{
    using core::LoadStringRes;
    SetDlgItemText(IDC_NEXT_LINK, LoadStringRes(m_working.NextLink ? IDS_MODIFY_NEXT_LINK : IDS_DEFINE_NEXT_LINK));
    SetDlgItemText(IDC_NEXT_EXEC, LoadStringRes(m_working.NextExecLink ? IDS_MODIFY_NEXT_EXEC : IDS_DEFINE_NEXT_EXEC));
}

bool THTPageDialog::CanClose()
{
    if (!m_zoom.GetZoom()) {
        Refuse(IDC_PAGE_ZOOM, IDS_INCORRECT_ZOOM);
        return false;
    }
    return m_soundKinds.GetSelection() <= 0 || RequireText(IDC_PAGE_SOUND, IDS_NO_SOUND_FILE);
}

void THTPageDialog::ReadOptions()
{
    m_working.Zoom = m_zoom.GetZoom().value_or(THTPageSettings::ZoomFitAll);
    m_working.SoundKind = static_cast<TSoundKind>(std::max(m_soundKinds.GetSelection(), 0));
    m_working.SoundFile = m_working.SoundKind == TSoundKind::None ? std::string() : FileNameIn(IDC_PAGE_SOUND);
    m_working.PresentationEnabled = IsDlgButtonChecked(IDC_PRESENTATION);
    m_working.TutorialMode = IsDlgButtonChecked(IDC_TUTORIAL);
    m_working.Delay = core::TrueRound(m_delay.GetValue() * TenthsPerSecond);
    m_working.ColorFrom = m_colourFrom.GetColor();
    m_working.ColorTo = m_colourTo.GetColor();
    m_working.Effect = m_effect.GetEffect();
    m_options.Assign(m_working);
}

void THTPageDialog::ControlClicked(int id)
{
    switch (id) {
    case IDC_NEXT_LINK:
        return EditLink(m_working.NextLink, LinkKindBit(TLinkKind::Execute), m_pageIndex);
    case IDC_NEXT_EXEC:
        return EditLink(m_working.NextExecLink, ~LinkKindBit(TLinkKind::Execute), 0);
    case IDC_BROWSE_PAGE_SOUND:
        return BrowseForSound();
    case IDC_BITMAP_FROM:
        return m_bitmapFrom.Choose();
    case IDC_BITMAP_TO:
        return m_bitmapTo.Choose();
    case IDC_DELETE_BITMAPS:
        return DeleteBitmaps();
    default:
        m_soundKinds.SelectById(id);
    }
}

void THTPageDialog::EditLink(std::optional<THTLink>& link, unsigned disabledKinds, int pageIndex)
{
    THTDialogOptions options = link ? THTDialogOptions(*link) : THTDialogOptions(false, pageIndex, &m_working);
    const int answer = THTDialog(this, disabledKinds, BasePath(), link.has_value(), options).ExecuteModal();
    if (answer == gui::IDOK)
        link = options.Link;
    else if (answer == THTDialog::DestroyLink)
        link.reset();
    else
        return;
    CheckDlgButton(IDC_PRESENTATION, m_working.NextLink || m_working.NextExecLink);
    ShowLinkCaptions();
}

void THTPageDialog::BrowseForSound()
{
    // A filter has the number of its kind of sound.
    appbase::TFileFilters filters;
    appbase::AddFileFilter(filters, IDS_WAVE_TYPE, IDS_WAVE_MASK);
    const int midi = appbase::AddFileFilter(filters, IDS_MIDI_TYPE, IDS_MIDI_MASK);
    if (const int used = Browse(IDC_PAGE_SOUND, IDS_SELECT_SOUND, filters, std::max(m_soundKinds.GetSelection(), 1)))
        m_soundKinds.SelectById(used == midi ? IDC_MIDI : IDC_WAVE);
}

void THTPageDialog::DeleteBitmaps()
{
    if (!m_working.BitmapFrom && !m_working.BitmapTo)
        return;
    if (ShowMessageBox(Handle(), IDS_PAGE_OPTIONS, IDS_DELETE_BITMAPS, gui::MB_YESNO | gui::MB_ICONQUESTION) ==
        gui::IDYES) {
        m_bitmapFrom.Clear();
        m_bitmapTo.Clear();
    }
}

} // namespace qor::drawmode
