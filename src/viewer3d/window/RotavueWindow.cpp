#include "viewer3d/window/RotavueWindow.h"

#include "appbase/BaseMainWindow.h"
#include "appbase/Messages.h"
#include "appbase/files/PathTexts.h"
#include "controls/Messages.h"
#include "controls/lines/ColorTextButton.h"
#include "controls/lines/DocumentControls.h"
#include "controls/toolbars/Toolbar.h"
#include "lib/core/CommandLine.h"
#include "lib/window/menus/Menus.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/system/CodePages.h"
#include "viewer3d/dialogs/ColorDialog.h"
#include "viewer3d/dialogs/RadiiDialog.h"
#include "viewer3d/model/K3DMolecule.h"
#include "viewer3d/printing/PrintManager.h"
#include "viewer3d/res/Viewer.rh"

#include <cmath>

namespace qor::viewer3d {

using namespace controls;
using namespace gui;
using namespace window;

namespace {

constexpr COLORREF Blue = RGB(0, 0, 255), Red = RGB(255, 0, 0), DarkRed = RGB(128, 0, 0);
constexpr int CaptionLength = 80;

/// The size of the balls changes in steps of 5 %.
constexpr int BallSteps = 20;

int BallStep()
{
    return static_cast<int>(std::lround(DisplayDefaults().BallFactor * BallSteps));
}

TCommentControl& MakeField(TStatusLine& line, const char* text, COLORREF colour)
{
    auto& field = Make<TCommentControl>(&line, &line, text);
    field.SetTextColor(colour);
    return field;
}

/// What a check button posts as it goes up.
constexpr unsigned ForUncheck(int command)
{
    return ForCommand(command + UncheckCommandOffset);
}

} // namespace

TRotavueWindow::TRotavueWindow(appbase::TBaseMainWindow& mainWindow, appbase::TVardex* editor)
    : TWithEditWindow(mainWindow, editor), m_toolBar(Make<THelpToolBar>(this, TBarOrientation::Top, IDT_VIEWER)),
      m_statusLine(Make<TStatusLine>(this, TDockSide::Bottom)), m_fileNameField(Make<TFileNameControl>(m_statusLine)),
      m_flatField(MakeField(m_statusLine, "2D", Red)), m_measurementField(MakeField(m_statusLine, "", Blue)),
      m_gradientField(MakeField(m_statusLine, "", Blue)),
      m_cancelButton(Make<TSLColorTextButton>(&m_statusLine, &m_statusLine, "CANCEL", CM_CANCEL_OPTIMIZING))
{
    SetFlagBits(WindowFlag::NoErase);
    SetWindowMenu(LoadMenuResource(system::ThisModule(), IDM_VIEWER));
    Accelerators = LoadAccelerators(system::ThisModule(), IDA_VIEWER);
    SetCommandHelp(IDH_VIEWER);
    AddCommandHelpRange(CM_FIRST_RECENT, CM_LAST_RECENT, TOPIC_OPEN);
    m_toolBar.HelpContext = TOPIC_TOOL_BAR;
    m_statusLine.SetHelpContext(TOPIC_STATUS_LINE);
    m_cancelButton.SetColors(Red, DarkRed);
    ReadPreferences();
}

TRotavueWindow::~TRotavueWindow() = default;

const THandlerTable& TRotavueWindow::Handlers() const
{
    using TSelf = TRotavueWindow;
    constexpr auto chooseStyle = [](TSelf& self, TMessage& message) {
        self.SetStyle(static_cast<TDisplayStyle>(CommandId(message)));
    };
    // clang-format off
    static const THandlerTable table{TWithEditWindow::Handlers(), {
        {WM_MOUSEMOVE, &TSelf::WMMouseMove},
        {WM_LBUTTONUP, &TSelf::WMLButtonUp},
        {WM_RBUTTONDOWN, &TSelf::WMRButtonDown},
        {WM_KEYDOWN, &TSelf::WMKeyDown},
        {WM_GETDLGCODE, [](TSelf&, TMessage& message) { message.Result = DLGC_WANTARROWS; }},
        {WM_TIMER, &TSelf::WMTimer},
        {WM_INITMENUPOPUP, &TSelf::WMInitMenuPopup},
        {WM_REDOCK, &TSelf::Arrange},
        {WM_EDITORREQUEST, &TSelf::WMOptimizerNotify},
        {appbase::WM_FILESDROPPED, &TSelf::OpenDroppedFile},

        {ForCommand(CM_OPEN_MODEL), &TSelf::Open},
        {ForCommand(CM_CLOSE_MODEL), &TSelf::CloseDocument},
        {ForCommand(CM_SAVE_MODEL), [](TSelf& self) { self.Save(); }},
        {ForCommand(CM_SAVE_MODEL_AS), [](TSelf& self) { self.SaveDocument(); }},
        {ForCommand(CM_COPY_MODEL), &TSelf::CopyToClipboard},
        {ForCommand(CM_PRINT_MODEL), &TSelf::Print},
        {ForCommand(CM_SET_UP_PRINTER), [](TSelf& self) { SharedPrinter().Setup(self.MainWindow()); }},
        {ForCommands(CM_FIRST_RECENT, CM_LAST_RECENT), &TSelf::OpenRecentFile},

        {ForCommands(CM_WIREFRAME, CM_SPACEFILL), chooseStyle},
        {ForCommands(CM_DOTS_ONLY, CM_DISKS), chooseStyle},
        {ForCommand(CM_WITH_DOTS), [](TSelf& self) { self.SetDots(!self.m_holder.Buffer.DotsOn); }},
        {ForUncheck(CM_WITH_DOTS), [](TSelf& self) { self.SetDots(false); }},

        {ForCommands(CM_DISTANCE, CM_TORSION_ANGLE), &TSelf::ToggleMeasure},
        {{ForUncheck(CM_DISTANCE), ForUncheck(CM_TORSION_ANGLE)}, [](TSelf& self) { self.SetMeasure(TMeasure::None); }},
        {ForCommand(CM_OPTIMIZE), &TSelf::Optimize3D},
        {ForCommand(CM_AUTO_ROTATE), [](TSelf& self) { self.ToggleRotation(TRotation::Plain); }},
        {ForCommand(CM_AUTO_STYLE), [](TSelf& self) { self.ToggleRotation(TRotation::ChangingStyle); }},
        {{ForUncheck(CM_AUTO_ROTATE), ForUncheck(CM_AUTO_STYLE)}, [](TSelf& self) { self.SetRotation(TRotation::Off); }},

        {ForCommand(CM_COLORS), &TSelf::EditColours},
        {ForCommand(CM_RADII), &TSelf::EditRadii},
        {ForCommand(CM_INCREASE_RADII), [](TSelf& self) { self.StepBallFactor(+1); }},
        {ForCommand(CM_DECREASE_RADII), [](TSelf& self) { self.StepBallFactor(-1); }},
        {ForCommand(CM_DEFAULT_FOLDER), &TSelf::ChooseDefaultFolder},
        {ForCommand(CM_PROMPT_CHANGES), &TSelf::TogglePromptChanges},
        {ForCommand(CM_LOAD_SETTINGS), &TSelf::LoadSettings},
        {ForCommand(CM_SAVE_SETTINGS), &TSelf::SaveSettings},
        {ForCommand(CM_SET_DEFAULT_SETTINGS), &TSelf::SetDefaultSettings},
        {ForCommand(CM_RESTORE_SETTINGS), &TSelf::RestoreDefaultSettings},
    }};
    // clang-format on
    return table;
}

void TRotavueWindow::InitWindow()
{
    TWithEditWindow::InitWindow();
    m_statusLine.InsertLeft(-1, &m_fileNameField);
    ShowDocumentName();
    EnableDocumentCommands();
    SetStyle(TDisplayStyle::Wireframe);
    Arrange();
}

void TRotavueWindow::BeforeDestroy()
{
    EndEmbeddedEditing();
    m_recentFiles.Add(m_documentFile);
    m_recentFiles.Save(SettingsSection);
}

void TRotavueWindow::UpdateCaption()
{
    TWithEditWindow::UpdateCaption();
    if (MainWindow() && !m_captionName.empty())
        appbase::SetCaptionDocument(MainWindow()->Handle(),
                                    core::ShortenPath(system::FromUtf8(m_captionName), CaptionLength));
}

// Layout and painting

void TRotavueWindow::WMSize(TMessage& message)
{
    TWithEditWindow::WMSize(message);
    Arrange();
}

void TRotavueWindow::Arrange()
{
    m_pictureArea = ClientRect();
    m_mouse.SetArea(m_pictureArea.Size());
    m_toolBar.Perform(WM_DOCK, 1, ToParam(&m_pictureArea));
    m_statusLine.Perform(WM_DOCK, 1, ToParam(&m_pictureArea));
    m_holder.Resize(m_pictureArea.Size());
    Invalidate();
}

TRect TRotavueWindow::PictureRect() const
{
    const int side = m_holder.Buffer.Side();
    return TRect::At(m_pictureArea.Centre() - TPoint{side / 2, side / 2}, {side, side});
}

void TRotavueWindow::DrawContents(HDC dc, const PAINTSTRUCT& paint)
{
    m_holder.Render();
    FillRect(dc, paint.Paint, m_holder.BackgroundColor());
    StretchDIBits(dc, PictureRect(), m_holder.Picture());
}

// The state of the commands

void TRotavueWindow::CheckCommand(int command, bool checked)
{
    m_toolBar.CheckTool(command, checked);
    MenuCheckItem(WindowMenu(), command, checked ? MF_CHECKED : MF_UNCHECKED);
}

void TRotavueWindow::EnableCommand(int command, bool enabled)
{
    m_toolBar.EnableTool(command, enabled);
    MenuEnableItem(WindowMenu(), command, enabled ? MF_ENABLED : MF_GRAYED);
}

void TRotavueWindow::EnableDocumentCommands()
{
    for (const int command : {CM_SAVE_MODEL, CM_SAVE_MODEL_AS, CM_CLOSE_MODEL, CM_PRINT_MODEL, CM_COPY_MODEL,
                              CM_OPTIMIZE, CM_DISTANCE, CM_BOND_ANGLE, CM_TORSION_ANGLE})
        EnableCommand(command, m_holder.Molecule.has_value());
    EnableRadiusCommands();
}

void TRotavueWindow::EnableRadiusCommands()
{
    const bool hasBalls = m_holder.Molecule && m_holder.Style == TDisplayStyle::BallsAndSticks;
    EnableCommand(CM_INCREASE_RADII, hasBalls && BallStep() < BallSteps - 1);
    EnableCommand(CM_DECREASE_RADII, hasBalls && BallStep() > 1);
}

void TRotavueWindow::UpdateFlatField()
{
    m_statusLine.HideControl(&m_flatField);
    if (m_holder.Molecule && IsFlat(*m_holder.Molecule))
        m_statusLine.InsertLeft(1, &m_flatField);
}

// Styles, radii and colours

void TRotavueWindow::SetStyle(TDisplayStyle style)
{
    for (const int command : {CM_WIREFRAME, CM_STICKS, CM_BALLS_AND_STICKS, CM_SPACEFILL, CM_DOTS_ONLY, CM_DISKS})
        CheckCommand(command, command == static_cast<int>(style));
    if (std::exchange(m_holder.Style, style) != style) {
        SetModified();
        Invalidate();
    }
    EnableCommand(CM_WITH_DOTS, style != TDisplayStyle::Spacefill && style != TDisplayStyle::DotsOnly);
    EnableRadiusCommands();
}

void TRotavueWindow::SetDots(bool on)
{
    m_holder.Buffer.DotsOn = on;
    UpdateDotsCommands();
    SetModified();
}

void TRotavueWindow::UpdateDotsCommands()
{
    const bool on = m_holder.Buffer.DotsOn;
    CheckCommand(CM_WITH_DOTS, on);
    EnableCommand(CM_SPACEFILL, !on);
    EnableCommand(CM_DOTS_ONLY, !on);
    Invalidate();
}

void TRotavueWindow::ShowSettings()
{
    m_holder.ApplyColours();
    SetStyle(m_holder.NormalizeStyle(m_holder.Style));
    UpdateDotsCommands();
    m_holder.Refit();
}

void TRotavueWindow::StepBallFactor(int steps)
{
    DisplayDefaults().BallFactor = static_cast<float>(std::clamp(BallStep() + steps, 1, BallSteps - 1)) / BallSteps;
    EnableRadiusCommands();
    SetModified();
    Invalidate();
}

void TRotavueWindow::EditRadii()
{
    if (!m_radiiDialog)
        m_radiiDialog = std::make_unique<TRadiiDialog>();
    if (!m_radiiDialog->Execute(m_holder.Elements.Radii))
        return;
    m_holder.SaveAsDefaults();
    m_holder.Refit();
    SetModified();
    Invalidate();
}

void TRotavueWindow::EditColours()
{
    if (!m_colorDialog)
        m_colorDialog = std::make_unique<TColorDialog>();
    if (!m_colorDialog->Execute(m_holder.Elements.Colours, m_holder.BackgroundColour, m_holder.SelectionColour))
        return;
    m_holder.SaveAsDefaults();
    m_holder.ApplyColours();
    SetModified();
    Invalidate();
}

void TRotavueWindow::Print()
{
    // A copy, since the window goes on painting and turning its own while the job asks for a file.
    TMolHolder model = m_holder;
    T3DPrintManager manager(MainWindow()->Handle(), "3D Model");
    if (!manager.Print([&](HDC dc, const TRect& page) { PrintPicture(model, dc, page); }))
        ErrorMessageBox({}, "Print Error", "The model could not be printed on the %s printer.",
                        SharedPrinter().DeviceName());
}

} // namespace qor::viewer3d
