#pragma once

#include "controls/panels/PanelButtons.h"
#include "document/model/Hyperlinks.h"
#include "lib/window/controls/ListControls.h"

// The controls of the page options dialog. Each takes the place of the item with its id.
namespace qor::drawmode {

/// Zooms are those of `THTPageSettings`.
class THTZoomControl final : public window::TOWLComboBox
{
public:
    THTZoomControl(gui::TControl* dialog, int id);

    void SetZoom(int zoom);
    /// Nothing for a text that is neither a number nor a name of the list.
    std::optional<int> GetZoom() const;
};

class THTEffectList final : public window::TOWLComboBox
{
public:
    THTEffectList(gui::TControl* dialog, int id);

    /// An unknown code shows as no effect.
    void SetEffect(int code);
    int GetEffect() const;
};

/// Shows a bitmap of the page options, which must outlive it.
class TBMPChooseButton final : public controls::TPanelBtn
{
public:
    TBMPChooseButton(gui::TControl* dialog, int id, document::TPicture& picture,
                     std::unique_ptr<document::TDrawBitmap>& slot)
        : TPanelBtn(dialog, id), m_picture(picture), m_slot(slot)
    {}

    /// Asks for a file; one that cannot be read leaves the slot empty.
    void Choose();
    void Clear();

private:
    void DrawFace(graphics::TDCPort& port, const TRect& rect) override;

    document::TPicture& m_picture;
    std::unique_ptr<document::TDrawBitmap>& m_slot;
};

} // namespace qor::drawmode
