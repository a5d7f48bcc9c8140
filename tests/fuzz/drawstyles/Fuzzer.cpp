#include "fuzz/frame/Fuzzer.h"

#include "drawmode/styles/StyleCollection.h"
#include "lib/core/MemStream.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    drawmode::TDrStyleCollection styles;
    drawmode::TDrStyleGroup& group = styles.Groups.emplace_back();
    group.Name = "All";
    group.Pen.emplace();
    group.Brush.emplace();
    group.Font.emplace();
    group.Paragraph.emplace();
    group.Arrow.emplace();
    core::TMemStream stream;
    styles.Write(stream);
    return {stream.Bytes()};
}

void Read(std::string_view bytes)
{
    core::TFixedMemStream input(bytes);
    core::TMemStream output;
    drawmode::TDrStyleCollection styles;
    styles.Read(input, false);
    styles.Write(output);
}

} // namespace qor::fuzz
