#include "appbase/files/FileDialogs.h"

#include "controls/files/Wildcards.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/WindowHelpers.h"
#include "lib/window/dialogs/Dialog.h"
#include "platform/gui/Application.h"

#include <algorithm>

namespace qor::appbase {

using namespace controls;
using gui::HWND;

namespace {

/// Runs a dialog of the desktop with the windows of the owner's program disabled, and gives the focus back.
template <class Run>
auto RunTaskModal(HWND owner, Run run)
{
    window::ModalRunHook();
    const HWND focus = gui::GetFocus();
    window::TDialog blocker(window::CreateEmpty, nullptr, "Fake");
    blocker.SetParentWindowHandle(owner);
    blocker.BeginModalDisable();
    const window::TScopeExit restore{[&] {
        blocker.EndModalDisable();
        if (gui::IsWindow(focus))
            gui::SetFocus(focus);
    }};
    return run();
}

void CheckFileName(const std::string& name)
{
    constexpr std::size_t QuotedLength = 260;
    if (std::ranges::any_of(name, [](unsigned char c) { return c < ' '; }))
        throw std::invalid_argument("QorFile2: illegal file name \"" + name.substr(0, QuotedLength) + '"');
}

/// The extension with its dot when the filter stands for exactly one.
std::string_view SoleExtension(std::string_view patterns)
{
    const std::string_view extension = patterns.substr(std::min(patterns.find('.'), patterns.size()));
    return HasWildcard(extension) ? std::string_view() : extension;
}

/// One showing of the Open or the Save dialog.
class TQorFileOpenDialog
{
public:
    TQorFileOpenDialog(TDialogOwner owner, TFileFilters filters, const TFileDialogOptions& options, bool isOpen)
        : m_hookData{options.HelpContext, isOpen}
    {
        m_record.Owner = owner.Window();
        m_record.Title = options.Title.Text();
        m_record.DefaultExtension = options.DefaultExtension.Text();
        m_record.Filters = std::move(filters);
    }

    bool Execute(std::string& fileName, int& filterIndex)
    {
        PrepareOpenFileName(fileName, filterIndex);
        const auto show = m_hookData.IsOpen ? gui::GetOpenFileName : gui::GetSaveFileName;
        if (!RunTaskModal(m_record.Owner, [&] { return show(m_record); }))
            return false;
        FileDialogConfirmed(m_record);
        fileName = m_record.FileName;
        filterIndex = m_record.FilterIndex;
        return true;
    }

private:
    void PrepareOpenFileName(const std::string& fileName, int filterIndex)
    {
        CheckFileName(fileName);
        const std::string path = core::TrimStr(fileName);
        const std::size_t nameStart = path.rfind('/') + 1;
        m_record.InitialFolder = path.substr(0, nameStart);
        m_record.FileName = path.substr(nameStart);
        m_record.FilterIndex = filterIndex;
        EnsureFilterForFile(path, m_record.Filters, m_record.FilterIndex);
        // A mask has chosen the filter, and is no name to propose.
        if (m_record.FileName.starts_with('*'))
            m_record.FileName.clear();

        FileDialogHook(m_record, m_hookData);
        m_record.AdjustName = [this, hook = m_record.AdjustName](std::string name, int index, bool filterChanged) {
            if (hook)
                name = hook(name, index, filterChanged);
            return filterChanged ? name : FinalName(std::move(name), index);
        };
    }

    /// Runs before the dialog looks whether the file exists, so that it asks about the one that will be written.
    std::string FinalName(std::string name, int filterIndex) const
    {
        if (name.ends_with('.'))
            name.pop_back();
        if (!m_hookData.IsOpen && m_record.DefaultExtension.empty() && ExtensionWithDot(name).empty())
            name += SoleExtension(PatternsOf(m_record.Filters, filterIndex));
        return name;
    }

    gui::TFileDialog m_record;
    FileDialogHookData m_hookData;
};

} // namespace

TDialogOwner::TDialogOwner(const gui::TControl* control) : m_window(window::ControlHandle(control)) {}

HWND TDialogOwner::Window() const
{
    return m_window ? m_window : gui::Application().Handle();
}

bool OpenFileDialog(TDialogOwner owner, std::string& fileName, int& filterIndex, TFileFilters filters,
                    const TFileDialogOptions& options)
{
    return TQorFileOpenDialog(owner, std::move(filters), options, true).Execute(fileName, filterIndex);
}

bool SaveFileDialog(TDialogOwner owner, std::string& fileName, int& filterIndex, TFileFilters filters,
                    const TFileDialogOptions& options)
{
    return TQorFileOpenDialog(owner, std::move(filters), options, false).Execute(fileName, filterIndex);
}

bool SelectFolder(TDialogOwner owner, std::string& path, const core::TTextOrId& title)
{
    const auto chosen =
        RunTaskModal(owner.Window(), [&] { return gui::ChooseFolder(owner.Window(), title.Text(), path); });
    if (chosen)
        path = *chosen;
    return chosen.has_value();
}

} // namespace qor::appbase
