#include "platform/com/Storage.h"

#include <gsf/gsf.h>

#include <bit>

namespace qor::com {
namespace {

constexpr std::string_view Signature = "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1";
constexpr int MaxDepth = 32;
constexpr std::size_t MaxNameLength = 31;

using TClassBytes = std::array<guint8, sizeof(GUID)>;

struct TUnref
{
    void operator()(gpointer object) const { g_object_unref(object); }
};

template <class Object>
using TGsf = std::unique_ptr<Object, TUnref>;

/// `budget` is what is left of the file: entries that share their sectors must not multiply its size.
bool ReadTree(GsfInfile* folder, TStorageTree& tree, int depth, gsf_off_t& budget)
{
    TClassBytes classId{};
    gsf_infile_msole_get_class_id(GSF_INFILE_MSOLE(folder), classId.data());
    tree.ClassId = std::bit_cast<GUID>(classId);

    for (int index = 0, count = gsf_infile_num_children(folder); index < count; ++index) {
        const TGsf<GsfInput> child(gsf_infile_child_by_index(folder, index));
        const char* name = gsf_infile_name_by_index(folder, index);
        if (!child || !name)
            return false;
        if (GsfInfile* inner = GSF_INFILE(child.get()); gsf_infile_num_children(inner) >= 0) {
            if (depth == MaxDepth || !ReadTree(inner, tree.Storages[name], depth + 1, budget))
                return false;
            continue;
        }
        const gsf_off_t size = gsf_input_size(child.get());
        if (size < 0 || (budget -= size) < 0)
            return false;
        std::string& content = tree.Streams[name] = std::string(size, '\0');
        if (size > 0 && !gsf_input_read(child.get(), size, reinterpret_cast<guint8*>(content.data())))
            return false;
    }
    return true;
}

/// Closes the folder.
bool WriteTree(GsfOutfile* folder, const TStorageTree& tree)
{
    bool written =
        gsf_outfile_msole_set_class_id(GSF_OUTFILE_MSOLE(folder), std::bit_cast<TClassBytes>(tree.ClassId).data());
    for (const auto& [name, content] : tree.Streams) {
        const TGsf<GsfOutput> child(gsf_outfile_new_child(folder, name.c_str(), FALSE));
        written &= child &&
                   gsf_output_write(child.get(), content.size(), reinterpret_cast<const guint8*>(content.data())) &&
                   gsf_output_close(child.get());
    }
    for (const auto& [name, inner] : tree.Storages) {
        const TGsf<GsfOutput> child(gsf_outfile_new_child(folder, name.c_str(), TRUE));
        written &= child && WriteTree(GSF_OUTFILE(child.get()), inner);
    }
    return gsf_output_close(GSF_OUTPUT(folder)) && written;
}

} // namespace

const std::string* TStorageTree::FindStream(std::string_view name) const
{
    const auto found = Streams.find(name);
    return found == Streams.end() ? nullptr : &found->second;
}

bool HasCompoundFileSignature(std::string_view bytes)
{
    return bytes.starts_with(Signature);
}

std::optional<TStorageTree> ReadCompoundFile(std::string_view bytes)
{
    if (!HasCompoundFileSignature(bytes))
        return std::nullopt;
    gsf_off_t budget = std::ssize(bytes);
    const TGsf<GsfInput> input(gsf_input_memory_new(reinterpret_cast<const guint8*>(bytes.data()), budget, FALSE));
    const TGsf<GsfInfile> root(gsf_infile_msole_new(input.get(), nullptr));
    TStorageTree tree;
    if (!root || !ReadTree(root.get(), tree, 0, budget))
        return std::nullopt;
    return tree;
}

std::string WriteCompoundFile(const TStorageTree& tree)
{
    const TGsf<GsfOutput> memory(gsf_output_memory_new());
    const TGsf<GsfOutfile> root(gsf_outfile_msole_new(memory.get()));
    if (!root || !WriteTree(root.get(), tree))
        throw EOleError(STG_E_WRITEFAULT, "The storage cannot be written");
    const guint8* bytes = gsf_output_memory_get_bytes(GSF_OUTPUT_MEMORY(memory.get()));
    return {reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(gsf_output_size(memory.get()))};
}

TBytes TStorage::ReadStream(const TNativeText& name)
{
    const std::string* content = Tree.FindStream(name);
    if (!content)
        throw EOleError(STG_E_FILENOTFOUND, "The storage has no such stream");
    return {*content};
}

void TStorage::WriteStream(const TNativeText& name, const TBytes& content)
{
    if (name.empty() || system::Utf8ToUtf16(name).size() > MaxNameLength || Tree.Storages.contains(name))
        throw EOleError(STG_E_INVALIDNAME, "The name is not valid for a stream");
    Tree.Streams[name] = content.Data;
}

void TStorage::SetClass(const std::string& classId)
{
    if (!StringToGuid(classId, Tree.ClassId))
        throw EOleError(E_INVALIDARG, "Invalid class string");
}

} // namespace qor::com
