#pragma once

#include "viewer3d/render/MolInfo3d.h"

namespace qor::viewer3d {

/// The settings that go into a file.
struct TSettingsGroups
{
    bool View = true;
    bool Colours = true;
    bool Radii = true;
};

/// A part of the buffer.
struct TCroppedImage
{
    TSize Size;
    std::vector<std::uint8_t> Pixels;
};

/// A model with its colours, its stream form and its pictures.
class TMolHolder : public TMolInfo3d
{
public:
    static constexpr std::uint16_t StreamTypeId = 888;

    TMolHolder() { ApplyColours(); }
    /// Throws `EFail`.
    explicit TMolHolder(core::TBaseStream& stream);
    static void Register();

    void InitColours();
    /// Hands the selection and background colours to the buffer.
    void ApplyColours();
    void Assign(const TMolHolder& other);
    /// The style, unless it is unknown or would show nothing of this molecule.
    TDisplayStyle NormalizeStyle(TDisplayStyle style) const;

    std::uint16_t GetStreamTypeId() const override { return StreamTypeId; }
    void Store(core::TBaseStream& stream) const;
    /// Without the version they are settings, which hold no molecule. The records before a faulty one stay applied.
    bool ReadFromStream(core::TBaseStream& stream, bool withVersion);
    void WriteToStream(core::TBaseStream& stream, bool withMolecule, TSettingsGroups groups) const;

    void Resize(TSize size);
    void Refit() { FitScale(); }
    void Render();

    gui::COLORREF BackgroundColor() const { return m_palette.Color(Buffer.Background); }
    /// What the last `Render` drew; valid until the next `Resize`.
    gui::TDibView Picture() const;

    // Each renders, and answers nothing when there is nothing but background.

    std::optional<TCroppedImage> CropToDrawing();
    /// In the form of `CF_DIB`.
    std::optional<std::string> MakeCroppedBitmap();
    /// In the form of `CF_METAFILEPICT`.
    std::optional<std::string> MakeMetafilePicture();

    TColour SelectionColour = TColour::Green;
    TColour BackgroundColour = TColour::Black;

private:
    static constexpr int IntensityStep = 5;

    /// False at the end.
    bool ReadRecord(core::TBaseStream& stream, bool withMolecule);
    void ReadRadii(core::TBaseStream& stream);
    void ReadColours(core::TBaseStream& stream);
    void ReadSize(core::TBaseStream& stream);
    void ReadView(core::TBaseStream& stream);

    TPalitra m_palette{IntensityStep};
};

} // namespace qor::viewer3d
