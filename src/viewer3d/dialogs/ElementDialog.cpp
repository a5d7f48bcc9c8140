#include "viewer3d/dialogs/ElementDialog.h"

#include "lib/window/Help.h"
#include "lib/window/TitledBoxes.h"
#include "molecule/Elements.h"

#include <algorithm>
#include <numeric>

namespace qor::viewer3d {

using namespace gui;
using molecule::TElementCollection;

TElementDialog::TElementDialog(std::string_view caption, TSize clientSize, int topic, std::string subject)
    : m_subject(std::move(subject))
{
    SetText(caption);
    SetClientSize(clientSize);
    HelpContext = topic;
}

bool TElementDialog::CloseQuery()
{
    return ModalResult == IDOK || !IsChanged() ||
           window::YesNoBox(
               "Some %s were changed. You pressed 'Cancel' so the changes\rwill not be saved. Close anyway?",
               m_subject);
}

std::string TElementDialog::ElementText(int entry) const
{
    return std::string(TElementCollection::At(entry - 1)->Name);
}

TBitBtn& TElementDialog::AddButton(TPoint at, std::string_view text, int modalResult)
{
    auto& button = Add<TBitBtn>(*this, at, {80, 25}, text);
    button.ModalResult = modalResult;
    return button;
}

TBitBtn& TElementDialog::AddStandardButtons(TPoint at, TPoint step)
{
    TBitBtn& ok = AddButton(at, "OK", IDOK);
    AddButton(at + step, "Cancel", IDCANCEL);
    AddButton(at + step + step, "&Help").OnClick = [this] { window::ShowHelpTopic(this, HelpContext); };
    return ok;
}

void TElementDialog::AddSortCheck(TControl& parent, TPoint at, TListControl& list)
{
    auto& check = Add<TCheckBox>(parent, at, {150, 19}, "&Alphabetical Order");
    check.OnClick = [this, &check, &list] {
        m_alphabetical = check.GetChecked();
        FillElements(list);
    };
}

void TElementDialog::FillElements(TListControl& list) const
{
    std::vector<int> entries(TElementCollection::Count);
    std::iota(entries.begin(), entries.end(), 1);
    if (m_alphabetical)
        std::ranges::sort(entries, {}, [](int entry) { return TElementCollection::At(entry - 1)->Name; });

    const int selected = list.ItemIndex() < 0 ? entries.front() : SelectedEntry(list);
    list.ClearItems();
    for (const int entry : entries)
        list.AddItem(ElementText(entry), entry);
    list.SetItemIndex(static_cast<int>(std::ranges::find(entries, selected) - entries.begin()));
}

int TElementDialog::SelectedEntry(const TListControl& list)
{
    return static_cast<int>(list.ItemData(list.ItemIndex()));
}

} // namespace qor::viewer3d
