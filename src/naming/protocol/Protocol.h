#pragma once

#include "naming/Types.h"

#include <span>
#include <string>
#include <vector>

// Which atoms each piece of a name stands for, and which rules were applied. All of these are values.
namespace qor::naming {

/// The version of the stream that name parts are read from; up to 3 they took two bytes.
inline int NameStreamVersion = 6;

/// A range of the name's text.
struct TNamePart
{
    int Start = 0; ///< Counted from 1.
    int Length = 0;

    static TNamePart CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    friend bool operator==(const TNamePart&, const TNamePart&) = default;
};

/// Ordered by start.
using TNameParts = std::vector<TNamePart>;

/// A reference to a rule of the nomenclature.
struct TRule
{
    std::string Text;
    int Number = 0; ///< 0 to 65535.

    static TRule CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    friend bool operator==(const TRule&, const TRule&) = default;
};

/// Rules in the order of their numbers.
class TRulesCollection
{
public:
    static TRulesCollection CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_rules.size()); }
    bool IsEmpty() const { return m_rules.empty(); }
    const TRule& operator[](int index) const { return m_rules.at(index); }
    auto begin() const { return m_rules.begin(); }
    auto end() const { return m_rules.end(); }

    /// Goes in front of those with the same number.
    void Add(TRule rule);

private:
    std::vector<TRule> m_rules;
};

class TProtocolItems;

/// Some atoms and the ranges of the name that express them.
class TProtocolItem
{
public:
    /// The atoms of all the items, without their ranges.
    static TProtocolItem CreateUnion(const TProtocolItems& items);
    static TProtocolItem CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// Each once, in the order of addition.
    const std::vector<int>& Atoms() const { return m_atoms; }
    int Count() const { return static_cast<int>(m_atoms.size()); }
    const TNameParts& Parts() const { return m_parts; }

    void AddAtom(int atom);
    void AddAtomsOf(const TProtocolItem& item);
    void AddPart(int start, int length);
    void ShiftParts(int delta);
    /// The same atoms in the same order.
    bool SameAtoms(const TProtocolItem& other) const { return m_atoms == other.m_atoms; }
    /// For each inserted number in turn, the atoms from that number on move up by one.
    void RenumberForInsertedAtoms(std::span<const int> inserted);

private:
    std::vector<int> m_atoms;
    TNameParts m_parts;
};

class TProtocolItems
{
public:
    static TProtocolItems CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int Count() const { return static_cast<int>(m_items.size()); }
    bool IsEmpty() const { return m_items.empty(); }
    TProtocolItem& operator[](int index) { return m_items.at(index); }
    const TProtocolItem& operator[](int index) const { return m_items.at(index); }
    auto begin() { return m_items.begin(); }
    auto end() { return m_items.end(); }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

    /// The reference ends with the next addition.
    TProtocolItem& Add(TProtocolItem item = {}) { return m_items.emplace_back(std::move(item)); }
    void Clear() { m_items.clear(); }

    /// Shifts the ranges of every item and then gives each the added range, unless that is left empty.
    void ShiftAll(int delta, TNamePart added = {});
    /// Appends the items after that same treatment.
    void AppendShifted(TProtocolItems items, int delta, TNamePart added = {});
    void RenumberAll(std::span<const int> inserted);
    /// The first of the items with the same atoms takes the ranges of the others, which go.
    void MergeSameAtoms();

private:
    std::vector<TProtocolItem> m_items;
};

} // namespace qor::naming
