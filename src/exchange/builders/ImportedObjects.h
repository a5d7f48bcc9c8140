#pragma once

#include "chemobjects/model/EdMol.h"
#include "document/model/Picture.h"
#include "graphics/text/DrawText.h"
#include "lib/core/MemStream.h"

#include <stdexcept>

// What the readers of other programs' files share. A reader throws at the first thing that is wrong with its file.

namespace qor::exchange {

/// Objects that were made for a picture and are not yet in its list.
using TLooseObjects = std::vector<std::unique_ptr<graphics::TGraphObject>>;

inline constexpr int MaxGroupDepth = 32;
/// Characters beyond these are dropped from a text.
inline constexpr int MaxImportedTextLength = 32000;

/// What `read` answers; null, or false, when it finds the file damaged.
template <typename Read>
auto ReadGuarded(Read read) -> decltype(read())
{
    try {
        return read();
    } catch (const std::runtime_error&) {
        return {};
    }
}

/// Bytes that must outlive the stream. Reading beyond their end throws.
class TStrictStream : public core::TFixedMemStream
{
public:
    explicit TStrictStream(std::string_view bytes) : TFixedMemStream(bytes) { RaiseOnError = true; }

    void Skip(std::int64_t count)
    {
        if (CanRead(count))
            SkipBytes(static_cast<int>(count));
    }
};

/// Throws `EFail` unless the condition holds.
void RequireOfFile(bool condition);
/// False when the picture has more styles than a document can store.
bool HasStorableStyles(const document::TPicture& picture);
/// Throws unless it `HasStorableStyles`.
void RequireStorableStyles(const document::TPicture& picture);
/// Throws when the objects reach absurdly far beyond the page.
void RequireSaneExtent(const document::TPicture& picture);

/// Half points, limited to what can be laid out.
int LimitFontSize(int size);
/// A width or a distance in logical units, limited to the logical space.
int LimitLength(int length);

/// Null for no object, the object itself for one, and otherwise a group.
std::unique_ptr<graphics::TGraphObject> GroupOf(document::TPicture& picture, TLooseObjects objects);

/// A carbon, so far without hydrogens or layout.
chemobjects::TEdAtom& AddImportedAtom(chemobjects::TEdMol& structure, TRPoint position,
                                      const chemobjects::TAtomStyle& style);
/// A single bond; null when the atoms are the same or bonded already.
chemobjects::TEdBond* AddImportedBond(chemobjects::TEdAtom& first, chemobjects::TEdAtom& second,
                                      const chemobjects::TBondStyle& style);
/// Lays the structure out and appends one object for each of its fragments.
void AppendFragments(TLooseObjects& objects, std::unique_ptr<chemobjects::TEdMol> structure);

/// Builds a formatted text from its start, and keeps the styles of it.
class TTextComposer
{
public:
    TTextComposer(const graphics::TGrParInfo& paragraph, const graphics::TGrFontInfo& font, int width);

    graphics::TFormatText& Text() { return m_text; }
    const graphics::TFontStyle& FontStyle(const graphics::TGrFontInfo& font);

    void Append(std::string_view chars, const graphics::TGrFontInfo& font);
    void NewParagraph(const graphics::TGrFontInfo& font);

private:
    graphics::TGrStyleCollection m_styles;
    graphics::TFormatText m_text;
};

/// A box that wraps its text and is just as wide as the widest line.
std::unique_ptr<graphics::TDrawText> MakeFittedTextBox(graphics::TBasePicture& picture,
                                                       const graphics::TFormatText& text, TRPoint topLeft = {});

} // namespace qor::exchange
