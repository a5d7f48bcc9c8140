#pragma once

#include "hostlink/EditionData.h"
#include "hostlink/ManagerBase.h"
#include "lib/core/StringColl.h"
#include "platform/gui/drawing/Handles.h"

#include <functional>

namespace qor::gui {
class TMenuItem;
}

namespace qor::hostlink {

class TProgramWindow;
class TQorProgramHandle;
class TQorToolWindowHandle;

enum class TRegistrationMode
{
    Install,
    Uninstall,
    Normal
};

/// Declares the program's document types; in the first two modes it also registers or removes them.
using TDocumentTypesRoutine = std::function<void(TRegistrationMode)>;

/// The place of the running program among the others of the suite. A program that works as the tool of another has
/// that one as its master; the "current" program is the master, or else this one. See Startup.h for its life.
class TQorManager : public TQorManagerBase
{
public:
    /// Shows what is wrong with the edition parameter or the host, and throws EFail.
    explicit TQorManager(const core::TStringColl& arguments);
    ~TQorManager() override;

    // Identity and registration

    void SetProgramInfo(std::string_view title, TProgramId program, TDocumentTypesRoutine documentTypes = {});
    TProgramId ProgramId() const { return m_programId; }
    const std::string& Title() const { return m_title; }
    std::string GetFullTitle() const { return "Qor/" + m_title; }
    /// What followed the switch that turns integration off: a program id, or the name of an edition file.
    const std::string& EditionParameter() const { return m_editionParameter; }
    const TSpecialEditionData& Edition() const { return m_edition; }

    /// Before the main window is made. False means that the program must end: it was only to be installed or removed,
    /// it was refused, or the running copy has taken its command line.
    [[nodiscard]] bool RegisterProgram();
    /// Once the main window exists. From now on the host and the other programs call it.
    void RegisterProgramInterface(TProgramWindow& mainWindow);
    /// When the main window ends.
    void ReleasePrograms();
    /// Null outside those two calls.
    TProgramWindow* MainWindow() const { return m_mainWindow; }

    com::TRef<IQorProgramCom> GetProgramInterface(TProgramId program) const override;

    // The suite menu, the splash window and the main bar

    /// Null when the host does not answer.
    std::unique_ptr<gui::TMenuItem> BuildSuiteMenu() const;
    /// `item` is the command minus FirstSuiteCommand.
    void ExecuteSuiteCommand(int item) const;
    void SwitchProgram() const;

    void RegisterSplash(gui::HWND window, bool isShown) const;
    void RemoveSplash() const;

    void AddMainBarButton(std::uint32_t command, const std::string& caption, int helpTopic,
                          const std::string& hint) const;
    void AddSlaveButton(TProgramId slave, std::uint32_t command) const;
    void EnableMainBarButton(std::uint32_t command, bool enable) const;
    void HighlightMainBarButton(std::uint32_t command) const;
    /// That of the current program.
    com::TRef<IQorMainBarCom> GetMainBar() const;
    void RefreshMainBar() const;
    /// Has the active program, whichever it is, refresh its main bar.
    void ActivateActiveProgram() const;

    // The master

    void SetMaster(TProgramId master);
    bool IsOwnMaster() const { return m_masterId == 0 || m_masterId == m_programId; }
    bool IsShownAsOwnMaster() const { return m_shownAsOwnMaster; }
    TProgramId MasterProgramId() const { return m_masterId; }
    std::int64_t MasterValue() const { return m_masterValue; }
    const std::string& MasterTitle() const { return m_masterTitle; }
    /// The program that the given one, or with 0 this one, works for.
    TProgramId CurrentProgramId(TProgramId program = 0) const;
    bool GetMasterMainWindow(gui::HWND& window) const;
    bool MasterCommandEnabled(std::uint32_t command, TToolWindowId window) const;
    void MasterExecuteCommand(std::uint32_t command, TToolWindowId window) const;

    // Tool windows

    TToolWindowId NewToolWindowId() const;
    bool IsActiveProgram() const;
    void RestorePlacement() const;
    void SetActiveToolWindow(TToolWindowId window) const;
    void SetMasterActiveWindow(TToolWindowId window) const;
    void ActivateWindow(TToolWindowId window);
    void DeactivateActiveWindow() const;
    /// Asks another program to switch to its tool window.
    void PostToProgram(TToolWindowId window, TProgramId program) const;

    // The programs that this one holds

    TQorProgramHandle* FindProgramHandle(TProgramId program) const;
    TQorToolWindowHandle* FindToolWindowHandle(TToolWindowId window) const;
    TQorToolWindowHandle* FindToolWindowByCaption(std::string_view caption) const;
    bool PassCommandLine(const core::TStringColl& arguments) const;

    // Closing

    bool MayClose(bool askRemote) const;
    bool AllProgramsCanClose() const;
    void ActivateNextLoaded();
    void CancelCloseAll() const;

private:
    friend class TProgramWindow;
    friend class TQorProgramHandle;

    TQorManager(const core::TStringColl& arguments, TSpecialEditionData edition);

    void RunInstallation(TRegistrationMode mode, const std::string& path) const;
    void GiveWayToRunningCopy() const;
    void TakeOverFromMaster();
    void ShowIconOfCurrentProgram();
    bool MastersRun(TProgramId program, bool remote) const;

    core::TStringColl m_arguments;
    std::string m_editionParameter;
    TSpecialEditionData m_edition;
    std::string m_title;
    TProgramId m_programId = 0;
    TDocumentTypesRoutine m_documentTypes;
    bool m_hasProgramInfo = false;

    TProgramWindow* m_mainWindow = nullptr;
    com::TRef<IQorProgramCom> m_interface;
    std::vector<TQorProgramHandle*> m_handles;

    TProgramId m_masterId = 0;
    std::int64_t m_masterValue = 0;
    std::string m_masterTitle;
    bool m_shownAsOwnMaster = false;
    gui::TOwned<gui::HBITMAP> m_icon;
};

/// The manager of the program; null in a library, and outside the life of the THostLink.
TQorManager* QorManager();

/// Adds an entry to the log of installation problems.
bool WriteInstallProblem(std::string_view title, std::string_view errorText, int resultCode);

} // namespace qor::hostlink
