#include "document/shapes/DrawGroup.h"
#include "exchange/builders/ImportedObjects.h"
#include "exchange/builders/TableObjects.h"
#include "exchange/builders/TextObjects.h"
#include "exchange/clipboard/Clipboard.h"
#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/clipboard/PasteSpecialDialog.h"
#include "exchange/metafile/MetafilePictures.h"
#include "exchange/ole/DrawOleObject.h"
#include "exchange/ole/EmbeddingClasses.h"
#include "exchange/ole/ObjectStorage.h"
#include "exchange/ole/SharedDataObject.h"
#include "exchange/res/Clipboard.rh"
#include "exchange/rtf/RTFReader.h"
#include "exchange/skc/SkcPictures.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"

#include <algorithm>
#include <cmath>

namespace qor::exchange {

using namespace document;
using gui::GetClipboardData;
using gui::IsClipboardFormatAvailable;

namespace {

struct TPasted
{
    std::unique_ptr<TPicture> Picture;
    /// It comes from a page of this program, and keeps its place.
    bool Own = false;
};

std::string DataOf(unsigned format)
{
    return GetClipboardData(format).value_or("");
}

/// The OLE class of the object on the clipboard.
std::string ObjectClass()
{
    return DataOf(ClipboardFormats().OwnerLink).c_str();
}

bool HoldsObject()
{
    return IsClipboardFormatAvailable(ClipboardFormats().Native);
}

bool ClipboardHoldsOwnObject()
{
    return HoldsObject() && ObjectClass() == VardexClass.ProgId;
}

TPasted PasteOwnClipFormat(const TRect&)
{
    return {PictureFromNativeBlock(DataOf(ClipboardFormats().OwnClip)), true};
}

TPasted PasteOleObject(const TRect&)
{
    if (ClipboardHoldsOwnObject())
        return {PictureFromNativeBlock(DataOf(ClipboardFormats().Native)), true};
    auto picture = std::make_unique<TPicture>();
    if (!TryOleCall([&] { picture->AddObject(TDrawOleObject::CreateFromClipboard(*picture, {})); }))
        return {};
    return {std::move(picture)};
}

std::string ObjectTypeName()
{
    const std::string described = UserTypeOfDescriptor(DataOf(ClipboardFormats().ObjectDescriptor));
    return described.empty() ? ReadClassesRootValue(ObjectClass()).value_or(ObjectClass()) : described;
}

TPasted PasteMdlsk(const TRect&)
{
    core::TMemStream records(DataOf(ClipboardFormats().Mdlsk));
    return {ReadSkcPicture(records, {}, false)};
}

TPasted PasteRichText(const TRect& target)
{
    constexpr int CharacterLimit = 30000;
    const window::TWaitCursor waitCursor;
    auto picture = std::make_unique<TPicture>();
    core::TMemStream source(DataOf(ClipboardFormats().RichText));
    TRTFProcessor reader(CharacterLimit);
    const auto text = reader.Read(source, picture->Resolution(), target.Width());
    if (!text || text->IsEmpty())
        return {};
    if (reader.LimitReached)
        window::WarningMessageBox({}, "Warning", "The source text is too large. Only the part of it will be inserted.");
    text->TrimTrailingEmptyParagraphs();
    picture->AddObject(MakeFittedTextBox(*picture, *text));
    return {std::move(picture)};
}

TPasted PasteText(const TRect& target)
{
    const window::TWaitCursor waitCursor;
    auto picture = std::make_unique<TPicture>();
    picture->AddObject(CreateTextObject(picture.get(), DataOf(gui::CF_TEXT).c_str(), target, false));
    return {std::move(picture)};
}

TPasted PasteMetafile(const TRect& target)
{
    return {ReadMetafile(DataOf(gui::CF_METAFILEPICT), target.Size())};
}

struct TPasteSource
{
    TPasteFormats Bit;
    unsigned Format;
    /// The string that names it in the Paste Special dialog.
    int NameId;
    TPasted (*Read)(const TRect& target);

    bool IsAvailable() const
    {
        return IsClipboardFormatAvailable(Format) ||
               (Bit == pfOleObject && IsClipboardFormatAvailable(ClipboardFormats().EmbeddedObject));
    }

    std::string Name() const
    {
        return Bit == pfOleObject ? window::FormatTextOrResource(NameId, ObjectTypeName())
                                  : core::LoadStringRes(NameId);
    }
};

/// In the order of the Paste Special dialog.
const std::vector<TPasteSource>& PasteSources()
{
    static const std::vector<TPasteSource> sources{
        {pfOleObject, ClipboardFormats().Native, IDS_FORMAT_OBJECT, PasteOleObject},
        {pfOwn, ClipboardFormats().OwnClip, IDS_FORMAT_OWN, PasteOwnClipFormat},
        {pfMdlsk, ClipboardFormats().Mdlsk, IDS_FORMAT_MDLSK, PasteMdlsk},
        {pfRichText, ClipboardFormats().RichText, IDS_FORMAT_RICH_TEXT, PasteRichText},
        {pfText, gui::CF_TEXT, IDS_FORMAT_TEXT, PasteText},
        {pfMetafile, gui::CF_METAFILEPICT, IDS_FORMAT_METAFILE, PasteMetafile},
    };
    return sources;
}

/// No picture when the clipboard lacks the format.
TPasted PasteFormat(TPasteFormats bit, const TRect& target)
{
    const auto source = std::ranges::find(PasteSources(), bit, &TPasteSource::Bit);
    return source != PasteSources().end() && source->IsAvailable() ? source->Read(target) : TPasted();
}

std::unique_ptr<TPicture> Placed(TPasted pasted, const TRect& target)
{
    if (pasted.Picture && !pasted.Picture->IsEmpty() && !pasted.Own) {
        const TRRect extent = pasted.Picture->GetExtent();
        pasted.Picture->MoveAll(std::round(static_cast<float>(target.Left) - extent.Left),
                                std::round(static_cast<float>(target.Top) - extent.Top));
    }
    return std::move(pasted.Picture);
}

void KeepOnlyStructures(TPicture& picture)
{
    for (int index = 0; index < picture.Count();) {
        TGraphObject* object = picture.ObjectAt(index);
        if (auto* group = dynamic_cast<TDrawGroup*>(object))
            TDrawGroup::Ungroup(picture, *group);
        else if (object->TypeCode() != TObjectType::Structure)
            picture.DeleteObject(object);
        else
            ++index;
    }
}

} // namespace

TPasteFormats ClipboardPasteFormats()
{
    TPasteFormats formats = 0;
    for (const TPasteSource& source : PasteSources()) {
        if (source.IsAvailable())
            formats |= source.Bit;
    }
    return formats;
}

std::unique_ptr<TPicture> PasteFromClipboard(const TRect& target)
{
    for (const TPasteFormats bit : {pfOwn, pfOleObject, pfRichText, pfText, pfMetafile}) {
        if (TPasted pasted = PasteFormat(bit, target); pasted.Picture)
            return Placed(std::move(pasted), target);
    }
    return nullptr;
}

std::unique_ptr<TPicture> PasteSpecialFromClipboard(const TRect& target)
{
    return Placed(PasteFormat(ChooseClipboardFormat(), target), target);
}

std::unique_ptr<TPicture> PasteStructuresFromClipboard(const TRect& target)
{
    for (const TPasteFormats bit : {pfOwn, pfOleObject, pfMdlsk}) {
        if (bit == pfOleObject && !ClipboardHoldsOwnObject())
            continue;
        std::unique_ptr<TPicture> picture = PasteFormat(bit, target).Picture;
        if (picture)
            KeepOnlyStructures(*picture);
        if (picture && !picture->IsEmpty())
            return Placed({std::move(picture)}, target);
    }
    return std::make_unique<TPicture>();
}

std::unique_ptr<TPicture> PasteTableFromClipboard(const TRect& target)
{
    auto picture = std::make_unique<TPicture>();
    picture->AddObject(CreateTableObject(picture.get(), DataOf(gui::CF_TEXT).c_str(), target));
    return picture->IsEmpty() ? nullptr : std::move(picture);
}

TPasteFormats ChooseClipboardFormat()
{
    std::vector<TPasteChoice> choices;
    for (const TPasteSource& source : PasteSources()) {
        if (source.IsAvailable())
            choices.push_back({source.Bit, source.Name()});
    }
    return choices.empty() ? 0 : RunPasteSpecialDialog(choices);
}

} // namespace qor::exchange
