#pragma once

#include "document/editing/ViewPref.h"
#include "document/shapes/Shapes.h"
#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EditTable.h"
#include "editor/canvas/EditWnd.h"
#include "editor/drawing/DrawLocalHandler.h"
#include "editor/undo/ActionList.h"
#include "platform/gui/Application.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/drawing/Bitmaps.h"

namespace qor::tests {

/// A canvas with undo in a window of its own.
class TCanvasRig
{
public:
    TCanvasRig()
    {
        document::ViewPref() = {};
        m_window.SetBounds(40, 40, 660, 520);
        Frame.SetBounds(60, 50, 520, 400);
        m_window.BuildWindow();
        m_window.Show();
        Editor.Activate();
        Settle();
    }

    /// Handles all that is waiting, paints included.
    static void Settle() { gui::Application().ProcessMessages(); }

    template <typename Handler, typename... Args>
    Handler& Use(Args&&... args)
    {
        auto& handler = Editor.AddLocalHandler(std::make_unique<Handler>(Editor, std::forward<Args>(args)...));
        Editor.SetActiveHandler(&handler);
        return static_cast<Handler&>(handler);
    }

    template <typename Shape = document::TDrawRect>
    Shape& AddShape(const TRRect& rect)
    {
        return Editor.Picture->Emplace<Shape>(rect, &m_pen, &m_brush);
    }

    document::TDrawLine& AddLine(TRPoint from, TRPoint to)
    {
        return Editor.Picture->Emplace<document::TDrawLine>(from, to, &m_pen, nullptr);
    }

    void Repaint()
    {
        Editor.InvalidateAll();
        Table.Update();
    }

    /// The visible pixels of the canvas, four bytes each.
    std::vector<std::uint8_t> Screen()
    {
        Settle();
        const TSize size = Frame.ClientRect().Size();
        const gui::TOwned bitmap{gui::CreateBitmap(size)};
        const gui::TOwned copy{gui::CreateCompatibleDC()};
        const gui::TOwned screen{gui::GetDC(Table.Handle())};
        gui::SelectObject(copy.Get(), bitmap.Get());
        gui::BitBlt(copy.Get(), TRect::At({}, size), screen.Get(), -Table.BoundsRect().TopLeft());
        std::vector<std::uint8_t> pixels(gui::DibRowBytes(size.Width, 32) * size.Height);
        gui::GetDIBits(bitmap.Get(), {.Width = size.Width, .Height = size.Height, .BitCount = 32}, {}, pixels);
        return pixels;
    }

    /// How many colour values a forced repaint changes by more than antialiasing may differ.
    int Debris()
    {
        constexpr int Tolerance = 24;
        const auto before = Screen();
        Repaint();
        const auto after = Screen();
        int count = 0;
        for (std::size_t i = 0; i < before.size(); ++i)
            count += std::abs(before[i] - after[i]) > Tolerance;
        return count;
    }

private:
    struct THandler : editor::TBaseEditHandler
    {
        using TBaseEditHandler::TBaseEditHandler;
        editor::TGraphActionList* ActionList() override { return &History; }
        editor::TGraphActionList History{*this};
    };

    struct TTable : editor::TEditTable
    {
        using TEditTable::TEditTable;
        std::unique_ptr<editor::TBaseEditHandler> CreateHandler() override { return std::make_unique<THandler>(*this); }
    };

    struct TFrame : editor::TEditWnd
    {
        using TEditWnd::TEditWnd;
        editor::TEditTable& CreateTable() override { return gui::Make<TTable>(*this); }
    };

    graphics::TPenStyle m_pen{graphics::TGrPenInfo{.Width = 3}};
    graphics::TBrushStyle m_brush{graphics::TGrBrushInfo{.Color = gui::RGB(200, 225, 255)}};
    window::TWindow m_window{nullptr, "Canvas"};

public:
    editor::TEditWnd& Frame = editor::CreateEditWnd<TFrame>(&m_window);
    editor::TEditTable& Table = Frame.Table();
    editor::TBaseEditHandler& Editor = *Frame.EditHandler();
    editor::TGraphActionList& History = *Editor.ActionList();
};

} // namespace qor::tests
