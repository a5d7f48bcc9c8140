#pragma once

#include "lib/core/GlobalStream.h"
#include "molecule/EdMolecule.h"
#include "molecule/molfile/MolText.h"
#include "platform/gui/MessageQueue.h"
#include "platform/system/Exports.h"
#include "platform/system/File.h"

#include <cstring>

using namespace qor;

inline constexpr unsigned AnswerMessage = 0x603;

/// False for an empty text.
inline bool CopyOut(std::string_view text, char* buffer, int size)
{
    buffer[text.copy(buffer, size - 1)] = '\0';
    return !text.empty();
}

inline std::unique_ptr<molecule::TSDFMolecule> ReadMolecule(const char* fileName)
{
    return molecule::MolTextToMolecule(system::ReadWholeFile(fileName).value_or(""));
}

inline std::string SymbolsOf(const molecule::TMolecule& molecule)
{
    std::string symbols;
    for (int atom = 1; atom <= molecule.Count(); ++atom)
        symbols += molecule.AtomSymbol(atom).Symbol();
    return symbols;
}

/// The molfile of a zigzag chain with one atom for each letter.
inline std::string ChainOf(std::string_view symbols)
{
    const int count = static_cast<int>(symbols.size());
    std::string text = "\n\n\n";
    const auto add = [&text](const char* format, auto... values) {
        char line[100];
        std::snprintf(line, sizeof line, format, values...);
        text += line;
    };
    add("%3d%3d  0  0  0  0  0  0  0  0999 V2000\n", count, count - 1);
    for (int i = 0; i < count; ++i)
        add("%5d.0000%5d.0000    0.0000 %c   0  0  0  0  0  0\n", 2 * i, i % 2, symbols[i]);
    for (int i = 1; i < count; ++i)
        add("%3d%3d  1  0\n", i, i + 1);
    return text + "M  END\n";
}
