#pragma once

#include "controls/lines/LineCombos.h"
#include "controls/lines/LineControls.h"

namespace qor::document {
class TGraphInterface;
}

// What the editor's lines show of the document: its name, whether it is modified, the page and the zoom.

namespace qor::controls {

class TFileNameControl : public TCommentControl
{
public:
    explicit TFileNameControl(TStatusLine& line, std::string_view path = {});

    /// Shows the name without its folder.
    void SetFileName(std::string_view path);
    int NeededWidth() const override;
};

class TFileModifiedControl : public TCommentControl
{
public:
    TFileModifiedControl(TStatusLine& line, int modifiedTextId);

    void SetModified(bool modified);
    int NeededWidth() const override;

    int ModifiedTextId = 0;
};

/// "Page 2/3", with the list of the pages. It never shrinks.
class TSLPageNumber : public TSLButtonWithList
{
public:
    TSLPageNumber(gui::TComponent* selector, TStatusLine& line, document::TGraphInterface& editorInterface);

    const window::THandlerTable& Handlers() const override;

    void SetNames(std::vector<std::string> names);
    void SetPage(int index);

protected:
    void CreateList() override;
    void ShowList() override;

private:
    void OnPick(gui::TMessage& message);

    document::TGraphInterface& m_editorInterface;
    std::vector<std::string> m_pageNames;
    int m_currentPage = 0;
};

class TSLPageSelector : public TSLControl
{
public:
    /// The bitmaps that come with the selector.
    static constexpr int PreviousBitmap = 1810, NextBitmap = 1812;

    TSLPageSelector(TStatusLine& line, document::TGraphInterface& editorInterface, int nextCommand, int previousCommand,
                    int nextBitmap = NextBitmap, int previousBitmap = PreviousBitmap);

    void SetPages(std::vector<std::string> names, int current);

    int NeededWidth() const override;
    int NeededHeight() const override;
    void WMSize(gui::TMessage& message) override;

    TSLBmpButton& PreviousButton;
    TSLPageNumber& PageNumber;
    TSLBmpButton& NextButton;
};

/// Asks the editor for a typed or chosen zoom with `ifcZoom`.
class TSLZoomControl : public TSLComboControl
{
public:
    TSLZoomControl(TStatusLine& line, document::TGraphInterface& editorInterface);

    /// In half percent: 200 shows "100%".
    int Zoom() const { return m_zoom; }
    void SetZoom(int zoom);
    bool ApplyText(const std::string& text) override;

private:
    document::TGraphInterface& m_editorInterface;
    std::vector<std::string> m_zoomTexts;
    int m_zoom = 0;
};

} // namespace qor::controls
