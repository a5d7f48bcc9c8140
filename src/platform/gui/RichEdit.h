#pragma once

#include "platform/gui/TextControls.h"

namespace qor::gui {

enum class TScript
{
    None,
    Superscript,
    Subscript
};

/// An empty field differs across the selection, or is to be left as it is.
struct TCharFormat
{
    std::optional<std::string> Name;
    std::optional<int> Size; ///< points
    std::optional<bool> Bold;
    std::optional<bool> Italic;
    std::optional<bool> Underline;
    std::optional<TScript> Script;
    std::optional<COLORREF> Color;

    bool operator==(const TCharFormat&) const = default;
};

/// A memo whose characters have formats. They live in its window, which each of these operations creates.
class TRichEdit : public TMemo
{
public:
    explicit TRichEdit(TComponent* owner = nullptr);

    /// Bytes that are no RTF are taken as plain text. Clears Modified and the undo list.
    void LoadRtf(std::string_view bytes);
    std::string SaveRtf();

    TCharFormat SelectionFormat();
    void ApplyFormat(const TCharFormat& format);
    void Undo();
    void Redo();

    TNotifyEvent OnSelectionChange;

protected:
    std::unique_ptr<TPeer> MakePeer(const TCreateParams& params) override;
};

} // namespace qor::gui
