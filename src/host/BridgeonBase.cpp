#include "host/BridgeonBase.h"

#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::host {
namespace {

std::string KeyOf(const std::string& exePath)
{
    return exePath.substr(0, exePath.rfind('/') + 1);
}

} // namespace

void TBridgeonBase::LoadPackages()
{
    for (const std::string& section : m_registry.ReadSections())
        for (const auto& [name, data] : m_registry.ReadValues(section)) {
            TQorPackage& package = FindOrAddPackage(KeyOfSection(section));
            if (const auto identity = TProgramIdentity::Parse(name, data))
                package.FindOrAddProgram(*identity, false);
        }
}

TQorPackage& TBridgeonBase::FindOrAddPackage(const std::string& exePath)
{
    const std::string key = KeyOf(exePath);
    return m_packages.try_emplace(key, key, m_registry).first->second;
}

TQorPackage* TBridgeonBase::FindPackage(const std::string& exePath)
{
    const auto found = m_packages.find(KeyOf(exePath));
    return found == m_packages.end() ? nullptr : &found->second;
}

TProgramRef TBridgeonBase::FindProgram(const std::string& exePath, TProgramId id)
{
    const TQorPackage* package = FindPackage(exePath);
    return package ? package->FindProgram(id) : nullptr;
}

std::vector<TQorPackage*> TBridgeonBase::VisiblePackages()
{
    std::vector<TQorPackage*> visible;
    for (auto& [key, package] : m_packages)
        if (!package.IsHidden())
            visible.push_back(&package);
    return visible;
}

std::vector<TProgramRef> TBridgeonBase::AllPrograms() const
{
    std::vector<TProgramRef> programs;
    for (const auto& [key, package] : m_packages)
        std::ranges::copy(package.Programs(), std::back_inserter(programs));
    return programs;
}

int TBridgeonBase::RunningCopies(TProgramId id) const
{
    return static_cast<int>(std::ranges::count_if(
        AllPrograms(), [id](const TProgramRef& program) { return program->ProgID() == id && program->IsRunning(); }));
}

bool TBridgeonBase::AnyAlive() const
{
    return std::ranges::any_of(AllPrograms(), &TQorProgram::IsAlive);
}

bool TBridgeonBase::AnyStarting() const
{
    return std::ranges::any_of(
        AllPrograms(), [](const TProgramRef& program) { return program->IsRunning() && !program->IsConnected(); });
}

void TBridgeonBase::RemoveSplashes() const
{
    for (const TProgramRef& program : AllPrograms())
        if (program->Splash)
            gui::SendMessage(program->Splash, hostlink::WM_CLOSESPLASH);
}

} // namespace qor::host
