#pragma once

#include "platform/gui/drawing/Handles.h"

#include <vector>

namespace qor::gui {

/// Pictures of one size, each with its own transparency.
class TImageList
{
public:
    explicit TImageList(TSize size) : m_size(size) {}

    TSize Size() const { return m_size; }
    int Count() const { return static_cast<int>(m_images.size()); }

    /// Copies the bitmap; a wider one is a strip of several pictures. Answers the index of the first, or -1.
    int Add(HBITMAP bitmap);

    /// None for an index outside the list.
    HBITMAP Image(int index) const;
    void Draw(HDC dc, TPoint at, int index, bool enabled = true) const;

private:
    TSize m_size;
    std::vector<TOwned<HBITMAP>> m_images;
};

} // namespace qor::gui
