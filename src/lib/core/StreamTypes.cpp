#include "lib/core/StreamTypes.h"

#include "lib/core/StringColl.h"

#include <cstdio>
#include <cstdlib>
#include <map>

namespace qor::core {
namespace {

constexpr int DuplicateTypeIdError = 212;
/// Objects nested deeper than this come from a damaged stream and would exhaust the call stack.
constexpr int MaxObjectDepth = 256;

std::map<std::uint16_t, TStreamRec>& Registry()
{
    static std::map<std::uint16_t, TStreamRec> registry;
    return registry;
}

class TDepthScope
{
public:
    explicit TDepthScope(int& depth) : m_depth(depth) { ++m_depth; }
    ~TDepthScope() { --m_depth; }
    TDepthScope(const TDepthScope&) = delete;
    TDepthScope& operator=(const TDepthScope&) = delete;

private:
    int& m_depth;
};

template <class Coll>
std::unique_ptr<TBaseObject> LoadCollProc(TBaseStream& stream)
{
    return LoadCollection<Coll>(stream);
}

/// Sorted collections without an id of their own come back as plain ones, so their flag is left out.
void StoreCollProc(const TBaseObject& object, TBaseStream& stream)
{
    dynamic_cast<const TCollBase&>(object).TCollBase::WriteTo(stream);
}

void StoreSortedCollProc(const TBaseObject& object, TBaseStream& stream)
{
    dynamic_cast<const TCollBase&>(object).WriteTo(stream);
}

} // namespace

void RegisterStreamType(const TStreamRec& record)
{
    if (Registry().try_emplace(record.TypeId, record).first->second == record)
        return;
    std::fprintf(stderr, "Runtime error %d: stream type %d is registered twice\n", DuplicateTypeIdError, record.TypeId);
    std::_Exit(DuplicateTypeIdError);
}

const TStreamRec* FindStreamType(std::uint16_t typeId)
{
    const auto found = Registry().find(typeId);
    return typeId != 0 && found != Registry().end() ? &found->second : nullptr;
}

void RegisterCollectionTypes()
{
    RegisterStreamType({CollTypeId::Coll, LoadCollProc<TColl<>>, StoreCollProc});
    RegisterStreamType({CollTypeId::StringColl, LoadCollProc<TStringColl>, StoreSortedCollProc});
    RegisterStreamType({CollTypeId::PCharColl, LoadCollProc<TPCharColl>, StoreSortedCollProc});
}

void TBaseStream::PutObject(const TBaseObject* object)
{
    if (!object) {
        WriteWord(0);
    } else if (const TStreamRec* type = FindStreamType(object->GetStreamTypeId())) {
        WriteWord(type->TypeId);
        type->Store(*object, *this);
    } else {
        ReportError(StreamError::PutUnregistered, 1);
    }
}

std::unique_ptr<TBaseObject> TBaseStream::GetObject()
{
    const std::uint16_t typeId = ReadWord();
    if (typeId == 0 || !IsOk())
        return nullptr;
    const TStreamRec* type = FindStreamType(typeId);
    if (!type || m_objectDepth >= MaxObjectDepth) {
        ReportError(StreamError::GetUnregistered, 1);
        return nullptr;
    }

    const TDepthScope scope(m_objectDepth);
    const std::size_t openChunks = m_chunkStack.size();
    try {
        return type->Load(*this);
    } catch (const EFail&) {
        // Leaving the chunks that the object had entered keeps those of the caller in step.
        while (m_chunkStack.size() > openChunks)
            EndLoad();
        return nullptr;
    }
}

} // namespace qor::core
