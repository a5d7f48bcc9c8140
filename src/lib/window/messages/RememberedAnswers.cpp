#include "lib/window/messages/RememberedAnswers.h"

#include "lib/core/Numbers.h"
#include "lib/core/Settings.h"
#include "lib/core/Strings.h"
#include "platform/gui/Messages.h"
#include "platform/system/Time.h"

#include <array>

namespace qor::window {

using namespace core;

namespace {

constexpr char BoxesKey[] = "Common Settings\\Auto MessageBoxes";
constexpr char AnswersKey[] = "Common Settings\\Auto MessageBoxes\\Default Choices";
constexpr char ModeValue[] = "Showing mode";

bool IsValidMode(TShowingMode mode)
{
    return mode >= TShowingMode::UseAnswers && mode <= TShowingMode::UseExceptToday;
}

TShowingMode& CurrentMode()
{
    static TShowingMode mode = [] {
        const TShowingMode stored{RegReadIntDef(BoxesKey, ModeValue, 0)};
        return IsValidMode(stored) ? stored : TShowingMode::UseAnswers;
    }();
    return mode;
}

/// A stored value is the id of the button, a blank and the date.
std::string StoredWord(std::string_view key, int number)
{
    std::string value;
    RegReadString(AnswersKey, key, value);
    return ExtractWordN(number, value, " ");
}

std::string StoredDate(std::string_view key)
{
    return StoredWord(key, 2);
}

bool MustShow(const TRememberedAnswer& answer)
{
    if (answer.ButtonId == gui::IDCANCEL)
        return true;
    if (ShowingMode() == TShowingMode::UseExceptToday)
        return answer.Date == TodayStamp();
    return ShowingMode() == TShowingMode::ShowAll;
}

} // namespace

TShowingMode ShowingMode()
{
    return CurrentMode();
}

TShowingMode SetShowingMode(TShowingMode mode)
{
    const TShowingMode previous = CurrentMode();
    if (IsValidMode(mode)) {
        CurrentMode() = mode;
        RegWriteInt(BoxesKey, ModeValue, static_cast<int>(mode));
    }
    return previous;
}

bool ReadRememberedAnswer(std::string_view key, TRememberedAnswer& answer)
{
    answer = {};
    if (!StrToIntChecked(StoredWord(key, 1), answer.ButtonId))
        return false;
    answer.Found = true;
    answer.Date = StoredDate(key);
    answer.Show = MustShow(answer);
    return true;
}

void WriteRememberedAnswer(std::string_view key, int buttonId)
{
    const std::string id = IntToString(buttonId);
    if (StoredWord(key, 1) != id)
        RegWriteString(AnswersKey, key, id + ' ' + TodayStamp());
}

void DeleteRememberedAnswer(std::string_view key)
{
    RegDeleteValue(AnswersKey, key);
}

int RememberedAnswerCount()
{
    int subkeys = 0;
    int values = 0;
    return RegKeyInfo(AnswersKey, subkeys, values) ? values : 0;
}

int ClearRememberedAnswers(bool todayOnly)
{
    const std::string today = TodayStamp();
    int deleted = 0;
    RegForEachValue(AnswersKey, [&](const std::string& key) {
        if ((!todayOnly || StoredDate(key) == today) && RegDeleteValue(AnswersKey, key))
            ++deleted;
    });
    return deleted;
}

std::string TodayStamp()
{
    constexpr std::array Months{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const system::TSystemTime now = system::GetLocalTime();
    return PadLeftChar(IntToString(now.Day), '0', 2) + '-' + Months.at(now.Month - 1) + '-' + IntToString(now.Year);
}

} // namespace qor::window
