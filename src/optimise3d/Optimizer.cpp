#include "optimise3d/Optimizer.h"

#include "lib/core/Exceptions.h"
#include "lib/core/GlobalStream.h"
#include "lib/core/Numbers.h"
#include "molecule/CoordMolecule.h"
#include "molecule/molfile/SDFMolecule.h"
#include "optimise3d/Model.h"
#include "platform/system/File.h"

#include <stdexcept>

namespace qor::optimise3d {
namespace {

using molecule::T3DCoordMolecule;
using molecule::TSDFMolecule;

/// A failure whose text is meant for the user.
class EOptimizer : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

class TResultStream : public core::TGMStream
{
public:
    TResultStream() : TGMStream(Growth, Growth) { RaiseOnError = true; }
    ~TResultStream() override { FreeHandle(); }

private:
    static constexpr int Growth = 4096;
};

void Check(TErrorCode code)
{
    if (code != TErrorCode::None)
        throw EOptimizer(OptimizerErrorText(code));
}

TSDFMolecule ReadSDFile(const std::string& name)
{
    const auto text = system::ReadWholeFile(name);
    if (!text)
        throw EOptimizer("Cannot open " + name);
    try {
        molecule::TLineReader reader(*text);
        return TSDFMolecule::CreateFromTextFile(reader);
    } catch (const core::EFail&) {
        throw EOptimizer("Cannot read chemical structure from " + name);
    }
}

void WriteSDFile(const TSDFMolecule& record, const std::string& name)
{
    system::TFile file(name, system::TFileAccess::Write, system::TFileCreation::Replace);
    if (!file.IsOpen())
        throw EOptimizer("Cannot create " + name);
    const EOptimizer failure("Cannot write chemical structure to " + name);
    std::string text;
    try {
        record.WriteSDRecord(text, false);
    } catch (const core::EFail&) {
        throw failure;
    }
    if (!file.Write(text) || !file.Commit())
        throw failure;
}

/// A file's z points at the viewer and the optimiser's away; without the flip every R becomes an S.
void FlipDepth(T3DCoordMolecule& structure)
{
    for (molecule::TPosition& position : structure.Coordinates)
        position.Z = -position.Z;
}

} // namespace

bool TOptimizer::OptimizeBlock(system::HGLOBAL block)
{
    return Guarded([&] {
        core::TGMStream request(block);
        auto structure = T3DCoordMolecule::CreateFromStream(request);
        T3DFrom3DCoordMolecule model(structure);

        TResultStream resultStream;
        if (m_send)
            m_send(TAnswer::Started, nullptr);
        const TErrorCode code =
            model.Optimize([&](double rms) { return OptimizeProgress(model, rms, &resultStream); }, m_seed);
        if (m_send)
            SendGeometry(TAnswer::FinalGeometry, model, resultStream);
        Check(code);
    });
}

bool TOptimizer::OptimizeFile(const std::string& input, const std::string& output)
{
    return Guarded([&] {
        auto structure = T3DCoordMolecule::CreateFromSDF(ReadSDFile(input));
        FlipDepth(structure);
        T3DFrom3DCoordMolecule model(structure);
        Check(model.Optimize([&](double rms) { return OptimizeProgress(model, rms, nullptr); }, m_seed));
        model.WriteBack(structure);
        FlipDepth(structure);
        WriteSDFile(TSDFMolecule::CreateFrom3DCoords(structure), output);
    });
}

bool TOptimizer::Guarded(const std::function<void()>& work)
{
    m_lastErrorText.clear();
    try {
        work();
    } catch (const EOptimizer& failure) {
        m_lastErrorText = failure.what();
    } catch (const core::EFail&) {
        m_lastErrorText = "Cannot read chemical structure";
    } catch (...) {
        m_lastErrorText = OptimizerErrorText(TErrorCode::MinimisationFailed);
    }
    return m_lastErrorText.empty();
}

bool TOptimizer::OptimizeProgress(const T3dMolecule& model, double rmsGradient, core::TGMStream* resultStream) const
{
    constexpr int Width = 12;
    constexpr int Decimals = 4;
    if (!m_send)
        return true;
    m_send(TAnswer::Progress, ("Grad: " + core::RealToStrFmt(Width, Decimals, rmsGradient)).c_str());
    return !resultStream || SendGeometry(TAnswer::Geometry, model, *resultStream);
}

bool TOptimizer::SendGeometry(TAnswer answer, const T3dMolecule& model, core::TGMStream& resultStream) const
{
    resultStream.SeekTo(0);
    model.WriteCoordinates(resultStream);
    return m_send(answer, resultStream.Handle) == 1;
}

} // namespace qor::optimise3d
