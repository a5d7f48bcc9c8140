#include "drawmode/undo/ModifyTextAct.h"

#include "lib/core/Exceptions.h"

namespace qor::drawmode {

using namespace editor;
using namespace graphics;

TDrawModifyTextAct::TDrawModifyTextAct(const TDrawStep& step) : TBaseDrawActionInfo(step)
{
    if (const TTextEditSite* site = TextSite(); site && site->EditedText())
        KeepEdited(*site);
}

TDrawModifyTextAct::TDrawModifyTextAct(const TDrawStep& step, int index, int textModeId)
    : TBaseDrawActionInfo(step), m_index(index)
{
    ModeId = textModeId;
    const TTextEditSite* site = TextSite();
    const int edited = site && site->EditedText() ? site->EditedIndex() : -1;
    if (edited >= 0 && edited == index) {
        KeepEdited(*site);
        return;
    }
    // The objects above an edited text stand one place lower.
    const auto* text = dynamic_cast<TDrawText*>(Picture().ObjectAt(edited >= 0 && index > edited ? index - 1 : index));
    if (!text)
        throw core::EFail::CreateForObject(this);
    Keep(text);
    m_orientation = text->GetAxes();
}

void TDrawModifyTextAct::KeepEdited(const TTextEditSite& site)
{
    Keep(site.EditedText());
    m_index = site.EditedIndex();
    m_orientation = site.SavedOrientation();
    m_caret = site.CaretRange();
}

std::unique_ptr<TBaseActionInfo> TDrawModifyTextAct::MakeInverse() const
{
    return Inverse<TDrawModifyTextAct>(m_index, ModeId);
}

bool TDrawModifyTextAct::Apply()
{
    TTextEditSite* site = TextSite();
    if (!site || m_index < 0)
        return false;
    if (site->EditedIndex() != m_index) {
        DrawHandler().PictureChanging();
        site->BeginEdit(dynamic_cast<TDrawText*>(Picture().ObjectAt(m_index)));
    }
    if (!site->EditedText())
        return false;
    const auto& kept = static_cast<const TDrawText&>(*Snapshot()->ObjectAt(0));
    site->ReplaceEditedText(std::make_unique<TDrawText>(kept, &Picture()), m_orientation,
                            m_caret ? &*m_caret : nullptr);
    return true;
}

} // namespace qor::drawmode
