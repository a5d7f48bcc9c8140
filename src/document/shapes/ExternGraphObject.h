#pragma once

#include "document/shapes/RectGraphObject.h"
#include "graphics/objects/FontStyle.h"
#include "graphics/objects/PaintStyles.h"

namespace qor::document {

/// Base of the tables and spectra: a rectangle, a list of styles that the subclass refers to by index, and two
/// payloads that only the subclass understands.
class TExternGraphObject : public TRectGraphObject
{
public:
    static constexpr int NoStyle = -1;

    std::uint8_t Kind = 1;
    /// The styles that `SetStyleAttribute` and `GetStyleAttribute` work on.
    int PenIndex = NoStyle;
    int BrushIndex = NoStyle;
    int FontIndex = NoStyle;

    int StyleCount() const { return static_cast<int>(m_styles.size()); }
    // Each is null when the index names no such style.
    const graphics::TGraphStyle* StyleAt(int index) const;
    const graphics::TPenStyle* PenStyleAt(int index) const;
    const graphics::TBrushStyle* BrushStyleAt(int index) const;
    const graphics::TFontStyle* FontStyleAt(int index) const;

    // Each answers the index of the new entry.
    int AddStyle(const graphics::TGraphStyle& style);
    int AddPenStyle(const graphics::TGrPenInfo& pen);
    int AddBrushStyle(const graphics::TGrBrushInfo& brush);
    int AddFontStyle(const graphics::TGrFontInfo& font);

    // An index outside the list changes nothing.
    void ReplaceStyle(const graphics::TGraphStyle& style, int index);
    void ReplacePenStyle(const graphics::TGrPenInfo& pen, int index);
    void ReplaceBrushStyle(const graphics::TGrBrushInfo& brush, int index);
    void ReplaceFontStyle(const graphics::TGrFontInfo& font, int index);

    /// Makes the pen, brush or font at the index the port's.
    void SelectStyle(graphics::TGraphPort& port, int index) const;

    /// Ends what the constructor from a stream began; `ReadObject` calls it. Throws `EFail`.
    void ReadPayloads(core::TBaseStream& stream);

    void WriteTo(core::TBaseStream& stream) const override;
    /// Includes the widest pen.
    TRect GetBounds() const override;
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;
    void GetStyleAttribute(bool& first, graphics::TStyleRecord& record) const override;

protected:
    TExternGraphObject(graphics::TObjectType typeCode, graphics::TBasePicture* picture);
    TExternGraphObject(const TExternGraphObject& source, graphics::TBasePicture* picture);
    /// Reads up to the payloads. Throws `EFail`.
    TExternGraphObject(graphics::TObjectType typeCode, core::TBaseStream& stream, graphics::TBasePicture* picture);

    // The leading payload and the main one. The readers answer whether they understood it; what they leave unread is
    // skipped either way.
    virtual bool ReadExtra(core::TBaseStream& /*stream*/) { return false; }
    virtual bool ReadData(core::TBaseStream& /*stream*/, int /*length*/) { return false; }
    virtual void WriteExtra(core::TBaseStream& /*stream*/) const {}
    virtual void WriteData(core::TBaseStream& /*stream*/) const {}

private:
    std::vector<graphics::TStyleRef<graphics::TGraphStyle>> m_styles;
};

} // namespace qor::document
