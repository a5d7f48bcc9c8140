#pragma once

#include "platform/system/Time.h"

#include <string>
#include <string_view>

namespace qor::core {

struct TDateFormats
{
    std::string ShortDate = "mm/dd/yyyy"; ///< runs of d, m and y in either case; text in quotes stands for itself
    std::string TimeAM = "am";
    std::string TimePM = "pm";
};

const TDateFormats& DateFormats();

/// At the start of a program: takes the order of the user's dates, with years of four digits.
void SetDateFormats();
std::string WithLongYears(std::string_view format);

std::string DateToStr(const system::TSystemTime& date, std::string_view format = DateFormats().ShortDate);

} // namespace qor::core
