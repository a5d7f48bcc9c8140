#include "host/Package.h"

#include "host/Waiting.h"
#include "platform/gui/Window.h"

#include <algorithm>

namespace qor::host {
namespace {

template <typename Test>
TProgramRef FirstThat(const std::vector<TProgramRef>& programs, Test test)
{
    const auto found = std::ranges::find_if(programs, [&](const TProgramRef& program) { return test(*program); });
    return found == programs.end() ? nullptr : *found;
}

} // namespace

std::string TQorPackage::Folder() const
{
    return IsHidden() ? Key.substr(Key.find('?', 1) + 1) : Key;
}

TProgramRef TQorPackage::FindProgram(TProgramId id) const
{
    return FirstThat(m_programs, [id](const TQorProgram& program) { return id != 0 && program.ProgID() == id; });
}

TProgramRef TQorPackage::FindConflicting(const TProgramIdentity& identity) const
{
    return FirstThat(m_programs, [&](const TQorProgram& program) { return program.Identity.ConflictsWith(identity); });
}

TProgramRef TQorPackage::FindOrAddProgram(const TProgramIdentity& identity, bool alsoAllUsers)
{
    const TProgramRef known = FindConflicting(identity);
    return known ? known : AddProgram(identity, alsoAllUsers);
}

TProgramRef TQorPackage::AddProgram(const TProgramIdentity& identity, bool alsoAllUsers)
{
    const auto program = std::make_shared<TQorProgram>(identity, *this);
    m_programs.insert(std::ranges::upper_bound(m_programs, identity.Name, {}, &TQorProgram::Name), program);
    program->WriteRegistration(alsoAllUsers);
    return program;
}

void TQorPackage::ReplaceProgram(TProgramRef& program, const TProgramIdentity& identity, bool alsoAllUsers)
{
    // The new identity may conflict with more entries than the one that was found first.
    while (const TProgramRef former = FindConflicting(identity)) {
        if (former->IsRunning()) {
            program = former;
            return;
        }
        Registry.DeleteValue(Section(), former->Name(), true);
        std::erase(m_programs, former);
    }
    program = AddProgram(identity, alsoAllUsers);
}

void TQorPackage::UnregisterProgram(const TProgramRef& program)
{
    const auto registration = program->FindRegistration();
    if (!registration)
        return;
    Registry.DeleteValue(Section(), *registration, true);
    program->Detach();
    std::erase(m_programs, program);
    NotifyPrograms();
}

void TQorPackage::NotifyPrograms() const
{
    for (const TProgramRef& program : Programs())
        program->Tell([](IQorProgramCom& connected) { connected.RebuildMenu(); });
}

gui::HWND TQorPackage::GetProgramWindow(TProgramId id) const
{
    const TProgramRef program = FindProgram(id);
    return program ? program->MainWindow() : gui::HWND();
}

bool TQorPackage::IsBusy() const
{
    const gui::HWND window = GetProgramWindow(Active.Program);
    return window && gui::IsWindowVisible(window) && !gui::IsWindowEnabled(window);
}

bool TQorPackage::AnyAlive() const
{
    return FirstThat(Programs(), [](TQorProgram& program) { return program.IsAlive(); }) != nullptr;
}

TProgramRef TQorPackage::FindLockedProgram() const
{
    return FirstThat(Programs(), [](TQorProgram& program) { return program.LockCount > 0 && program.IsAlive(); });
}

bool TQorPackage::RunningMastersExist(TProgramId id, bool remote) const
{
    std::ptrdiff_t count = 0;
    for (const TProgramRef& other : Programs()) {
        const auto buttons = std::ranges::count(other->MainBar.Buttons(), id, &hostlink::TMainBarButton::OwnerProgID);
        if (other->ProgID() != id && buttons > 0 && other->IsAlive())
            count += buttons;
    }
    return count >= (remote ? 2 : 1);
}

TProgramRef TQorPackage::ResolveCloseTarget(const TProgramRef& program) const
{
    const TProgramId masterId = program->Ask(0u, [](IQorProgramCom& asked) { return asked.GetMasterProgramId(); });
    if (masterId == 0)
        return program;
    const TProgramRef master = FindProgram(masterId);
    return master && master->IsAlive() ? master : nullptr;
}

bool TQorPackage::WaitForConnection(TProgramId id, std::uint32_t milliseconds) const
{
    return WaitUntil(milliseconds, [&] {
        const TProgramRef program = FindProgram(id);
        return program && program->Tell([](IQorProgramCom& connected) { connected.GetVersion(); });
    });
}

void TQorPackage::ActivateNext(TProgramId id, bool requireAccept) const
{
    std::vector<TProgramRef> others = Programs();
    const auto start = std::ranges::find(others, id, &TQorProgram::ProgID);
    if (start == others.end())
        return;
    std::ranges::rotate(others, start + 1);
    others.pop_back();
    const TProgramRef next = FirstThat(others, [&](const TQorProgram& program) {
        return program.Ask(false, [&](IQorProgramCom& asked) { return !requireAccept || asked.CanBeReleased(); });
    });
    if (next)
        LaunchProgram(*next);
}

bool TQorPackage::RestoreWindow(const std::string& name) const
{
    std::vector<TProgramRef> candidates = Programs();
    std::ranges::stable_partition(candidates, [&](const TProgramRef& one) { return one->ProgID() == Active.Program; });
    const auto shows = [&](IQorProgramCom& asked) {
        return asked.GetVersion() >= hostlink::ProgramInterfaceVersion && asked.ActivateToolWindowByCaption(name);
    };
    return FirstThat(candidates, [&](const TQorProgram& program) { return program.Ask(false, shows); }) != nullptr;
}

void TQorPackage::RestorePlacement(TProgramId id)
{
    const bool isActive = Active.Program == id;
    const TProgramRef former = isActive ? nullptr : FindProgram(Active.Program);
    const TProgramRef target = FindProgram(id);
    const gui::HWND window = GetProgramWindow(id);
    if (!window)
        return;

    if (former)
        former->SavePlacement();
    if (!isActive)
        target->Tell([](IQorProgramCom& program) { program.RestoreMainWindowPlacement(); });
    if (gui::IsWindowEnabled(window))
        gui::SetForegroundWindow(window);
    VisibleWindow = window;
    if (former)
        former->Tell([](IQorProgramCom& program) { program.HideMainWindow(); });
}

} // namespace qor::host
