#pragma once

#include "hostlink/HostInterfaces.h"

namespace qor::hostlink {

class TProgramWindow;
class TQorManager;
class TSuiteToolWindow;

/// The object through which the host and the other programs drive this one.
class TQorProgramCom : public IQorProgramCom
{
public:
    explicit TQorProgramCom(TQorManager& manager) : m_manager(manager) {}

    std::uint32_t GetVersion() override;
    void RebuildMenu() override;
    std::uint32_t GetMainWindow() override;
    bool BringToForeground(std::uint32_t window) override;
    void ActivateToolWindow(TToolWindowId windowId) override;
    int GetToolWindowCount() override;
    bool GetToolWindow(int index, TToolWindowId& windowId, std::string& caption) override;
    void SetMaster(TProgramId programId) override;
    int GetToolWindowMessage() override { return WM_SWITCHTOOLWINDOW; }
    void DeactivateToolWindow(TToolWindowId windowId) override;
    bool ToolWindowCommandEnabled(TToolWindowId windowId, std::uint32_t command) override;
    void ExecuteToolWindowCommand(TToolWindowId windowId, std::uint32_t command) override;
    TProgramId GetMasterProgramId() override;
    bool ExchangeStructure(int kind, const com::TBytes& request, com::TBytes& answer) override;
    bool GetProgramInfo(TProgramId callerId, TProgramInfo& info, com::TVariant& settings) override;
    void RestoreMainWindowPlacement() override;
    void HideMainWindow() override;
    bool ExecuteFunction(int number, const com::TVariant& parameters, com::TVariant& results) override;
    std::string GetTitle() override;
    bool ProcessCommandLine(const com::TNativeText& commandLine) override;
    bool CanCloseProgram() override;
    bool CanBeReleased() override;
    void SetCurrentToolWindow(TToolWindowId windowId) override;
    void RefreshMainBar() override;
    com::TRef<com::IUnknown> GetApplicationObject() override;
    void Terminate() override;
    bool ActivateToolWindowByCaption(const std::string& caption) override;
    com::TBytes GetIcon() override;
    bool GetMainWindowPlacement(TPlacementInfo& placement) override;

private:
    TProgramWindow* Main() const;
    /// The program's own, or else one of a program that it holds.
    TSuiteToolWindow* FindToolWindow(TToolWindowId id) const;

    TQorManager& m_manager;
};

} // namespace qor::hostlink
