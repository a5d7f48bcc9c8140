#include "document/model/ObjectRegistry.h"
#include "exchange/clipboard/Clipboard.h"
#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/ole/DrawOleObject.h"
#include "exchange/ole/OleContainer.h"
#include "lib/core/MemStream.h"
#include "platform/gui/drawing/Bitmaps.h"
#include "platform/system/File.h"
#include "platform/system/Folders.h"
#include "support/SampleServer.h"

#include <gmock/gmock.h>

namespace qor::exchange {
namespace {

using namespace com;
using namespace document;
using namespace tests;
using namespace std::literals;

/// `S_OK` for a call that does not fail.
HRESULT FailureOf(const std::function<void()>& call)
{
    try {
        call();
        return S_OK;
    } catch (const EOleError& error) {
        return error.Code;
    }
}

std::string DocumentForm(const TOleContainer& container)
{
    core::TMemStream stream;
    container.SaveDocumentForm(stream);
    return stream.Bytes();
}

TEST(Storage, SurvivesACompoundFileAndRefusesADamagedOne)
{
    TStorageTree tree{.Streams = {{"\1Small", "abc"}, {"Empty", ""}, {"Large", std::string(70000, 'x')}}};
    StringToGuid(NoteClass.Id, tree.ClassId);
    tree.Storages["Inner"].Streams["Deep"] = "d";
    const std::string file = WriteCompoundFile(tree);

    const TStorageTree read = ReadCompoundFile(file).value();
    EXPECT_EQ(read.ClassId, tree.ClassId);
    EXPECT_EQ(read.Streams, tree.Streams);
    EXPECT_EQ(read.Storages.at("Inner").Streams, tree.Storages["Inner"].Streams);
    EXPECT_FALSE(ReadCompoundFile(file.substr(0, 600)));
}

TEST(OleServer, FollowsTheStatesOfItsStorage)
{
    const auto server = MakeNoteServer();
    const auto first = std::make_shared<TStorage>(), second = std::make_shared<TStorage>();
    const TRef<IStorage> none;
    const std::pair<std::function<void()>, HRESULT> steps[] = {
        {[&] { server->IsDirty(); }, E_UNEXPECTED},
        {[&] { server->Save(first, false); }, E_UNEXPECTED},
        {[&] { server->InitNew(none); }, E_POINTER},
        {[&] { server->Load(first); }, STG_E_FILENOTFOUND},
        {[&] { server->InitNew(first); }, S_OK},
        {[&] { server->Load(first); }, E_UNEXPECTED},
        {[&] { server->Save(none, false); }, E_POINTER},
        {[&] { server->Save(second, false); }, S_OK},
        {[&] { server->Save(none, true); }, E_UNEXPECTED},
        {[&] { server->HandsOffStorage(); }, S_OK},
        {[&] { server->SaveCompleted(none); }, E_UNEXPECTED},
        {[&] { server->SaveCompleted(second); }, S_OK},
        {[&] { NoteOf(server).Text = "new", server->Save(none, true); }, S_OK},
        {[&] { server->SaveCompleted(none); }, S_OK},
    };
    for (int index = 0; const auto& [step, expected] : steps)
        EXPECT_EQ(FailureOf(step), expected) << "step " << index++;

    EXPECT_EQ(Ole1NativeData(second->Tree), "new");
    EXPECT_EQ(ReadObjectNames(second->Tree).NativeFormat, "Test Note");
    EXPECT_EQ(server->DoVerb(1), OLEOBJ_S_INVALIDVERB);
    EXPECT_THAT(NoteOf(server).Events, testing::ElementsAre(seSaved));
    server->SetExtent(DVASPECT_CONTENT, {2540, 2540});
    EXPECT_EQ(server->GetExtent(DVASPECT_CONTENT), (TExtent{2540, 2540}));
}

TEST(OleServer, LoadsItsStorageFileAndNoOtherFile)
{
    const TNativeText path = system::GetTempPath() + "note";
    const auto writer = MakeNoteServer(), reader = MakeNoteServer();
    NoteOf(writer).Text = "kept";
    writer->SaveStorageFile(path);
    EXPECT_EQ(reader->Load(path), S_OK);
    EXPECT_EQ(NoteOf(reader).Text, "kept");

    system::WriteWholeFile(path, "no storage");
    EXPECT_EQ(FailureOf([&] { MakeNoteServer()->Load(path); }), E_FAIL);
}

TEST(OleContainer, KeepsWhatTheServerSavedAndStaysOpenWhenItCannotSave)
{
    const TNoteClassObject notes;
    TOleContainer container;
    container.CreateObjectFromInfo({std::string(NoteClass.Id), {}});
    TNoteHelper& note = NoteOf(notes.Newest);
    EXPECT_FALSE(container.Extent());
    EXPECT_TRUE(note.Edit("first"));
    EXPECT_EQ(container.Extent(), (TExtent{2540, 1270}));

    note.CanSave = false;
    EXPECT_FALSE(note.Edit("second"));
    EXPECT_EQ(FailureOf([&] { container.Close(); }), E_FAIL);
    EXPECT_TRUE(note.IsDirty());
    note.CanSave = true;
    container.Close();
    EXPECT_EQ(note.Events.back(), seClosing);

    core::TMemStream containerForm;
    container.SaveContainerForm(containerForm);
    for (const std::string& form : {DocumentForm(container), containerForm.Bytes()}) {
        TOleContainer read;
        read.Load(form);
        EXPECT_EQ(read.Extent(), container.Extent());
        read.DoVerb(OLEIVERB_PRIMARY);
        EXPECT_EQ(NoteOf(notes.Newest).Text, "second");
    }
}

TEST(OleObject, IsSavedAgainByteForByteWhenItIsForeignOrDamaged)
{
    RegisterOleObjects();
    const std::string foreign = "size" + WriteOle1Stream(MakeObjectStorage("Other.Sheet", "cells")) + "more";
    for (const std::string& data : {foreign, foreign.substr(0, 20), "BDOC\1\0\0\0\3\0\0\0abc"s, ""s}) {
        core::TMemStream payload, written;
        payload.WriteByte(0);
        payload.WriteValue(TRRect{10, 20, 110, 220});
        payload.WriteBytes(data);
        payload.SeekTo(0);

        TPicture picture;
        const auto copy = TDrawOleObject(payload, &picture).Clone(&picture);
        copy->WriteTo(written);
        EXPECT_EQ(written.Bytes(), payload.Bytes());
        EXPECT_EQ(copy->GetObjectTypeName(), data == foreign ? "Other.Sheet" : "");
    }

    TOleContainer container;
    container.Load(foreign);
    EXPECT_EQ(FailureOf([&] { container.DoVerb(OLEIVERB_PRIMARY); }), REGDB_E_CLASSNOTREG);
}

TEST(OleObject, TravelsOverTheClipboardWithItsPicture)
{
    RegisterOleObjects();
    const auto server = MakeNoteServer();
    NoteOf(server).Text = "copied";
    server->SetClipboard();
    const TRect target{150, 160, 2000, 3000};
    const auto pasted = PasteFromClipboard(target);
    EXPECT_EQ(pasted->GetExtent(), (TRRect{150, 160, 450, 310}));
    EXPECT_EQ(pasted->ObjectAt(0)->GetObjectTypeName(), NoteClass.ProgId);

    // Alone it is its own program's object again; in company it is part of a drawing.
    gui::SetClipboardData({});
    CopyToClipboard(*pasted);
    EXPECT_EQ(gui::GetClipboardData(ClipboardFormats().Native), "copied");
    EXPECT_EQ(UserTypeOfDescriptor(*gui::GetClipboardData(ClipboardFormats().ObjectDescriptor)), "Note");
    pasted->AddObject(pasted->ObjectAt(0)->Clone(pasted.get()));
    CopyToClipboard(*pasted);
    EXPECT_EQ(gui::GetClipboardData(ClipboardFormats().ObjectDescriptor)->size(), 96u);
    EXPECT_EQ(PasteFromClipboard(target)->ObjectAt(1)->GetObjectTypeName(), NoteClass.ProgId);

    TOleContainer drawing;
    drawing.Paste();
    const gui::TOwned bitmap{gui::CreateBitmap({40, 20})};
    const gui::TOwned dc{gui::CreateCompatibleDC()};
    gui::SelectObject(dc.Get(), bitmap.Get());
    drawing.Draw(dc.Get(), {0, 0, 20, 20});
    EXPECT_EQ(gui::GetPixel(dc.Get(), {10, 10}), TNoteHelper::Red);
    EXPECT_NE(gui::GetPixel(dc.Get(), {30, 10}), TNoteHelper::Red);
}

} // namespace
} // namespace qor::exchange
