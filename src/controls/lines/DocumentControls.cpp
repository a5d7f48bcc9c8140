#include "controls/lines/DocumentControls.h"

#include "controls/bands/Docking.h"
#include "controls/popups/FloatListBox.h"
#include "document/editing/GraphInterface.h"
#include "document/editing/InterfaceCodes.h"
#include "lib/core/Numbers.h"
#include "platform/system/CodePages.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

// Widths in letters "W".
constexpr int FileNameLetters = 9, ModifiedLetters = 6, PageNumberLetters = 6, PageListLetters = 20;

constexpr int ShowPageRequest = 10;

constexpr int FirstZoomTextId = 12020, LastZoomTextId = 12030, ZoomHintId = 12076;
constexpr int ZoomTextLimit = 12;
constexpr double LargestPercent = 500;

/// Reads the digits and points of the text, wherever they stand.
std::optional<double> PercentIn(std::string text)
{
    std::ranges::replace(text, ',', '.'); // dropping a decimal comma would turn 37,5 into 375
    std::erase_if(text, [](char c) { return c != '.' && (c < '0' || c > '9'); });
    double percent = 0;
    if (text.empty() || text == "." || !core::StrToRealChecked(text, percent))
        return {};
    return std::min(percent, LargestPercent);
}

} // namespace

TFileNameControl::TFileNameControl(TStatusLine& line, std::string_view path) : TCommentControl(&line, &line, "")
{
    SetFileName(path);
}

void TFileNameControl::SetFileName(std::string_view path)
{
    SetText(system::FromUtf8(path.substr(path.rfind('/') + 1)));
}

int TFileNameControl::NeededWidth() const
{
    return WidthForLetters(FileNameLetters);
}

TFileModifiedControl::TFileModifiedControl(TStatusLine& line, int modifiedTextId)
    : TCommentControl(&line, &line, " "), ModifiedTextId(modifiedTextId)
{}

void TFileModifiedControl::SetModified(bool modified)
{
    SetText(modified ? ModifiedTextId : 0);
}

int TFileModifiedControl::NeededWidth() const
{
    return WidthForLetters(ModifiedLetters);
}

TSLPageNumber::TSLPageNumber(TComponent* selector, TStatusLine& line, document::TGraphInterface& editorInterface)
    : TSLButtonWithList(selector, &line, "", 0, 0), m_editorInterface(editorInterface)
{
    FixedWidth = PageNumberLetters * Port.Font.WideLetterWidth();
    SetPage(0);
}

const THandlerTable& TSLPageNumber::Handlers() const
{
    static const THandlerTable table{TSLButtonWithList::Handlers(), {{WM_LISTPICK, &TSLPageNumber::OnPick}}};
    return table;
}

void TSLPageNumber::SetNames(std::vector<std::string> names)
{
    CloseList();
    m_pageNames = std::move(names);
}

void TSLPageNumber::SetPage(int index)
{
    m_currentPage = index;
    SetText("Page " + std::to_string(index + 1) + "/" +
            (m_pageNames.empty() ? "" : std::to_string(m_pageNames.size())));
    const int oldWidth = FixedWidth;
    FixedWidth = std::max(FixedWidth, BoldTextWidth());
    ContentsChanged(oldWidth);
}

void TSLPageNumber::CreateList()
{
    ListBox = &Make<TFloatListBox>(this, PageListLetters);
}

void TSLPageNumber::ShowList()
{
    ListBox->Show(m_pageNames, m_currentPage);
}

void TSLPageNumber::OnPick(TMessage& message)
{
    if (message.LParam != -1)
        m_editorInterface.HandleCommand(document::ifcObjectRequest, ShowPageRequest, message.LParam);
}

TSLPageSelector::TSLPageSelector(TStatusLine& line, document::TGraphInterface& editorInterface, int nextCommand,
                                 int previousCommand, int nextBitmap, int previousBitmap)
    : TSLControl(&line, &line), PreviousButton(Make<TSLBmpButton>(this, &line, previousBitmap, previousCommand)),
      PageNumber(Make<TSLPageNumber>(this, line, editorInterface)),
      NextButton(Make<TSLBmpButton>(this, &line, nextBitmap, nextCommand))
{
    ForEachChildWindow([](TControl& part) { part.Show(); });
}

void TSLPageSelector::SetPages(std::vector<std::string> names, int current)
{
    PreviousButton.SetEnabledState(current > 0);
    NextButton.SetEnabledState(current < std::ssize(names) - 1);
    PageNumber.SetNames(std::move(names));
    PageNumber.SetPage(current);
}

int TSLPageSelector::NeededWidth() const
{
    return PreviousButton.NeededWidth() + PageNumber.NeededWidth() + NextButton.NeededWidth() + 4;
}

int TSLPageSelector::NeededHeight() const
{
    return std::max({PreviousButton.NeededHeight(), PageNumber.NeededHeight(), NextButton.NeededHeight()});
}

void TSLPageSelector::WMSize(TMessage& message)
{
    TSLControl::WMSize(message);
    TRect free = ClientRect().Inflated(-2, 0);
    PreviousButton.SetBoundsRect(TakeBand(free, TEdge::Left, PreviousButton.NeededWidth()));
    PageNumber.SetBoundsRect(TakeBand(free, TEdge::Left, PageNumber.NeededWidth()));
    NextButton.SetBoundsRect(TakeBand(free, TEdge::Left, NextButton.NeededWidth()));
}

TSLZoomControl::TSLZoomControl(TStatusLine& line, document::TGraphInterface& editorInterface)
    : TSLComboControl(&line, &line), m_editorInterface(editorInterface)
{
    SetHintFromResource(ZoomHintId);
    Combo.Hint = Hint;
    int widest = 0;
    for (int id = FirstZoomTextId; id <= LastZoomTextId; ++id) {
        const std::string& text = m_zoomTexts.emplace_back(core::LoadStringRes(id));
        widest = std::max(widest, Port.Font.TextWidth(text));
        Combo.AddItem(text);
    }
    CreateCombo({.TextLimit = ZoomTextLimit, .Width = widest + Port.Font.AverageCharWidth(), .Rows = Combo.Count()});
    SetZoom(0);
}

void TSLZoomControl::SetZoom(int zoom)
{
    m_zoom = zoom;
    Combo.SetText(std::to_string(zoom / 2) + (zoom % 2 != 0 ? ".5%" : "%"));
}

bool TSLZoomControl::ApplyText(const std::string& text)
{
    if (const auto percent = PercentIn(text)) {
        SetZoom(core::TrueRound(2 * *percent));
        m_editorInterface.HandleCommand(document::ifcZoom, m_zoom, 0);
        return true;
    }
    const auto entry = std::ranges::find(m_zoomTexts, text);
    if (entry == m_zoomTexts.end())
        return false;
    // The editor reports only a zoom that changes, and a name left in the box could not be chosen again.
    SetZoom(m_zoom);
    m_editorInterface.HandleCommand(document::ifcZoom, 0, entry - m_zoomTexts.begin() + 1);
    return true;
}

} // namespace qor::controls
