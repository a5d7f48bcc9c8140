// embed_resources OUTPUT.cpp TARGET INPUT...
//
// Writes the resources of a folder as C++ data. It runs in the folder's res/; an input is either a script that
// llvm-rc has compiled (.res) or the relative path of a loose file.

#include "ResourceSet.h"

#include <cctype>
#include <fstream>
#include <iostream>
#include <span>
#include <sstream>
#include <vector>

namespace {

using namespace qor::resources;

std::string ReadFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        throw std::runtime_error("cannot be read");
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return bytes.str();
}

std::string Octal(unsigned char byte)
{
    return {char('0' + (byte >> 6)), char('0' + (byte >> 3 & 7)), char('0' + (byte & 7))};
}

std::string Literal(std::string_view bytes)
{
    std::string text = "\"";
    for (const unsigned char byte : bytes) {
        const bool isPlain = byte >= ' ' && byte <= '~' && byte != '"' && byte != '\\' && byte != '?';
        text += isPlain ? std::string(1, char(byte)) : '\\' + Octal(byte);
        if (byte == '\n')
            text += "\"\n    \"";
    }
    return text + '"';
}

std::string Identifier(const TId& id)
{
    std::string text = id.Name.empty() ? "" : "named_";
    for (const unsigned char byte : id.Text())
        text += std::isalnum(byte) ? std::string(1, char(byte)) : '_' + Octal(byte);
    return text;
}

/// The symbol spells out type and id, which is what makes the linker refuse a module that has the pair twice.
/// It is retained because the linker does not compare symbols that it is about to drop.
std::string SymbolOf(const TResourceKey& key)
{
    return "resource_of_type_" + Identifier(key.Type) + "_with_id_" + Identifier(key.Id);
}

void WriteSource(std::ostream& out, const std::string& target, const TResourceSet& resources)
{
    out << "// Generated from the res/ folder of " << target << ".\n"
        << "#include \"platform/system/Module.h\"\n#include \"platform/system/ResourceTable.h\"\n\n"
        << "#pragma GCC visibility push(hidden)\nusing namespace qor::system;\n\n";
    for (const auto& [key, bytes] : resources.Items())
        out << "extern \"C\" [[gnu::retain]] const char " << SymbolOf(key) << " alignas(4)[] = " << Literal(bytes)
            << ";\n";

    out << "\nstatic constexpr TResourceEntry entries[] = {\n";
    for (const auto& [key, bytes] : resources.Items())
        out << "    {" << key.Type.Number << ", " << Literal(key.Type.Name) << ", " << key.Id.Number << ", "
            << Literal(key.Id.Name) << ", " << SymbolOf(key) << ", " << bytes.size() << "},\n";
    out << "    {}};\n"
        << "static constexpr TResourceTable table{entries, " << resources.Items().size() << "};\n"
        << "extern \"C\" [[gnu::used, gnu::retain, gnu::section(\"qor_resources\")]]\n"
        << "const TResourceTable* const resources_of_" << target << " = &table;\n\n"
        << "// Others may ask for the module's resources before its own code has.\n"
        << "[[maybe_unused]] static const HMODULE attached = ThisModule();\n";
}

} // namespace

int main(int argc, char** argv)
{
    const std::vector<std::string> arguments(argv, argv + argc);
    if (arguments.size() < 3) {
        std::cerr << "usage: embed_resources OUTPUT.cpp TARGET INPUT...\n";
        return 2;
    }

    TResourceSet resources;
    for (const std::string& input : std::span(arguments).subspan(3)) {
        try {
            if (input.ends_with(".res"))
                resources.AddCompiledScript(ReadFile(input));
            else
                resources.AddFile(input, ReadFile(input));
        } catch (const std::exception& error) {
            std::cerr << input << ": error: " << error.what() << '\n';
            return 1;
        }
    }

    std::ofstream out(arguments[1]);
    WriteSource(out, arguments[2], resources);
    return out.flush() ? 0 : 1;
}
