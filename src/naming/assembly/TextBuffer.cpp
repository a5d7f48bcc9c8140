#include "naming/assembly/TextBuffer.h"

#include "naming/state/ErrorInfo.h"

#include <utility>

namespace qor::naming {

namespace {

bool textFits = true;

} // namespace

bool TTextBuffer::HasRoomFor(std::string_view text) const
{
    textFits = textFits && m_text.size() + text.size() <= MaxNameLength;
    return textFits;
}

TNamePart TTextBuffer::AppendText(std::string_view text)
{
    const int before = Length();
    if (HasRoomFor(text))
        m_text += text;
    return {before + 1, Length() - before};
}

void TTextBuffer::AppendText(TTextBuffer other, TNamePart shared)
{
    const TNamePart place = AppendText(other.m_text);
    if (m_recording)
        m_protocol.AppendShifted(std::move(other.m_protocol), place.Start - 1, shared);
}

void TTextBuffer::PrependText(std::string_view text)
{
    if (!HasRoomFor(text))
        return;
    m_text.insert(0, text);
    m_protocol.ShiftAll(static_cast<int>(text.size()));
}

void TTextBuffer::Hyphenate()
{
    if (!IsEmpty() && m_text.back() != '-')
        AppendNameChar('-');
}

bool CheckTextFits()
{
    return std::exchange(textFits, true) || Refuse(Msg::NameTooLong);
}

std::string BufferToString(std::string_view text, bool ellipsis)
{
    if (text.size() <= MaxShortTextLength)
        return std::string(text);
    const std::string_view ending = ellipsis ? "..." : "";
    return std::string(text.substr(0, MaxShortTextLength - ending.size())).append(ending);
}

} // namespace qor::naming
