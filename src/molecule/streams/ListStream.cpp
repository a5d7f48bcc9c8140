#include "molecule/streams/ListStream.h"

#include "lib/core/CollBase.h"

namespace qor::molecule {

using namespace core;

namespace {

/// A collection whose items are kept elsewhere.
class TListFrame : public TCollBase
{
public:
    explicit TListFrame(const std::function<void()>& loadItem) : TCollBase(0, 0), m_loadItem(loadItem) {}

    TListFrame(int count, int delta, const std::function<void(int)>& storeItem)
        : TCollBase(delta, delta), m_storeItem(storeItem)
    {
        while (m_count < count && MakeRoom(m_count))
            ++m_count;
    }

private:
    int SlotCount() const override { return m_count; }
    bool OwnsSlots() const override { return true; }
    void ClearSlots() override { m_count = 0; }
    void LoadSlot(TBaseStream&) override
    {
        m_loadItem();
        ++m_count;
    }
    void StoreSlot(TBaseStream&, int index) const override { m_storeItem(index); }
    void LoadSlotXML(TBaseStream&) override { RaiseAbstract("LoadXML"); }
    void StoreSlotXML(TBaseStream&, int) const override { RaiseAbstract("StoreXML"); }

    std::function<void()> m_loadItem;
    std::function<void(int)> m_storeItem;
    int m_count = 0;
};

} // namespace

void WriteList(TBaseStream& stream, int count, int delta, const std::function<void(int index)>& storeItem)
{
    TListFrame(count, delta, storeItem).WriteTo(stream);
}

void ReadList(TBaseStream& stream, const std::function<void()>& loadItem)
{
    try {
        TListFrame(loadItem).ReadItems(stream);
    } catch (const EQorException& error) {
        throw EFail(error.what());
    }
    CheckRead(stream);
}

void WriteSortedList(TBaseStream& stream, int count, int delta, const std::function<void(int index)>& storeItem)
{
    WriteList(stream, count, delta, storeItem);
    stream.WriteBoolean(false);
}

void ReadSortedList(TBaseStream& stream, const std::function<void()>& loadItem)
{
    ReadList(stream, loadItem);
    stream.ReadBoolean();
    CheckRead(stream);
}

void CheckRead(const TBaseStream& stream, bool valid)
{
    if (!stream.IsOk() || !valid)
        throw EFail("The stored structure is damaged");
}

} // namespace qor::molecule
