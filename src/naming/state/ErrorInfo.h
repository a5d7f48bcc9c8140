#pragma once

#include "naming/state/Messages.h"

#include <string>

namespace qor::naming {

/// Why a structure was refused. A refusal is no exception: a stage leaves a message here and answers failure.
class TIUErrorInfo
{
public:
    /// One of `Msg`, or 0.
    int MessageId() const { return m_messageId; }
    bool IsClear() const { return m_messageId == 0; }
    void Clear() { m_messageId = 0; }

    /// The first message of a run stays; only `Msg::ImportedWithoutNaming` gives way to a later one.
    void SetMessage(int id)
    {
        if (IsClear() || m_messageId == Msg::ImportedWithoutNaming)
            m_messageId = id;
    }

private:
    int m_messageId = 0;
};

inline TIUErrorInfo ErrorInfo;

/// Leaves the message and answers false: `return Refuse(Msg::ChargedCarbon);`
inline bool Refuse(int id)
{
    ErrorInfo.SetMessage(id);
    return false;
}

constexpr int AtomLimitMessage()
{
    return Msg::TooManyAtoms;
}

constexpr int RingLimitMessage()
{
    return Msg::TooManyRings;
}

/// Empty for an unknown id.
std::string MessageText(int id);

} // namespace qor::naming
