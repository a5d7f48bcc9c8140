#include "panels/styles/PnlStyleList.h"

#include "lib/window/controls/ListControls.h"

namespace qor::panels {

using namespace chemobjects;

bool TPnlStyleList::LoadBody(core::TBaseStream& stream, core::TBaseObject& object)
{
    BeginReadBlock(stream);
    const auto atomStyle = core::TryCreate<TAtomStyle>(stream);
    EndReadBlock(stream);
    BeginReadBlock(stream);
    const auto bondStyle = core::TryCreate<TBondStyle>(stream);
    EndReadBlock(stream);
    BeginReadBlock(stream);
    const int bondLength = stream.ReadInt16();
    EndReadBlock(stream);
    if (!atomStyle || !bondStyle || bondLength <= 0)
        return false;

    auto& record = dynamic_cast<TPnlStyleRec&>(object);
    record.AtomStyle = *atomStyle;
    record.BondStyle = *bondStyle;
    record.BondLength = bondLength;
    return true;
}

void TPnlStyleList::StoreBody(core::TBaseStream& stream, const core::TBaseObject& object)
{
    const auto& record = dynamic_cast<const TPnlStyleRec&>(object);
    BeginWriteBlock(stream);
    record.AtomStyle.WriteTo(stream);
    EndWriteBlock(stream);
    BeginWriteBlock(stream);
    record.BondStyle.WriteTo(stream);
    EndWriteBlock(stream);
    BeginWriteBlock(stream);
    stream.WriteInt16(record.BondLength);
    EndWriteBlock(stream);
}

void FillStyleNameCombo(const TPnlStyleList* standard, const TPnlStyleList* user, window::TOWLComboBox& combo,
                        bool keepText)
{
    const std::string text = combo.GetText(TPnlStyleList::MaxNameLength);
    combo.ClearItems();
    for (const TPnlStyleList* library : {standard, user})
        for (int i = 0; library && i < library->Count(); ++i)
            combo.AddString(library->Heads()[i].Name);
    if (keepText)
        combo.SetText(text);
}

} // namespace qor::panels
