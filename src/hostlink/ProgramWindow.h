#pragma once

// What the host and the other programs do with a program's windows. The application base derives its main window and
// its tool windows from these two classes.

#include "hostlink/HostTypes.h"
#include "hostlink/TypedValues.h"
#include "lib/core/StringColl.h"
#include "platform/gui/Types.h"
#include "platform/system/Resources.h"

namespace qor::hostlink {

/// A tool window of this or another program.
class TSuiteToolWindow
{
public:
    virtual ~TSuiteToolWindow() = default;

    virtual TToolWindowId GetHostId() = 0;
    virtual void Activate() = 0;
    /// Asked before a switch to this window; the argument is the id of the program that wants it.
    virtual bool CommandEnabled(std::uint32_t command) = 0;
    /// Carries the switch out: restores the placement, highlights the button and shows the window.
    virtual void ExecuteCommand(std::uint32_t command) = 0;
    virtual void Deactivate() = 0;
};

class TProgramToolWindow : public TSuiteToolWindow
{
public:
    virtual void RebuildMenu() = 0;
};

class TProgramWindow
{
public:
    /// The manager forgets the window.
    virtual ~TProgramWindow();

    /// None while the window does not exist.
    virtual gui::HWND MainWindowHandle() const = 0;
    /// An SVG icon of the program, which the switcher shows and the programs that work for this one take.
    virtual system::TResourceId IconResource() const = 0;
    virtual std::uint16_t InterfaceVersionLow() const { return 0; }
    virtual std::int64_t Version() const { return 0; }

    /// The tool windows that other programs may use.
    virtual int ToolWindowCount() const { return 0; }
    virtual bool GetToolWindow(int /*index*/, TToolWindowId& /*id*/, std::string& /*caption*/) { return false; }
    /// Among all tool windows of the program; null when there is none.
    virtual TProgramToolWindow* FindToolWindow(TToolWindowId id) = 0;
    virtual TProgramToolWindow* FindToolWindowByName(std::string_view name) = 0;
    virtual TProgramToolWindow* FirstToolWindow() = 0;
    virtual TProgramToolWindow* DefaultToolWindow() { return nullptr; }
    /// The active tool window writes the main window's caption anew.
    virtual void RefreshCaption() = 0;

    virtual void ReloadMainBar(IQorMainBarCom& buttons) = 0;
    /// 0 without a main bar.
    virtual int MainBarHelpTopic() const = 0;
    /// 0 gives the bar its own topic back.
    virtual void SetMasterHelpTopic(int topic) = 0;

    /// By default offers them to the programs that this one holds.
    virtual bool ProcessCommandLine(const core::TStringColl& arguments);
    /// The window's own close check; true at once while that is running already.
    virtual bool CloseFromHost() = 0;
    /// Another program's request; the answer replaces the content of the stream, which may be null.
    virtual bool ExchangeData(int /*kind*/, core::TMemStream* /*stream*/) { return false; }
    virtual bool ExecuteRemote(int /*number*/, const TTypedValues& /*arguments*/, TTypedValues& /*results*/)
    {
        return false;
    }
    virtual com::TRef<com::IUnknown> GetAutomationObject() { return nullptr; }

    /// The settings for a program that takes this one as its master, and their arrival and end in that program.
    virtual com::TVariant GetExtraInfo(TProgramId /*caller*/) { return {}; }
    virtual void OnMasterInfo(const com::TVariant& /*settings*/) {}
    virtual void OnMasterCleared() {}

    TToolWindowId CurrentToolWindowId = 0;
};

} // namespace qor::hostlink
