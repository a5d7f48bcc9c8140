#include "tautomers/engine/Search.h"

#include "tautomers/engine/Fingerprint.h"
#include "tautomers/engine/Scores.h"
#include "tautomers/engine/rules/Rules.h"

namespace qor::tautomers {

using enum TStability;

namespace {

bool IsUnstable(const TTautomerMolecule& form)
{
    return form.Stability == Unstable;
}

class TSearch
{
public:
    TSearch(const molecule::TMolecule& input, TSearchMonitor* monitor) : m_monitor(monitor)
    {
        m_forms.Add(TTautomerMolecule::CreateFromInput(input));
        m_input = &m_forms.At(0);
    }

    TTautomerList Run()
    {
        Generate();
        if (m_monitor)
            m_monitor->GenerationEnded();
        const int generated = m_forms.Count();
        if (m_input->Stability == Stable && CountOf(Stable) == 1)
            return {};
        DropMinorForms();
        MergeSymmetricForms();
        ConvertNitrogenForms();
        Classify();
        return SortFinal(generated);
    }

private:
    using TRules = void (*)(TTautomerMolecule&, TTautomerCollection&);

    bool Report(int done, int total) const
    {
        return !m_monitor || m_monitor->Step({m_forms.Count(), m_pass, total, done});
    }

    int CountOf(TStability stability) const
    {
        return static_cast<int>(std::ranges::count(m_forms.Snapshot(), stability, &TTautomerMolecule::Stability));
    }

    /// Applies the rules to each form that has not had them. True when that added a form.
    bool Expand(TRules rules, bool TTautUtilMolecule::*done)
    {
        const auto work = m_forms.Snapshot();
        const int total = m_forms.Count();
        for (int i = 0; i < total && !m_stopped; ++i) {
            if (work[i]->*done)
                continue;
            m_stopped = !Report(i + 1, total) || m_forms.Count() > MaxGeneratedForms;
            if (!m_stopped) {
                rules(*work[i], m_forms);
                work[i]->*done = true;
            }
        }
        return m_forms.Count() > total;
    }

    void CloseNitrogenRules()
    {
        while (Expand(ApplyNitrogenRules, &TTautUtilMolecule::NitrogenDone)) {
        }
    }

    bool CloseRingRules()
    {
        const int before = m_forms.Count();
        do
            ++m_pass;
        while (Expand(ApplyAromaticRules, &TTautUtilMolecule::AromaticDone));
        return m_forms.Count() > before;
    }

    void Generate()
    {
        for (int before = 0; m_forms.Count() > before && !m_stopped;) {
            before = m_forms.Count();
            CloseNitrogenRules();
            const bool ringsChanged = CloseRingRules();
            if (m_stopped)
                return;
            PruneByLevel(false);
            for (TTautomerMolecule* form : m_forms.Snapshot())
                if (IsUnstable(*form)) {
                    form->ClearRingMarks();
                    form->AliphaticDone |= ringsChanged;
                }
            MarkBestScores();
            ++m_pass;
            Expand(ApplyAliphaticRules, &TTautUtilMolecule::AliphaticDone);
        }
    }

    /// Only the forms with the best nitrogen score go on to the chain rules.
    void MarkBestScores()
    {
        int best = 0;
        for (TTautomerMolecule* form : m_forms.Snapshot())
            best = std::max(best, ScoreTautomer(*form));
        for (TTautomerMolecule* form : m_forms.Snapshot())
            form->AliphaticDone |= form->NitrogenScore < best;
    }

    /// When a better form was reached from one form of a level, all the forms that are only as good as it lose.
    void PruneByLevel(bool final)
    {
        for (int level = 0; level <= m_forms.LevelCount; ++level) {
            const auto forms = m_forms.Snapshot();
            const auto isExit = [=](const TTautomerMolecule* form) {
                return form->Level != level && form->FromLevels.Contains({level, Stable});
            };
            if (std::ranges::none_of(forms, isExit))
                continue;
            const auto loses = [=](const TTautomerMolecule& form) {
                return form.Level == level && form.Stability != Stable;
            };
            for (TTautomerMolecule* form : forms)
                if (loses(*form))
                    form->Stability = Unstable;
            if (final)
                m_forms.RemoveDerivedIf(loses);
        }
        if (final && m_forms.Count() > 2)
            for (TTautomerMolecule* form : m_forms.Snapshot())
                if (!form->IsInput)
                    form->Judge(Mixed);
    }

    void DropMinorForms()
    {
        int mostRings = 0;
        for (TTautomerMolecule* form : m_forms.Snapshot()) {
            form->AromaticTotal = CountAromaticRings(*form);
            if (!IsUnstable(*form))
                mostRings = std::max(mostRings, form->AromaticTotal);
        }
        m_forms.RemoveDerivedIf([=](const TTautomerMolecule& form) { return form.AromaticTotal < mostRings; });
        PruneByLevel(true);
        if (CountOf(Unstable) < m_forms.Count())
            m_forms.RemoveDerivedIf(IsUnstable);
    }

    void AddUnlessKnown(std::unique_ptr<TTautomerMolecule> form)
    {
        form->Fingerprint = HydrogenFingerprint(*form);
        if (int index = 0; !m_forms.FindMolecule(*form, index))
            m_forms.Add(std::move(form));
    }

    void MergeSymmetricForms()
    {
        TTautomerList work = m_forms.TakeAll();
        std::ranges::stable_partition(work, &TTautomerMolecule::IsInput);
        m_forms.FullCompare = true;
        const int total = static_cast<int>(work.size());
        for (int i = 0; i < total; ++i) {
            Report(i + 1, total);
            AddUnlessKnown(std::move(work[i]));
        }
    }

    /// N-oxides and nitroso forms were only steps on the way: their N-hydroxy forms and oximes take their places.
    void ConvertNitrogenForms()
    {
        for (TTautomerMolecule* form : m_forms.Snapshot()) {
            auto converted = TTautomerMolecule::CreateDerived(*form, "A->AH", Stable);
            if (!RevertNitrogenForms(*converted))
                continue;
            converted->BuildMoleculeCode();
            form->Stability = Unstable;
            AddUnlessKnown(std::move(converted));
        }
        m_forms.RemoveDerivedIf(IsUnstable);
    }

    /// A major form is named only where there is one alternative to the input.
    void Classify()
    {
        for (TTautomerMolecule* form : m_forms.Snapshot()) {
            if (m_forms.Count() > 2)
                form->Judge(Mixed);
            else if (!form->IsInput && IsUnstable(*m_input))
                form->Stability = Stable;
        }
    }

    TTautomerList SortFinal(int generated)
    {
        TTautomerList forms = m_forms.TakeAll();
        for (const auto& form : forms)
            form->TraceLabel.insert(0, "(" + std::to_string(generated) + ") " + std::to_string(form->Ordinal) + "<-" +
                                           std::to_string(form->ParentOrdinal) + " [" +
                                           std::to_string(ComputeFinalScore(*form)) + "] ");
        std::ranges::reverse(forms);
        std::ranges::stable_sort(forms, {},
                                 [](const auto& form) { return std::pair(!form->IsInput, form->FinalScore); });
        for (const auto& form : forms)
            form->ClearAllMarks();
        return forms;
    }

    TSearchMonitor* m_monitor = nullptr;
    TTautomerCollection m_forms;
    TTautomerMolecule* m_input = nullptr;
    int m_pass = 0;
    bool m_stopped = false;
};

} // namespace

TTautomerList EnumerateTautomers(const molecule::TMolecule& input, TSearchMonitor* monitor)
{
    const molecule::TOptionScope ignoreWedges(molecule::StereoMatching, false);
    return TSearch(input, monitor).Run();
}

} // namespace qor::tautomers
