#include "controls/menus/MenuSearch.h"

namespace qor::controls {

using gui::TMenuItem;
using window::MenuNotFound;

namespace {

int FindPosition(const TMenuItem& menu, const std::function<bool(const TMenuItem&)>& test)
{
    for (int position = 0; position < menu.Count(); ++position)
        if (test(menu.Item(position)))
            return position;
    return MenuNotFound;
}

bool HoldsWord(std::string_view text, std::string_view word)
{
    const auto isBlank = [](char c) { return c == ' ' || c == '\t'; };
    const std::size_t start = text.find(word);
    if (start == text.npos)
        return false;
    const std::size_t end = start + word.size();
    return (start == 0 || isBlank(text[start - 1])) && (end == text.size() || isBlank(text[end]));
}

} // namespace

std::string StripAccelerator(std::string_view caption)
{
    std::string text(caption);
    if (const std::size_t mark = text.find('&'); mark != text.npos)
        text.erase(mark, 1);
    return text;
}

int FindMenuItemByText(const TMenuItem& menu, std::string_view text)
{
    if (text.empty())
        return MenuNotFound;
    const std::string wanted = StripAccelerator(text);
    return FindPosition(menu, [&](const TMenuItem& item) { return StripAccelerator(item.Caption) == wanted; });
}

int FindMenuItemByCaption(const TMenuItem& menu, std::string_view name)
{
    const std::string word = StripAccelerator(name);
    if (word.empty())
        return MenuNotFound;
    return FindPosition(menu, [&](const TMenuItem& item) { return HoldsWord(StripAccelerator(item.Caption), word); });
}

int FindMenuItemById(const TMenuItem& menu, int command)
{
    return FindPosition(menu, [command](const TMenuItem& item) { return item.Command == command; });
}

void AppendMenuSeparator(TMenuItem& menu)
{
    if (menu.Count() > 0 && !menu.Items().back()->IsSeparator())
        window::MenuAppendItem(&menu, gui::MF_SEPARATOR, 0);
}

} // namespace qor::controls
