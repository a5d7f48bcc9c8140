#include "drawmode/styles/StyleGroup.h"

#include "drawmode/res/Styles.rh"
#include "lib/core/ResourceStrings.h"
#include "lib/core/Stream.h"

namespace qor::drawmode {

using namespace graphics;

namespace {

constexpr std::uint8_t GroupVersion = 0;

/// Visits the records in the order in which they are stored, each with its bit, its reader and its writer.
void ForEachPart(auto& group, auto visit)
{
    visit(group.Pen, StylePart::Pen, ReadPenInfo, WritePenInfo);
    visit(group.Brush, StylePart::Brush, ReadBrushInfo, WriteBrushInfo);
    visit(group.Font, StylePart::Font, ReadFontInfo, WriteFontInfo);
    visit(group.Paragraph, StylePart::Paragraph, ReadParInfo, WriteParInfo);
    visit(group.Arrow, StylePart::Arrow, ReadArrowInfo, WriteArrowInfo);
}

} // namespace

TDrStyleGroup::TDrStyleGroup(core::TBaseStream& stream)
{
    stream.SkipBytes(sizeof GroupVersion);
    Name = stream.ReadBoolean() ? stream.ReadPChar() : core::LoadStringRes(IDS_UNTITLED_STYLE);
    const int flags = stream.ReadByte();
    ForEachPart(*this, [&](auto& record, int bit, auto read, auto) {
        if (flags & bit)
            record = read(stream);
    });
}

void TDrStyleGroup::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteByte(GroupVersion);
    stream.WriteBoolean(!Name.empty());
    if (!Name.empty())
        stream.WritePChar(Name);
    stream.WriteByte(static_cast<std::uint8_t>(ContentFlags()));
    ForEachPart(*this, [&](const auto& record, int, auto, auto write) {
        if (record)
            write(stream, *record);
    });
}

int TDrStyleGroup::ContentFlags() const
{
    int flags = 0;
    ForEachPart(*this, [&](const auto& record, int bit, auto, auto) { flags |= record ? bit : 0; });
    return flags;
}

void TDrStyleGroup::KeepOnly(int mask)
{
    ForEachPart(*this, [mask](auto& record, int bit, auto, auto) {
        if (!(mask & bit))
            record.reset();
    });
}

std::vector<TStyleRecord> TDrStyleGroup::Records() const
{
    std::vector<TStyleRecord> records;
    const auto add = [&records](const auto&... present) {
        ((present ? void(records.emplace_back(*present)) : void()), ...);
    };
    add(Pen, Arrow, Brush, Font, Paragraph);
    return records;
}

} // namespace qor::drawmode
