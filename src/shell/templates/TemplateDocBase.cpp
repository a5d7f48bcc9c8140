#include "shell/templates/TemplateDocBase.h"

#include "exchange/DocumentFile.h"
#include "lib/core/FileStream.h"
#include "lib/core/Paths.h"
#include "lib/core/Strings.h"
#include "platform/system/File.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Folders.h"

#include <algorithm>
#include <sstream>

namespace qor::shell {

using controls::TPageKind;
using core::EqualNoCase;

namespace {

constexpr std::string_view ConfigName = "template.cfg";
constexpr std::int64_t CacheSize = 65535;

/// What would end a field or a line is written as in a web address.
constexpr std::pair<char, std::string_view> Escapes[] = {{'%', "%25"}, {',', "%2C"}, {'=', "%3D"}, {'\n', "%0A"}};

std::string Escaped(std::string_view text)
{
    std::string field;
    for (const char character : text) {
        const auto escape = std::ranges::find(Escapes, character, [](const auto& row) { return row.first; });
        field += escape != std::end(Escapes) ? escape->second : std::string_view(&character, 1);
    }
    return field;
}

std::string Unescaped(std::string_view field)
{
    std::string text;
    for (field = core::TrimView(field); !field.empty();) {
        const auto escape =
            std::ranges::find_if(Escapes, [&](const auto& row) { return field.starts_with(row.second); });
        text += escape != std::end(Escapes) ? escape->first : field.front();
        field.remove_prefix(escape != std::end(Escapes) ? escape->second.size() : 1);
    }
    return text;
}

int NextRank()
{
    static int last = 0;
    return ++last;
}

/// Gives each page a margin of a twentieth of its contents.
void Normalise(document::TGraphDocument& document)
{
    for (int page = 0; page < document.PageCount(); ++page)
        if (document::TPicture& picture = *document.PictureAt(page); !picture.IsEmpty()) {
            const TRRect extent = picture.GetExtent();
            picture.MoveAll((extent.Right - extent.Left) / 20 - extent.Left,
                            (extent.Bottom - extent.Top) / 20 - extent.Top);
        }
}

} // namespace

TTemplateDocInfo::TTemplateDocInfo(bool isStandard, std::string name, std::string file, TPageKind kind)
    : TWinPageInfo(std::move(name), kind, NextRank()), IsStandard(isStandard), File(std::move(file))
{}

void TTemplateDocInfo::SetKind(TPageKind kind)
{
    Kind = kind;
    Rank = NextRank();
}

std::shared_ptr<document::TGraphDocument> TTemplateDocInfo::LoadDocument()
{
    const system::TFileInfo info = system::GetFileInfo(File).value_or(system::TFileInfo());
    if (!m_document || m_document->FileName != File || info.WriteTime != m_timeStamp || info.Size != m_size) {
        core::TBufStream file{File, core::TFileMode::Read};
        m_document = exchange::ReadDocumentFile(File, file);
        m_timeStamp = info.WriteTime;
        m_size = info.Size;
        if (m_document)
            Normalise(*m_document);
    }
    return m_document;
}

void TTemplateDocInfo::UnloadDocument()
{
    m_document.reset();
}

TTemplateDocBase::TTemplateDocBase(std::string programFolder, std::string privateFolder)
    : m_programFolder(core::AddBackslash(programFolder)), m_privateFolder(std::move(privateFolder))
{
    ReadConfig();
}

std::string TTemplateDocBase::ConfigFile() const
{
    return system::JoinPath(m_privateFolder.empty() ? system::DataFolder() : m_privateFolder, ConfigName);
}

bool TTemplateDocBase::SetPrivateFolder(std::string folder)
{
    m_privateFolder = std::move(folder);
    if (!system::FileExists(ConfigFile()))
        return WriteConfig();
    ReadConfig();
    return true;
}

void TTemplateDocBase::ReadConfig()
{
    m_entries.clear();
    m_current = nullptr;
    ReadConfigFile(system::JoinPath(m_programFolder, ConfigName), false);
    ReadConfigFile(ConfigFile(), true);
    Tidy();
}

void TTemplateDocBase::ReadConfigFile(const std::string& fileName, bool isUsers)
{
    std::istringstream lines(system::ReadWholeFile(fileName).value_or(""));
    std::optional<bool> isStandard;
    for (std::string text; std::getline(lines, text);) {
        const std::string_view line = core::TrimView(text);
        if (line.starts_with('[')) {
            const std::string_view section = core::TrimView(line.substr(1, line.size() - 2));
            if (EqualNoCase(section, "Standard") || EqualNoCase(section, "User"))
                isStandard = EqualNoCase(section, "Standard");
        } else if (const std::size_t equals = line.find('=');
                   isStandard && equals != std::string_view::npos &&
                   EqualNoCase(core::TrimView(line.substr(0, equals)), "Template")) {
            TakeLine(*isStandard, isUsers, line.substr(equals + 1));
        }
    }
}

void TTemplateDocBase::TakeLine(bool isStandard, bool isUsers, std::string_view fields)
{
    const auto field = [&](int number) { return Unescaped(core::ExtractWordN(number, fields, ",=")); };
    const std::string file = system::JoinPath(m_programFolder, field(2));
    const TPageKind kind = EqualNoCase(field(3), "FixPage") ? TPageKind::Fixed
                           : EqualNoCase(field(3), "Page")  ? TPageKind::Recent
                                                            : TPageKind::Unlisted;
    TTemplateDocInfo* known = FindByFile(file);
    if (isUsers && isStandard) {
        if (known)
            known->SetKind(kind);
    } else if (!known) {
        m_entries.push_back(std::make_unique<TTemplateDocInfo>(isStandard, field(1), file, kind));
    }
}

bool TTemplateDocBase::WriteConfig() const
{
    std::string text;
    for (const bool isStandard : {true, false}) {
        text += isStandard ? "[Standard]\n" : "[User]\n";
        for (const auto& entry : m_entries) {
            if (entry->IsStandard != isStandard)
                continue;
            const std::string file =
                entry->File.substr(entry->File.starts_with(m_programFolder) ? m_programFolder.size() : 0);
            text += "Template = " + Escaped(entry->Name) + "," + Escaped(file);
            text += entry->Kind == TPageKind::Fixed    ? ", FixPage\n"
                    : entry->Kind == TPageKind::Recent ? ", Page\n"
                                                       : "\n";
        }
    }
    return system::WriteWholeFile(ConfigFile(), text);
}

TTemplateDocInfo* TTemplateDocBase::FindByFile(const std::string& file) const
{
    const auto found = std::ranges::find(m_entries, file, &TTemplateDocInfo::File);
    return found != m_entries.end() ? found->get() : nullptr;
}

TTemplateDocInfo& TTemplateDocBase::AddUserTemplate(std::string name, const std::string& file)
{
    TTemplateDocInfo* entry = FindByFile(file);
    if (!entry)
        entry = m_entries.emplace_back(std::make_unique<TTemplateDocInfo>(false, "", file, TPageKind::Recent)).get();
    entry->Name = std::move(name);
    Tidy();
    return *entry;
}

void TTemplateDocBase::Remove(const TTemplateDocInfo& entry)
{
    if (m_current == &entry)
        m_current = nullptr;
    std::erase_if(m_entries, [&](const auto& own) { return own.get() == &entry; });
}

void TTemplateDocBase::Tidy()
{
    std::ranges::sort(m_entries, {}, &TTemplateDocInfo::Rank);
    int fixed = 0;
    auto recent = std::ranges::count(m_entries, TPageKind::Recent, &TTemplateDocInfo::Kind);
    for (const auto& entry : m_entries)
        if ((entry->Kind == TPageKind::Fixed && ++fixed > MaxFixed) ||
            (entry->Kind == TPageKind::Recent && recent-- > MaxRecent))
            entry->Kind = TPageKind::Unlisted;
    std::ranges::sort(m_entries, {}, [](const auto& entry) { return std::tie(entry->Name, entry->File); });
}

void TTemplateDocBase::TrimCache(const TTemplateDocInfo& wanted)
{
    std::vector<TTemplateDocInfo*> others;
    std::int64_t size = 0;
    for (const auto& entry : m_entries) {
        size += entry->LoadedSize();
        if (entry.get() != &wanted && entry.get() != m_current)
            others.push_back(entry.get());
    }
    std::ranges::sort(others, {}, &TTemplateDocInfo::UseCount);
    for (TTemplateDocInfo* entry : others)
        if (size > CacheSize) {
            size -= entry->LoadedSize();
            entry->UnloadDocument();
        }
}

std::shared_ptr<document::TGraphDocument> TTemplateDocBase::ActivateDocument(TTemplateDocInfo& entry)
{
    TrimCache(entry);
    if (m_current && m_current != &entry && m_current->Kind == TPageKind::Unlisted)
        m_current->UnloadDocument();
    m_current = &entry;
    ++entry.UseCount;
    return entry.LoadDocument();
}

} // namespace qor::shell
