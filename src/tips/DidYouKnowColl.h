#pragma once

#include <map>
#include <string>

namespace qor::core {
class TBaseStream;
}

namespace qor::tips {

inline constexpr int NoCaption = 0;

/// The headings that tips share. An id is never handed out twice.
class TDidYouKnowColl
{
public:
    static TDidYouKnowColl CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    int AddOrFind(const std::string& caption);
    /// Empty for an unknown id.
    std::string CaptionOf(int id) const;

    std::map<std::string, int> Ids;

private:
    int m_lastId = NoCaption;
};

} // namespace qor::tips
