#pragma once

// The editor's small dialogs. They belong to the main window, and change what they are given only on OK.

#include "controls/panels/GrDialog.h"

namespace qor::controls {
class TColorButton;
}

namespace qor::panels {

inline constexpr int RenamePageDialog = 2504;

/// Asks for one line of text, in the edit 101 of any template.
class TStringEditDlg : public controls::TGrModalDialog
{
public:
    explicit TStringEditDlg(int dialogId);

    bool Execute(std::string& text);
};

class TPageColorDlg : public controls::TGrModalDialog
{
public:
    explicit TPageColorDlg(gui::COLORREF& colour);

    void TransferData(window::TTransfer direction) override;

private:
    gui::COLORREF& m_colour;
    controls::TColorButton& m_button;
};

/// Asks for the text from which a structure is to be made.
class TEnterQorNameDlg : public controls::TGrModalDialog
{
public:
    /// An empty caption leaves that of the template.
    TEnterQorNameDlg(std::string_view caption, int helpContext, int maxLength, std::string& text);

    bool CanClose() override;

private:
    std::string& m_text;
};

/// Asks for a script program, which must exist, and its parameters.
class TRunQuilletDlg : public controls::TGrModalDialog
{
public:
    /// `program` is a native path.
    TRunQuilletDlg(std::string& program, std::string& parameters);

    const window::THandlerTable& Handlers() const override;
    bool CanClose() override;

private:
    std::string TypedProgram() const;
    void ShowProgram(const std::string& path);
    void Browse();

    std::string& m_program;
    std::string& m_parameters;
};

} // namespace qor::panels
