#include "exchange/builders/ImportedObjects.h"

#include "document/shapes/DrawGroup.h"
#include "graphics/units/Units.h"
#include "lib/core/Exceptions.h"

#include <algorithm>
#include <cmath>

namespace qor::exchange {

using namespace chemobjects;
using namespace graphics;
using document::TPicture;

void RequireOfFile(bool condition)
{
    if (!condition)
        throw core::EFail("The file is damaged");
}

bool HasStorableStyles(const TPicture& picture)
{
    // A stored picture numbers its styles in 16 bits, and the page that takes this one has some already.
    constexpr int MaxStyles = 16000;
    return picture.StyleCount() <= MaxStyles;
}

void RequireStorableStyles(const TPicture& picture)
{
    RequireOfFile(HasStorableStyles(picture));
}

void RequireSaneExtent(const TPicture& picture)
{
    constexpr float Reach = 100.0F * LogicalSpaceSize;
    const TRRect extent = picture.GetExtent();
    for (const float side : {extent.Left, extent.Top, extent.Right, extent.Bottom})
        RequireOfFile(std::abs(side) <= Reach);
}

int LimitFontSize(int size)
{
    constexpr int MaxSize = 999;
    return std::clamp(size, 1, MaxSize);
}

int LimitLength(int length)
{
    return std::clamp(length, 0, LogicalSpaceSize);
}

std::unique_ptr<TGraphObject> GroupOf(TPicture& picture, TLooseObjects objects)
{
    if (objects.size() < 2)
        return objects.empty() ? nullptr : std::move(objects.front());
    auto group = std::make_unique<document::TDrawGroup>(&picture);
    for (auto& object : objects)
        group->Members.Add(std::move(object));
    group->RecalcBounds();
    return group;
}

TEdAtom& AddImportedAtom(TEdMol& structure, TRPoint position, const TAtomStyle& style)
{
    RequireStorableStyles(*structure.OwnerPicture());
    TEdAtom& atom =
        structure.AddAtom(std::make_unique<TEdAtom>(molecule::TElementCollection::Carbon(), 1.0F, style, structure));
    atom.MoveTo(position);
    return atom;
}

TEdBond* AddImportedBond(TEdAtom& first, TEdAtom& second, const TBondStyle& style)
{
    RequireStorableStyles(*first.Structure().OwnerPicture());
    if (&first == &second || FindEdBond(first, second))
        return nullptr;
    return &first.Structure().AddBond(std::make_unique<TEdBond>(first, second, 1.0F, style));
}

void AppendFragments(TLooseObjects& objects, std::unique_ptr<TEdMol> structure)
{
    if (structure->IsEmpty())
        return;
    std::vector<std::unique_ptr<TEdMol>> fragments = structure->SplitOffFragments();
    fragments.insert(fragments.begin(), std::move(structure));
    for (auto& fragment : fragments) {
        fragment->RecomputeLayout();
        objects.push_back(std::move(fragment));
    }
}

TTextComposer::TTextComposer(const TGrParInfo& paragraph, const TGrFontInfo& font, int width)
    : m_text(m_styles.Add(TParStyle(paragraph)), FontStyle(font), width)
{}

const TFontStyle& TTextComposer::FontStyle(const TGrFontInfo& font)
{
    return m_styles.Add(TFontStyle(font, LogicalResolution));
}

void TTextComposer::Append(std::string_view chars, const TGrFontInfo& font)
{
    if (!chars.empty())
        m_text.InsertChars(chars, FontStyle(font));
}

void TTextComposer::NewParagraph(const TGrFontInfo& font)
{
    m_text.NewParagraph(m_text.CurrentParStyle(), FontStyle(font));
}

std::unique_ptr<TDrawText> MakeFittedTextBox(TBasePicture& picture, const TFormatText& text, TRPoint topLeft)
{
    auto box = std::make_unique<TDrawText>(&picture, TRRect(topLeft, topLeft + TRPoint(text.Width(), 0)), text, false);
    TRRect frame = box->GetExtent();
    frame.Right = frame.Left + static_cast<float>(box->MaxLineWidth() + 1);
    box->SetBounds(frame);
    box->Revalidate();
    return box;
}

} // namespace qor::exchange
