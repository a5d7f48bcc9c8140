#include "exchange/ole/EmbeddingClasses.h"

#include "lib/core/RegistryValues.h"
#include "platform/com/Embedding.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Module.h"

#include <algorithm>
#include <set>

namespace qor::exchange {

using namespace system;

namespace {

constexpr TEmbeddingClass SuiteClasses[] = {VardexClass, ViewerClass};

/// The classes that this process serves.
std::set<std::string, std::less<>> servedClasses;

/// All empty when the suite has no class with that value.
TEmbeddingClass SuiteClass(std::string_view TEmbeddingClass::*field, std::string_view value)
{
    for (const TEmbeddingClass& known : SuiteClasses)
        if (SameText(known.*field, value))
            return known;
    return {};
}

/// A container knows nothing of a class but its id, so the name on the bus is made from that.
std::string ActivationName(std::string_view classId)
{
    std::string name = "Object";
    std::ranges::copy_if(AnsiUpperCase(classId), std::back_inserter(name), IsCharAlphaNumeric);
    return name;
}

std::string ClassKey(const std::string& classId)
{
    return "CLSID\\" + classId;
}

} // namespace

bool RegisterEmbeddingClass(std::string_view classId, com::TClassFactory factory)
{
    servedClasses.emplace(classId);
    return com::RegisterClassObject({ActivationName(classId), classId, {}}, std::move(factory));
}

void RevokeEmbeddingClass(std::string_view classId)
{
    if (servedClasses.erase(std::string(classId)) != 0)
        com::RevokeClassObject({ActivationName(classId), classId, {}});
}

com::TRef<com::IUnknown> CreateEmbeddedObject(const std::string& classId)
{
    const std::string name = ActivationName(classId);
    const com::TClassInfo info{name, classId, SuiteClass(&TEmbeddingClass::Id, classId).Server};
    if (info.Server.empty() && com::RegisteredServer(info).empty() && !servedClasses.contains(classId))
        throw com::EOleError(com::REGDB_E_CLASSNOTREG, "Class not registered");
    return com::CoCreateInstance(info);
}

std::string ClassIdFromProgId(const std::string& progId)
{
    return ReadClassesRootValue(progId + "\\CLSID")
        .value_or(std::string(SuiteClass(&TEmbeddingClass::ProgId, progId).Id));
}

std::string ProgIdFromClassId(const std::string& classId)
{
    return ReadClassesRootValue(ClassKey(classId) + "\\ProgID")
        .value_or(std::string(SuiteClass(&TEmbeddingClass::Id, classId).ProgId));
}

std::string ClassIdOfFile(const std::string& fileName)
{
    const std::string extension = fileName.substr(fileName.rfind('.') + 1);
    const std::optional<std::string> progId = ReadClassesRootValue('.' + extension);
    const std::string registered = progId ? ClassIdFromProgId(*progId) : std::string();
    return registered.empty() ? std::string(SuiteClass(&TEmbeddingClass::Extension, extension).Id) : registered;
}

std::vector<TInsertableClass> InsertableClasses()
{
    std::vector<TInsertableClass> classes;
    for (const std::string& id : TRegistryKey(HKEY_CLASSES_ROOT).Open("CLSID").SubkeyNames())
        if (core::RegKeyExistsAt(HKEY_CLASSES_ROOT, ClassKey(id) + "\\Insertable"))
            classes.push_back({id, ReadClassesRootValue(ClassKey(id)).value_or(id)});
    // The viewer serves its class even before its first run has registered that.
    if (std::ranges::count(classes, ViewerClass.Id, &TInsertableClass::Id) == 0 &&
        FileExists(NativeModulePath(ViewerClass.Server)))
        classes.push_back({std::string(ViewerClass.Id), "Qor/3D"});
    std::ranges::sort(classes, {}, &TInsertableClass::Name);
    return classes;
}

std::optional<std::string> ReadClassesRootValue(std::string_view key)
{
    std::string text;
    if (key.empty() || !core::RegReadStringAt(HKEY_CLASSES_ROOT, key, {}, text) || text.empty())
        return std::nullopt;
    return text;
}

std::vector<std::string> ReadOle1Verbs(const std::string& className)
{
    const std::string prefix = className + R"(\protocol\StdFileEditing\verb\)";
    std::vector<std::string> verbs;
    while (std::optional<std::string> verb = ReadClassesRootValue(prefix + std::to_string(verbs.size())))
        verbs.push_back(std::move(*verb));
    return verbs;
}

} // namespace qor::exchange
