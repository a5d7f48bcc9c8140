#pragma once

#include "controls/bands/PageBox.h"
#include "document/model/GraphDocument.h"

namespace qor::shell {

/// A document whose objects the user copies into drawings. Its `Kind` and `Rank` place it among the tabs.
class TTemplateDocInfo : public controls::TWinPageInfo
{
public:
    TTemplateDocInfo(bool isStandard, std::string name, std::string file, controls::TPageKind kind);

    /// A page that becomes a recent one is the newest.
    void SetKind(controls::TPageKind kind) override;

    /// Reads it anew when its file has changed. Null when that cannot be read.
    std::shared_ptr<document::TGraphDocument> LoadDocument();
    void UnloadDocument();
    std::int64_t LoadedSize() const { return m_document ? m_size : 0; }

    bool IsStandard = false;
    std::string File;
    std::int64_t UseCount = 0;

private:
    std::shared_ptr<document::TGraphDocument> m_document;
    std::int64_t m_size = 0;
    std::int64_t m_timeStamp = 0;
};

/// The known templates in the order of their names, as the two "template.cfg" list them: the program's and the user's.
class TTemplateDocBase
{
public:
    static constexpr int MaxFixed = 10;
    static constexpr int MaxRecent = 5;

    TTemplateDocBase(std::string programFolder, std::string privateFolder);

    /// Takes the list that is there, or else writes this one.
    bool SetPrivateFolder(std::string folder);
    bool WriteConfig() const;
    std::string ConfigFile() const;

    const std::vector<std::unique_ptr<TTemplateDocInfo>>& Entries() const { return m_entries; }
    TTemplateDocInfo* FindByFile(const std::string& file) const;
    TTemplateDocInfo* Current() const { return m_current; }

    /// As the newest recent one. An entry with the same file takes the name instead.
    TTemplateDocInfo& AddUserTemplate(std::string name, const std::string& file);
    void Remove(const TTemplateDocInfo& entry);
    /// After entries were changed: sorts them, and keeps the tabs within their limits.
    void Tidy();

    /// Makes it current and loads it, unloading little-used others to make room.
    std::shared_ptr<document::TGraphDocument> ActivateDocument(TTemplateDocInfo& entry);

private:
    void ReadConfig();
    void ReadConfigFile(const std::string& fileName, bool isUsers);
    void TakeLine(bool isStandard, bool isUsers, std::string_view fields);
    void TrimCache(const TTemplateDocInfo& wanted);

    std::string m_programFolder;
    std::string m_privateFolder;
    std::vector<std::unique_ptr<TTemplateDocInfo>> m_entries;
    TTemplateDocInfo* m_current = nullptr;
};

} // namespace qor::shell
