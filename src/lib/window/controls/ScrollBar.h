#pragma once

#include "lib/window/controls/DialogControl.h"
#include "platform/gui/ScrollBar.h"

namespace qor::window {

/// The transfer field of a scroll bar.
struct TScrollBarField
{
    std::int32_t Min = 0;
    std::int32_t Max = 0;
    std::int32_t Position = 0;
};

/// Moves its own thumb, and then lets the parent's handler for its id run.
class TOWLScrollBar : public TDialogControl<gui::TScrollBar>
{
public:
    TOWLScrollBar(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    void GetRange(int& min, int& max) const;
    /// Answers the new position, which stays within the range.
    int DeltaPos(int delta);

    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;

    const THandlerTable& Handlers() const override;

protected:
    void SetItemText(std::uint32_t style, std::string_view className, std::string_view title) override;

private:
    void OnScroll(gui::TMessage& message);
    int PositionAfter(int scrollCode) const;
};

} // namespace qor::window
