#pragma once

#include "appbase/BaseMainWindow.h"

namespace qor::viewer3d {

class TRotavueWindow;

/// Holds the view, and takes the drawing program as its tool.
class TRotavueMainWindow : public appbase::TBaseMainWindow
{
public:
    /// Answers whether the start-up is over.
    static constexpr unsigned WM_ISINITIALIZED = 1234;

    /// With `noRestore` the window stays hidden until another program brings it up.
    explicit TRotavueMainWindow(bool noRestore);

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/3DMainWnd"; }
    std::uint16_t InterfaceVersionLow() const override { return 1; }
    bool ProcessCommandLine(const core::TStringColl& arguments) override;
    hostlink::TProgramToolWindow* DefaultToolWindow() override;
    std::unique_ptr<appbase::TVardex> CreateToolHandle(appbase::TVardexHandle& program,
                                                       hostlink::TToolWindowId id) override;

    void WMIdleUpdate(gui::TMessage& message) override;

    /// Once the window exists.
    TRotavueWindow& View() const { return *m_view; }

protected:
    bool AcceptsDroppedFiles() const override { return true; }
    void OnCreated() override;
    void AfterInitWindow() override;
    void OnDestroying() override;

private:
    /// With `onRequest` the editor tells the user why it has nothing to give.
    bool ShowEditorStructure(bool onRequest);
    void CopyTo3D();
    void ReportEmbedding();

    TRotavueWindow* m_view = nullptr;
    bool m_noRestore = false;
    bool m_initialized = false;
    bool m_awaitsStructure = true; ///< until a command line has been seen or the editor asked
};

} // namespace qor::viewer3d
