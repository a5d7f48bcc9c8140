#include "drawmode/interface/FontCombos.h"

#include "drawmode/DrawToolCommands.h"
#include "drawmode/res/DrawMode.rh"
#include "graphics/ports/StyleRecords.h"
#include "platform/gui/drawing/Fonts.h"

#include <algorithm>
#include <charconv>

namespace qor::drawmode {

namespace {

/// As many as a document can store.
constexpr int LongestFaceName = 255;
constexpr int LargestListedSize = 72;
constexpr int LargestSize = 144;
constexpr int ListRows = 12;

} // namespace

TSLFontListCombo::TSLFontListCombo(controls::TStatusLine& line, document::TGraphInterface& target)
    : TSLComboHelpControl(&line, &line, IDS_FONT_NAME), m_target(target)
{
    CreateCombo({.TextLimit = LongestFaceName, .Width = 7 * LineTextHeight(), .Rows = ListRows, .Id = 1});
}

void TSLFontListCombo::FillList()
{
    if (std::exchange(m_filled, true))
        return;
    std::vector<std::string> faces = gui::EnumFontFamilies();
    std::ranges::sort(faces);
    for (const std::string& face : faces)
        Combo.AddItem(face);
}

bool TSLFontListCombo::ApplyText(const std::string& text)
{
    m_target.HandleCommand(ifcApplyFontFace, {}, text.c_str());
    return true;
}

TSLFontSizeCombo::TSLFontSizeCombo(controls::TStatusLine& line, document::TGraphInterface& target)
    : TSLComboHelpControl(&line, &line, IDS_FONT_SIZE), m_target(target)
{
    CreateCombo({.TextLimit = 4, .Width = 3 * LineTextHeight() / 2, .Rows = ListRows, .Id = 2});
    for (int size = 1; size <= LargestListedSize; ++size)
        Combo.AddItem(std::to_string(size));
}

void TSLFontSizeCombo::SetSize(int size)
{
    Combo.SetText(size == graphics::MixedMarker ? "" : std::to_string(size / 2));
}

bool TSLFontSizeCombo::ApplyText(const std::string& text)
{
    int size = 0;
    const char* const end = text.data() + text.size();
    if (std::from_chars(text.data(), end, size).ptr != end || size < 1 || size > LargestSize)
        return false;
    m_target.HandleCommand(ifcApplyFontSize, {}, 2 * size);
    return true;
}

} // namespace qor::drawmode
