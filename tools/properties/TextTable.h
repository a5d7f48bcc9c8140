#pragma once

#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <string>

namespace qor::tools {

/// Hands each line that is neither blank nor a comment to `parse`, which throws or leaves the line failed to refuse it.
/// Answers false after reporting the first such line.
template <typename Parse>
bool ReadTextTable(const std::string& path, Parse parse)
{
    std::ifstream file(path);
    int number = 0;
    try {
        if (!file)
            throw std::runtime_error("cannot be read");
        for (std::string text; ++number, std::getline(file, text);) {
            std::istringstream line(text);
            if ((line >> std::ws).eof() || line.peek() == '#')
                continue;
            parse(line);
            if (line.fail() || !line.eof())
                throw std::runtime_error("malformed line");
        }
    } catch (const std::exception& error) {
        std::cerr << path << ':' << number << ": error: " << error.what() << '\n';
        return false;
    }
    return true;
}

} // namespace qor::tools
