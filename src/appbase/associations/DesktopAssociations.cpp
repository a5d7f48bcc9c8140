#include "appbase/associations/DesktopAssociations.h"

#include "lib/core/Paths.h"
#include "platform/system/CodePages.h"
#include "platform/system/DesktopEntry.h"
#include "platform/system/File.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"
#include "platform/system/IniFile.h"
#include "platform/system/Process.h"
#include "platform/system/Resources.h"

namespace qor::appbase {

using namespace system;

namespace {

constexpr std::string_view DefaultsSection = "Default Applications";
constexpr int ProgramIcon = 1;
constexpr std::uint32_t CacheUpdateMilliseconds = 10000;
/// The desktop's own rules weigh 50. An extension such as "chm" also names unrelated formats, which must keep it.
constexpr int OwnWeight = 60, SharedWeight = 40;

/// Those that other programs know too.
const std::map<std::string, std::string> CommonMimeTypes{{"cdx", "chemical/x-cdx"},
                                                         {"mol", "chemical/x-mdl-molfile"},
                                                         {"rxn", "chemical/x-mdl-rxnfile"},
                                                         {"wmf", "image/wmf"}};

std::string MimeTypeOf(const std::string& extension)
{
    const auto common = CommonMimeTypes.find(extension);
    return common != CommonMimeTypes.end() ? common->second : "application/x-qorsoft-" + extension;
}

/// The names of all that one program puts on the desktop.
struct TDesktopFiles
{
    explicit TDesktopFiles(const TFileExtensionsProcessor& types) : Id("qor-" + AnsiLowerCase(types.ProgramKeyName()))
    {}

    std::string Id;
    std::string EntryName = Id + ".desktop";
    std::string DocumentIconName = Id + "-document";
    std::string Entry = DataHome() + "applications/" + EntryName;
    std::string Package = DataHome() + "mime/packages/" + Id + ".xml";
    std::string Icon = DataHome() + "icons/hicolor/scalable/apps/" + Id + ".svg";
    std::string DocumentIcon = DataHome() + "icons/hicolor/scalable/mimetypes/" + DocumentIconName + ".svg";
};

std::string DefaultsFile()
{
    return ConfigHome() + "mimeapps.list";
}

/// The first of the list.
std::string DefaultHandler(const std::string& extension)
{
    const std::string list = GetPrivateProfileString(DefaultsSection, MimeTypeOf(extension), {}, DefaultsFile());
    return list.substr(0, list.find(';'));
}

void WriteFile(const std::string& path, std::string_view content)
{
    ForceDirectories(core::ExtractDir(path));
    WriteWholeFile(path, content);
}

void WriteIcon(const std::string& path, int icon)
{
    if (const std::optional<std::string_view> svg = FindResource({}, icon, RT_ICON))
        WriteFile(path, *svg);
}

std::string XmlText(std::string_view text)
{
    std::string escaped;
    for (const char character : ToUtf8(text))
        escaped += character == '&' ? "&amp;" : character == '<' ? "&lt;" : std::string(1, character);
    return escaped;
}

std::string MimePackage(const TFileExtensionsProcessor& types, const TDesktopFiles& files)
{
    std::string xml = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n"
                      "<mime-info xmlns=\"http://www.freedesktop.org/standards/shared-mime-info\">\n";
    for (const auto& [extension, item] : types.Items) {
        xml += "  <mime-type type=\"" + MimeTypeOf(extension) + "\">\n";
        xml += "    <comment>" + XmlText(item.Description) + "</comment>\n";
        if (item.State == asOwn)
            xml += "    <icon name=\"" + files.DocumentIconName + "\"/>\n";
        xml += "    <glob pattern=\"*." + extension + "\" weight=\"" +
               std::to_string(item.AlwaysRegister ? OwnWeight : SharedWeight) + "\"/>\n  </mime-type>\n";
    }
    return xml + "</mime-info>\n";
}

std::string DesktopEntry(const TFileExtensionsProcessor& types, const TDesktopFiles& files)
{
    const std::string key = types.ProgramKeyName();
    std::string entry = "[Desktop Entry]\nType=Application\nCategories=Science;Chemistry;Education;\n";
    entry += "Name=" + key.substr(0, 1) + AnsiLowerCase(key.substr(1)) + '\n';
    entry += "Icon=" + files.Id + '\n';
    entry += "Exec=" + QuoteForDesktopEntry(types.ProgramPath()) + " %F\nMimeType=";
    for (const auto& [extension, item] : types.Items)
        entry += MimeTypeOf(extension) + ';';
    return entry + '\n';
}

/// A desktop that lacks one of the tools has no such cache.
void UpdateDesktopCaches()
{
    for (const auto& [tool, folder] :
         {std::pair("update-mime-database", "mime"), std::pair("update-desktop-database", "applications")})
        if (DirectoryExists(DataHome() + folder))
            RunProgramAndWait({tool, DataHome() + folder}, CacheUpdateMilliseconds);
}

} // namespace

std::string OtherDesktopHandler(const TFileExtensionsProcessor& types, const std::string& extension)
{
    const std::string handler = DefaultHandler(extension);
    return handler == TDesktopFiles(types).EntryName ? std::string() : handler;
}

void MirrorToDesktop(const TFileExtensionsProcessor& types)
{
    const TDesktopFiles files(types);
    WriteIcon(files.Icon, ProgramIcon);
    WriteIcon(files.DocumentIcon, -types.DefaultIconIndex());
    WriteFile(files.Package, MimePackage(types, files));
    WriteFile(files.Entry, DesktopEntry(types, files));
    for (const auto& [extension, item] : types.Items)
        if (item.State == asOwn)
            WritePrivateProfileString(DefaultsSection, MimeTypeOf(extension), files.EntryName, DefaultsFile());
    UpdateDesktopCaches();
}

void RemoveFromDesktop(const TFileExtensionsProcessor& types)
{
    const TDesktopFiles files(types);
    for (const std::string& path : {files.Entry, files.Package, files.Icon, files.DocumentIcon})
        DeleteFile(path);
    for (const auto& [extension, item] : types.Items)
        if (DefaultHandler(extension) == files.EntryName)
            WritePrivateProfileString(DefaultsSection, MimeTypeOf(extension), std::nullopt, DefaultsFile());
    UpdateDesktopCaches();
}

} // namespace qor::appbase
