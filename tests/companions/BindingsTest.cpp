#include "bindings/Calculators.h"
#include "bindings/Companions.h"
#include "bindings/Dictionary.h"
#include "bindings/Forms.h"
#include "bindings/Naming.h"
#include "bindings/Optimize3D.h"
#include "lib/window/ProgramFiles.h"
#include "lib/window/menus/Menus.h"
#include "platform/system/FileSystem.h"

#include <gtest/gtest.h>

using namespace qor;
using namespace qor::bindings;

TEST(Bindings, AMissingLibraryIsReportedAsSuch)
{
    const std::string nowhere = "/nonexistent";
    for (const auto exists :
         {LabelsLibraryExists, TautomerLibraryExists, SmilesLibraryExists, Optimize3DLibraryExists, NamingLibraryExists,
          FreeNamingLibraryExists, StructureGeneratorExists, BoilingPointLibraryExists, DictionaryLibraryExists}) {
        EXPECT_TRUE(exists({}));
        EXPECT_FALSE(exists(nowhere));
    }
    EXPECT_THROW(TSmilesDLL{nowhere}, core::EFail);
    EXPECT_THROW(TSubstConstantsDll{nowhere}, core::EFail);
    EXPECT_THROW(TNameFreeDLL{nowhere}, core::EFail);
    EXPECT_THROW(TDBFormDLL{nowhere}, ETabuloLoadError);

    const T3DOptimizeDLL optimizer(nowhere);
    EXPECT_FALSE(optimizer.Optimize({}, {}));
    EXPECT_EQ(optimizer.GetLastErrorText(), "Unable to load library RELAXA.DLL");
}

TEST(Bindings, AMissingExportFailsItsOperationOrRefusesTheLibrary)
{
    const std::string folder = system::JoinPath(window::TempFolder(), "impostors");
    ASSERT_TRUE(system::ForceDirectories(folder));
    for (const char* name : {"liblabels.so", "libtervof.so", "libtabulo.so", "libglossa.so", "libnotrel.so"})
        system::CopyFile(window::ProgramDirectory() + "libequilo.so", system::JoinPath(folder, name));

    EXPECT_FALSE(TLabelDLL(folder).GetLabels({}));
    EXPECT_EQ(TStrGenDLL(folder).GetLastErrorText(), "Cannot start Notrel");
    EXPECT_THROW(TNameFreeDLL{folder}, core::EFail);
    EXPECT_THROW(TDictionaryDll({}, folder), core::EFail);
    EXPECT_THROW(TTabulorary(folder).ManageCommonForms({}, nullptr, "forms"), ETabuloError);
}

TEST(Bindings, ThePropertyListGivesNamesSymbolsAndAMenu)
{
    const TVardexPropsDLL library;
    EXPECT_EQ(library.PropertyCount(), 2);
    EXPECT_EQ(library.PropertyName(1), "Refraction");
    EXPECT_EQ(library.PropertySymbol(1), "n_{D}");
    EXPECT_EQ(library.PropertyEntry(2), "");
    EXPECT_EQ(window::MenuGetString(library.BuildPropertyMenu(500).get(), 501), "Refraction");
}
