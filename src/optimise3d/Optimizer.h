#pragma once

#include "platform/system/GlobalMemory.h"

#include <cstdint>
#include <functional>
#include <string>

namespace qor::core {
class TGMStream;
}

namespace qor::optimise3d {

class T3dMolecule;

/// What the caller is told during a run. Texts and blocks last only as long as the answer is being sent.
enum class TAnswer
{
    Geometry = 1003, ///< A block with a geometry record. Any reply but 1 stops the run.
    Progress = 1004, ///< A text with the RMS gradient.
    Started = 1005,
    FinalGeometry = 1006 ///< A block with a geometry record, also after a failed run.
};

/// Delivers an answer and gives the reply. Empty for a caller that wants none.
using TAnswerSender = std::function<std::intptr_t(TAnswer answer, const void* data)>;

/// One call of the library. Its operations throw nothing: they answer false and leave an error text.
class TOptimizer
{
public:
    /// The same seed gives the same geometry.
    TOptimizer(TAnswerSender send, std::uint32_t seed) : m_send(std::move(send)), m_seed(seed) {}

    /// The block holds a streamed `T3DCoordMolecule` whose z points away from the viewer, and stays the caller's.
    bool OptimizeBlock(system::HGLOBAL block);
    /// Takes the first record of an SDfile or a molfile. Only `Progress` is sent, and a failed run writes no file.
    bool OptimizeFile(const std::string& input, const std::string& output);

    const std::string& LastErrorText() const { return m_lastErrorText; }

private:
    bool Guarded(const std::function<void()>& work);
    bool OptimizeProgress(const T3dMolecule& model, double rmsGradient, core::TGMStream* resultStream) const;
    bool SendGeometry(TAnswer answer, const T3dMolecule& model, core::TGMStream& resultStream) const;

    TAnswerSender m_send;
    std::uint32_t m_seed = 0;
    std::string m_lastErrorText;
};

} // namespace qor::optimise3d
