#include "lib/core/DateFormats.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"

#include <clocale>
#include <langinfo.h>

namespace qor::core {
namespace {

constexpr int YearDigits = 4;

TDateFormats formats;

bool IsQuote(char character)
{
    return character == '\'' || character == '"';
}

/// Takes a quoted text with its quotes, or a run of one letter, off the front.
std::string_view TakeField(std::string_view& format)
{
    std::size_t length = 1;
    if (IsQuote(format.front()))
        length = std::min(format.find(format.front(), 1), format.size() - 1) + 1;
    else
        while (length < format.size() && LowerCaseChar(format[length]) == LowerCaseChar(format.front()))
            ++length;
    const std::string_view field = format.substr(0, length);
    format.remove_prefix(length);
    return field;
}

/// Empty unless the user's short date is made of numbers only.
std::string UserShortDateFormat()
{
    const locale_t locale = newlocale(LC_TIME_MASK, "", nullptr);
    if (!locale)
        return {};
    const std::string pattern = nl_langinfo_l(D_FMT, locale);
    freelocale(locale);

    std::string format;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '%')
            format += pattern[i];
        else if (const char code = pattern[++i]; std::string_view("dmyY").find(code) != std::string_view::npos)
            format.append(2, LowerCaseChar(code));
        else
            return {};
    }
    return format;
}

} // namespace

const TDateFormats& DateFormats()
{
    return formats;
}

void SetDateFormats()
{
    formats = {};
    if (std::string format = WithLongYears(UserShortDateFormat()); !format.empty())
        formats.ShortDate = std::move(format);
}

std::string WithLongYears(std::string_view format)
{
    std::string result;
    while (!format.empty()) {
        const std::string_view field = TakeField(format);
        result += PadRightChar(field, 'y', LowerCaseChar(field.front()) == 'y' ? YearDigits : 0);
    }
    return result;
}

std::string DateToStr(const system::TSystemTime& date, std::string_view format)
{
    std::string text;
    while (!format.empty()) {
        const std::string_view field = TakeField(format);
        const char kind = LowerCaseChar(field.front());
        if (kind == 'd' || kind == 'm')
            text += PadLeftChar(IntToString(kind == 'd' ? date.Day : date.Month), '0', field.size() > 1 ? 2 : 1);
        else if (kind == 'y')
            text += PadLeftChar(IntToString(field.size() > 2 ? date.Year : date.Year % 100), '0', 2);
        else
            text += IsQuote(kind) ? field.substr(1, field.size() - 2) : field;
    }
    return text;
}

} // namespace qor::core
