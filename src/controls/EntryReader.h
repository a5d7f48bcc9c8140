#pragma once

#include <algorithm>
#include <string_view>

namespace qor::controls {

/// Takes words and zero-terminated texts from the bytes of a resource. Beyond their end it gives zeros.
class TEntryReader
{
public:
    explicit TEntryReader(std::string_view bytes) : m_rest(bytes) {}

    bool AtEnd() const { return m_rest.empty(); }
    std::string_view Rest() const { return m_rest; }
    void Skip(std::size_t count) { m_rest.remove_prefix(std::min(count, m_rest.size())); }

    int Word()
    {
        const int low = Byte();
        return low | Byte() << 8;
    }

    std::string_view Text()
    {
        const std::string_view text = m_rest.substr(0, m_rest.find('\0'));
        Skip(text.size() + 1);
        return text;
    }

private:
    int Byte()
    {
        const int byte = AtEnd() ? 0 : static_cast<unsigned char>(m_rest.front());
        Skip(1);
        return byte;
    }

    std::string_view m_rest;
};

} // namespace qor::controls
