#pragma once

#include "controls/dialogs/BaseDialogs.h"

namespace qor::controls {

/// Asks for one line of text.
class TInputDialog : public TBaseDialog
{
public:
    static constexpr int IdPrompt = 100, IdInput = 101;

    /// `buffer` is the proposal, and after OK the answer, which has fewer than `bufferSize` characters.
    TInputDialog(gui::TComponent* parent, std::string_view caption, std::string_view prompt, std::string& buffer,
                 int bufferSize);

    bool CanClose() override;
    void idHelp() override {}

private:
    std::string& m_buffer;
    int m_maxLength = 0;
};

} // namespace qor::controls
