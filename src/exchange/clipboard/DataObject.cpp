#include "exchange/clipboard/DataObject.h"

#include <algorithm>

namespace qor::exchange {

using com::HRESULT;

namespace {

bool SameContent(const FORMATETC& a, const FORMATETC& b)
{
    return a.Format == b.Format && a.Aspect == b.Aspect;
}

} // namespace

HRESULT TEnumFormatEtc::Next(std::span<FORMATETC> formats, std::size_t& fetched)
{
    fetched = std::min(formats.size(), m_formats.size() - m_position);
    std::ranges::copy(std::span(m_formats).subspan(m_position, fetched), formats.begin());
    m_position += fetched;
    return fetched == formats.size() ? S_OK : S_FALSE;
}

HRESULT TEnumFormatEtc::Skip(std::size_t count)
{
    if (count > m_formats.size() - m_position)
        return S_FALSE;
    m_position += count;
    return S_OK;
}

int TDataObject::AddFormat(unsigned format, unsigned media)
{
    m_entries.push_back({{.Format = format, .Media = media}, {}});
    return static_cast<int>(m_entries.size()) - 1;
}

HRESULT TDataObject::SetData(const FORMATETC& format, STGMEDIUM medium, bool release)
{
    if (!release)
        return com::E_FAIL;
    m_entries.push_back({format, std::move(medium)});
    return S_OK;
}

HRESULT TDataObject::GetData(const FORMATETC& format, STGMEDIUM& medium) const
{
    const auto found = std::ranges::find_if(m_entries, [&](const TEntry& entry) {
        return SameContent(entry.Format, format) && entry.Medium.Type == format.Media;
    });
    if (found == m_entries.end())
        return DV_E_FORMATETC;
    medium = found->Medium;
    return S_OK;
}

HRESULT TDataObject::GetDataHere(const FORMATETC& format, STGMEDIUM& medium) const
{
    STGMEDIUM stored;
    if (!(format.Media & (TYMED_ISTORAGE | TYMED_ISTREAM)) || GetData(format, stored) != S_OK)
        return DV_E_FORMATETC;
    medium = format.Media == TYMED_ISTORAGE ? stored : STGMEDIUM{TYMED_ISTREAM, medium.Bytes + stored.Bytes};
    return S_OK;
}

HRESULT TDataObject::QueryGetData(const FORMATETC& format) const
{
    const auto serves = [&](const TEntry& entry) {
        return SameContent(entry.Format, format) && (entry.Format.Media & format.Media) != 0;
    };
    return std::ranges::any_of(m_entries, serves) ? S_OK : S_FALSE;
}

std::optional<TEnumFormatEtc> TDataObject::EnumFormatEtc(int direction) const
{
    if (direction != DATADIR_GET)
        return std::nullopt;
    std::vector<FORMATETC> formats;
    std::ranges::transform(m_entries, std::back_inserter(formats), &TEntry::Format);
    return TEnumFormatEtc(std::move(formats));
}

int TDataObject::DAdvise(const FORMATETC& format, TAdviseSink sink)
{
    m_sinks[++m_lastConnection] = {format, std::move(sink)};
    return m_lastConnection;
}

HRESULT TDataObject::DUnadvise(int connection)
{
    return m_sinks.erase(connection) > 0 ? S_OK : com::E_FAIL;
}

std::vector<int> TDataObject::EnumDAdvise() const
{
    std::vector<int> connections;
    for (const auto& [connection, sink] : m_sinks)
        connections.push_back(connection);
    return connections;
}

void TDataObject::SendOnDataChange() const
{
    // A sink may end its connection.
    for (const auto& [connection, advice] : std::map(m_sinks))
        advice.second(advice.first);
}

void OleSetClipboard(const TDataObject& data, const gui::TClipboardObject& object)
{
    std::vector<gui::TClipboardEntry> entries;
    TEnumFormatEtc formats = *data.EnumFormatEtc(DATADIR_GET);
    FORMATETC format;
    for (std::size_t fetched = 0; formats.Next({&format, 1}, fetched) == S_OK;) {
        if (STGMEDIUM medium; data.GetData(format, medium) == S_OK)
            entries.push_back({format.Format, std::move(medium.Bytes)});
    }
    gui::SetClipboardData(std::move(entries), object);
}

} // namespace qor::exchange
