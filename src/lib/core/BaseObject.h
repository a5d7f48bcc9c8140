#pragma once

#include "lib/core/Exceptions.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace qor::core {

/// Root of the suite's own classes.
class TBaseObject
{
public:
    TBaseObject() = default;
    TBaseObject(const TBaseObject&) = default;
    TBaseObject(TBaseObject&&) = default;
    TBaseObject& operator=(const TBaseObject&) = default;
    TBaseObject& operator=(TBaseObject&&) = default;
    virtual ~TBaseObject() = default;

    /// Fills a newly made object from a stream in XML mode. The base throws `EAbstract`.
    virtual void LoadXML(TBaseStream& stream);
    /// Writes the object in XML mode. The base throws `EAbstract`.
    virtual void StoreXML(TBaseStream& stream) const;
    /// The id that `TBaseStream::PutObject` writes in front of the object; 0 when it has none.
    virtual std::uint16_t GetStreamTypeId() const { return 0; }

    /// The name of the dynamic class, without namespaces and template arguments.
    std::string ClassName() const;

    /// Throws `EFail`: for a constructor that gives up.
    [[noreturn]] void Fail() const;
    [[noreturn]] void RaiseAbstract(std::string_view operation) const;
    [[noreturn]] void RaiseAbstractUnknown() const;
};

/// True when `object` is a `Class` or derives from it; false for null.
template <class Class, class Object>
bool IsInstanceOf(const Object* object)
{
    return dynamic_cast<const Class*>(object) != nullptr;
}

/// Constructs a `T`; null when its constructor gives up with `EFail`.
template <class T, class... Args>
std::unique_ptr<T> TryCreate(Args&&... args)
{
    try {
        return std::make_unique<T>(std::forward<Args>(args)...);
    } catch (const EFail&) {
        return nullptr;
    }
}

/// Hands the object over as a `To`. When it is none, gives null and leaves it with `object`.
template <class To, class From>
std::unique_ptr<To> DynamicCast(std::unique_ptr<From>&& object)
{
    if (!IsInstanceOf<To>(object.get()))
        return nullptr;
    return std::unique_ptr<To>(dynamic_cast<To*>(object.release()));
}

} // namespace qor::core
