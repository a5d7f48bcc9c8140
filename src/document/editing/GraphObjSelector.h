#pragma once

#include "document/model/ObjectList.h"

#include <functional>

namespace qor::document {

class TGrBaseHandler;
class TLasso;

/// The drawing objects that are selected along with atoms and bonds in structure mode.
class TGraphObjSelector
{
public:
    enum class TSet : std::uint8_t
    {
        /// Put aside while a band adds to the selection; they keep their marks.
        Saved = 1,
        Selected = 2
    };

    /// While `enabled` answers false nothing can be selected, and the selection counts as empty.
    TGraphObjSelector(TGrBaseHandler& handler, std::function<bool()> enabled);

    /// In the order in which they were selected.
    const TObjectList& Objects() const;
    bool IsEmpty() const { return Objects().empty(); }
    bool Contains(const TGraphObject* object) const;

    // None of these draws: the caller erases and draws the marks around them.
    void Add(TGraphObject* object);
    /// Also forgets it as the hot object.
    void Remove(const TGraphObject* object);
    /// Empties the selection; what is put aside stays.
    void Clear() { m_selected.clear(); }
    void PutAside();
    void BringBack();
    /// Indexes in the current picture, which outlast an undo where pointers do not.
    std::vector<int> SaveIndexes(TSet set) const;
    void RestoreIndexes(TSet set, const std::vector<int>& indexes);
    /// Appends the selected objects.
    void HandOver(TObjectList& objects) const;

    /// Notes which objects have marks now, for `RedrawChangedMarks`.
    void StartCandidates();
    /// Selects or drops the object as it lies in the lasso or, without one, in the band.
    void SelectIfInside(TGraphObject& object, const TRect& band, const TLasso* lasso);

    /// In XOR: a second call erases.
    void DrawSelectionMarks() const;
    /// Draws or erases the marks of the objects that came or went since `StartCandidates`.
    void RedrawChangedMarks();

    /// The object highlighted under the mouse, or null.
    TGraphObject* HotObject() const { return m_hot; }
    /// Moves the highlight.
    void SetHotObject(TGraphObject* object);
    /// Draws the highlight once more, around a paint.
    void ToggleHotObject() const;
    void DropHotObject(bool erase);

    /// Of the objects selected or put aside; all zero when there are none.
    TRect GetBounds() const;
    void MoveBy(float dx, float dy) const;
    void RotateAbout(TRPoint centre, double sine, double cosine) const;
    void ScaleBy(const graphics::TRMapping& mapping) const;
    /// Mirrors in the line through the two points.
    void Flip(TRPoint a, TRPoint b) const;
    void SetVisible(bool visible) const;
    void DrawOutlines(TGraphPort& port) const;
    /// Deletes the selected objects from the picture and answers the area that they covered.
    TRect DeleteSelected();

private:
    TObjectList Marked() const;
    void DrawMarks(const TObjectList& objects) const;
    void Change(const std::function<void(TGraphObject&)>& change) const;

    TGrBaseHandler& m_handler;
    std::function<bool()> m_enabled;
    TObjectList m_selected;
    TObjectList m_saved;
    TObjectList m_markedBefore;
    TGraphObject* m_hot = nullptr;
};

} // namespace qor::document
