#pragma once

#include "graphics/objects/GraphStyle.h"

namespace qor::graphics {

/// The part of a picture that its objects depend on: the resolution and the styles they share.
/// It must outlive every object made for it, which a subclass that owns its objects gets for free.
class TBasePicture : public core::TBaseObject
{
public:
    explicit TBasePicture(int resolution) : m_resolution(resolution) {}
    TBasePicture(const TBasePicture&) = delete;
    TBasePicture& operator=(const TBasePicture&) = delete;

    /// Logical units per inch.
    int Resolution() const { return m_resolution; }
    /// Passes the resolution on to the styles.
    void SetResolution(int resolution);

    /// The picture's equal style, added when there is none, with one more use. `TStyleRef` gives uses back by itself.
    template <std::derived_from<TGraphStyle> Style>
    Style* ShareStyle(const Style& style)
    {
        return static_cast<Style*>(TakeUse(style));
    }

    /// Gives a use back and frees the style after the last. Null and the styles of others are ignored.
    void ReleaseStyle(const TGraphStyle* style);

    /// Null when there is none. Takes no use.
    template <std::derived_from<TGraphStyle> Style>
    Style* FindEqualStyle(const Style& style) const
    {
        return static_cast<Style*>(Find(style));
    }

    int StyleCount() const { return static_cast<int>(m_styles.size()); }
    /// Null outside the list.
    TGraphStyle* StyleAt(int index) const;

    /// The style's index as an int16; -1 for null.
    void WriteStyleRef(core::TBaseStream& stream, const TGraphStyle* style) const;
    /// Takes a use of the style; null for an index that names none.
    TGraphStyle* ReadStyleRef(core::TBaseStream& stream);

    /// An int16 count and the styles.
    void WriteStyles(core::TBaseStream& stream) const;
    /// Fills the list of a picture that has no styles yet; throws `EFail`. The picture holds a use of each style, so
    /// that all keep their indexes, until `ReleaseLoadedStyles`.
    void ReadStyles(core::TBaseStream& stream);
    /// Frees the styles read that no object took. A picture that keeps objects it cannot interpret does not call
    /// this, since their stored indexes must stay right.
    void ReleaseLoadedStyles();

private:
    TGraphStyle* Find(const TGraphStyle& style) const;
    TGraphStyle* TakeUse(const TGraphStyle& style);
    TGraphStyle* Adopt(std::unique_ptr<TGraphStyle> style);
    int IndexOf(const TGraphStyle* style) const;

    int m_resolution;
    std::vector<std::unique_ptr<TGraphStyle>> m_styles;
    int m_loadedCount = 0;
};

/// One use of a picture's style, given back on destruction. Without a picture it holds a copy of its own.
template <typename Style>
class TStyleRef
{
public:
    TStyleRef() = default;

    TStyleRef(TBasePicture* picture, const Style& style)
        : m_style(picture ? picture->ShareStyle(style) : static_cast<Style*>(style.Clone().release()), {picture})
    {}

    /// Empty for a null style.
    TStyleRef(TBasePicture* picture, const Style* style) : TStyleRef(style ? TStyleRef(picture, *style) : TStyleRef())
    {}

    /// Reads what `TBasePicture::WriteStyleRef` wrote; empty when that names no style of this class.
    static TStyleRef Read(TBasePicture& picture, core::TBaseStream& stream)
    {
        const TUse<TGraphStyle> stored(picture.ReadStyleRef(stream), {&picture});
        return {&picture, dynamic_cast<const Style*>(stored.get())};
    }

    /// Takes another use.
    TStyleRef(const TStyleRef& source) : TStyleRef(source.m_style.get_deleter().Picture, source.Get()) {}
    TStyleRef(TStyleRef&&) noexcept = default;
    TStyleRef& operator=(const TStyleRef& source) { return *this = TStyleRef(source); }
    TStyleRef& operator=(TStyleRef&&) noexcept = default;
    ~TStyleRef() = default;

    /// The style is read-only because other objects share it: to change it, assign a reference to a changed copy.
    const Style* Get() const { return m_style.get(); }
    const Style* operator->() const { return Get(); }
    const Style& operator*() const { return *m_style; }
    explicit operator bool() const { return m_style != nullptr; }

private:
    struct TRelease
    {
        TBasePicture* Picture = nullptr;

        void operator()(const TGraphStyle* style) const
        {
            if (Picture)
                Picture->ReleaseStyle(style);
            else
                std::default_delete<const TGraphStyle>()(style);
        }
    };

    template <typename Held>
    using TUse = std::unique_ptr<const Held, TRelease>;

    TUse<Style> m_style{nullptr, TRelease{nullptr}};
};

} // namespace qor::graphics
