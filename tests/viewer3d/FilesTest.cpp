#include "exchange/ole/OleCDServer.h"
#include "lib/core/CommandLine.h"
#include "lib/core/MemStream.h"
#include "platform/system/FileSystem.h"
#include "viewer3d/Models.h"
#include "viewer3d/dialogs/RadiiDialog.h"
#include "viewer3d/embedding/Win3DCDSHelper.h"
#include "viewer3d/model/ViewerFiles.h"
#include "viewer3d/window/Arguments.h"

#include <gtest/gtest.h>

namespace qor::viewer3d::test {

using core::TMemStream;

namespace {

TMolHolder Customised()
{
    TMolHolder::Register();
    TMolHolder model = Model("C O", "1-2", {{0, 0, 0}, {1.4, 0, 0}}, TDisplayStyle::Sticks);
    model.Rotate(TAxis::Vertical, 30);
    model.Buffer.DotsOn = true;
    model.BackgroundColour = TColour::White;
    model.Elements.Colours[EntryOf("C")] = TColour::Green;
    model.Elements.Radii[EntryOf("O")] = 222;
    model.ApplyColours();
    model.Refit();
    return model;
}

std::string DocumentOf(const TMolHolder& model)
{
    TMemStream stream;
    WriteDocument(model, stream);
    return stream.Bytes();
}

} // namespace

TEST(ViewerFiles, ADocumentKeepsRotationColoursAndRadii)
{
    TMolHolder model = Customised();
    const std::string bytes = DocumentOf(model);
    EXPECT_TRUE(bytes.starts_with(std::string_view("Qor.3D \x78\x03\x01\0\0", 12)));

    const auto read = ReadDocument(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Molecule->Coordinates, model.Molecule->Coordinates);
    read->Refit();
    EXPECT_EQ(read->MakeCroppedBitmap(), model.MakeCroppedBitmap());
}

TEST(ViewerFiles, ADamagedDocumentIsRefused)
{
    TMolHolder model = Customised();
    const std::string bytes = DocumentOf(model);
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(ReadDocument(bytes.substr(0, size))) << size;
    model.Elements.Colours[1] = TColour{9};
    EXPECT_FALSE(ReadDocument(DocumentOf(model)));
}

TEST(ViewerFiles, SettingsChangeOnlyTheirGroupsAndNeverTheMolecule)
{
    TMemStream stream;
    WriteSettings(Customised(), {.View = false, .Radii = false}, stream);
    TMolHolder model;
    model.Resize({200, 200});
    EXPECT_TRUE(ApplySettings(model, stream.Bytes()));
    EXPECT_EQ(model.BackgroundColor(), gui::RGB(255, 255, 255));
    EXPECT_EQ(model.Elements.Radii[EntryOf("O")], 140);
    EXPECT_EQ(model.Style, TDisplayStyle::Wireframe);
    EXPECT_EQ(model.Buffer.Side(), 200);

    EXPECT_FALSE(ApplySettings(model, "Qor3DSettings " + DocumentOf(Customised()).substr(11)));
    EXPECT_FALSE(model.Molecule);
}

TEST(ViewerFiles, AStyleThatWouldShowNothingIsReplaced)
{
    EXPECT_EQ(Model("C O", "1-2", {}).NormalizeStyle(TDisplayStyle{99}), TDisplayStyle::Wireframe);
    EXPECT_EQ(Model("C O", "", {}).NormalizeStyle(TDisplayStyle::Sticks), TDisplayStyle::BallsAndSticks);
}

TEST(ViewerFiles, AMolfileMustBeDefinite)
{
    EXPECT_THROW(Model("C C", "1:2", {}), core::EFail);
    EXPECT_THROW(Model("C Q", "1-2", {}), core::EFail);
    EXPECT_THROW(TK3DMolecule::CreateFromMolfile("no molfile", "x"), core::EFail);
}

TEST(EmbeddedModel, ComesBackFromItsNativeDataWithItsPicture)
{
    const auto source = CreateServerObject(Customised()), target = CreateServerObject();
    TMemStream stream;
    ASSERT_EQ(source->Helper().SaveToStream(stream), com::S_OK);
    stream.SeekTo(0);
    EXPECT_EQ(stream.ReadLongInt(), stream.GetSize() - 4);

    core::TFixedMemStream cut(stream.Bytes().data(), stream.GetSize() - 1);
    EXPECT_EQ(target->Helper().LoadFromStream(cut), com::E_FAIL);
    stream.SeekTo(0);
    ASSERT_EQ(target->Helper().LoadFromStream(stream), com::S_OK);
    EXPECT_EQ(target->RenderFormat(gui::CF_METAFILEPICT).value(), source->RenderFormat(gui::CF_METAFILEPICT).value());
}

TEST(Arguments, TellPathsFromSwitches)
{
    using enum TArguments::TAction;
    using TSwitches = std::vector<TArguments::TSwitch>;
    const auto parse = [](const char* line) { return TArguments(core::SplitCommandLine(line)); };

    EXPECT_EQ(parse("viewer /opt/x.mol").FileName, "/opt/x.mol");
    EXPECT_EQ(parse("viewer /opt/x.mol").Switches, TSwitches{});
    EXPECT_EQ(parse("viewer model").FileName, system::GetFullPathName("model.k3d"));
    EXPECT_EQ(parse("viewer -Optimize /rotate -L").Switches, (TSwitches{{Optimize, ""}, {Rotate, ""}}));
    EXPECT_EQ(parse("viewer -C/a/b.mol").Switches, (TSwitches{{OpenAndOptimize, "/a/b.mol"}}));
    EXPECT_TRUE(parse("viewer a.mol /embedding").Embedding);
}

TEST(Radii, AreRoundedAndHeldToTheirRange)
{
    EXPECT_EQ(ParseRadius("0.005"), 1);
    EXPECT_EQ(ParseRadius("12"), 999);
    EXPECT_EQ(ParseRadius("1.125"), 112);
    EXPECT_FALSE(ParseRadius("big"));
}

} // namespace qor::viewer3d::test
