#pragma once

#include "lib/core/BaseObject.h"

#include <concepts>
#include <vector>

namespace qor::graphics {

class TBasePicture;

enum class TStyleKind : std::uint8_t
{
    Pen = 1,
    Brush = 2,
    Font = 3,
    Arrow = 4,
    Paragraph = 5,
    Atom = 129,
    Bond = 130,
    BondCrossing = 131
};

/// A style that the objects of a picture share. Each kind has one class, so equal kinds permit a downcast.
class TGraphStyle : public core::TBaseObject
{
public:
    /// The first byte of every stored style; what it means is up to the kind.
    std::uint8_t StoredByte = 0;

    TStyleKind Kind() const { return m_kind; }
    /// Kept by the picture that holds the style; 0 for any other.
    int UseCount() const { return m_useCount; }

    /// Writes the stored byte; a subclass adds its record.
    virtual void WriteTo(core::TBaseStream& stream) const;
    virtual std::unique_ptr<TGraphStyle> Clone() const = 0;
    /// Equal kinds and, in a subclass, equal records. The resolution does not count.
    virtual bool SameAs(const TGraphStyle& other) const { return m_kind == other.m_kind; }
    /// -1, 0 or 1: by kind and, in a subclass, then by record.
    virtual int Compare(const TGraphStyle& other) const;
    /// Logical units per inch, for the styles whose sizes are in points.
    virtual void SetResolution(int /*resolution*/) {}

protected:
    explicit TGraphStyle(TStyleKind kind) : m_kind(kind) {}
    /// Reads the stored byte.
    TGraphStyle(TStyleKind kind, core::TBaseStream& stream);
    /// A copy belongs to no picture, and assigning leaves a style in the picture it is in.
    TGraphStyle(const TGraphStyle& source) : TBaseObject(), StoredByte(source.StoredByte), m_kind(source.m_kind) {}
    TGraphStyle& operator=(const TGraphStyle& source);

private:
    friend class TBasePicture;

    TStyleKind m_kind;
    const TBasePicture* m_owner = nullptr;
    mutable int m_useCount = 0;
};

using TStyleReader = std::unique_ptr<TGraphStyle> (*)(core::TBaseStream& stream);

/// The kinds from `Pen` to `Paragraph` are known from the start. A later reader replaces an earlier one.
void RegisterStyleReader(TStyleKind kind, TStyleReader reader);

/// A `TStyleReader` for a class that has a constructor from a stream.
template <std::derived_from<TGraphStyle> Style>
std::unique_ptr<TGraphStyle> ReadStyle(core::TBaseStream& stream)
{
    return std::make_unique<Style>(stream);
}

/// Kind, payload length and payload.
void WriteGraphStyle(core::TBaseStream& stream, const TGraphStyle& style);
/// A kind without a reader gives a style that writes its payload back unchanged. Throws `EFail` for a damaged style.
std::unique_ptr<TGraphStyle> ReadGraphStyle(core::TBaseStream& stream);

/// Owns one copy of each distinct style, for texts and objects that are built away from a picture.
class TGrStyleCollection
{
public:
    /// The collection's style that equals the given one, added when it is new. It lives as long as the collection.
    template <std::derived_from<TGraphStyle> Style>
    const Style& Add(const Style& style)
    {
        return static_cast<const Style&>(FindOrAdd(style));
    }

    int Count() const { return static_cast<int>(m_sorted.size()); }

private:
    const TGraphStyle& FindOrAdd(const TGraphStyle& style);

    std::vector<std::unique_ptr<TGraphStyle>> m_sorted;
};

} // namespace qor::graphics
