#pragma once

#include "lib/core/SortedColl.h"

namespace qor::core {

// Lists of plain texts. Records sorted by a text are a TSortedColl<TRecord, std::string_view>.

extern template class TColl<std::string>;
extern template class TSortedColl<std::string>;

/// Texts in the order of their character codes. In the old format they are stored with 8-bit lengths.
class TStringColl : public TSortedColl<std::string>
{
public:
    using TSortedColl::TSortedColl;

    const std::string& GetString(int index) const { return ItemAt(index); }
    void ReplaceString(int index, std::string_view text) { ReplaceAt(index, std::string(text)); }
    /// Appends without looking at the order.
    void PushString(std::string_view text) { PushLast(std::string(text)); }
    std::string PopString() { return PopLast(); }

    std::uint16_t GetStreamTypeId() const override { return CollTypeId::StringColl; }

protected:
    std::string LoadItem(TBaseStream& stream) override;
    void StoreItem(TBaseStream& stream, std::string_view text) const override;
};

/// Texts in the order in which they were put.
class TStrColl : public TColl<std::string>
{
public:
    using TColl::TColl;

    const std::string& GetString(int index) const { return ItemAt(index); }
    void InsertStringAt(int index, std::string_view text) { InsertAt(index, std::string(text)); }
    void ReplaceString(int index, std::string_view text) { ReplaceAt(index, std::string(text)); }
    void PushString(std::string_view text) { PushLast(std::string(text)); }
    std::string PopString() { return PopLast(); }

    std::uint16_t GetStreamTypeId() const override { return CollTypeId::StrColl; }

protected:
    bool AcceptsItemsInOrder() const override { return false; }
};

/// Texts in the order of their character codes, stored with 16-bit lengths.
class TSortedStrColl : public TSortedColl<std::string>
{
public:
    using TSortedColl::TSortedColl;

    bool AddString(std::string_view text) { return Add(std::string(text)); }
    virtual bool FindString(std::string_view text, int& index) const { return FindKey(text, index); }

    std::uint16_t GetStreamTypeId() const override { return CollTypeId::SortedStrColl; }
};

/// Sorted texts that hold no zero character, stored with 16-bit lengths.
class TPCharColl : public TSortedColl<std::string>
{
public:
    using TSortedColl::TSortedColl;

    std::uint16_t GetStreamTypeId() const override { return CollTypeId::PCharColl; }

protected:
    std::string LoadItem(TBaseStream& stream) override;
    void StoreItem(TBaseStream& stream, std::string_view text) const override;
    std::string GetItemXML(TBaseStream& stream) override;
    void PutItemXML(TBaseStream& stream, std::string_view text) const override;
};

} // namespace qor::core
