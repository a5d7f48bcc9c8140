#pragma once

#include "naming/assembly/CombineItem.h"
#include "naming/assembly/TextBuffer.h"

// The pieces from which `TCombineItem::BuildText` makes a name. Each appends to `out`.

namespace qor::naming {

/// "-" for prefixes, links and modifier words, a blank for the rest.
void AppendSeparator(TTextBuffer& out, TCombineKind kind);
/// Text that stands for the item's atoms.
void AppendOwnText(const TCombineItem& item, TTextBuffer& out, std::string_view text);
/// `ParentText` after its angle part, or else the name, with the ranges that the joining recorded.
void AppendParentText(const TCombineItem& item, TTextBuffer& out);

/// The item with its prefixes, in a buffer of the sort of `like`. In CAS mode `linkMark` gives a link its "O-".
TTextBuffer ItemText(const TCombineItem& item, const TTextBuffer& like, bool linkMark = true);
/// In the manner of prefixes: with locants, multipliers and enclosing marks.
void AppendChildrenOfKind(const TCombineItem& item, TTextBuffer& out, TCombineKind kind);
/// In the manner of words, which are enclosed less often.
void KindListText(const TCombineItems& list, TTextBuffer& out, TCombineKind kind, bool showLocants);

/// With nitrogen outside the special esters, "acetate" alone could be read as a salt.
bool EsterNitrogenLeft(TCombineItems& list);
/// Esters, hydrazides, hydrazones, oximes and other modifier words, in this order.
void AppendModifiers(TCombineItems& list, TTextBuffer& out, bool showLocants);
/// The separate words of the item's suffix, or for any other kind its modifiers.
void ModifierText(TCombineItem& item, TTextBuffer& out, TCombineKind kind);
/// The N-methyl and the oxide of a suffix are cited with those of the parent.
void PromoteSuffixPrefixes(TCombineItem& item);

/// CAS: whether the child is written with "mono". Asking for a modifier uses up the single-modifier switch.
bool ShowMonoPrefix(const TCombineItem& child);

// The inverted forms of CAS mode: "benzoic acid, 4-chloro-, methyl ester".

/// A parent of any kind.
void InvertedNameText(TCombineItem& item, TTextBuffer& out);
/// A salt, whose one child is the parent with the other components among its own children.
void InvertedComponentText(TCombineItem& item, TTextBuffer& out);

} // namespace qor::naming
