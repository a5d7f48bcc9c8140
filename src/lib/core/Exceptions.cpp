#include "lib/core/Exceptions.h"

#include "lib/core/CollBase.h"

namespace qor::core {
namespace {

std::string Message(const TBaseObject* object, const std::string& text)
{
    return (object ? object->ClassName() : "Unknown class") + ": " + text;
}

std::string UnknownErrorText(int code, int data)
{
    return "unknow error (error=" + std::to_string(code) + ", data=" + std::to_string(data) + ")";
}

std::string CollErrorText(int code, int data)
{
    switch (code) {
    case CollError::Index:
        return "index out of range (" + std::to_string(data) + ")";
    case CollError::Overflow:
        return "collection overflow (" + std::to_string(data) + ")";
    case CollError::Load:
        return "cannot load from stream";
    case CollError::TooBigForOldFormat:
        return "is too big to store in old format (count=" + std::to_string(data) + ")";
    default:
        return UnknownErrorText(code, data);
    }
}

constexpr std::pair<int, const char*> StreamErrorTexts[] = {
    {StreamError::Access, "Access error"},
    {StreamError::Init, "Cannot initialize stream"},
    {StreamError::Read, "Read beyond End of stream"},
    {StreamError::Write, "Cannot expand stream"},
    {StreamError::PutUnregistered, "Put of unregistered object Type"},
    {StreamError::GetUnregistered, "Get of unregistered object Type"},
    {StreamError::StringTooLong, "Length of string into stream more that argument function"},
    {StreamError::EndLoadWithoutChunk, "Call EndLoad for empty Stack"},
    {StreamError::EndStoreWithoutChunk, "Call EndStore for empty Stack"},
    {StreamError::NoInnerStream, "Call GetStream for not existent Stream"},
    {StreamError::NumberTooWide, "Read 4-byte Number Greater byte or word"},
    {StreamError::XMLEndStore, "Call XMLEndStore for empty XMLStack"},
    {StreamError::XMLUnknownClass, "in LoadXML(T : Obj) find unknown class"},
    {StreamError::XMLUnknownRecord, "in LoadXML(Name: string) find unknown record"},
    {StreamError::XMLEndLoad, "Call XMLEndLoad for empty XMLStack"},
    {StreamError::XMLNoValue, "Into text string not found variable"},
    {StreamError::XMLNoVariable, "Into text string not found name and variable"},
    {StreamError::BadCollection, "Cannot load collection"},
};

std::string StreamErrorText(int code, int data)
{
    for (const auto& [known, text] : StreamErrorTexts)
        if (known == code)
            return text;
    if (code == StreamError::CollectionTooBig)
        return "Collection is too big to store in old format (count=" + std::to_string(data) + ")";
    return UnknownErrorText(code, data);
}

} // namespace

EFail EFail::CreateForObject(const TBaseObject* object)
{
    return EFail(Message(object, "fail creating object"));
}

EColl::EColl(const TBaseObject* collection, int data, int code)
    : EQorException(Message(collection, CollErrorText(code, data)))
{}

EBaseStream::EBaseStream(const TBaseStream* stream, int data, int code)
    : EQorException(Message(stream, StreamErrorText(code, data)))
{}

EAbstract::EAbstract(const TBaseObject* object, std::string_view operation)
    : EQorException(Message(object, "call abstract method " + std::string(operation)))
{}

void RaiseAbstractError()
{
    throw EAbstract(nullptr, "UNKNOWN");
}

} // namespace qor::core
