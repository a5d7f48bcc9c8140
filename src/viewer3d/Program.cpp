#include "viewer3d/Program.h"

#include "appbase/about/SplashWindow.h"
#include "appbase/associations/FileExtensions.h"
#include "appbase/files/FileFilters.h"
#include "controls/settings/ViewPrefSettings.h"
#include "hostlink/Manager.h"
#include "lib/core/DateFormats.h"
#include "lib/window/Help.h"
#include "platform/gui/Clipboard.h"
#include "viewer3d/embedding/Win3DCDSHelper.h"
#include "viewer3d/model/ViewerFiles.h"
#include "viewer3d/window/MainWindow.h"

namespace qor::viewer3d {

namespace {

constexpr hostlink::TProgramId ViewerProgramId = 55;
constexpr int DocumentIcon = 1;

void DeclareDocumentTypes(hostlink::TRegistrationMode mode)
{
    appbase::SetupFileExtensions(DocumentIcon);
    appbase::AddFileType(DocumentExtension, "Qor 3D Document");
    appbase::AddFileType(SettingsExtension, "Qor 3D Settings");
    appbase::ApplyRegistrationMode(mode);
}

} // namespace

TMyApp::TMyApp(std::string_view title) : TBaseApp(title, appbase::SplashBitmap) {}

void TMyApp::MakeMainWindow()
{
    SetMainWindow(&gui::Make<TRotavueMainWindow>(NoRestore()));
}

void SetUpProgramIdentity()
{
    hostlink::QorManager()->SetProgramInfo("3D Viewer", ViewerProgramId, DeclareDocumentTypes);
    window::SetHelpFileName("ROTAVUE.HLP");
}

void StartUpViewer()
{
    core::SetDateFormats();
    controls::LoadViewPref();
    TMolHolder::Register();
    RegisterServerKeys();
    appbase::RegisterFileType(SettingsExtension, "Qor 3D Settings");
}

void ShutDownViewer()
{
    gui::FlushClipboard();
}

} // namespace qor::viewer3d
