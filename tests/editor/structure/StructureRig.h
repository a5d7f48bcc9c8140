#pragma once

#include "../CanvasRig.h"
#include "chemobjects/chemistry/Formula.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/structure/ManualNumOptions.h"
#include "editor/structure/StructureHooks.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/commands/EditCommands.h"
#include "editor/structure/handler/MolHandler.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Points.h"
#include "lib/core/ErrorBox.h"

#include <gmock/gmock.h>

namespace qor::tests {

using namespace chemobjects;
using namespace editor;
using graphics::RealPointToPoint;

/// Stands for every mode: it highlights what is under the mouse, and nothing else.
struct TPlainMode : TModeHandler
{
    TPlainMode(TMolLocalHandler& owner, const TModeRequest& request)
        : TModeHandler(owner), Request(request), Quiet(owner.QuietSwitch), Restyles(RestyleTemplates)
    {}

    void MouseMove(TPoint, int) override
    {
        Owner.SelectFragmentMarks(CurrentPoint);
        TrackHotObject();
    }
    TModeCursorState CursorState() const override { return Cursor; }
    TManualNumOptions* NumberingOptions() override { return &Numbering; }

    TModeRequest Request;
    bool Quiet;
    bool Restyles;
    TModeCursorState Cursor;
    TManualNumOptions Numbering;
};

/// Structure mode on a canvas, with plain modes, the edit commands and message boxes that answer by themselves.
class TStructureTest : public testing::Test, public TCanvasRig
{
protected:
    explicit TStructureTest(const TToolTable& tools = Tools()) : Handler(Use<TMolHandler>(tools))
    {
        Handler.Interface = std::make_unique<TInterface>(Handler);
        core::MessageBoxProc = [](std::uint32_t, std::string_view text, std::string_view, unsigned) {
            Messages.emplace_back(text);
            return Answer;
        };
        Handler.HandleCommand(MolCommand::SelectMove);
    }

    ~TStructureTest() override
    {
        core::MessageBoxProc = m_messageBox;
        Messages.clear();
        MolPref = {};
        StructureHooks() = {};
        CurrentElement = &molecule::TElementCollection::Carbon();
    }

    static TToolTable& Tools()
    {
        using namespace MolCommand;
        static TToolTable table = [] {
            TToolTable rows;
            for (const TRange modes : std::initializer_list<TRange>{{IncrementCharge, BondVertical},
                                                                    Rotate3D,
                                                                    {RotateResize, SelectMove},
                                                                    ManualNumbering,
                                                                    {DrawNormal, AtomPropertyButtons.Last},
                                                                    RGroupLabels,
                                                                    {Radical, ReactionObjects.Last},
                                                                    UpdateFrom})
                rows.AddMode<TPlainMode>(modes);
            AddEditCommands(rows);
            return rows;
        }();
        return table;
    }

    TPicture& Picture() const { return *Editor.Picture; }
    TPlainMode& Mode() const { return static_cast<TPlainMode&>(*Handler.Mode); }
    TEdMol& Structure(int index = 0) const { return *Handler.Structures().at(index); }

    TEdAtom& Atom(std::string_view symbol, float x, float y)
    {
        return *CreateEdAtom(Picture(), *molecule::TElementCollection::FindBySymbol(symbol), nullptr, 1, x, y);
    }

    /// A new atom one bond away; the angle counts clockwise from the right.
    TEdAtom& Grow(TEdAtom& from, std::string_view symbol, double degrees, TBondKind kind = TBondKind::Single)
    {
        const TRPoint at = from.Point() + DirectionAt(degrees * graphics::RadiansPerDegree) * StandardBondLength;
        TEdAtom& atom = Atom(symbol, at.X, at.Y);
        ConnectAtoms(from, atom)->SetKind(kind);
        return atom;
    }

    TEdMol& Ethanol(float x = 300, float y = 300) { return Grow(Grow(Atom("C", x, y), "C", -30), "O", 30).Structure(); }

    /// The first atom is at the top, and bond 1, which is on the right, is single unless `shifted`.
    TEdMol& Benzene(float x = 300, float y = 300, bool shifted = false)
    {
        TEdAtom& first = Atom("C", x, y);
        TEdAtom* last = &first;
        for (int i = 0; i < 5; ++i)
            last = &Grow(*last, "C", 30 + 60 * i, (i + shifted) % 2 ? TBondKind::Single : TBondKind::Double);
        ConnectAtoms(*last, first)->SetKind(shifted ? TBondKind::Double : TBondKind::Single);
        first.Structure().RecomputeLayout();
        return first.Structure();
    }

    void RunIdle()
    {
        while (Handler.HasPendingIdleWork())
            Handler.IdleUpdate();
    }

    std::string Formula() const { return GrossFormulaText(CountElementsAndMasses(Picture()).Counts); }

    /// All that undoing must bring back, as text.
    std::string State() const
    {
        std::ostringstream text;
        const auto write = [&](TPoint point) { text << '(' << point.X << ',' << point.Y << ')'; };
        for (TGraphObject* object : Picture().Objects) {
            text << "\n";
            TEdMol* structure = AsStructure(object);
            if (!structure) {
                write(object->GetBounds().TopLeft());
                continue;
            }
            for (const auto& atom : structure->Atoms()) {
                text << atom->SymbolText() << atom->Charge << atom->NumberText << atom->Style().Fonts[0].Color;
                write(RealPointToPoint(atom->Point()));
            }
            for (const auto& bond : structure->Bonds())
                text << ' ' << bond->Atom1().Index() << '-' << bond->Atom2().Index() << ':' << int(bond->Kind) << '/'
                     << bond->CrossingLevel << '/' << bond->KindPen().Color;
            text << " circles " << structure->Circles().size();
        }
        text << " monomers " << Picture().LinkedObjects.Count();
        return text.str();
    }

    /// The edit leaves one step, which undoes and redoes it and leaves the screen as a repaint would.
    void ExpectUndoable(const std::string& caption, const std::function<void()>& edit)
    {
        SCOPED_TRACE(caption);
        const int steps = History.UndoCount();
        const std::string before = State();
        edit();
        const std::string after = State();
        EXPECT_NE(after, before);
        ASSERT_EQ(History.UndoCount(), steps + 1);
        EXPECT_EQ(History.UndoCaption(), caption);

        Repaint();
        History.Undo();
        EXPECT_EQ(State(), before);
        RunIdle();
        EXPECT_EQ(Debris(), 0);
        History.Redo();
        EXPECT_EQ(State(), after);
        RunIdle();
        EXPECT_EQ(Debris(), 0);
    }

    static inline std::vector<std::string> Messages;
    static inline int Answer = gui::IDOK;

    TMolHandler& Handler;
    TMolUndoHandler& Undo = Handler.UndoHandler;
    TRect Changed = graphics::EmptyBounds;

private:
    struct TInterface : document::TGraphInterface
    {
        explicit TInterface(TMolHandler& handler) : Handler(handler) {}

        bool HandleCommand(int code, document::TInterfaceArg, document::TInterfaceArg second) override
        {
            using molecule::TElementCollection;
            if (code == micElementButton && second.Int() == MolCommand::CarbonButton)
                Handler.CommandArgument = TElementCollection::IndexOf(&TElementCollection::Carbon());
            else if (code == micElementChosen)
                Handler.CommandArgument = second.Int();
            return true;
        }

        TMolHandler& Handler;
    };

    core::TMessageBoxProc m_messageBox = core::MessageBoxProc;
};

} // namespace qor::tests
