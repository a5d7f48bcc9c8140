#pragma once

#include "document/model/ObjectList.h"
#include "graphics/units/Units.h"

#include <functional>

namespace qor::graphics {
class TDib;
}

namespace qor::document {

class TGraphDocument;
class TPicture;

using TSharedBitmap = std::shared_ptr<const graphics::TDib>;

/// The colour of the page being shown, for objects that paint over what lies behind them.
inline gui::COLORREF CurrentPageColor = graphics::WhiteColor;

/// An object that refers to others of its picture, and so cannot be copied without them.
class TLinkedObject : public TGraphObject
{
public:
    /// A copy for `target`, in which the copies of all objects of this one's picture stand from `firstCopy` on.
    virtual std::unique_ptr<TGraphObject> CloneForCopies(TPicture& target, int firstCopy) const = 0;

protected:
    using TGraphObject::TGraphObject;
};

/// The contents of a page: objects and the styles that they share.
class TPicture : public graphics::TBasePicture
{
public:
    explicit TPicture(TGraphDocument* document = nullptr, int resolution = graphics::LogicalResolution);
    /// Copies the objects and the resolution.
    TPicture(TGraphDocument* document, const TPicture& source);
    /// Throws `EFail`. Objects that cannot be read are left out; see `AllObjectsRead`.
    TPicture(TGraphDocument* document, core::TBaseStream& stream);
    ~TPicture() override;

    /// The picture that the object was made for; may be null.
    static TPicture* Of(const TGraphObject& object) { return dynamic_cast<TPicture*>(object.Picture()); }

    /// May be null.
    TGraphDocument* Document() const { return m_document; }

    /// Use the list itself to reorder objects, or to take one out and keep it.
    TObjectColl Objects;
    /// The monomers. They are drawn over the objects, and revalidated after them.
    TObjectColl LinkedObjects;

    int Count() const { return Objects.Count(); }
    bool IsEmpty() const { return Objects.IsEmpty(); }
    /// Null outside the list.
    TGraphObject* ObjectAt(int index) const { return index >= 0 && index < Count() ? Objects[index] : nullptr; }
    /// -1 when the object is not in the list.
    int IndexOf(const TGraphObject* object) const { return Objects.IndexOfPointer(object); }
    /// The topmost object that is hit, or null.
    TGraphObject* FindObjectAt(TPoint point, int tolerance) const;
    /// Visits every object, and the members of a group after the group.
    void ForEachNested(const std::function<void(TGraphObject&)>& visit) const;

    /// Puts an object made for this picture on top. Null for null.
    template <std::derived_from<TGraphObject> Object>
    Object* AddObject(std::unique_ptr<Object> object)
    {
        return InsertObjectAt(Count(), std::move(object));
    }

    /// Null for null and for an index outside 0 to `Count()`; the object is then freed.
    template <std::derived_from<TGraphObject> Object>
    Object* InsertObjectAt(int index, std::unique_ptr<Object> object)
    {
        if (!object || index < 0 || index > Count())
            return nullptr;
        return static_cast<Object*>(Objects.InsertAt(index, std::move(object)));
    }

    /// Adds `Object(this, args...)`.
    template <std::derived_from<TGraphObject> Object, typename... Args>
    Object& Emplace(Args&&... args)
    {
        return *AddObject(std::make_unique<Object>(this, std::forward<Args>(args)...));
    }

    /// Removes, detaches and frees an object or a linked object; false when it is not here.
    bool DeleteObject(TGraphObject* object);
    /// Deletes `old` and gives its place to the replacement, which it returns. Null when either is missing.
    TGraphObject* ReplaceObject(TGraphObject* old, std::unique_ptr<TGraphObject> replacement);
    /// The copies are not selected or hidden. Linked objects come along.
    void AppendCopiesOf(const TPicture& source);
    /// Detaches and frees all objects and linked objects.
    void Clear();

    /// All zero for an empty picture.
    TRect GetBounds() const;
    /// `EmptyRealRect` for an empty picture.
    TRRect GetExtent() const;

    // Each revalidates what it has changed.
    void MoveAll(float dx, float dy);
    /// Line widths are scaled too.
    void ZoomAll(const graphics::TRMapping& mapping);
    /// Zooms each axis on its own, so that the extent fills the rectangle.
    void FitToRect(const TRRect& rect);
    void RevalidateAll();

    /// Draws the objects and linked objects that are not hidden and meet the port's clip rectangle.
    void DrawAll(TGraphPort& port) const;
    void DrawObjectOnPrinter(TGraphPort& port, const TGraphObject& object) const;

    void WriteTo(core::TBaseStream& stream) const;

    /// While the picture is written: the bitmap's place in its list; -1 at other times.
    int StoredBitmapIndex(const graphics::TDib* bitmap) const;
    /// While the picture is read: an entry of its list, or of the document's when it has none. May be null.
    TSharedBitmap StoredBitmapAt(int index) const;

private:
    void ChangeAll(const std::function<void(TGraphObject&)>& change);
    void CollectBitmaps() const;
    bool HoldsForeignObjects() const;

    TGraphDocument* m_document = nullptr;
    mutable std::vector<TSharedBitmap> m_storedBitmaps;
};

/// An int32 count, and each bitmap as a BMP file in a long section.
void WriteBitmapList(core::TBaseStream& stream, const std::vector<TSharedBitmap>& bitmaps);
/// A bitmap that cannot be read is null.
std::vector<TSharedBitmap> ReadBitmapList(core::TBaseStream& stream);

} // namespace qor::document
