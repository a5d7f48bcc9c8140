#include "lib/window/dialogs/DialogResourceReader.h"

#include "lib/window/dialogs/DialogUnits.h"
#include "platform/gui/Screen.h"
#include "platform/gui/Styles.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/system/CodePages.h"

#include <array>

namespace qor::window {

using namespace gui;
using system::TResourceId;

namespace {

/// Reads the fields of a template. Past the end it gives zeros and remembers the overrun.
class TTemplateCursor
{
public:
    explicit TTemplateCursor(std::string_view bytes) : m_bytes(bytes) {}

    bool Overran() const { return m_position > m_bytes.size(); }
    bool HasWord() const { return m_position + 2 <= m_bytes.size(); }
    void AlignToFour() { m_position = (m_position + 3) / 4 * 4; }

    std::string_view Bytes(std::size_t count)
    {
        m_position += count;
        return Overran() ? std::string_view{} : m_bytes.substr(m_position - count, count);
    }

    std::uint16_t Word()
    {
        const std::string_view pair = Bytes(2);
        return pair.empty() ? 0 : static_cast<std::uint8_t>(pair[0]) | static_cast<std::uint8_t>(pair[1]) << 8;
    }

    std::uint32_t Long()
    {
        const std::uint32_t low = Word();
        return low | std::uint32_t{Word()} << 16;
    }

    TRect Rectangle()
    {
        const TPoint origin{Short(), Short()};
        return TRect::At(origin, {Short(), Short()});
    }

    std::string Text() { return system::FromUtf16(TextFrom(Word())); }

    TResourceId Identifier()
    {
        constexpr std::uint16_t NumberFollows = 0xFFFF;
        const std::uint16_t first = Word();
        return first == NumberFollows ? ResourceIdFromNumber(Word()) : ResourceIdFromText(TextFrom(first));
    }

private:
    std::int16_t Short() { return static_cast<std::int16_t>(Word()); }

    std::u16string TextFrom(char16_t character)
    {
        std::u16string text;
        for (; character != 0; character = Word())
            text += character;
        return Overran() ? std::u16string{} : text;
    }

    std::string_view m_bytes;
    std::size_t m_position = 0;
};

TDialogItem ReadItem(TTemplateCursor& cursor)
{
    TDialogItem item;
    cursor.AlignToFour();
    item.Style = cursor.Long();
    item.ExStyle = cursor.Long();
    item.Bounds = cursor.Rectangle();
    item.Id = cursor.Word();
    item.WindowClass = cursor.Identifier();
    item.Title = cursor.Identifier();

    // The size counts its own word; the last item may leave it out.
    const std::size_t size = cursor.HasWord() ? cursor.Word() : 0;
    if (size > 2)
        item.CreationData = cursor.Bytes(size - 2);
    return item;
}

TOwned<HBITMAP> LoadPicture(const TDialogResourceReader& reader, const TResourceId& name, int type)
{
    if (!reader.ResourceIndex) {
        const auto source = system::FindResource(system::ThisModule(), name, type);
        return TOwned{source ? CreateSvgBitmap(*source) : HBITMAP{}};
    }
    std::string bytes;
    const TResourceEntry* entry = FindResourceEntry(*reader.ResourceIndex, name);
    return TOwned{entry && ReadResourceBytes(*entry, bytes) ? CreateImageBitmap(bytes) : HBITMAP{}};
}

} // namespace

std::string TDialogItem::WindowClassText() const
{
    constexpr int FirstPredefined = 0x80;
    constexpr std::array Predefined{"Button", "Edit", "Static", "Listbox", "Scrollbar", "Combobox"};

    if (!IsNumericResourceId(WindowClass))
        return ResourceIdText(WindowClass);
    const int index = ResourceIdNumber(WindowClass) - FirstPredefined;
    return index >= 0 && index < std::ssize(Predefined) ? Predefined[index] : "";
}

TDialogResourceReader::TDialogResourceReader(const TResourceId& name)
{
    if (const auto bytes = system::FindResource(system::ThisModule(), name, system::RT_DIALOG))
        Parse(*bytes);
}

bool TDialogResourceReader::Parse(std::string_view bytes)
{
    TTemplateCursor cursor{bytes};
    Style = cursor.Long();
    ExStyle = cursor.Long();
    const int itemCount = cursor.Word();
    Bounds = cursor.Rectangle();
    Menu = cursor.Identifier();
    WindowClass = cursor.Identifier();
    Caption = cursor.Text();
    if (Style & DS_SETFONT) {
        PointSize = cursor.Word();
        FontFace = cursor.Text();
    }

    m_items.clear();
    for (int i = 0; i < itemCount && !cursor.Overran(); ++i)
        m_items.push_back(ReadItem(cursor));

    m_baseUnits.reset();
    m_loaded = !cursor.Overran();
    if (!m_loaded)
        m_items.clear();
    return m_loaded;
}

TSize TDialogResourceReader::BaseUnits() const
{
    if (!m_baseUnits)
        m_baseUnits = UseTemplateFont && (Style & DS_SETFONT) ? FontBaseUnits(FontFace, PointSize) : DefaultBaseUnits();
    return *m_baseUnits;
}

TRect TDialogResourceReader::WindowBounds() const
{
    TRect bounds = ItemBounds(Bounds);
    if (Style & (WS_BORDER | WS_DLGFRAME))
        bounds.Bottom += GetSystemMetrics(SM_CYCAPTION);
    if (Style & WS_BORDER) {
        bounds.Right += 2 * GetSystemMetrics(SM_CXDLGFRAME);
        bounds.Bottom += 2 * GetSystemMetrics(SM_CYDLGFRAME);
    }
    return bounds;
}

TRect TDialogResourceReader::ItemBounds(const TRect& dialogUnits) const
{
    return DialogUnitsToPixels(dialogUnits, BaseUnits());
}

TOwned<HBITMAP> LoadDialogBitmap(const TDialogResourceReader& reader, const TResourceId& name)
{
    return LoadPicture(reader, name, system::RT_BITMAP);
}

TOwned<HBITMAP> LoadDialogIcon(const TDialogResourceReader& reader, const TResourceId& name)
{
    return LoadPicture(reader, name, system::RT_ICON);
}

} // namespace qor::window
