#pragma once

#include "appbase/BaseApp.h"

namespace qor::viewer3d {

class TMyApp : public appbase::TBaseApp
{
public:
    explicit TMyApp(std::string_view title);

    void MakeMainWindow() override;
};

/// Tells the host link who the program is.
void SetUpProgramIdentity();

// Before the application object is made, and after its loop.
void StartUpViewer();
void ShutDownViewer();

} // namespace qor::viewer3d
