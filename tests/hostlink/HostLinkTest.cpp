#include "hostlink/Manager.h"
#include "hostlink/TypedValues.h"
#include "lib/core/CommandLine.h"
#include "lib/core/ErrorBox.h"
#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"
#include "lib/core/Settings.h"

#include <gmock/gmock.h>

namespace qor::hostlink {
namespace {

using namespace com;
using core::TMemStream;

TEST(TypedValues, SurviveTheWayThroughAVariant)
{
    const std::shared_ptr<core::TBaseObject> stream = std::make_shared<TMemStream>("molecule");
    const TTypedValues values = VariantToValues(ValuesToVariant({7, '\xB5', 1.5, stream, TVariant(TBytes{"plain"})}));
    ASSERT_EQ(values.size(), 5u);
    EXPECT_EQ(std::get<int>(values[0]), 7);
    EXPECT_EQ(std::get<std::string>(values[1]), "\xB5");
    EXPECT_EQ(std::get<double>(values[2]), 1.5);
    EXPECT_EQ(dynamic_cast<TMemStream&>(*std::get<std::shared_ptr<core::TBaseObject>>(values[3])).Bytes(), "molecule");
    EXPECT_EQ(std::get<TVariant>(values[4]).As<TBytes>().Data, "plain");

    EXPECT_EQ(ValuesToVariant({}).As<int>(), 1);
    EXPECT_TRUE(VariantToValues({}).empty());
    EXPECT_THROW(VariantToValues(TVariantArray{TRecord()}), core::EConvertError);
    EXPECT_THROW(ValueToVariant(std::shared_ptr<core::TBaseObject>(std::make_shared<core::TStringColl>())),
                 core::EConvertError);
}

TEST(Manager, ABadEditionParameterEndsTheStartBeforeAnyHostIsAskedFor)
{
    const auto former = core::MessageBoxProc;
    std::string shown;
    core::MessageBoxProc = [&](std::uint32_t, std::string_view text, std::string_view caption, unsigned) {
        shown = std::string(caption).append(": ").append(text);
        return 1;
    };
    EXPECT_THROW(TQorManager(core::SplitCommandLine("p /NOINTEGRseven")), core::EFail);
    EXPECT_EQ(shown, "Application Cannot Start: Invalid parameter : seven");
    EXPECT_THROW(TQorManager(core::SplitCommandLine("p /NOINTEGRlab.ed")), core::EFail);
    EXPECT_THAT(shown, testing::MatchesRegex(".*Unable to open /.*/lab.ed"));
    core::MessageBoxProc = former;
}

TEST(InstallProblems, AreNumberedFromZero)
{
    ASSERT_TRUE(WriteInstallProblem("Vardex", "first", 1) && WriteInstallProblem("Vardex", "second", 3));
    std::string text;
    core::RegReadString(R"(ISProblems\INSTALL\ERROR\Vardex)", "ERRORTEXT1", text);
    EXPECT_EQ(text, "second");
    EXPECT_EQ(core::RegReadIntDef(R"(ISProblems\INSTALL\ERROR\Vardex)", "ERRORCODE1", 0), 3);
}

} // namespace
} // namespace qor::hostlink
