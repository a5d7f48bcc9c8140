#pragma once

#include "automation/AutoObject.h"
#include "automation/Places.h"

namespace qor::automation {

/// An object on a page, or one that its first change will put there.
class TQorGraphObject : public TAutoObjectSimple, public virtual IQorGraphObject
{
public:
    explicit TQorGraphObject(TPageRef page, TGraphObject* object = nullptr);

    const TPageRef& Page() const { return m_page; }
    /// Null while it does not exist.
    TGraphObject* Object() const { return m_object ? &m_page.Object(*m_object) : nullptr; }
    void StandFor(TGraphObject& object) { m_object = TGraphObject::Watch(object); }

    TRef<IUnknown> get_Picture() override;
    QorGraphObjectType get_ObjType() override;
    QorRect get_Bounds() override;
    void put_Bounds(const QorRect& bounds) override;
    QorRect get_TrueRect() override;
    void put_TrueRect(const QorRect& frame) override;
    void OffsetPos(double dx, double dy) override;
    void Rotate(double centreX, double centreY, double radians) override;
    void Delete() override;
    QorPen get_Pen() override;
    void put_Pen(const QorPen& pen) override;
    QorBrush get_Brush() override;
    void put_Brush(const QorBrush& brush) override;
    QorFont get_Font() override;
    void put_Font(const QorFont& font) override;
    QorAutoResult FileExport(const TNativeText& fileName, QorVardexFileType type, bool usePageColor) override;
    bool get_ScaleStyles() override;
    void put_ScaleStyles(bool scale) override;

protected:
    /// Changes and revalidates the object, if it exists.
    void Change(const std::function<void(TGraphObject&)>& change);

private:
    void Resize(TRRect (TGraphObject::*measure)() const, const QorRect& target);
    void Restyle(const graphics::TStyleRecord& style);
    template <typename Info>
    auto StyleOf() const;

    TPageRef m_page;
    std::optional<std::weak_ptr<TGraphObject>> m_object;
};

/// Of the class that fits the object; null for null.
TRef<IQorGraphObject> WrapGraphObject(const TPageRef& page, TGraphObject* object);

} // namespace qor::automation
