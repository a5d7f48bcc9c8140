#pragma once

#include "host/BridgeonBase.h"

namespace qor::host {

class TBridgeonMainWnd;
class TBridgeonProperties;

/// One client's connection. The path that the client registers with selects its package; until then, and for a
/// program that the package lacks, the methods do nothing and answer with empty values.
class TBridgeonCom : public hostlink::IBridgeonCom, public hostlink::IQorMenuCom, public hostlink::IQorMainBarCom
{
public:
    TBridgeonCom(TBridgeonBase& base, const TBridgeonProperties& properties, TBridgeonMainWnd& window)
        : m_base(base), m_properties(properties), m_window(window)
    {}

    std::uint32_t GetVersion() override;
    std::string GetLastError() override { return m_lastError; }
    bool DisableRun(const std::string& progName, const com::TNativeText& exePathName, TProgramId progID,
                    std::uint32_t processID) override;
    void RegisterProgInterface(const com::TRef<com::IUnknown>& progInter) override;
    void NotifyClose() override;
    com::TRef<IQorMenuCom> GetQorVazeMenu(TProgramId progID) override;
    void ExecuteMenuCommand(int menuItemNum) override;
    void RestoreProgramPlacement(TProgramId progID) override;
    void ExecuteProgramSwitch(TProgramId startProgID) override;
    bool InvokeProgram(TProgramId progID, const com::TNativeText& cmdLineStr, bool activateIfLoaded) override;
    com::TRef<IQorMainBarCom> GetQorVazeMainBar(TProgramId progID) override;
    com::TRef<com::IUnknown> GetProgramInterface(TProgramId progID) override;
    void GetActiveWindow(TProgramId& progID, hostlink::TToolWindowId& winID) override;
    void SetActiveWindow(TProgramId progID, hostlink::TToolWindowId winID) override;
    com::TBytes GetProgIcon(TProgramId progID) override;
    hostlink::TToolWindowId GetAnotherToolWinID() override { return m_base.NewToolWindowId(); }
    void ProcessCmdLine(TProgramId progID, const com::TNativeText& cmdLineStr) override;
    bool FindProgram(const hostlink::TProgramEntry& wanted, hostlink::TProgramEntry& found) override;
    bool RunningMastersExist(TProgramId progID, bool remote) override;
    void ActivateNextLoaded() override;
    void CancelCloseAll() override;
    void RegisterAuxProgram(const com::TNativeText& exePathName) override { m_exePath = exePathName; }
    int RunningCopies(TProgramId progID) override { return m_base.RunningCopies(progID); }
    void LockProgram(TProgramId progID, bool lock) override;
    bool IsProgramLocked(TProgramId progID) override;
    int Install(const std::string& progName, const com::TNativeText& exePathName, TProgramId progID,
                bool dualMode) override;
    int Uninstall(const std::string& progName, const com::TNativeText& exePathName, TProgramId progID) override;
    void RegisterSplash(std::uint32_t wnd, bool doReg) override;
    void RemoveSplash() override { m_base.RemoveSplashes(); }
    bool RestoreWindow(const std::string& winStrID) override;
    std::uint32_t GetVisibleWindow() override;

    std::string PopupName() override { return "&Qor/Vaze"; }
    int ItemCount() override;
    bool Item(int num, std::string& text, bool& checked) override;

    void AddButton(std::uint32_t cmd, const std::string& text, const std::string& hint,
                   std::uint32_t helpTopic) override;
    void EnableButton(std::uint32_t cmd, bool enable) override;
    void DeleteButton(std::uint32_t cmd) override;
    bool Changed() override;
    int ButtonCount() override;
    bool GetButton(int num, hostlink::TMainBarButton& button) override;
    std::uint32_t get_HilightedButton() override;
    void put_HilightedButton(std::uint32_t cmd) override;
    void ChangeButton(std::uint32_t cmd, const std::string& newText, const std::string& newHint,
                      std::uint32_t helpTopic) override;
    void AddSlaveButton(TProgramId slaveProgID, std::uint32_t cmd) override;

private:
    enum TRegistrationResult
    {
        Registered,
        InvalidInput,
        PackageBusy,
        AlreadyRunning
    };

    /// Without a process the program is only installed.
    TRegistrationResult RegisterRunningProgram(const std::string& name, const std::string& exePath, TProgramId id,
                                               bool dualMode, std::optional<int> process);

    TQorPackage* Package() const { return m_base.FindPackage(m_exePath); }
    TProgramRef Program(TProgramId id) const { return m_base.FindProgram(m_exePath, id); }
    TBridgeonMainBar* Bar() const;

    TBridgeonBase& m_base;
    const TBridgeonProperties& m_properties;
    TBridgeonMainWnd& m_window;
    std::string m_exePath;
    TProgramId m_progID = 0;
    TProgramId m_barProgID = 0; ///< whose menu and bar the client asked for last
    std::string m_lastError;
};

} // namespace qor::host
