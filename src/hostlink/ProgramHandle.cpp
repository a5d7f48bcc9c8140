#include "hostlink/ProgramHandle.h"

#include "hostlink/HostInterfaces.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"

namespace qor::hostlink {
namespace {

std::string ToolCommandLine()
{
    std::string line;
    for (const std::string_view name : {core::Switch::NoBanner, core::Switch::NoRestore, core::Switch::Dependent})
        line.append(line.empty() ? "/" : " /").append(name);
    return line;
}

} // namespace

TQorToolWindowHandle::TQorToolWindowHandle(TQorProgramHandle& program, std::string caption, TToolWindowId id)
    : m_program(program), m_caption(std::move(caption)), m_id(id)
{}

void TQorToolWindowHandle::Activate()
{
    Attempt([&] {
        m_program.Interface().SetMaster(QorManager()->CurrentProgramId());
        m_program.Interface().ActivateToolWindow(m_id);
    });
}

bool TQorToolWindowHandle::CommandEnabled(std::uint32_t command)
{
    return AskOr(false, [&] { return m_program.Interface().ToolWindowCommandEnabled(m_id, command); });
}

void TQorToolWindowHandle::ExecuteCommand(std::uint32_t command)
{
    Attempt([&] { m_program.Interface().ExecuteToolWindowCommand(m_id, command); });
}

void TQorToolWindowHandle::Deactivate()
{
    Attempt([&] { m_program.Interface().DeactivateToolWindow(m_id); });
}

TQorProgramHandle::TQorProgramHandle(TProgramId program, std::string_view programFile, TProgramWindow* mainWindow)
    : m_programId(program), m_mainWindow(mainWindow)
{
    const TQorManager* manager = QorManager();
    if (!manager)
        throw core::EFail::CreateForObject(this);
    if (!programFile.empty())
        manager->EnsureProgramInstalled(programFile);
    if (std::string error; !manager->InvokeProgram(program, ToolCommandLine(), false, error))
        throw core::EFail(error);
    m_interface = manager->GetProgramInterface(program);
    if (!m_interface)
        throw core::EFail::CreateForObject(this);
}

TQorProgramHandle::~TQorProgramHandle()
{
    if (TQorManager* manager = QorManager())
        std::erase(manager->m_handles, this);
}

void TQorProgramHandle::Connect()
{
    try {
        for (int i = 0, count = m_interface->GetToolWindowCount(); i < count; ++i) {
            TToolWindowId id = 0;
            std::string caption;
            if (!m_interface->GetToolWindow(i, id, caption))
                continue;
            if (auto window = CreateToolWindowHandle(id, caption))
                m_toolWindows.push_back(std::move(window));
        }
    } catch (const com::EOleError& error) {
        throw core::EFail(error.what());
    }
    QorManager()->m_handles.push_back(this);
}

TQorToolWindowHandle* TQorProgramHandle::FindByCaption(std::string_view caption) const
{
    for (const auto& window : m_toolWindows)
        if (window->Caption() == caption)
            return window.get();
    return nullptr;
}

TQorToolWindowHandle* TQorProgramHandle::FindById(TToolWindowId id) const
{
    for (const auto& window : m_toolWindows)
        if (window->GetHostId() == id)
            return window.get();
    return nullptr;
}

bool TQorProgramHandle::GetStructure(int kind, core::TMemStream* stream) const
{
    const com::TBytes request{stream ? stream->Bytes() : std::string()};
    com::TBytes answer;
    if (!AskOr(false, [&] { return m_interface->ExchangeStructure(kind, request, answer); }))
        return false;
    if (!stream)
        return true;
    stream->SeekTo(0);
    stream->TruncateHere();
    stream->WriteBytes(answer.Data);
    stream->SeekTo(0);
    return stream->IsOk();
}

std::unique_ptr<TQorToolWindowHandle> TQorProgramHandle::CreateToolWindowHandle(TToolWindowId id,
                                                                                const std::string& caption)
{
    return std::make_unique<TQorToolWindowHandle>(*this, caption, id);
}

} // namespace qor::hostlink
