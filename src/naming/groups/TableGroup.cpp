#include "naming/groups/TableGroup.h"

#include "lib/core/Stream.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"

#include <algorithm>
#include <charconv>
#include <sstream>

namespace qor::naming {

namespace {

constexpr std::string TGroupWords::*StoredWords[] = {&TGroupWords::Prefix,
                                                     &TGroupWords::Suffix,
                                                     &TGroupWords::ChainSuffix,
                                                     &TGroupWords::ClassName,
                                                     &TGroupWords::AlternativePrefix,
                                                     &TGroupWords::Modifier,
                                                     &TGroupWords::Flags,
                                                     &TGroupWords::AttachmentMarks};

std::optional<int> WholeNumber(std::string_view text)
{
    int value = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    return error == std::errc() && end == text.end() ? std::optional(value) : std::nullopt;
}

bool IsSinglyBondedChalcogen(const TAtom& atom)
{
    const int degree = AtomRecordDegree(atom);
    return IsChalcogenAtom(atom.Element) && degree <= 2 && HeavyBondOrderSum(atom) == degree;
}

} // namespace

TTableGroup::TTableGroup(TMolecule pattern, int code, TGroupWords words)
    : TAbstractGroup(std::move(pattern), code), Words(std::move(words))
{
    ApplyMarkList();
    NumberNitrogens();
}

TTableGroup TTableGroup::CreateFromStream(core::TBaseStream& stream)
{
    TMolecule pattern = Load(stream);
    const int code = stream.ReadInt16();
    TGroupWords words;
    for (const auto word : StoredWords)
        words.*word = stream.ReadShortString();
    return {std::move(pattern), code, std::move(words)};
}

void TTableGroup::WriteTo(core::TBaseStream& stream) const
{
    Store(*this, stream);
    stream.WriteInt16(Code);
    for (const auto word : StoredWords)
        stream.WriteShortString(Words.*word);
}

void TTableGroup::ApplyMarkList()
{
    ClearAtomMarks(AttachmentCodeMark);
    std::istringstream items(Words.AttachmentMarks);
    for (std::string item; std::getline(items, item, ',');) {
        const std::size_t hyphen = item.find('-');
        if (hyphen == std::string::npos)
            continue;
        const std::optional<int> atom = WholeNumber(item.substr(0, hyphen));
        const std::optional<int> code = WholeNumber(item.substr(hyphen + 1));
        if (atom && code)
            SetAtomMark(*atom, AttachmentCodeMark, *code);
    }
}

void TTableGroup::SetBFlag()
{
    if (!HasBFlag())
        Words.Flags = "b";
}

int TTableGroup::GroupDigitFlag() const
{
    for (const char digit : {'1', '2', '3'})
        if (HasFlag(digit))
            return digit - '0';
    return 0;
}

bool TTableGroup::IsEsterAttachment(int atom) const
{
    const int attachmentClass = TensOfCode(AttachmentCode(atom));
    return attachmentClass == AttachmentClass::EsterWord ||
           (attachmentClass == AttachmentClass::Modifier && IsCASMode() && IsEster());
}

std::optional<bool> TTableGroup::CheckSimpleEster() const
{
    if (!IsEster())
        return std::nullopt;
    int acidSites = 0;
    int attachments = 0;
    for (int atom = 1; atom <= Count(); ++atom) {
        if (Code >= GroupCode::FirstPrincipal && IsEsterAttachment(atom)) {
            if (AttachmentRank(AttachmentCode(atom)) != 0)
                return std::nullopt;
            ++attachments;
        } else if (IsYBAtom(atom) || IsSinglyBondedChalcogen(Atom(atom))) {
            ++acidSites;
        }
    }
    return acidSites > 1 && attachments == 1;
}

bool TTableGroup::IsAmideGroup() const
{
    if (!Words.Suffix.empty() && (Words.Suffix.ends_with("amide") || Words.Modifier == "amide"))
        return true;
    return !HasPFlaggedClassName() && Words.ClassName.starts_with("methan") && Words.ClassName.ends_with("amide");
}

bool TTableGroup::IsAnhydrideAtom(int atom, TElementCode chalcogen) const
{
    const auto bonds = GetAtom(atom).Bonds();
    if (!IsAnhydride() || bonds.begin() == bonds.end())
        return false;
    const TAtom& centre = Atom(bonds.begin()->Atom);
    return centre.Element == "C" && std::ranges::any_of(centre.Bonds(), [&](const TNeighbourEntry& bond) {
               return bond.Bond == molecule::ChainDouble && AtomSymbol(bond.Atom) == chalcogen;
           });
}

int TTableGroup::SeniorityClass() const
{
    constexpr int FirstOfClassThree = 10000;
    constexpr int FirstOfClassTwo = 7000;
    // These two would otherwise be taken for an aminium ion and a urea.
    const bool triedEarly = Words.Prefix == "isocyano" || (!IsCASMode() && Words.Modifier.ends_with("semicarbazone"));
    if (Code >= FirstOfClassThree || triedEarly)
        return 3;
    return Code >= FirstOfClassTwo ? 2 : 1;
}

void TTableGroup::NumberNitrogens()
{
    if (!NeedsNitrogenNumbering())
        return;
    RankNitrogenClasses();
    if (HasNitrogenTie())
        RefineNitrogenRanks();
    if (HasNitrogenTie() && !FindNitrogenPair())
        SetBFlag();
}

std::optional<std::pair<int, int>> TTableGroup::FindNitrogenPair() const
{
    const std::vector<std::pair<int, int>> pairs = TiedNitrogens();
    return HasClassName() && pairs.size() == 1 ? std::optional(pairs.front()) : std::nullopt;
}

} // namespace qor::naming
