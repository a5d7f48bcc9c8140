#pragma once

#include "editor/structure/ToolTable.h"
#include "editor/structure/modes/ToolHandler.h"
#include "editor/structure/modes/templates/MolDragPicture.h"

namespace qor::editor {

/// "Paste Template": the outline of a structure follows the mouse, and a click puts it on the page.
///
/// A template fits itself to the atom or bond under the mouse and can be stamped again and again. Tab steps through
/// its orientations, Shift fuses it with an atom instead of bonding it, and Ctrl keeps its own size.
/// A pasted structure is placed once, as it is.
class TDrawTemplateHandler final : public TToolHandler
{
public:
    /// Takes the selected structures off the page, and holds them at the owner's anchor. Throws `EFail` without one.
    TDrawTemplateHandler(TMolLocalHandler& owner, const TModeRequest& request);
    /// Places copies of the structure, held at its marked atom and bond, or at its first atom when it has neither.
    /// Throws `EFail` for an empty one.
    static std::unique_ptr<TDrawTemplateHandler> CreateFromTemplate(TMolLocalHandler& owner, bool templateMode,
                                                                    const TEdMol& structure);

    void MouseMove(TPoint point, int keys) override;
    void LeftButtonUp(TPoint point, int keys) override;
    void MouseLeave() override { HideShadow(); }
    void KeyDown(int key, std::uint32_t keyData) override;
    void KeyUp(int key, std::uint32_t keyData) override;
    void DrawFeedback(TGraphPort& port) override { Feedback.ReplayTo(port); }
    void EraseFeedback(TGraphPort& port) override { Feedback.ReplayTo(port); }
    void Deactivate() override;
    void PictureChanging() override { ForgetFit(); }
    void PickHotObject() override;
    void TrackHotObject() override;
    void DropHotObject(bool erase) override;
    bool InTemplateMode() const override { return m_templateMode; }

private:
    /// What the template was last fitted to, and how.
    struct TFit
    {
        TEdAtom* Atom = nullptr;
        TEdBond* Bond = nullptr;
        bool Fuse = false;
        bool OwnSize = false;

        explicit operator bool() const { return Atom || Bond; }
        friend bool operator==(const TFit&, const TFit&) = default;
    };

    static TPicture& PrepareSelection(TMolLocalHandler& owner);
    bool ShowsShadow() const;
    TFit WantedFit() const;
    void Fit(std::optional<int> orientation = {});
    void PlaceFreely();
    bool FitToAtom(const TFit& fit, std::optional<int> orientation);
    bool FitToBond(TEdBond& bond, std::optional<int> orientation);
    void PlaceBest(std::span<const TPlacement> placements, std::optional<int> orientation,
                   const std::function<int(const TPlacement&)>& score);
    void TakeStyles(const chemobjects::TAtomStyle& atomStyle, const chemobjects::TBondStyle& bondStyle, float scale);
    void ForgetFit();
    void Stamp();
    void ToggleShadow();
    void ShowShadow();
    void HideShadow();

    bool m_templateMode;
    bool m_restyle = RestyleTemplates;
    TMolDragPicture m_template;
    /// Nothing until the template has a position; an empty fit while it is placed freely.
    std::optional<TFit> m_fit;
    int m_orientation = 0;
    /// How often Tab was pressed over empty space.
    int m_mirrorSteps = 0;
};

} // namespace qor::editor
