#pragma once

#include "controls/mixed/MixedControls.h"

namespace qor::molecule {
struct TElement;
enum class TRadicalKind : std::uint8_t;
} // namespace qor::molecule

namespace qor::chemobjects {
enum class TDoubleBondPosition : std::uint8_t;
enum class THydrogenPosition : std::uint8_t;
} // namespace qor::chemobjects

namespace qor::controls {

/// A box for one property of atoms or bonds. `Show…` fills it, with an entry "Mixed" when asked to. `Store…` reads it
/// and shows the result; a text that means nothing leaves the value as it is. Mixed values are those of `TPanelAtom`,
/// except that the mixed element is null.
class TMixedComboBox : public TBigComboBox
{
public:
    TMixedComboBox(gui::TControl* page, int id, int textLimit);

    void SetMixedItem(bool on);
    void ClearAll();
    /// Gives the box's text, and answers whether that is "Mixed".
    bool IsMixedText(std::string& text) const;

    void ShowElement(const molecule::TElement* element, bool mixed);
    void StoreElement(const molecule::TElement*& element);
    /// The usual valences of the element, which may be null, stand out.
    void ShowValence(int valence, const molecule::TElement* element, bool mixed);
    void StoreValence(int& valence);
    void ShowCharge(int charge, molecule::TRadicalKind radical, bool mixed);
    void StoreCharge(int& charge, molecule::TRadicalKind& radical);
    void ShowIsotope(int mass, int naturalMass, bool mixed);
    void StoreIsotope(int& mass);
    void ShowNumber(std::string_view number, bool mixed);
    void StoreNumber(std::string& number);
    void ShowDoublePosition(chemobjects::TDoubleBondPosition position, bool mixed);
    void StoreDoublePosition(chemobjects::TDoubleBondPosition& position);
    void ShowHPosition(chemobjects::THydrogenPosition position, bool mixed);
    void StoreHPosition(chemobjects::THydrogenPosition& position);

private:
    void StartMode(bool mixed);
    void AddNumbers(int first, int count);
    /// Shows the text itself when no entry has it.
    void SelectText(std::string_view text);
    void SelectMixed();
    bool MixedChosen() const;
    std::optional<int> TypedNumber(int lowest, int highest) const;
    /// Positions count from 0 behind the mixed entry; `count` itself stands for that entry.
    void ShowPosition(int firstTextId, int count, int position, bool mixed);
    std::optional<int> ChosenPosition(int count) const;

    std::vector<std::unique_ptr<TEditLabelDI>> m_labelItems;
    const molecule::TElement* m_valenceElement = nullptr;
    int m_naturalMass = 0;
    bool m_hasMixedEntry = false;
};

} // namespace qor::controls
