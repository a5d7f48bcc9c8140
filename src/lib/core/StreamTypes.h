#pragma once

#include "lib/core/Stream.h"

namespace qor::core {

/// How the objects of one type id are read by `GetObject` and written by `PutObject`.
struct TStreamRec
{
    std::uint16_t TypeId = 0;
    std::unique_ptr<TBaseObject> (*Load)(TBaseStream& stream) = nullptr;
    void (*Store)(const TBaseObject& object, TBaseStream& stream) = nullptr;

    bool operator==(const TStreamRec&) const = default;
};

/// Registering the same record again does nothing. Another record with the same id is a
/// programming error, which ends the process with run-time error 212.
void RegisterStreamType(const TStreamRec& record);

/// Registers a class that has a constructor from a stream and `WriteTo(stream) const`.
template <class T>
void RegisterStreamType(std::uint16_t typeId)
{
    RegisterStreamType(
        {typeId, [](TBaseStream& stream) -> std::unique_ptr<TBaseObject> { return std::make_unique<T>(stream); },
         [](const TBaseObject& object, TBaseStream& stream) { dynamic_cast<const T&>(object).WriteTo(stream); }});
}

/// Null when the id is not registered.
const TStreamRec* FindStreamType(std::uint16_t typeId);

/// Registers `TColl`, `TStringColl` and `TPCharColl`. A `TColl` comes back as `TColl<TBaseObject>`.
void RegisterCollectionTypes();

} // namespace qor::core
