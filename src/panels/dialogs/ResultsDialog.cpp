#include "panels/dialogs/ResultsDialog.h"

#include "panels/res/Dialogs.rh"

namespace qor::panels {

using namespace window;

namespace {

std::string WithoutMarkup(std::string line)
{
    constexpr std::string_view Markup = "$^_{}";
    std::erase_if(line, [&](char c) { return Markup.find(c) != Markup.npos; });
    return line;
}

} // namespace

TPropsDialog::TPropsDialog(gui::TComponent* owner, std::vector<std::string>& lines)
    : TGrBaseDialog(owner, IDD_RESULTS), m_lines(lines), m_list(DlgItem<TOWLListBox>(IDC_RESULTS))
{
    HelpContext = TOPIC_RESULTS;
    for (const std::string& line : lines)
        m_list.AddString(WithoutMarkup(line));
}

const THandlerTable& TPropsDialog::Handlers() const
{
    static const THandlerTable table{TGrBaseDialog::Handlers(),
                                     {{ForChild(IDC_COPY_TO_EDITOR), &TPropsDialog::CopyToEditor}}};
    return table;
}

void TPropsDialog::CopyToEditor()
{
    if (!CanClose())
        return;
    std::vector<std::string> chosen;
    for (const int index : m_list.SelectedIndexes())
        chosen.push_back(m_lines[index]);
    if (!chosen.empty())
        m_lines = std::move(chosen);
    EndModalRun(IDC_COPY_TO_EDITOR);
}

} // namespace qor::panels
