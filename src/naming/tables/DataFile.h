#pragma once

#include "naming/Types.h"
#include "naming/state/Preferences.h"

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace qor::naming {

inline constexpr std::string_view DataFileSignature = "TURVIK";

/// One of the data files that lie beside the naming library.
struct TDataFile
{
    std::string_view Name;
    int Version = 0;
    int MissingMessage = 0;
    int OldMessage = 0;
    bool ByteVersion = false; ///< The version takes one byte instead of two.
};

/// With a closing "/". The suite's folder unless another was set.
const std::string& DataFolder();
/// Tables are read anew from there; references into the earlier ones end. An empty text means the suite's folder.
void SetDataFolder(std::string_view folder);
/// How often the folder has been set.
int DataFolderChanges();

void WriteDataFileHeader(core::TBaseStream& stream, const TDataFile& file);
/// False for another signature or version.
bool ReadDataFileHeader(core::TBaseStream& stream, const TDataFile& file);

/// Opens the file in `DataFolder`, checks its header and lets `read` take the rest.
/// Leaves the file's message when it is missing, old or damaged: when the stream fails or `read` throws `EFail`.
/// A `read` that answers false for a reason of its own leaves its message first.
bool ReadDataFile(const TDataFile& file, const std::function<bool(core::TBaseStream&)>& read);

/// A table for each mode, read on first use. A failed load keeps nothing and is tried again the next time.
template <class Table>
class TModeTables
{
public:
    using TReader = bool (*)(core::TBaseStream& stream, Table& table);

    TModeTables(const TDataFile& iupac, const TDataFile& cas, TReader read) : m_files{iupac, cas}, m_read(read) {}

    /// The table of the current mode; null, with a message left, when it cannot be read.
    Table* Current()
    {
        if (m_folderChanges != DataFolderChanges()) {
            m_folderChanges = DataFolderChanges();
            for (std::optional<Table>& table : m_tables)
                table.reset();
        }
        const auto mode = static_cast<std::size_t>(NamingMode());
        std::optional<Table>& table = m_tables[mode];
        if (!table && !ReadDataFile(m_files[mode], [&](auto& stream) { return m_read(stream, table.emplace()); }))
            table.reset();
        return table ? &*table : nullptr;
    }

private:
    std::array<TDataFile, NamingModeCount> m_files;
    TReader m_read = nullptr;
    int m_folderChanges = 0;
    std::array<std::optional<Table>, NamingModeCount> m_tables;
};

} // namespace qor::naming
