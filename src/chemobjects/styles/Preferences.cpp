#include "chemobjects/styles/Preferences.h"

#include "lib/core/Settings.h"

namespace qor::chemobjects {

TMolPref MolPref;
TReactPref ReactPref;
TAtomStyle CurrentAtomStyle;
TBondStyle CurrentBondStyle;
TBondLength CurrentBondLength;
const molecule::TElement* CurrentElement = &molecule::TElementCollection::Carbon();

namespace {

constexpr int MaxLength = 4200;
constexpr int MaxColour = 0xFFFFFF;

struct TSettingsReader
{
    std::string Key;

    void operator()(std::string_view name, bool& value) const { value = core::RegReadBoolDef(Key, name, value); }

    void operator()(std::string_view name, std::string& value) const
    {
        if (std::string stored; core::RegReadString(Key, name, stored) && !stored.empty())
            value = stored;
    }

    template <typename Number>
    void operator()(std::string_view name, Number& value, int low, int high) const
    {
        if (const int stored = core::RegReadIntDef(Key, name, low - 1); stored >= low && stored <= high)
            value = static_cast<Number>(stored);
    }
};

struct TSettingsWriter
{
    std::string Key;

    void operator()(std::string_view name, bool value) const { core::RegWriteBool(Key, name, value); }
    void operator()(std::string_view name, const std::string& value) const { core::RegWriteString(Key, name, value); }

    void operator()(std::string_view name, auto value, int /*low*/, int /*high*/) const
    {
        core::RegWriteInt(Key, name, static_cast<int>(value));
    }
};

void TransferMolPref(auto& pref, const auto& transfer)
{
    transfer("FixedBondAngle", pref.FixedBondAngle);
    transfer("FixedBondLength", pref.FixedBondLength);
    transfer("BondLength", pref.BondLength, 1, MaxLength);
    transfer("ProportionalResize", pref.ProportionalResize);
    transfer("WireframeRotation", pref.WireframeRotation);
    transfer("SelectGraphics", pref.SelectGraphics);
    transfer("HideActionCenter", pref.HideActionCentre);
    transfer("TemplateShadow", pref.TemplateShadow);
    transfer("ShowHiddenAtoms", pref.ShowHiddenAtoms);
    transfer("SwitchTo3DRotation", pref.SwitchTo3DRotation);
    transfer("AddHydrogens", pref.AddHydrogens);
    transfer("AnimateDelay", pref.AnimateDelay, 0, 30'000);
    transfer("Intersections", pref.CrossingsEnabled);
    transfer("WhiteSpace", pref.CrossingWhiteSpace, 0, MaxLength);
    transfer("IntersectionsFromZ", pref.CrossingsFromZ);
    transfer("KeepStereoOnClean", pref.KeepStereoOnClean);
    transfer("KeepStereoOnFlips", pref.KeepStereoOnFlips);
    transfer("NumberingColor", pref.NumberingColor, 0, MaxColour);
}

void TransferReactPref(auto& pref, const auto& transfer)
{
    constexpr int MaxArrowSize = 99;
    constexpr int MaxFontStyle = 0xFF;
    using graphics::TLineStyle;
    transfer("BodyWidth", pref.Arrow.BodyWidth, 0, MaxArrowSize);
    transfer("HeadWidth", pref.Arrow.HeadWidth, 1, MaxArrowSize);
    transfer("HeadHeight", pref.Arrow.HeadHeight, 1, MaxArrowSize);
    transfer("PenWidth", pref.Pen.Width, 0, MaxLength);
    transfer("PenStyle", pref.Pen.Style, 0, static_cast<int>(TLineStyle::DashDotDot));
    transfer("PenColor", pref.Pen.Color, 0, MaxColour);
    transfer("FontFace", pref.PlusFont.Face);
    transfer("FontSize", pref.PlusFont.Size, 1, MaxLength);
    transfer("FontStyle", pref.PlusFont.Style, 0, MaxFontStyle);
    transfer("FontColor", pref.PlusFont.Color, 0, MaxColour);
    transfer("ArrowLength", pref.ArrowLength, 1, MaxLength);
}

} // namespace

void TMolPref::Load()
{
    TransferMolPref(*this, TSettingsReader{core::ProfileKeyPath("MolPref")});
}

void TMolPref::Save() const
{
    TransferMolPref(*this, TSettingsWriter{core::ProfileKeyPath("MolPref")});
}

void TReactPref::Load()
{
    TransferReactPref(*this, TSettingsReader{core::ProfileKeyPath("ReactPref")});
}

void TReactPref::Save() const
{
    TransferReactPref(*this, TSettingsWriter{core::ProfileKeyPath("ReactPref")});
}

void LoadStructurePreferences()
{
    MolPref.Load();
    ReactPref.Load();
    CurrentBondLength = {MolPref.BondLength, MolPref.ProportionalResize};
}

void SaveStructurePreferences()
{
    MolPref.Save();
    ReactPref.Save();
}

float DefaultBondLength(float scale)
{
    return static_cast<float>(MolPref.BondLength) * (MolPref.ProportionalResize ? scale : 1);
}

} // namespace qor::chemobjects
