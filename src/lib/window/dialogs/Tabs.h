#pragma once

#include "lib/window/dialogs/DialogOf.h"
#include "lib/window/objects/ControlObject.h"
#include "platform/gui/Panels.h"

namespace qor::window {

/// Selects the constructor of a tab sheet that is built from a template.
inline constexpr struct TCreateFromResource
{
} CreateFromResource;

/// A tab sheet as a window object. Its tab shows once its window is built.
class TTabSheetObject : public TDialogOf<TControlObject<gui::TTabSheet>>
{
public:
    explicit TTabSheetObject(gui::TComponent* owner);

    bool LoadFromResource(const system::TResourceId& name) { return LoadFromTemplate(TDialogResourceReader{name}); }
    void InitWindow() override;
};

/// A page that arranges its items as a dialog does.
class TOWLTabSheet : public TTabSheetObject
{
public:
    /// Throws EOWLError for a control that is no window object, and for null.
    explicit TOWLTabSheet(gui::TComponent* owner);
    TOWLTabSheet(gui::TControl* parent, int id, const TRect& bounds);
    TOWLTabSheet(TCreateFromResource, gui::TControl* parent, const system::TResourceId& name);

    /// Also moves the sheet into the page control's ring.
    void SetPageControl(gui::TPageControl* pageControl);
    void InitWindow() override;
};

class TPageControlObject : public TControlObject<gui::TPageControl>
{
public:
    explicit TPageControlObject(gui::TComponent* owner);
};

class TOWLPageControl : public TPageControlObject
{
public:
    /// Throws EOWLError for a control that is no window object, and for null.
    explicit TOWLPageControl(gui::TComponent* owner);
    TOWLPageControl(gui::TControl* parent, int id, const TRect& bounds);

    void InitWindow() override;
    void GetTabOrderList(std::vector<gui::TControl*>& list) override;
};

} // namespace qor::window
