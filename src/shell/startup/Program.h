#pragma once

#include "appbase/BaseApp.h"

namespace qor::shell {

class TMyApp : public appbase::TBaseApp
{
public:
    explicit TMyApp(std::string_view title);

    void MakeMainWindow() override;
};

/// Tells the manager which program this is, which depends on the command line, and chooses the help file.
void SetUpProgramIdentity();

/// Registers the kinds of object, tools and dialogs that the editor is made of, and reads the user's preferences.
void StartUpEditor();
/// Writes the preferences back.
void ShutDownEditor();

} // namespace qor::shell
