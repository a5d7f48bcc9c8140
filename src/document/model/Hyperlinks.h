#pragma once

#include "document/model/Picture.h"

#include <optional>

namespace qor::document {

class TDrawBitmap;
class THTPageOptions;

enum class TLinkKind : std::uint8_t
{
    GoToPage,
    Execute,
    StepBack,
    Quit,
    WebPage
};

/// What a click on an object does when the document is shown as a presentation.
class THTLink final : public graphics::TObjectLink
{
public:
    /// Takes its colours from the page's options, when there are any.
    explicit THTLink(bool spatial = false, const THTPageOptions* options = nullptr);
    explicit THTLink(core::TBaseStream& stream);

    /// The object's link, or null.
    static const THTLink* Of(const TGraphObject& object) { return dynamic_cast<const THTLink*>(object.Link()); }

    /// Belongs to an area rather than to a drawn object.
    bool Spatial = false;
    TLinkKind Kind = TLinkKind::GoToPage;
    /// A document (empty for this one), a program or a web page.
    std::string Target;
    /// Counted from 1.
    int Page = 1;
    std::string SoundFile;
    bool PlaySound = false;
    gui::COLORREF ColorFrom = graphics::WhiteColor;
    gui::COLORREF ColorTo = graphics::WhiteColor;

    std::unique_ptr<TObjectLink> Clone() const override { return std::make_unique<THTLink>(*this); }
    void WriteTo(core::TBaseStream& stream) const;
};

/// What the link dialog works on.
struct THTDialogOptions
{
    explicit THTDialogOptions(THTLink link) : Link(std::move(link)) {}
    /// A new link to the page after the one with the given index.
    THTDialogOptions(bool spatial, int pageIndex, const THTPageOptions* options);

    THTLink Link;
};

enum class TSoundKind : std::uint8_t
{
    None,
    Wave,
    Midi
};

/// The plain values of `THTPageOptions`.
struct THTPageSettings
{
    static constexpr int ZoomFullPage = -1;
    static constexpr int ZoomPageWidth = -2;
    static constexpr int ZoomFitAll = -3;

    bool TutorialMode = false;
    bool PresentationEnabled = false;
    /// One of the constants, or half per cent.
    int Zoom = ZoomFitAll;
    /// Tenths of a second.
    int Delay = 10;
    std::optional<THTLink> NextLink;
    std::optional<THTLink> NextExecLink;
    TSoundKind SoundKind = TSoundKind::None;
    std::string SoundFile;
    gui::COLORREF ColorFrom = graphics::WhiteColor;
    gui::COLORREF ColorTo = gui::RGB(255, 255, 0);
    int Effect = 0;
};

/// How a page behaves in a presentation.
class THTPageOptions : public THTPageSettings
{
public:
    /// Colours, delay and effect are those last committed.
    explicit THTPageOptions(TGraphDocument* document);
    THTPageOptions(TGraphDocument* document, const THTPageOptions& source);
    /// Throws `EFail`.
    THTPageOptions(TGraphDocument* document, core::TBaseStream& stream);
    ~THTPageOptions();

    /// What the two highlighting bitmaps are made for. They are not in its list.
    TPicture Picture;
    std::unique_ptr<TDrawBitmap> BitmapFrom;
    std::unique_ptr<TDrawBitmap> BitmapTo;

    void Assign(const THTPageOptions& source);
    /// Makes colours, delay and effect the defaults of new options.
    void Commit() const;
    void WriteTo(core::TBaseStream& stream) const;
};

} // namespace qor::document
