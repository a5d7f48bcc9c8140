#include "automation/Text.h"

#include "automation/Conversions.h"
#include "automation/GraphObject.h"
#include "exchange/rtf/RTFReader.h"
#include "graphics/text/DrawText.h"
#include "graphics/text/MacroEditor.h"
#include "graphics/text/TextBuilders.h"
#include "graphics/units/Units.h"
#include "lib/core/MemStream.h"
#include "shell/editor/ExtEditHandler.h"

#include <algorithm>
#include <limits>

namespace qor::automation {

using namespace graphics;

namespace {

constexpr TRRect FrameOfNewText{10, 10, 1000, 1000};

class TQorVardexText : public TQorGraphObject, public IQorVardexText
{
public:
    using TQorGraphObject::TQorGraphObject;

    bool InsertPlain(const std::string& text, int width) override
    {
        Insert(width, [&](TMacroEditor& editor) { editor.InsertLines(text); });
        return true;
    }

    bool InsertRTF(const std::string& rtf, int width) override
    {
        constexpr int CharacterLimit = 30000;
        core::TFixedMemStream source(rtf);
        auto text =
            exchange::TRTFProcessor(CharacterLimit)
                .Read(source, Page().Picture().Resolution(), std::clamp(width, -LogicalSpaceSize, LogicalSpaceSize));
        if (!text || text->IsEmpty())
            return false;
        Insert(text->Width(), [&](TMacroEditor& editor) { InsertTextIntoObject(std::move(text), *Box(), editor); });
        return true;
    }

    std::string GetPlain() override { return Box() ? Box()->Text().PlainText() : std::string(); }
    std::string GetRTF() override { return {}; }

    void Clear() override
    {
        Edit([](TMacroEditor& editor) {
            editor.MoveCaretTo(0);
            editor.DeleteChars(std::numeric_limits<int>::max());
        });
    }

private:
    TDrawText* Box() const { return dynamic_cast<TDrawText*>(Object()); }

    void Edit(const std::function<void(TMacroEditor&)>& edit)
    {
        if (Page().IsShown())
            Editor().EndTextEditing();
        Change([&](TGraphObject&) {
            TMacroEditor editor(Box()->Text());
            edit(editor);
            Box()->RebuildStyleLists();
        });
    }

    /// A width above 0 becomes that of a box that was empty.
    void Insert(int width, const std::function<void(TMacroEditor&)>& insert)
    {
        if (TPicture& picture = Page().Picture(); !Box())
            StandFor(picture.Emplace<TDrawText>(FrameOfNewText, TParStyle(TGrParInfo()),
                                                TFontStyle(DefaultFontInfo, picture.Resolution()), false));
        if (width > 0 && Box()->Text().IsEmpty()) {
            TRRect frame = Box()->GetExtent();
            frame.Right = frame.Left + ToCoordinate(width);
            Box()->SetBounds(frame);
        }
        Edit(insert);
    }
};

} // namespace

TRef<IQorVardexText> WrapText(const TPageRef& page, TGraphObject* textBox)
{
    return std::make_shared<TQorVardexText>(page, textBox);
}

} // namespace qor::automation
