#include "shell/startup/Program.h"
#include "shell/editor/MolInterface.h"

#include "appbase/VardexHandle.h"
#include "appbase/about/SplashWindow.h"
#include "chemobjects/Registration.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/settings/ViewPrefSettings.h"
#include "exchange/filters/PictureFilters.h"
#include "exchange/ole/DrawOleObject.h"
#include "hostlink/Manager.h"
#include "lib/core/DateFormats.h"
#include "lib/core/StreamTypes.h"
#include "lib/window/Help.h"
#include "lib/window/ProgramFiles.h"
#include "panels/Startup.h"
#include "platform/gui/Clipboard.h"
#include "platform/system/Registry.h"
#include "shell/editor/OleRegistration.h"
#include "shell/printing/PageSetup.h"
#include "shell/startup/DocumentTypes.h"
#include "shell/startup/VdMainWindow.h"
#include "spectra/Registration.h"
#include "spectra/twod/GraphSpectrum.h"

namespace qor::shell {

namespace {

constexpr hostlink::TProgramId SpecialEditionProgramId = 11;

} // namespace

TMyApp::TMyApp(std::string_view title) : TBaseApp(title, appbase::SplashBitmap) {}

void TMyApp::MakeMainWindow()
{
    SetMainWindow(&gui::Make<TVdBaseMainWindow>(NoRestore()));
}

void SetUpProgramIdentity()
{
    hostlink::TQorManager& manager = *hostlink::QorManager();
    const hostlink::TSpecialEditionData& edition = manager.Edition();
    if (manager.IsIntegrationOn()) {
        manager.SetProgramInfo("Vardex", appbase::VardexProgramId, DeclareDocumentTypes);
    } else {
        chemobjects::MolPref.QueriesForUser = true;
        manager.SetProgramInfo(edition.Title.empty() ? "Vardex SE" : edition.Title, SpecialEditionProgramId,
                               DeclareDocumentTypes);
    }
    window::SetHelpFileName(edition.HelpFile.empty() ? "VARDEX.HLP" : edition.HelpFile);
}

void StartUpEditor()
{
    core::SetDateFormats();
    core::RegisterCollectionTypes();
    chemobjects::RegisterChemObjects();
    spectra::RegisterSpectrumObjects();
    exchange::TPDFFilter::IsColored2DSpectrum = spectra::IsColored2DSpectrum;
    exchange::RegisterOleObjects();
    RegisterOleServer(window::ProgramFileName());

    controls::LoadViewPref();
    LoadDefaultPageLayout();
    chemobjects::LoadStructurePreferences();
    panels::InstallPanels();
    InstallStructureInterface();
}

void ShutDownEditor()
{
    gui::FlushClipboard();
    const system::TRegistryBatch batch;
    controls::SaveViewPref();
    chemobjects::SaveStructurePreferences();
}

} // namespace qor::shell
