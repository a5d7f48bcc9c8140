#pragma once

#include "graphics/objects/GraphStyle.h"
#include "graphics/ports/StyleRecords.h"

#include <array>

namespace qor::graphics {

class TGraphPort;

/// A font and its measures in logical units, which are taken on first use.
class TFontStyle final : public TGraphStyle
{
public:
    TFontStyle(TGrFontInfo info, int resolution);
    explicit TFontStyle(core::TBaseStream& stream);

    const TGrFontInfo& Info() const { return m_info; }
    int Resolution() const { return m_resolution; }

    int GetHeight() const { return Metrics().Height; }
    int GetAscent() const { return Metrics().Ascent; }
    int GetDescent() const { return Metrics().Descent; }
    int GetAverageCharWidth() const { return Metrics().AverageCharWidth; }
    int CharWidth(char character) const { return Metrics().CharWidths[static_cast<unsigned char>(character)]; }
    int TextWidth(std::string_view text) const;

    void SelectInto(TGraphPort& port) const;

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphStyle> Clone() const override;
    bool SameAs(const TGraphStyle& other) const override { return Compare(other) == 0; }
    int Compare(const TGraphStyle& other) const override;
    void SetResolution(int resolution) override;

private:
    struct TMetrics
    {
        int Height = 0;
        int Ascent = 0;
        int Descent = 0;
        int AverageCharWidth = 0;
        std::array<int, 256> CharWidths{};
    };

    const TMetrics& Metrics() const { return m_metrics ? *m_metrics : Measure(); }
    const TMetrics& Measure() const;

    TGrFontInfo m_info;
    int m_resolution = 0;
    mutable std::shared_ptr<const TMetrics> m_metrics;
};

} // namespace qor::graphics
