#include "graphics/objects/BasePicture.h"

#include "lib/core/Stream.h"

#include <algorithm>

namespace qor::graphics {

void TBasePicture::SetResolution(int resolution)
{
    m_resolution = resolution;
    for (const auto& style : m_styles)
        style->SetResolution(resolution);
}

TGraphStyle* TBasePicture::Find(const TGraphStyle& style) const
{
    if (style.m_owner == this)
        return StyleAt(IndexOf(&style));
    const auto equal = std::ranges::find_if(
        m_styles, [&style](const auto& held) { return held->Kind() == style.Kind() && held->SameAs(style); });
    return equal == m_styles.end() ? nullptr : equal->get();
}

TGraphStyle* TBasePicture::Adopt(std::unique_ptr<TGraphStyle> style)
{
    style->SetResolution(m_resolution);
    style->m_owner = this;
    return m_styles.emplace_back(std::move(style)).get();
}

TGraphStyle* TBasePicture::TakeUse(const TGraphStyle& style)
{
    TGraphStyle* shared = Find(style);
    if (!shared)
        shared = Adopt(style.Clone());
    ++shared->m_useCount;
    return shared;
}

void TBasePicture::ReleaseStyle(const TGraphStyle* style)
{
    if (style && style->m_owner == this && --style->m_useCount <= 0)
        m_styles.erase(m_styles.begin() + IndexOf(style));
}

TGraphStyle* TBasePicture::StyleAt(int index) const
{
    return index >= 0 && index < StyleCount() ? m_styles[index].get() : nullptr;
}

int TBasePicture::IndexOf(const TGraphStyle* style) const
{
    const auto found = std::ranges::find_if(m_styles, [style](const auto& held) { return held.get() == style; });
    return found == m_styles.end() ? -1 : static_cast<int>(found - m_styles.begin());
}

void TBasePicture::WriteStyleRef(core::TBaseStream& stream, const TGraphStyle* style) const
{
    stream.WriteInt16(IndexOf(style));
}

TGraphStyle* TBasePicture::ReadStyleRef(core::TBaseStream& stream)
{
    TGraphStyle* style = StyleAt(stream.ReadInt16());
    if (style)
        ++style->m_useCount;
    return style;
}

void TBasePicture::WriteStyles(core::TBaseStream& stream) const
{
    if (StyleCount() > INT16_MAX)
        stream.ReportError(core::StreamError::CollectionTooBig, StyleCount());
    stream.WriteInt16(StyleCount());
    for (const auto& style : m_styles)
        WriteGraphStyle(stream, *style);
}

void TBasePicture::ReadStyles(core::TBaseStream& stream)
{
    const int count = stream.ReadInt16();
    if (!stream.IsOk() || count < 0 || !m_styles.empty())
        Fail();
    for (m_loadedCount = 0; m_loadedCount < count; ++m_loadedCount)
        Adopt(ReadGraphStyle(stream))->m_useCount = 1;
}

void TBasePicture::ReleaseLoadedStyles()
{
    while (m_loadedCount > 0)
        ReleaseStyle(StyleAt(--m_loadedCount));
}

} // namespace qor::graphics
