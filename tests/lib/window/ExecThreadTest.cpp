#include "lib/window/ExecThread.h"

#include "platform/gui/MessageQueue.h"

#include <gtest/gtest.h>

#include <future>

using namespace qor;

TEST(ExecThread, MessagesAreHandledWhileTheTaskWaits)
{
    std::promise<int> answer;
    const auto task = [&answer] {
        gui::PostCall([&answer] { answer.set_value(42); });
        return answer.get_future().get();
    };
    EXPECT_EQ(window::RunAndPump(task, true), 42);
}

TEST(ExecThread, ATaskThatThrowsAnswersZero)
{
    EXPECT_EQ(window::RunAndPump([]() -> int { throw std::runtime_error("failed"); }, false), 0);
}
