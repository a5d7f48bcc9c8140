// The optimiser runs inside the command, and sends the view its progress.

#include "appbase/BaseApp.h"
#include "controls/lines/ColorTextButton.h"
#include "controls/toolbars/Toolbar.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/MessageQueue.h"
#include "viewer3d/model/OptimizerGeometry.h"
#include "viewer3d/window/RotavueWindow.h"

namespace qor::viewer3d {

using namespace bindings;
using namespace gui;
using namespace window;

namespace {

constexpr std::chrono::seconds GeometryInterval{5};

std::optional<T3DMolInfo4Vardex> ReadGeometry(LPARAM block)
{
    try {
        core::TGMStream stream(reinterpret_cast<system::HGLOBAL>(block));
        return T3DMolInfo4Vardex(stream);
    } catch (const core::EQorException&) {
        return std::nullopt;
    }
}

} // namespace

void TRotavueWindow::Optimize3D()
{
    if (!m_holder.Molecule || m_holder.Molecule->Count() == 0) {
        ErrorMessageBox({}, CannotOptimizeCaption, "Structure is absent");
        return;
    }
    molecule::T3DCoordMolecule structure = ToOptimizerAxes(m_drawing.value_or(*m_holder.Molecule));
    structure.NumberFragments();
    if (!CheckStructureFor3D(structure, true))
        return;

    const appbase::TBusyScope busy;
    m_beforeOptimizing = m_holder.Molecule;
    const T3DOptimizeDLL optimizer;
    if (optimizer.Optimize(structure, Handle()))
        return;
    EndOptimizeUI();
    if (const std::string error = optimizer.GetLastErrorText(); !error.empty())
        ErrorMessageBox({}, CannotOptimizeCaption, "%s", error);
}

void TRotavueWindow::WMOptimizerNotify(TMessage& message)
{
    message.Result = 1;
    switch (message.WParam) {
    case LibraryAnswer::Started:
        BeginOptimizeUI();
        break;
    case LibraryAnswer::Progress:
        m_gradientField.SetText(PointerFromParam<const char>(message.LParam));
        m_statusLine.Update();
        break;
    case LibraryAnswer::Geometry:
        message.Result = OnIntermediateGeometry(message.LParam);
        break;
    case LibraryAnswer::FinalGeometry:
        ApplyGeometry(message.LParam);
        EndOptimizeUI();
        break;
    default:
        message.Result = 0;
    }
}

void TRotavueWindow::BeginOptimizeUI()
{
    m_cancelRequested = false;
    m_nextGeometryDue = {};
    EnableAllTools(false);
    m_statusLine.HideControl(&m_measurementField);
    m_gradientField.SetText("Grad:             ");
    m_statusLine.InsertLeft(-1, &m_gradientField);
    m_statusLine.InsertLeft(-1, &m_cancelButton);
    if (m_measurement.Mode() != TMeasure::None)
        m_statusLine.InsertLeft(-1, &m_measurementField);
    Update();
}

void TRotavueWindow::EndOptimizeUI()
{
    m_statusLine.HideControl(&m_cancelButton);
    m_statusLine.HideControl(&m_gradientField);
    m_cancelButton.SetPressed(false);
    m_beforeOptimizing.reset();
    UpdateFlatField();
    EnableAllTools(true);
    EnableDocumentCommands();
    UpdateFileCommands();
    SetStyle(m_holder.Style);
    UpdateDotsCommands();
}

void TRotavueWindow::EnableAllTools(bool enabled)
{
    for (const auto& tool : m_toolBar.Tools())
        tool->SetEnabled(enabled);
}

bool TRotavueWindow::CancelRequested()
{
    // WM_QUIT passes every filter, and must be left for the main loop.
    const auto take = [](MSG& message, HWND window, unsigned first, unsigned last) {
        return PeekMessage(message, window, first, last, PM_NOREMOVE) && message.Msg != WM_QUIT &&
               PeekMessage(message, window, first, last);
    };
    MSG message;
    while (take(message, m_cancelButton.Handle(), WM_MOUSEFIRST, WM_MOUSELAST))
        m_cancelRequested |= message.Msg == WM_LBUTTONDOWN;
    while (take(message, Handle(), WM_KEYDOWN, WM_KEYDOWN))
        m_cancelRequested |= LOWORD(message.WParam) == VK_CANCEL;
    return m_cancelRequested;
}

bool TRotavueWindow::OnIntermediateGeometry(LPARAM block)
{
    const bool cancelled = CancelRequested();
    m_cancelButton.SetPressed(cancelled);
    if (const auto now = std::chrono::steady_clock::now(); cancelled || now > m_nextGeometryDue) {
        m_nextGeometryDue = now + GeometryInterval;
        ApplyGeometry(block);
    }
    return !cancelled;
}

void TRotavueWindow::ApplyGeometry(LPARAM block)
{
    const auto geometry = block != 0 ? ReadGeometry(block) : std::nullopt;
    auto molecule = m_beforeOptimizing;
    if (!geometry || !molecule || !TakeOverGeometry(*molecule, *geometry))
        return;
    m_holder.Molecule = std::move(molecule);
    m_drawing.reset();
    m_holder.Refit();
    SetModified();
    ShowMeasurement();
    Update();
}

} // namespace qor::viewer3d
