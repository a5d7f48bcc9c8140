#include "graphics/objects/ParStyle.h"

#include "graphics/objects/MixedFields.h"
#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::graphics {

namespace {

/// Visits the fields in the order in which they are stored.
template <typename Visit>
void ForEachField(Visit visit)
{
    visit(&TGrParInfo::Alignment);
    visit(&TGrParInfo::LeftIndent);
    visit(&TGrParInfo::RightIndent);
    visit(&TGrParInfo::FirstIndent);
    visit(&TGrParInfo::SpaceBefore);
    visit(&TGrParInfo::SpaceAfter);
    visit(&TGrParInfo::SpacingRule);
    visit(&TGrParInfo::SpacingValue);
    visit(&TGrParInfo::TabStep);
}

/// Codes are stored as they are and lengths in 16 bits.
template <typename Field>
using TStored = std::conditional_t<std::is_enum_v<Field>, Field, std::int16_t>;

} // namespace

void MergeParInfo(TGrParInfo& target, const TGrParInfo& source)
{
    ForEachField([&](auto field) { MergeField(target.*field, source.*field, MixedParInfo.*field); });
}

void ApplyParInfo(TGrParInfo& target, const TGrParInfo& source)
{
    ForEachField([&](auto field) { ApplyField(target.*field, source.*field, MixedParInfo.*field); });
}

int CompareParInfo(const TGrParInfo& a, const TGrParInfo& b)
{
    return (a > b) - (a < b);
}

bool SameParInfo(const TGrParInfo& a, const TGrParInfo& b)
{
    return a == b;
}

void WriteParInfo(core::TBaseStream& stream, const TGrParInfo& info)
{
    ForEachField(
        [&]<typename Field>(Field TGrParInfo::*field) { stream.WriteValue(static_cast<TStored<Field>>(info.*field)); });
}

TGrParInfo ReadParInfo(core::TBaseStream& stream)
{
    TGrParInfo info;
    ForEachField([&]<typename Field>(Field TGrParInfo::*field) { info.*field = stream.ReadValue<TStored<Field>>(); });
    return info;
}

TParStyle::TParStyle(const TGrParInfo& info) : TGraphStyle(TStyleKind::Paragraph), Info(info)
{
    for (int* length : {&Info.LeftIndent, &Info.RightIndent, &Info.SpaceBefore, &Info.SpaceAfter})
        *length = std::max(*length, 0);
    Info.FirstIndent = std::max(Info.FirstIndent, -Info.LeftIndent);
}

TParStyle::TParStyle(core::TBaseStream& stream) : TGraphStyle(TStyleKind::Paragraph, stream), Info(ReadParInfo(stream))
{}

void TParStyle::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteByte(0);
    WriteParInfo(stream, Info);
}

std::unique_ptr<TGraphStyle> TParStyle::Clone() const
{
    return std::make_unique<TParStyle>(*this);
}

int TParStyle::Compare(const TGraphStyle& other) const
{
    const int byKind = TGraphStyle::Compare(other);
    return byKind != 0 ? byKind : CompareParInfo(Info, static_cast<const TParStyle&>(other).Info);
}

} // namespace qor::graphics
