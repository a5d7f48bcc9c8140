#include "shell/editor/ExtLibObject.h"

#include "chemobjects/Messages.h"
#include "editor/structure/MolCommands.h"
#include "lib/window/Application.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::shell {

using namespace bindings;
namespace MolCommand = editor::MolCommand;

TExtLibObject::TExtLibObject(int command) : m_command(command)
{
    // Only the library itself has the picture for its button.
    const bool installed = command == MolCommand::BoilingPoint ? BoilingPointLibraryExists() : Load(false) != nullptr;
    if (!installed)
        throw core::EFail("The calculator is not installed");
    m_binding.reset();
}

std::string TExtLibObject::CreateBinding()
{
    if (m_command == MolCommand::BoilingPoint) {
        m_binding = core::TryCreate<TBPInterfaceLib>();
        return {};
    }
    auto constants = core::TryCreate<TSubstConstantsDll>();
    if (!constants)
        return {};
    if (!Button.Bitmap)
        Button = constants->LoadLibraryResources();
    std::string complaint = constants->GetLastErrorText();
    constants->SetParentWindow(window::MainWindowHandle());
    m_binding = std::move(constants);
    return complaint;
}

TLibraryBinding* TExtLibObject::Load(bool reportErrors)
{
    if (m_binding)
        return m_binding.get();
    const std::string complaint = CreateBinding();
    if (reportErrors && !complaint.empty()) {
        window::ErrorMessageBox({}, "Cannot Proceed", complaint);
        m_binding.reset();
    } else if (reportErrors && !m_binding) {
        chemobjects::ShowExternCommandError({});
    }
    return m_binding.get();
}

} // namespace qor::shell
