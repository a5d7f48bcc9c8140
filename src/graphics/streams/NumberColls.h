#pragma once

#include "lib/core/RealPoint.h"
#include "lib/core/SortedColl.h"
#include "platform/system/Points.h"

// Stored lists of numbers and points. Their streams keep only the low 16 bits of a whole number.
namespace qor::graphics {

class TIntegerColl : public core::TColl<int>
{
public:
    using TColl::TColl;

    int ValueAt(int index) const { return ItemAt(index); }

protected:
    int LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, int value) const override;
};

class TSortedIntegerColl : public core::TSortedColl<int>
{
public:
    using TSortedColl::TSortedColl;

    int ValueAt(int index) const { return ItemAt(index); }

protected:
    int LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, int value) const override;
};

class TPointCollection : public core::TColl<TPoint>
{
public:
    static constexpr int MaxArrayPoints = 8190;

    using TColl::Add;
    using TColl::TColl;

    void Add(int x, int y);
    TPoint* PointAt(int index) const { return ItemAt(index); }

    /// The first MaxArrayPoints points.
    std::vector<TPoint> ToArray() const;

protected:
    std::unique_ptr<TPoint> LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, const TPoint* point) const override;
};

class TRPointColl : public core::TColl<TRPoint>
{
public:
    using TColl::Add;
    using TColl::InsertAt;
    using TColl::TColl;

    void Add(float x, float y);
    void InsertAt(int index, float x, float y);
    TRPoint* PointAt(int index) const { return ItemAt(index); }

protected:
    std::unique_ptr<TRPoint> LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, const TRPoint* point) const override;
};

} // namespace qor::graphics
