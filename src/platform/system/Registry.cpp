#include "platform/system/Registry.h"

#include "platform/system/Errors.h"
#include "platform/system/FileLock.h"
#include "platform/system/Folders.h"
#include "platform/system/RegistryTree.h"

#include <cerrno>
#include <memory>
#include <mutex>
#include <sys/stat.h>
#include <tuple>
#include <unistd.h>
#include <utility>

namespace qor::system {
namespace {

/// A stopped process must not hang all the others.
constexpr std::uint32_t LockPatienceMilliseconds = 10000;

using TFileStamp = std::tuple<dev_t, ino_t, off_t, time_t, long>;

TFileStamp StampOf(const struct stat& status)
{
    return {status.st_dev, status.st_ino, status.st_size, status.st_mtim.tv_sec, status.st_mtim.tv_nsec};
}

/// The registry's file and this process's copy of it. Readers take no file lock, since the file is only ever
/// replaced whole; a writer locks, reads what the others wrote, and saves.
class TRegistryStore
{
public:
    static TRegistryStore& Instance()
    {
        // Never destroyed: the destructors of other modules still save settings while the process ends.
        static auto* const store = std::make_unique<TRegistryStore>().release();
        return *store;
    }

    template <typename Reader>
    auto Read(Reader&& reader)
    {
        const std::lock_guard guard(m_mutex);
        if (m_depth == 0)
            Refresh();
        return reader(m_tree);
    }

    /// The editor tells whether it changed the tree. False when it could not run or the change was not saved.
    template <typename Editor>
    bool Change(Editor&& editor)
    {
        TRegistryBatch batch;
        if (!m_fileLock)
            return false;
        m_isChanged |= editor(m_tree);
        return batch.Commit();
    }

    static bool IsWritable()
    {
        return access(ConfigFolder().c_str(), W_OK) == 0 && (access(Path().c_str(), W_OK) == 0 || errno == ENOENT);
    }

    void BeginBatch()
    {
        m_mutex.lock();
        if (m_depth++ > 0)
            return;
        m_fileLock = TFileLock(ConfigFolder() + ".registry.lock", LockPatienceMilliseconds);
        if (!Refresh())
            m_fileLock = {}; // saving now would wipe out what could not be read
    }

    bool EndBatch()
    {
        const std::lock_guard guard(m_mutex, std::adopt_lock);
        if (--m_depth > 0)
            return static_cast<bool>(m_fileLock);
        const TFileLock lock = std::move(m_fileLock);
        return lock && (!std::exchange(m_isChanged, false) || Save());
    }

private:
    static std::string Path() { return ConfigFolder() + "registry.conf"; }

    /// False when there is a file that cannot be read.
    bool Refresh()
    {
        const std::string path = Path();
        struct stat status = {};
        if (m_file.IsOpen() && stat(path.c_str(), &status) == 0 && StampOf(status) == m_stamp)
            return true;
        Remember(TFile(path, TFileAccess::Read));
        const auto text = m_file.ReadToEnd();
        m_tree = TRegistryTree(text.value_or(""));
        if (!text)
            m_file.Close();
        return text || GetLastError() == ENOENT;
    }

    bool Save()
    {
        TFile file(Path(), TFileAccess::Write, TFileCreation::Replace);
        const bool saved = file.IsOpen() && file.Write(m_tree.Text()) && file.Commit();
        Remember(saved ? std::move(file) : TFile());
        return saved;
    }

    /// The file stays open so that no successor can get its inode number and pass for it.
    void Remember(TFile file)
    {
        m_file = std::move(file);
        struct stat status = {};
        fstat(m_file.Descriptor(), &status);
        m_stamp = StampOf(status);
    }

    std::recursive_mutex m_mutex;
    TRegistryTree m_tree;
    TFile m_file;
    TFileStamp m_stamp;
    TFileLock m_fileLock;
    int m_depth = 0;
    bool m_isChanged = false;
};

TRegistryStore& Store()
{
    return TRegistryStore::Instance();
}

bool KeyExists(const std::string& path)
{
    return Store().Read([&](TRegistryTree& tree) { return tree.Find(path) != nullptr; });
}

} // namespace

TRegistryValue TRegistryValue::FromNumber(std::uint32_t number)
{
    return {REG_DWORD, std::string(reinterpret_cast<const char*>(&number), sizeof number)};
}

TRegistryKey::TRegistryKey(TRegistryRoot root) : TRegistryKey(TRegistryTree::RootName(root), KEY_ALL_ACCESS) {}

TRegistryKey TRegistryKey::Open(std::string_view subkey, TRegistryAccess access) const
{
    const std::string path = TRegistryTree::Join(m_path, subkey);
    const bool opens = *this && KeyExists(path) && (access == KEY_READ || TRegistryStore::IsWritable());
    return opens ? TRegistryKey(path, access) : TRegistryKey();
}

TRegistryKey TRegistryKey::Create(std::string_view subkey) const
{
    const std::string path = TRegistryTree::Join(m_path, subkey);
    const auto create = [&](TRegistryTree& tree) {
        tree.Create(path);
        return true;
    };
    const bool opens = *this && TRegistryStore::IsWritable() && (KeyExists(path) || Store().Change(create));
    return opens ? TRegistryKey(path, KEY_ALL_ACCESS) : TRegistryKey();
}

bool TRegistryKey::DeleteKey(std::string_view subkey) const
{
    const std::string path = TRegistryTree::Join(m_path, subkey);
    const bool isRoot = path.find('\\') == std::string::npos;
    bool deleted = false;
    const auto remove = [&](TRegistryTree& tree) {
        deleted = tree.Find(path) && tree.SubkeyNames(path).empty();
        if (deleted)
            tree.Delete(path);
        return deleted;
    };
    return *this && !isRoot && Store().Change(remove) && deleted;
}

std::optional<TRegistryValue> TRegistryKey::GetValue(std::string_view name) const
{
    return Store().Read([&](TRegistryTree& tree) {
        const auto* key = tree.Find(m_path);
        const TRegistryValue* value = key ? key->Find(name) : nullptr;
        return value ? std::optional(*value) : std::nullopt;
    });
}

bool TRegistryKey::SetValue(std::string_view name, const TRegistryValue& value) const
{
    bool exists = false;
    const auto set = [&](TRegistryTree& tree) {
        auto* key = tree.Find(m_path);
        exists = key != nullptr;
        return exists && key->Set(name, value);
    };
    return m_access == KEY_ALL_ACCESS && Store().Change(set) && exists;
}

bool TRegistryKey::DeleteValue(std::string_view name) const
{
    bool deleted = false;
    const auto remove = [&](TRegistryTree& tree) {
        auto* key = tree.Find(m_path);
        deleted = key && key->Delete(name);
        return deleted;
    };
    return m_access == KEY_ALL_ACCESS && Store().Change(remove) && deleted;
}

std::vector<std::string> TRegistryKey::ValueNames() const
{
    return Store().Read([&](TRegistryTree& tree) {
        std::vector<std::string> names;
        if (const auto* key = tree.Find(m_path))
            for (const auto& value : key->Values)
                names.push_back(value.Name);
        return names;
    });
}

std::vector<std::string> TRegistryKey::SubkeyNames() const
{
    return Store().Read([&](TRegistryTree& tree) { return tree.SubkeyNames(m_path); });
}

TRegistryBatch::TRegistryBatch()
{
    Store().BeginBatch();
}

TRegistryBatch::~TRegistryBatch()
{
    Commit();
}

bool TRegistryBatch::Commit()
{
    return std::exchange(m_open, false) && Store().EndBatch();
}

} // namespace qor::system
