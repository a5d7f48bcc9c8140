#pragma once

#include "hostlink/ProgramWindow.h"

#include <concepts>

namespace qor::hostlink {

class TQorProgramHandle;

/// A tool window of another program. Calls that fail are ignored.
class TQorToolWindowHandle : public core::TBaseObject, public TSuiteToolWindow
{
public:
    TQorToolWindowHandle(TQorProgramHandle& program, std::string caption, TToolWindowId id);

    TQorProgramHandle& Program() const { return m_program; }
    const std::string& Caption() const { return m_caption; }
    TToolWindowId GetHostId() override { return m_id; }

    void Activate() override;
    bool CommandEnabled(std::uint32_t command) override;
    void ExecuteCommand(std::uint32_t command) override;
    void Deactivate() override;

private:
    TQorProgramHandle& m_program;
    std::string m_caption;
    TToolWindowId m_id = 0;
};

/// Another program of the suite, which works as a tool of this one. Make it with `OpenProgram`. The manager lists it
/// until ReleasePrograms or its end.
class TQorProgramHandle : public core::TBaseObject
{
public:
    /// Starts the program unless it runs; with a file name, such as "Vardex.exe", also when the host does not know it
    /// yet. Throws EFail with the host's text.
    TQorProgramHandle(TProgramId program, std::string_view programFile, TProgramWindow* mainWindow);
    ~TQorProgramHandle() override;

    /// Lists the tool windows and joins the manager's list. Throws EFail.
    void Connect();

    TProgramId ProgramId() const { return m_programId; }
    TProgramWindow* MainWindow() const { return m_mainWindow; }
    IQorProgramCom& Interface() const { return *m_interface; }

    TQorToolWindowHandle* FindByCaption(std::string_view caption) const;
    TQorToolWindowHandle* FindById(TToolWindowId id) const;

    /// Sends the content of the stream, which may be null, and replaces it by the answer, to be read from its start.
    bool GetStructure(int kind, core::TMemStream* stream) const;

protected:
    /// Null passes the window over.
    virtual std::unique_ptr<TQorToolWindowHandle> CreateToolWindowHandle(TToolWindowId id, const std::string& caption);

private:
    TProgramId m_programId = 0;
    TProgramWindow* m_mainWindow = nullptr;
    com::TRef<IQorProgramCom> m_interface;
    std::vector<std::unique_ptr<TQorToolWindowHandle>> m_toolWindows;
};

template <std::derived_from<TQorProgramHandle> Handle = TQorProgramHandle, typename... Arguments>
std::unique_ptr<Handle> OpenProgram(Arguments&&... arguments)
{
    auto handle = std::make_unique<Handle>(std::forward<Arguments>(arguments)...);
    handle->Connect();
    return handle;
}

} // namespace qor::hostlink
