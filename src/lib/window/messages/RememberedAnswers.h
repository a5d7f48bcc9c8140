#pragma once

// The answers that the user has asked not to be asked for again. All programs of the suite share them.

#include <string>
#include <string_view>

namespace qor::window {

/// How remembered answers are used; the numbers are stored.
enum class TShowingMode
{
    UseAnswers = 0,
    ShowAll = 1,
    UseExceptToday = 2
};

TShowingMode ShowingMode();
/// Answers the mode that was in force. A number that names no mode changes nothing.
TShowingMode SetShowingMode(TShowingMode mode);

struct TRememberedAnswer
{
    bool Show = true; ///< the box must be shown all the same
    bool Found = false;
    int ButtonId = -1;
    std::string Date;
};

/// True when a well-formed answer is stored.
bool ReadRememberedAnswer(std::string_view key, TRememberedAnswer& answer);
/// The same answer again keeps its date.
void WriteRememberedAnswer(std::string_view key, int buttonId);
void DeleteRememberedAnswer(std::string_view key);

int RememberedAnswerCount();
/// Answers how many were deleted.
int ClearRememberedAnswers(bool todayOnly);

/// Today's date as in "05-Dec-2026".
std::string TodayStamp();

} // namespace qor::window
