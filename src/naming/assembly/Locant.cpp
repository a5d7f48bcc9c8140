#include "naming/assembly/Locant.h"

#include "lib/core/Stream.h"
#include "naming/state/Preferences.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <tuple>

namespace qor::naming {

namespace {

struct TElementMark
{
    std::string_view Code;
    int Mark = 0;
    std::string_view Symbol;
};

constexpr std::array<TElementMark, 19> ElementMarks{{
    {"AS", LocantMark::Arsenic, "As"},       {"BI", LocantMark::Bismuth, "Bi"},
    {"BR", LocantMark::Bromine, "Br"},       {"CL", LocantMark::Chlorine, "Cl"},
    {"F ", LocantMark::Fluorine, "F"},       {"I ", LocantMark::Iodine, "I"},
    {"N ", LocantMark::Nitrogen, "N"},       {"O ", LocantMark::Oxygen, "O"},
    {"P ", LocantMark::Phosphorus, "P"},     {"S ", LocantMark::Sulfur, "S"},
    {"SB", LocantMark::Antimony, "Sb"},      {"SE", LocantMark::Selenium, "Se"},
    {"TE", LocantMark::Tellurium, "Te"},     {"c ", LocantMark::InnerCarbon, "C"},
    {"o ", LocantMark::InnerOxygen, "O"},    {"s ", LocantMark::InnerSulfur, "S"},
    {"se", LocantMark::InnerSelenium, "Se"}, {"te", LocantMark::InnerTellurium, "Te"},
    {"n ", LocantMark::InnerNitrogen, "N"},
}};

constexpr int MaxNitrogenPrimes = 5;
/// Letters of the symbol font in the order of the Greek alphabet.
constexpr std::string_view GreekAlphabet = "abgdezhqiklmnxoprstujcyw";

int CodeOf(char c)
{
    return static_cast<unsigned char>(c);
}

/// Lower for the mark that is cited first.
std::pair<int, int> MarkOrder(int mark)
{
    const int sort = mark == LocantMark::None ? 2 : mark >= LocantMark::FirstGreek ? 1 : 0;
    return {sort, -mark};
}

bool SameLocant(const std::optional<TMarkedLocant>& a, const std::optional<TMarkedLocant>& b)
{
    return a && b ? a->Equals(*b) : !a && !b;
}

} // namespace

int GreekMarkOfGroup(std::string_view text)
{
    if (text.size() != 4 || !text.starts_with("${"))
        return LocantMark::None;
    const std::size_t index = GreekAlphabet.find(text[2]);
    return index == std::string_view::npos ? LocantMark::None : LocantMark::Alpha - static_cast<int>(index);
}

std::string GreekMarkText(int mark)
{
    const int index = LocantMark::Alpha - mark;
    if (index < 0 || index >= std::ssize(GreekAlphabet))
        return {};
    return {'$', '{', GreekAlphabet[index], '}'};
}

std::string LocantMarkText(int mark)
{
    if (mark == LocantMark::AlphaNitrogen)
        return "%{N}${a}";
    if (mark == LocantMark::None)
        return {};
    if (const int primes = LocantMark::Nitrogen - mark; primes > 0 && primes <= MaxNitrogenPrimes)
        return LocantMarkText(LocantMark::Nitrogen).append(primes, '\'');
    const auto element = std::ranges::find(ElementMarks, mark, &TElementMark::Mark);
    return element == ElementMarks.end() ? GreekMarkText(mark) : std::string("%{").append(element->Symbol) + '}';
}

int ElementLocantMark(std::string_view code)
{
    const auto element = std::ranges::find(ElementMarks, code, &TElementMark::Code);
    return element == ElementMarks.end() ? LocantMark::None : element->Mark;
}

TMarkedLocant TMarkedLocant::CreateFromToken(std::string_view token)
{
    return {.Number = token.empty() ? 0 : CodeOf(token[0]),
            .Letter = token.size() < 2 ? NoLocantLetter : token[1],
            .Primes = token.size() == 3 ? CodeOf(token[2]) : 0};
}

TMarkedLocant TMarkedLocant::CreateFromStream(core::TBaseStream& stream)
{
    return {stream.ReadByte(), stream.ReadChar(), stream.ReadInt16(), stream.ReadByte()};
}

void TMarkedLocant::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteByte(static_cast<std::uint8_t>(Number));
    stream.WriteChar(Letter);
    stream.WriteInt16(Primes);
    stream.WriteByte(static_cast<std::uint8_t>(Mark));
}

void TMarkedLocant::SetPosition(const TMarkedLocant& source)
{
    Number = source.Number;
    Letter = source.Letter;
    Primes = source.Primes;
}

bool TMarkedLocant::SameKey(const TMarkedLocant& other) const
{
    return Number == other.Number && Letter == other.Letter && Mark == other.Mark;
}

bool TMarkedLocant::IsLower(const TMarkedLocant& other, bool useMarks) const
{
    if (useMarks && Mark != other.Mark)
        return MarkOrder(Mark) < MarkOrder(other.Mark);
    return std::tuple(Number, CodeOf(Letter), Primes) < std::tuple(other.Number, CodeOf(other.Letter), other.Primes);
}

std::string TMarkedLocant::Text(bool withMark) const
{
    std::string text = withMark ? LocantMarkText(Mark) : std::string();
    const bool superscript = !text.empty() && Number != 0;
    const std::string primes(std::max(Primes, 0), '\'');
    if (superscript)
        text += "^{";
    if (Number != 0)
        text += std::to_string(Number);
    if (IsCASMode())
        text += primes;
    if (HasLetter())
        text += Letter;
    if (superscript)
        text += '}';
    if (!IsCASMode())
        text += primes;
    return text;
}

TDoubleLocant TDoubleLocant::CreateFromText(std::string_view text)
{
    const std::size_t joint = BondTokenJoint(text);
    if (joint == std::string_view::npos)
        return {};
    return {TMarkedLocant::CreateFromToken(text.substr(0, joint)),
            TMarkedLocant::CreateFromToken(text.substr(joint + 1))};
}

bool TDoubleLocant::Equals(const TDoubleLocant& other) const
{
    return SameLocant(First, other.First) && SameLocant(Second, other.Second);
}

bool TDoubleLocant::IsLower(const TDoubleLocant& other, bool useMarks) const
{
    if (First && other.First) {
        if (First->IsLower(*other.First, useMarks))
            return true;
        if (other.First->IsLower(*First, useMarks))
            return false;
    }
    return Second && other.Second && Second->IsLower(*other.Second, useMarks);
}

std::string TDoubleLocant::Text(bool withMark) const
{
    if (!First)
        return {};
    return Second ? First->Text(withMark) + '(' + Second->Text(withMark) + ')' : First->Text(withMark);
}

TMarkedLocant ParseLocant(std::string_view text)
{
    TMarkedLocant locant;
    const std::size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
    std::from_chars(text.data(), text.data() + digits, locant.Number);
    text.remove_prefix(digits);
    if (!text.empty() && text.front() >= 'a' && text.front() <= 'z') {
        locant.Letter = text.front();
        text.remove_prefix(1);
    }
    locant.Primes = static_cast<int>(text.size());
    return locant;
}

TMarkedLocant ParseLocantLetter(std::string_view text)
{
    TMarkedLocant locant = ParseLocant(text);
    locant.Number = 0;
    return locant;
}

std::vector<std::string_view> SplitLocantTokens(std::string_view list)
{
    std::vector<std::string_view> tokens;
    for (std::size_t start = 0; start < list.size();) {
        std::size_t end = list.find_first_of(",-", start + 1);
        if (end != std::string_view::npos && list[end] == '-')
            end = list.find(',', end + 2);
        end = std::min(end, list.size());
        tokens.push_back(list.substr(start, end - start));
        start = end + 1;
    }
    return tokens;
}

} // namespace qor::naming
