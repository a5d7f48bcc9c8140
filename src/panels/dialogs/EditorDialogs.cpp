#include "panels/dialogs/EditorDialogs.h"

#include "appbase/files/FileDialogs.h"
#include "controls/MainWindow.h"
#include "controls/pickers/DropDownButtons.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/messages/MessageBoxes.h"
#include "panels/res/Dialogs.rh"
#include "platform/system/FileSystem.h"

namespace qor::panels {

using namespace controls;
using namespace window;

namespace {

constexpr int MaxLineLength = 254;

} // namespace

TStringEditDlg::TStringEditDlg(int dialogId) : TGrModalDialog(ApplicationMainWindow(), dialogId)
{
    BindEdit(this, IDC_LINE, MaxLineLength);
}

bool TStringEditDlg::Execute(std::string& text)
{
    SetDlgItemText(IDC_LINE, text);
    if (ExecuteModal() != gui::IDOK)
        return false;
    text = GetDlgItemText(IDC_LINE);
    return true;
}

TPageColorDlg::TPageColorDlg(gui::COLORREF& colour)
    : TGrModalDialog(ApplicationMainWindow(), IDD_PAGE_COLOR), m_colour(colour),
      m_button(gui::Make<TColorButton>(this, IDC_PAGE_COLOR))
{}

void TPageColorDlg::TransferData(TTransfer direction)
{
    if (direction == TTransfer::FromControls)
        m_colour = m_button.GetColor();
    else if (direction == TTransfer::ToControls)
        m_button.SetColor(m_colour);
}

TEnterQorNameDlg::TEnterQorNameDlg(std::string_view caption, int helpContext, int maxLength, std::string& text)
    : TGrModalDialog(ApplicationMainWindow(), IDD_ENTER_NAME), m_text(text)
{
    HelpContext = helpContext;
    if (!caption.empty())
        SetText(caption);
    BindEdit(this, IDC_SOURCE_TEXT, maxLength)->SetText(text.substr(0, maxLength));
}

bool TEnterQorNameDlg::CanClose()
{
    m_text = GetDlgItemText(IDC_SOURCE_TEXT);
    return true;
}

TRunQuilletDlg::TRunQuilletDlg(std::string& program, std::string& parameters)
    : TGrModalDialog(ApplicationMainWindow(), IDD_RUN_QUILLET), m_program(program), m_parameters(parameters)
{
    HelpContext = TOPIC_RUN_QUILLET;
    ShowProgram(program);
    SetDlgItemText(IDC_PARAMETERS, parameters);
}

const THandlerTable& TRunQuilletDlg::Handlers() const
{
    static const THandlerTable table{TGrModalDialog::Handlers(), {{ForChild(IDC_BROWSE), &TRunQuilletDlg::Browse}}};
    return table;
}

void TRunQuilletDlg::ShowProgram(const std::string& path)
{
    SetDlgItemText(IDC_PROGRAM, system::FromUtf8(path));
}

std::string TRunQuilletDlg::TypedProgram() const
{
    return system::ToUtf8(GetDlgItemText(IDC_PROGRAM));
}

void TRunQuilletDlg::Browse()
{
    appbase::TFileFilters filters;
    int filter = appbase::AddFileFilter(filters, IDS_QUILLET_PROGRAMS, IDS_QUILLET_MASK);
    std::string path = TypedProgram();
    if (appbase::OpenFileDialog(this, path, filter, filters, {.Title = IDS_RUN_PROGRAM, .HelpContext = HelpContext}))
        ShowProgram(path);
}

bool TRunQuilletDlg::CanClose()
{
    if (!system::FileExists(TypedProgram())) {
        ErrorMessageBox(Handle(), "Invalid Data", "File %s not found.", GetDlgItemText(IDC_PROGRAM));
        return false;
    }
    m_program = TypedProgram();
    m_parameters = GetDlgItemText(IDC_PARAMETERS);
    return true;
}

} // namespace qor::panels
