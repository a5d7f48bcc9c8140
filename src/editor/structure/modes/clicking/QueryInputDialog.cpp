#include "editor/structure/modes/clicking/QueryInputDialog.h"

#include "chemobjects/labels/Shorthand.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/TextControls.h"

namespace qor::editor {

using molecule::TElementCollection;

namespace {

constexpr int DialogResource = 3002;
constexpr int HelpTopic = 5004;
constexpr int InvalidAtomText = 8111;
constexpr int ErrorCaption = 8112;
constexpr int InListPrompt = 8314;
constexpr int NotInListPrompt = 8315;
constexpr int MaxListLength = 243;

} // namespace

std::string LabelOfAtomList(std::string_view list, bool notInList)
{
    constexpr std::string_view Separators = " ,.;";
    std::vector<std::string> symbols;
    for (auto start = list.find_first_not_of(Separators); start != list.npos;) {
        const auto end = list.find_first_of(Separators, start);
        const molecule::TElement* element = TElementCollection::FindBySymbol(list.substr(start, end - start));
        if (!element || element == &TElementCollection::Hydrogen())
            return {};
        symbols.emplace_back(element->Symbol);
        start = list.find_first_not_of(Separators, end);
    }
    return symbols.empty() ? std::string() : chemobjects::AtomListLabel(symbols, notInList);
}

std::string AtomListOfLabel(std::string_view label)
{
    const auto open = label.find('[');
    if (!chemobjects::IsQueryLabel(label) || open == label.npos)
        return std::string(label);
    return std::string(label.substr(open + 1, label.rfind(']') - open - 1));
}

TQueryInputDialog::TQueryInputDialog(gui::TComponent* owner, std::string& text, bool notInList)
    : TGrBaseDialog(owner, DialogResource), m_text(text), m_notInList(notInList)
{
    HelpContext = HelpTopic;
    SetDlgItemText(IdPrompt, core::LoadStringRes(notInList ? NotInListPrompt : InListPrompt));
    SetDlgItemText(IdList, text);
    DlgItem<gui::TEdit>(IdList).SetMaxLength(MaxListLength);
}

bool TQueryInputDialog::CanClose()
{
    const std::string list = GetDlgItemText(IdList).substr(0, MaxListLength);
    std::string label = LabelOfAtomList(list, m_notInList);
    if (label.empty()) {
        if (!list.empty())
            window::ErrorMessageBox(Handle(), ErrorCaption, InvalidAtomText);
        DlgItem<gui::TEdit>(IdList).SetFocus();
        return false;
    }
    m_text = std::move(label);
    return true;
}

} // namespace qor::editor
