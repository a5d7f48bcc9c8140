#include "exchange/clipboard/Clipboard.h"
#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/ole/DrawOleObject.h"
#include "exchange/ole/OleCDServer.h"
#include "exchange/ole/VardexCDSHelper.h"

namespace qor::exchange {

using document::TPicture;

namespace {

/// They are rendered after the metafile, and so see the picture moved.
std::vector<TVardexCDSHelper::TExtraFormat> ExtraFormats()
{
    return {{ClipboardFormats().Mdlsk, RenderMdlsk}, {ClipboardFormats().RichText, RenderRichText}};
}

} // namespace

void CopyToClipboard(TPicture& picture)
{
    auto* object = picture.Count() == 1 ? dynamic_cast<TDrawOleObject*>(picture.ObjectAt(0)) : nullptr;
    if (object && object->CopyToClipboard())
        return;
    auto helper = std::make_unique<TVardexCDSHelper>(picture, ExtraFormats());
    std::make_shared<TOleCDServer>(VardexClass, std::move(helper))->SetClipboard();
}

} // namespace qor::exchange
