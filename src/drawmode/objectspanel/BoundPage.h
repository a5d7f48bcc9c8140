#pragma once

#include "controls/mixed/MixedFontControls.h"
#include "controls/values/PanelValueEdits.h"
#include "drawmode/panels/StylePage.h"
#include "spectra/TriState.h"

namespace qor::drawmode {

/// A tab whose controls are bound to fields of the settings.
template <typename TSettings>
class TBoundPage : public TStylePage<TSettings>
{
public:
    void ShowValues() override
    {
        for (const TBinding& binding : m_bindings)
            binding.Show();
    }

    /// Changes only this tab's fields.
    void ReadInto(TSettings& settings)
    {
        this->GetStyle();
        for (const TBinding& binding : m_bindings)
            binding.CopyTo(settings);
    }

protected:
    using TStylePage<TSettings>::TStylePage;
    using TStylePage<TSettings>::Info;
    using TFont = std::optional<graphics::TGrFontInfo>;

    void ReadValues() override
    {
        for (const TBinding& binding : m_bindings)
            binding.Read();
    }

    /// Both functions are given the field.
    void Bind(auto field, auto show, auto read)
    {
        m_bindings.push_back({[this, field, show] { show(Info.*field); }, [this, field, read] { read(Info.*field); },
                              [this, field](TSettings& settings) { settings.*field = Info.*field; }});
    }

    void BindSwitch(spectra::TTriState TSettings::*field, int id)
    {
        auto& box = gui::Make<controls::TMixedCheckBox>(this, id);
        Bind(
            field,
            [&box](spectra::TTriState state) {
                box.SetEnabled(state != spectra::TTriState::Absent);
                box.SetThreeState(state == spectra::TTriState::Mixed);
                box.SetValue(state == spectra::TTriState::Absent ? 0 : static_cast<std::uint8_t>(state));
            },
            [&box](spectra::TTriState& state) {
                if (state != spectra::TTriState::Absent)
                    state = static_cast<spectra::TTriState>(box.GetValue());
            });
    }

    controls::TColorButton& MakeColorButton(int id)
    {
        auto& button = gui::Make<controls::TColorButton>(this, id);
        button.AllowMixed();
        return button;
    }

    static void ShowColor(controls::TColorButton& button, const auto& record)
    {
        button.SetColor(record ? record->Color : graphics::MixedColor);
    }

    static void ReadColor(const controls::TColorButton& button, auto& record)
    {
        if (record)
            record->Color = button.GetColor();
    }

    void BindFont(auto field, int faceId, int sizeId, int colourId)
    {
        auto& face = gui::Make<controls::mixed::TFontNameCombo>(this, faceId);
        auto& size = gui::Make<controls::mixed::TFontSizeCombo>(this, sizeId);
        auto& colour = MakeColorButton(colourId);
        face.SetMixedItem(true);
        size.SetMixedItem(true);
        Bind(
            field,
            [&](const TFont& font) {
                face.SelectName(font.value_or(graphics::MixedFontInfo).Face);
                size.ShowSize(font.value_or(graphics::MixedFontInfo).Size);
                ShowColor(colour, font);
            },
            [&](auto& own) {
                TFont font = own;
                if (font) {
                    face.GetName(font->Face);
                    size.GetSize(font->Size);
                }
                ReadColor(colour, font);
                if (font)
                    own = *font;
            });
    }

private:
    struct TBinding
    {
        std::function<void()> Show;
        std::function<void()> Read;
        std::function<void(TSettings&)> CopyTo;
    };

    std::vector<TBinding> m_bindings;
};

} // namespace qor::drawmode
