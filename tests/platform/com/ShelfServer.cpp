#include "Shelf.h"

#include "platform/gui/Application.h"
#include "platform/system/Process.h"

using namespace qor;
using namespace qor::com;

namespace {

int liveBottles = 0;

struct TBottle : TLabelled<IBottle>
{
    TBottle() { ++liveBottles; }
    ~TBottle() override { --liveBottles; }
};

class TShelf : public TLabelled<IShelf>
{
public:
    TRef<IBottle> NewBottle() override
    {
        m_events->Stocked(liveBottles + 1);
        return std::make_shared<TBottle>();
    }

    int Divide(int dividend, int& remainder, int divisor) override
    {
        if (divisor == 0)
            throw std::domain_error("Division by zero");
        remainder = dividend % divisor;
        return dividend / divisor;
    }

    std::string ReadLabel(const TRef<IBottle>& bottle, bool& isOwn) override
    {
        isOwn = dynamic_cast<TBottle*>(bottle.get()) != nullptr;
        return bottle ? bottle->get_Label().Name : "no bottle";
    }

    int LiveBottles() override { return liveBottles; }
    TVariant Echo(const TVariant& value) override { return value; }
    int ProcessId() override { return system::GetCurrentProcessId(); }

private:
    TRef<IShelfEvents> m_events = MakeEventSource<IShelfEvents>();
};

} // namespace

int main(int, char** arguments)
{
    if (arguments[1] == std::string_view("/REGSERVER"))
        return RegisterServer(ShelfClass) ? 0 : 1;
    if (!RegisterClassObject(ShelfClass, [] { return std::make_shared<TShelf>(); }))
        return 0;
    SetLastReleaseHandler([] { gui::Application().Terminate(); });
    gui::Application().Run();
    CoUninitialize();
}
