#include "shell/startup/VdMainWindow.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/styles/Preferences.h"
#include "controls/Messages.h"
#include "editor/structure/MolCommands.h"
#include "editor/structure/MolInterfaceCodes.h"
#include "editor/structure/handler/MolHandler.h"
#include "exchange/filters/RXNFilter.h"
#include "hostlink/Manager.h"
#include "lib/core/CommandLine.h"
#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"
#include "lib/window/Help.h"
#include "lib/window/menus/MenuItem.h"
#include "molecule/EdMolecule.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Screen.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/DocumentNames.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/res/Editor.rh"
#include "shell/startup/MoleculeFile.h"
#include "shell/startup/VdAboutBox.h"
#include "shell/startup/VdEditWindow.h"

namespace qor::shell {

using namespace gui;
using namespace window;
using hostlink::QorManager;

namespace {

// The requests of libraries that work with the editor.

/// WParam: the handle of a menu, whose pop-ups join the editor's.
constexpr unsigned WM_MERGEMENU = 0x701;
/// WParam: `StructureBits`; LParam: the file's name.
constexpr unsigned WM_WRITEMOLFILE = 0x704;
constexpr unsigned WM_ISEDITABLE = 0x705;
/// WParam: the command; LParam: whether it is enabled.
constexpr unsigned WM_ENABLECOMMAND = 0x707;

/// A reaction keeps its atom-to-atom mapping on its way between programs.
constexpr bool CarryAtomNumbers = true;

constexpr std::string_view DictionarySwitch = "DICT", BoilingPointSwitch = "BP", SigmaSwitch = "SIGMA";

bool IsDocumentArgument(std::string_view argument)
{
    using namespace core::Switch;
    static constexpr std::string_view Switches[] = {NoBanner,         NoRestore,          Dependent,
                                                    Install,          NoIntegration,      Uninstall,
                                                    DictionarySwitch, BoilingPointSwitch, SigmaSwitch};
    return !argument.empty() && argument.front() != '-' &&
           std::ranges::none_of(Switches, [&](std::string_view name) { return core::IsSwitch(argument, name); });
}

/// Reads the chunk of a request.
template <typename Read>
auto ReadChunk(core::TBaseStream& stream, Read read)
{
    stream.BeginLoad();
    auto content = read(stream);
    stream.EndLoad();
    return content;
}

} // namespace

TVdBaseMainWindow::TVdBaseMainWindow(bool noRestore)
    : TBaseMainWindow(QorManager()->GetFullTitle()), m_editWindow(Make<TVdBaseEditWindow>(*this)),
      m_noRestore(noRestore)
{}

const THandlerTable& TVdBaseMainWindow::Handlers() const
{
    using TSelf = TVdBaseMainWindow;
    // clang-format off
    static const THandlerTable table{TBaseMainWindow::Handlers(), {
        {controls::WM_EDITORREQUEST, [](TSelf& self, TMessage& message) { self.m_editWindow.Dispatch(message); }},
        {WM_MERGEMENU, &TSelf::OnMergeMenu},
        {WM_WRITEMOLFILE, &TSelf::OnWriteMolFile},
        {WM_ISEDITABLE, [](TSelf& self, TMessage& message) { message.Result = self.m_editWindow.Editor().IsEditable(); }},
        {WM_ENABLECOMMAND, &TSelf::OnEnableCommand},
        {ForCommand(CM_INSTRUCTIONS), [](TSelf& self) { ShowHelp(&self, "INSTRUCT.HLP", TOPIC_INSTRUCTIONS); }},
    }};
    // clang-format on
    return table;
}

void TVdBaseMainWindow::FillWindowClass(WNDCLASS& windowClass)
{
    TBaseMainWindow::FillWindowClass(windowClass);
    windowClass.Icon = LoadIcon({}, IconResource());
}

void TVdBaseMainWindow::InitWindow()
{
    TBaseMainWindow::InitWindow();
    if (!m_noRestore)
        ActivateEditor();
}

void TVdBaseMainWindow::ActivateEditor() const
{
    QorManager()->ActivateWindow(m_editWindow.GetHostId());
}

bool TVdBaseMainWindow::CanClose()
{
    if (!m_editWindow.InEditJob())
        return TBaseMainWindow::CanClose();
    PostMessage(Handle(), WM_COMMAND, TVdBaseEditWindow::CmEditJobCancel);
    return false;
}

bool TVdBaseMainWindow::IsBusy()
{
    // The editor gets idle moments only while this window is the active one.
    return Visible() && GetActiveWindow() == ExistingHandle() && m_editWindow.Editor().IdleNeeded();
}

TForm* TVdBaseMainWindow::CreateAboutDialog()
{
    return &Make<TSBAb>(this, QorManager()->EditionParameter());
}

void TVdBaseMainWindow::WMCommand(TMessage& message)
{
    if (!SenderWindow(message))
        m_editWindow.WMCommand(message);
    if (message.Result == 0)
        TBaseMainWindow::WMCommand(message);
}

bool TVdBaseMainWindow::ProcessCommandLine(const core::TStringColl& arguments)
{
    if (m_editWindow.InEditJob())
        return false;
    if (core::HasSwitch(core::Switch::Embedding, arguments)) {
        ActivateEditor();
        return true;
    }

    bool opened = false;
    for (const std::string& argument : arguments) {
        if (IsDocumentArgument(argument)) {
            ActivateEditor();
            opened |= m_editWindow.OpenFile(system::GetFullPathName(argument));
        }
    }

    editor::TMolHandler& structureMode = m_editWindow.Editor().StructureMode();
    if (core::HasSwitch(DictionarySwitch, arguments)) {
        ActivateEditor();
        structureMode.RunCommand(editor::MolCommand::Dictionary);
        return true;
    }
    if (opened && core::HasSwitch(BoilingPointSwitch, arguments))
        structureMode.RunCommand(editor::MolCommand::BoilingPoint);
    else if (opened && core::HasSwitch(SigmaSwitch, arguments))
        structureMode.RunCommand(editor::MolCommand::SubstituentConstants);
    return opened;
}

// Other programs

bool TVdBaseMainWindow::GetToolWindow(int index, hostlink::TToolWindowId& id, std::string& caption)
{
    if (index != 0)
        return false;
    id = m_editWindow.GetHostId();
    caption = EditorWindowName;
    return true;
}

hostlink::TProgramToolWindow* TVdBaseMainWindow::DefaultToolWindow()
{
    return &m_editWindow;
}

void TVdBaseMainWindow::OnMasterInfo(const com::TVariant& settings)
{
    const auto* values = settings.GetIf<com::TVariantArray>();
    const bool* queries = values && !values->empty() ? values->front().GetIf<bool>() : nullptr;
    SetQueriesForMaster(queries && *queries);
}

void TVdBaseMainWindow::OnMasterCleared()
{
    SetQueriesForMaster(false);
}

void TVdBaseMainWindow::SetQueriesForMaster(bool enabled) const
{
    chemobjects::MolPref.QueriesForMaster = enabled;
    m_editWindow.Editor().StructureMode().SendInterfaceCommand(editor::micShowQueryButtons,
                                                               chemobjects::MolPref.QueryFeaturesEnabled());
}

bool TVdBaseMainWindow::ExchangeData(int kind, core::TMemStream* stream)
{
    if (!stream)
        return false;
    try {
        switch (const auto request = static_cast<TExchangeKind>(kind)) {
        case TExchangeKind::GetStructure:
            return AnswerStructureRequest(*stream);
        case TExchangeKind::GetReaction:
            return AnswerReactionRequest(*stream);
        case TExchangeKind::PutReaction:
            return PlaceReaction(*stream);
        default:
            return PlaceReceived(request, *stream);
        }
    } catch (const core::EQorException&) {
        return false;
    }
}

bool TVdBaseMainWindow::AnswerStructureRequest(core::TMemStream& stream) const
{
    const unsigned bits = ReadChunk(stream, std::mem_fn(&core::TBaseStream::ReadCardinal));
    const auto structure = stream.IsOk() ? m_editWindow.CollectStructures(bits) : nullptr;
    if (!structure)
        return false;

    stream.SeekTo(0);
    stream.TruncateHere();
    stream.BeginStore(0);
    structure->WriteTo(stream);
    structure->WriteAtomExtras(stream);
    stream.EndStore();
    return stream.IsOk();
}

bool TVdBaseMainWindow::AnswerReactionRequest(core::TMemStream& stream) const
{
    const bool showMessages = ReadChunk(stream, std::mem_fn(&core::TBaseStream::ReadBoolean));
    exchange::TRXNFilter filter{m_editWindow.EditHandler(), m_editWindow.Editor().StructureMode()};
    const auto text = stream.IsOk() ? filter.WriteReactionText(showMessages, CarryAtomNumbers) : std::nullopt;
    if (!text)
        return false;

    stream.SeekTo(0);
    stream.TruncateHere();
    stream.BeginStore(0);
    const bool whole = stream.WriteString(*text);
    stream.EndStore();
    return whole && stream.IsOk();
}

bool TVdBaseMainWindow::PlaceReaction(core::TMemStream& stream) const
{
    const std::string text = ReadChunk(stream, std::mem_fn(&core::TBaseStream::ReadString));
    exchange::TRXNFilter filter{m_editWindow.EditHandler(), m_editWindow.Editor().StructureMode()};
    return m_editWindow.EditHandler().ImportPictureAsPage(filter.ReadReactionText(text, CarryAtomNumbers).get(), {});
}

/// Behind the chunk, a byte says whether to ask the user before the page is cleared.
bool TVdBaseMainWindow::PlaceReceived(TExchangeKind kind, core::TMemStream& stream) const
{
    editor::TMolHandler& structureMode = m_editWindow.Editor().StructureMode();
    switch (kind) {
    case TExchangeKind::PutMolecule: {
        const auto received = ReadChunk(stream, molecule::TMolecule::CreateFromStream);
        const bool ask = stream.ReadBoolean();
        return stream.IsOk() && structureMode.InsertMolecule(received, ask);
    }
    case TExchangeKind::PutEdMolecule: {
        const auto received = ReadChunk(stream, molecule::TEdMolecule::CreateFromStream);
        const bool ask = stream.ReadBoolean();
        return stream.IsOk() && structureMode.InsertEdMolecule(received, ask);
    }
    case TExchangeKind::PutPicture: {
        const bool hasStyles = (stream.BeginLoad() & 1) != 0;
        const auto scratch = document::TGraphDocument::CreateScratch();
        const document::TPicture picture{scratch.get(), stream};
        stream.EndLoad();
        const bool ask = stream.ReadBoolean();
        const auto styles = static_cast<editor::TInsertStyles>(hasStyles ? stream.ReadByte() : 0);
        const auto* structure = dynamic_cast<const chemobjects::TEdMol*>(picture.ObjectAt(0));
        return stream.IsOk() && structure && structureMode.InsertStructureObject(*structure, ask, styles);
    }
    default:
        return false;
    }
}

// Libraries

void TVdBaseMainWindow::OnMergeMenu(TMessage& message)
{
    if (const TMenuItem* menu = TMenuItem::FromHandle(static_cast<std::uint32_t>(message.WParam))) {
        const std::unique_ptr<TMenuItem> copy = TQorMenuItem::CreateCopy(*menu);
        message.Result = m_editWindow.EditHandler().SendInterfaceCommand(document::ifcMergeMenu, copy.get());
    }
}

void TVdBaseMainWindow::OnWriteMolFile(TMessage& message)
{
    const auto bits = static_cast<unsigned>(message.WParam);
    const char* fileName = PointerFromParam<const char>(message.LParam);
    const auto structure = fileName ? m_editWindow.CollectStructures(bits) : nullptr;
    if (!structure)
        message.Result = 0;
    else if (bits & StructureBits::Query)
        message.Result = SaveMoleculeFile(molecule::TQueryMolecule{*structure}, fileName);
    else
        message.Result = SaveMoleculeFile(*structure, fileName);
}

void TVdBaseMainWindow::OnEnableCommand(TMessage& message)
{
    m_editWindow.EditHandler().SendInterfaceCommand(document::ifcEnableMenuCommand, message.WParam, message.LParam);
    message.Result = 1;
}

} // namespace qor::shell
