#include "shell/editor/OleRegistration.h"

#include "lib/core/RegistryValues.h"
#include "platform/system/Registry.h"

namespace qor::shell {

using namespace system;

namespace {

constexpr std::string_view ProgId = "Qor.Vardex.20";
constexpr std::string_view ClassId = "{000465EC-0000-0000-C000-000000000046}";
constexpr std::string_view FullName = "Qor/Vardex";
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

void RegisterOleServer(const std::string& programPath)
{
    const TRegistryBatch batch;
    const std::string quotedPath = '"' + programPath + '"';

    const TRegistryKey program = RecreateKey(ProgId);
    SetText(program, "", FullName);
    SetText(program, "CLSID", ClassId);
    program.Create("Insertable");
    SetText(program, R"(shell\open\command)", quotedPath + R"( "%1")");
    SetText(program, R"(protocol\StdFileEditing\server)", quotedPath);
    SetText(program, R"(protocol\StdFileEditing\verb\0)", "&Edit");

    const TRegistryKey server = RecreateKey("CLSID\\" + std::string(ClassId));
    SetText(server, "", FullName);
    SetText(server, "ProgID", ProgId);
    SetText(server, "LocalServer32", quotedPath);
    SetText(server, "InProcHandler32", "ole32.dll");
    SetText(server, R"(verb\0)", "&Edit,0,2");
    SetText(server, R"(AuxUserType\2)", "Vardex");
    SetText(server, R"(AuxUserType\3)", FullName);
    for (const char* subkey : {"MiscStatus", R"(MiscStatus\4)"})
        server.Create(subkey).SetValue({}, TRegistryValue::FromNumber(MiscStatus));
    SetText(server, R"(DataFormats\GetSet)", "Qor/Vardex,1,1,3", "0");
    SetText(server, R"(DataFormats\GetSet)", "3,1,32,1", "1");
    SetText(server, R"(DataFormats\GetSet)", "1,1,1,1", "2");
    server.Create("Insertable");
    SetText(server, "DefaultIcon", quotedPath + ",0");
}

} // namespace qor::shell
