#pragma once

#include "exchange/ports/ExportPorts.h"

#include <map>

// The fonts of a page. They are named and measured, not embedded.
namespace qor::exchange {

class TPDFProcessor;

/// Every page with text has this font, for any that was not collected.
inline constexpr std::string_view FallbackFontResource = "/F1";

class TPDFFontItem : public core::TBaseObject
{
public:
    /// In half points: 1000 points, so that a measure in points is in thousandths of the em.
    static constexpr int MeasuringSize = 2000;

    TPDFFontItem(const graphics::TGrFontInfo& font, int resolution);

    /// As in "Times New Roman ,BoldItalic".
    static std::string KeyOf(const graphics::TGrFontInfo& font);

    /// The font object and its descriptor.
    void WriteObjects(TPDFProcessor& processor);
    int ObjectNumber() const { return m_objectNumber; }
    std::string ResourceName() const { return (m_trueType ? "/TT" : "/F") + std::to_string(m_objectNumber); }

    /// In logical units at the measuring size; all zero for a font without outlines.
    gui::OUTLINETEXTMETRIC Outline;

private:
    std::string m_key;
    gui::TCharWidths m_widths{};
    int m_ascent = 0;
    int m_descent = 0;
    bool m_trueType = false;
    bool m_symbolic = false;
    int m_objectNumber = 0;
};

class TPDFFontsColl
{
public:
    /// Sizes, colours and underlining make no new font.
    void Add(const graphics::TGrFontInfo& font, int resolution);
    /// Null when it was not added.
    const TPDFFontItem* Find(const graphics::TGrFontInfo& font) const;
    bool IsEmpty() const { return m_items.empty(); }

    void WriteObjects(TPDFProcessor& processor);
    void WriteReferences(TPDFProcessor& processor) const;

private:
    /// By their keys in upper case.
    std::map<std::string, TPDFFontItem> m_items;
};

/// Collects the fonts of what is drawn on it.
class TPDFFontsPort : public TBaseExportPort
{
public:
    using TBaseExportPort::TBaseExportPort;

    void OutputText(gui::HDC dc, TPoint at, std::string_view text, std::span<const int> advances) override;

    TPDFFontsColl Fonts;
};

} // namespace qor::exchange
