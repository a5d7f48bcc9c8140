#include "exchange/ole/ServerKeys.h"

#include "lib/core/RegistryValues.h"
#include "platform/system/Registry.h"

namespace qor::exchange {

using namespace system;

namespace {

/// The object cannot be linked to from inside.
constexpr std::uint32_t MiscStatus = 16;

TRegistryKey RecreateKey(std::string_view path)
{
    const TRegistryKey root{HKEY_CLASSES_ROOT};
    core::RegDeleteKeyTree(root, path);
    return root.Create(path);
}

void SetText(const TRegistryKey& key, std::string_view subkey, std::string_view text, std::string_view name = {})
{
    key.Create(subkey).SetValue(name, TRegistryValue::FromText(text));
}

} // namespace

void RegisterServerKeys(const TEmbeddingClass& objectClass, const TServerNames& names, const std::string& programPath)
{
    const TRegistryBatch batch;
    const std::string quotedPath = '"' + programPath + '"';

    const TRegistryKey program = RecreateKey(objectClass.ProgId);
    SetText(program, "", names.FullName);
    SetText(program, "CLSID", objectClass.Id);
    program.Create("Insertable");
    SetText(program, R"(shell\open\command)", quotedPath + R"( "%1")");
    SetText(program, R"(protocol\StdFileEditing\server)", quotedPath);
    SetText(program, R"(protocol\StdFileEditing\verb\0)", "&Edit");

    const TRegistryKey server = RecreateKey("CLSID\\" + std::string(objectClass.Id));
    SetText(server, "", names.FullName);
    SetText(server, "ProgID", objectClass.ProgId);
    SetText(server, "LocalServer32", quotedPath);
    SetText(server, "InProcHandler32", "ole32.dll");
    SetText(server, R"(verb\0)", "&Edit,0,2");
    if (!names.ShortName.empty()) {
        SetText(server, R"(AuxUserType\2)", names.ShortName);
        SetText(server, R"(AuxUserType\3)", names.FullName);
    }
    for (const char* subkey : {"MiscStatus", R"(MiscStatus\4)"})
        server.Create(subkey).SetValue({}, TRegistryValue::FromNumber(MiscStatus));
    SetText(server, R"(DataFormats\GetSet)", std::string(names.NativeFormat) + ",1,1,3", "0");
    SetText(server, R"(DataFormats\GetSet)", "3,1,32,1", "1");
    SetText(server, R"(DataFormats\GetSet)", "1,1,1,1", "2");
    server.Create("Insertable");
    SetText(server, "DefaultIcon", quotedPath + ",0");
}

} // namespace qor::exchange
