#pragma once

#include "tips/DidYouKnowColl.h"

#include <optional>
#include <string_view>
#include <vector>

namespace qor::tips {

struct TTip
{
    std::string Rtf;
    int CaptionId = NoCaption;
    int ShownCount = 0; ///< In this run.
};

/// The tips of the day of one program. It always holds a tip, if only an empty one.
class TTipsDB
{
public:
    /// These answer nothing for data that cannot be read to their end.
    static std::optional<TTipsDB> CreateFromBytes(std::string_view bytes);
    static std::optional<TTipsDB> CreateFromFile(const std::string& fileName);

    /// A failure leaves the file, and the name of the database, as they were.
    bool SaveAs(const std::string& fileName);

    int Count() const { return static_cast<int>(m_tips.size()); }
    TTip& CurrentTip() { return m_tips.at(CurrentIndex); }

    /// Behind the current one, which it becomes.
    void AddNewTip();
    void DeleteCurrentTip();
    /// The index of one of those that were shown least, drawn at random.
    int PickTipOfTheDay();

    std::string FileName;
    bool Modified = false;
    int CurrentIndex = 0;
    TDidYouKnowColl Captions;

private:
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    void PruneCaptions();

    std::vector<TTip> m_tips{1};
};

} // namespace qor::tips
