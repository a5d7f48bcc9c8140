#pragma once

#include "../StructureRig.h"
#include "platform/gui/Keyboard.h"

namespace qor::tests {

inline constexpr int Shift = gui::MK_SHIFT;
inline constexpr int Ctrl = gui::MK_CONTROL;

/// Structure mode with its real tools. Every event must leave the screen as a repaint would.
class TModeTest : public TStructureTest
{
protected:
    TModeTest() : TStructureTest(StructureTools()) {}

    void Choose(int command)
    {
        Repaint();
        ASSERT_TRUE(Handler.HandleCommand(command));
        ExpectClean("choosing the tool");
    }

    void Hover(TRPoint point, int keys = 0)
    {
        Editor.MouseMove(RealPointToPoint(point), keys);
        ExpectClean("a move");
    }

    void Press(TRPoint point, int keys = 0)
    {
        Hover(point, keys);
        Editor.LeftButtonDown(RealPointToPoint(point), keys | gui::MK_LBUTTON);
    }

    void Pull(TRPoint point, int keys = 0) { Editor.MouseMove(RealPointToPoint(point), keys | gui::MK_LBUTTON); }

    void Release(TRPoint point, int keys = 0)
    {
        Editor.LeftButtonUp(RealPointToPoint(point), keys);
        RunIdle();
        ExpectClean("a release");
    }

    void Click(TRPoint point, int keys = 0)
    {
        Press(point, keys);
        Release(point, keys);
    }

    void Drag(TRPoint from, TRPoint to, int keys = 0)
    {
        Press(from, keys);
        Pull((from + to) / 2, keys);
        Pull(to, keys);
        Release(to, keys);
    }

    /// Without blanks.
    std::string Formula() const
    {
        std::string text = TStructureTest::Formula();
        std::erase(text, ' ');
        return text;
    }

    TEdAtom& AtomAt(int index, int structure = 0) const { return *Structure(structure).AtomAt(index); }
    TEdBond& BondAt(int index, int structure = 0) const { return *Structure(structure).BondAt(index); }

    static testing::Matcher<TRPoint> Near(TRPoint expected, float tolerance = 1)
    {
        return testing::AllOf(testing::Field(&TRPoint::X, testing::FloatNear(expected.X, tolerance)),
                              testing::Field(&TRPoint::Y, testing::FloatNear(expected.Y, tolerance)));
    }

private:
    void ExpectClean(const char* event)
    {
        ++m_events;
        EXPECT_EQ(Debris(), 0) << "after " << event << ", event " << m_events;
    }

    int m_events = 0;
};

} // namespace qor::tests
