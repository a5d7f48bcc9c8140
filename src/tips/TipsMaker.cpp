#include "tips/TipsMaker.h"

#include "lib/core/CommandLine.h"
#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "platform/gui/Application.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/drawing/Fonts.h"
#include "platform/system/CodePages.h"
#include "tips/FormParts.h"

#include <algorithm>

namespace qor::tips {

using namespace gui;

namespace {

constexpr int FormatBarTop = 220;
constexpr int FileBarTop = 248;
constexpr int ToolSize = 23;
constexpr int ToolGap = 8;
constexpr int MaxFontSize = 128;
constexpr int MaxPathInCaption = 45;

std::optional<std::string> ChooseFile(HWND owner, bool (*ask)(TFileDialog&))
{
    TFileDialog dialog{.Owner = owner, .Filters = {{"Hintel Database (*.tdb)", "*.tdb"}}, .DefaultExtension = "tdb"};
    return ask(dialog) ? std::optional(dialog.FileName) : std::nullopt;
}

void ReportFailure(HWND owner, const std::string& text, const std::string& fileName)
{
    MessageBox(owner, text + system::FromUtf8(fileName), "", MB_ICONHAND);
}

int Ask(TForm& form, std::string_view question, unsigned buttons)
{
    const TForm* main = Application().MainForm();
    return MessageBox(form.Handle(), question, (main ? *main : form).Text(), buttons | MB_ICONQUESTION);
}

int NumberIn(const TEdit& edit)
{
    int number = -1;
    core::StrToIntChecked(edit.Text(), number);
    return number;
}

} // namespace

TTipsMaker::TTipsMaker(HWND owner)
    : TMainTipsDlg(owner, FileBarTop + ToolSize + 6, {}),
      m_didYouKnow(AddControl<TComboBox>(*this, CaptionPlace, CaptionSize)),
      m_fontName(AddControl<TComboBox>(*this, {57, FormatBarTop + 1}, {113, 21})),
      m_fontSize(AddControl<TEdit>(*this, {173, FormatBarTop + 1}, {30, 21})),
      m_tipNumber(AddControl<TEdit>(*this, {263, FileBarTop + 1}, {36, 21}))
{
    ShowHint = true;
    m_didYouKnow.SetFont({.Bold = true});
    m_tipEdit.OnEnter = m_tipEdit.OnSelectionChange = [this] { UpdateFormatControls(); };
    BuildFormatBar();
    BuildFileBar();
    ShowDatabase({});
}

void TTipsMaker::BuildFormatBar()
{
    TPoint place{ToolGap, FormatBarTop};
    const auto addHistoryTool = [&](std::string_view hint, void (TRichEdit::*step)(), bool shift) {
        const auto action = [this, step] {
            (m_tipEdit.*step)();
            UpdateFormatControls();
        };
        AddTool(place, hint, action);
        AddShortCut(VK_BACK, {.Shift = shift, .Alt = true}, action);
    };
    addHistoryTool("Undo", &TRichEdit::Undo, false);
    addHistoryTool("Redo", &TRichEdit::Redo, true);
    AddShortCut('V', {.Ctrl = true, .Alt = true}, [this] { m_tipEdit.PasteSpecial(); });

    m_fontName.Hint = "Font Name";
    m_fontName.SetComboStyle(TComboStyle::DropDownList);
    for (const std::string& family : EnumFontFamilies())
        m_fontName.AddItem(family);
    m_fontName.OnChange = [this] {
        ApplyFormat({.Name = m_fontName.Text()});
        m_tipEdit.SetFocus();
    };

    m_fontSize.Hint = "Font Size";
    m_fontSize.OnChange = [this] {
        if (const int size = NumberIn(m_fontSize); !m_updating && size >= 1 && size <= MaxFontSize)
            ApplyFormat({.Size = size});
    };
    auto& upDown = AddControl<TUpDown>(*this, {m_fontSize.BoundsRect().Right, m_fontSize.Top()}, {16, 21});
    const auto stepSize = [this](int step) {
        m_fontSize.SetText(std::to_string(std::clamp(NumberIn(m_fontSize) + step, 1, MaxFontSize)));
    };
    upDown.OnUpClick = [=] { stepSize(1); };
    upDown.OnDownClick = [=] { stepSize(-1); };

    place.X = upDown.BoundsRect().Right + 3;
    for (const auto& [hint, effect] : {std::pair<std::string_view, TEffect>{"Bold", &TCharFormat::Bold},
                                       {"Italic", &TCharFormat::Italic},
                                       {"Underline", &TCharFormat::Underline}}) {
        const auto toggle = [this, effect = effect] { ToggleEffect(effect); };
        m_formatButtons.emplace_back(&AddTool(place, hint, toggle),
                                     [effect = effect](const TCharFormat& format) { return format.*effect == true; });
        AddShortCut(hint.front(), {.Ctrl = true}, toggle);
    }
    for (const TScript script : {TScript::Superscript, TScript::Subscript})
        m_formatButtons.emplace_back(&AddTool(place, script == TScript::Subscript ? "Subscript" : "Superscript",
                                              [=, this] { ToggleScript(script); }),
                                     [=](const TCharFormat& format) { return format.Script == script; });
}

void TTipsMaker::BuildFileBar()
{
    TPoint place{ToolGap, FileBarTop};
    AddTool(place, "New", [this] {
        if (ConfirmSave())
            ShowDatabase({});
    });
    AddTool(place, "Open", [this] { OpenDatabase(); });
    AddTool(place, "Save", [this] { SaveDatabase(m_database.FileName); });
    AddTool(place, "Save As", [this] { SaveDatabase({}); });
    place.X += ToolGap;
    AddTool(place, "Previous Tip", [this] { GoToTip(m_database.CurrentIndex - 1); });
    AddTool(place, "Next Tip", [this] { GoToTip(m_database.CurrentIndex + 1); });
    AddTool(place, "First Tip", [this] { GoToTip(0); });
    AddTool(place, "Last Tip", [this] { GoToTip(m_database.Count() - 1); });
    place.X += ToolGap;
    AddTool(place, "New Tip", [this] {
        StoreCurrentTip();
        m_database.AddNewTip();
        ShowCurrentTip();
    });
    AddTool(place, "Delete Tip", [this] { DeleteTip(); });

    m_tipNumber.Hint = "Current Tip";
    m_tipNumber.OnExit = [this] { GoToTypedTip(); };
    m_tipNumber.OnKeyUp = [this](int key, TShiftState) {
        if (key == VK_RETURN)
            GoToTypedTip();
    };
}

TSpeedButton& TTipsMaker::AddTool(TPoint& place, std::string_view hint, TNotifyEvent action)
{
    std::string picture = core::LowerCaseStr(hint);
    std::ranges::replace(picture, ' ', '-');

    auto& button = AddControl<TSpeedButton>(*this, place, {ToolSize, ToolSize});
    button.SetFlat(true);
    button.SetGlyph(Picture(picture));
    button.Hint = hint;
    button.OnClick = std::move(action);
    place.X += ToolSize;
    return button;
}

void TTipsMaker::AddShortCut(int key, TShiftState modifiers, TNotifyEvent action)
{
    auto& shortCut = Make<TAction>(&m_actions);
    shortCut.ShortCutKey = key;
    shortCut.ShortCutModifiers = modifiers;
    shortCut.OnExecute = std::move(action);
}

void TTipsMaker::ShowDatabase(TTipsDB database)
{
    m_database = std::move(database);
    ShowCurrentTip();
    UpdateCaption();
}

void TTipsMaker::OpenDatabase()
{
    const auto fileName = ConfirmSave() ? ChooseFile(Handle(), GetOpenFileName) : std::nullopt;
    if (!fileName)
        return;
    if (auto database = TTipsDB::CreateFromFile(*fileName))
        ShowDatabase(std::move(*database));
    else
        ReportFailure(Handle(), "Unable to open ", *fileName);
}

bool TTipsMaker::SaveDatabase(std::string fileName)
{
    StoreCurrentTip();
    if (fileName.empty())
        fileName = ChooseFile(Handle(), GetSaveFileName).value_or("");
    if (fileName.empty())
        return false;
    const bool saved = m_database.SaveAs(fileName);
    if (!saved)
        ReportFailure(Handle(), "Unable to save ", fileName);
    UpdateCaption();
    return saved;
}

bool TTipsMaker::ConfirmSave()
{
    StoreCurrentTip();
    const int answer = m_database.Modified ? Ask(*this, "Save current tips database ?", MB_YESNOCANCEL) : IDNO;
    return answer == IDYES ? SaveDatabase(m_database.FileName) : answer == IDNO;
}

void TTipsMaker::UpdateCaption()
{
    const std::string path = core::ShortenPath(system::FromUtf8(m_database.FileName), MaxPathInCaption);
    SetText(Text().substr(0, Text().find(" -")) + " - [" + (path.empty() ? "noname" : path) + "]");
}

void TTipsMaker::ShowCurrentTip()
{
    const std::string caption = LoadCurrentTip();
    m_tipNumber.SetText(std::to_string(m_database.CurrentIndex + 1));
    m_didYouKnow.ClearItems();
    for (const auto& entry : m_database.Captions.Ids)
        m_didYouKnow.AddItem(entry.first);
    if (m_didYouKnow.Count() == 0)
        m_didYouKnow.AddItem("Did you know...");
    m_didYouKnow.SetText(caption);
}

void TTipsMaker::StoreCurrentTip()
{
    TTip& tip = m_database.CurrentTip();
    if (std::exchange(m_tipEdit.Modified, false)) {
        tip.Rtf = m_tipEdit.SaveRtf();
        m_database.Modified = true;
    }
    if (const std::string caption = core::TrimStr(m_didYouKnow.Text()); !caption.empty()) {
        const int id = m_database.Captions.AddOrFind(caption);
        m_database.Modified |= std::exchange(tip.CaptionId, id) != id;
    }
}

void TTipsMaker::GoToTip(int index)
{
    if (index < 0 || index >= m_database.Count() || index == m_database.CurrentIndex)
        return;
    StoreCurrentTip();
    m_database.CurrentIndex = index;
    ShowCurrentTip();
}

void TTipsMaker::GoToTypedTip()
{
    GoToTip(std::max(NumberIn(m_tipNumber), 0) - 1);
    m_tipNumber.SetText(std::to_string(m_database.CurrentIndex + 1));
}

void TTipsMaker::DeleteTip()
{
    if (Ask(*this, "Are you sure you want to delete current tip ?", MB_YESNO) != IDYES)
        return;
    m_database.DeleteCurrentTip();
    ShowCurrentTip();
}

void TTipsMaker::ApplyFormat(const TCharFormat& format)
{
    m_tipEdit.ApplyFormat(format);
    m_tipEdit.Modified |= m_tipEdit.SelLength() > 0;
}

void TTipsMaker::ToggleEffect(TEffect effect)
{
    TCharFormat format;
    format.*effect = m_tipEdit.SelectionFormat().*effect != true;
    ApplyFormat(format);
    UpdateFormatControls();
}

void TTipsMaker::ToggleScript(TScript script)
{
    ApplyFormat({.Script = m_tipEdit.SelectionFormat().Script == script ? TScript::None : script});
    UpdateFormatControls();
}

void TTipsMaker::UpdateFormatControls()
{
    m_updating = true;
    const TCharFormat format = m_tipEdit.SelectionFormat();
    for (const auto& [button, isDown] : m_formatButtons)
        button->SetDown(isDown(format));
    m_fontName.SetItemIndex(m_fontName.IndexOf(format.Name.value_or("")));
    m_fontSize.SetText(format.Size ? std::to_string(*format.Size) : "");
    m_updating = false;
}

} // namespace qor::tips
