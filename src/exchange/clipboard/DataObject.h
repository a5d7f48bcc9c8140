#pragma once

#include "platform/com/Embedding.h"
#include "platform/gui/Clipboard.h"

#include <functional>
#include <map>
#include <span>

// One piece of data in several formats, as it is offered to the clipboard and to containers.
namespace qor::exchange {

using com::DATA_S_SAMEFORMATETC, com::DV_E_FORMATETC, com::S_FALSE, com::S_OK;
using com::DATADIR_GET, com::DATADIR_SET, com::DVASPECT_CONTENT;
using com::TYMED_GDI, com::TYMED_HGLOBAL, com::TYMED_ISTORAGE, com::TYMED_ISTREAM, com::TYMED_MFPICT, com::TYMED_NULL;

struct FORMATETC
{
    unsigned Format = 0;
    unsigned Aspect = DVASPECT_CONTENT;
    int Index = -1;
    /// `TYMED_` bits.
    unsigned Media = TYMED_HGLOBAL;
};

struct STGMEDIUM
{
    unsigned Type = TYMED_NULL;
    std::string Bytes;
};

/// Walks through the formats that a data object had when it was asked.
class TEnumFormatEtc
{
public:
    explicit TEnumFormatEtc(std::vector<FORMATETC> formats) : m_formats(std::move(formats)) {}

    /// `S_FALSE` when fewer were left than `formats` has room for.
    com::HRESULT Next(std::span<FORMATETC> formats, std::size_t& fetched);
    /// `S_FALSE`, and no move, when fewer are left.
    com::HRESULT Skip(std::size_t count);
    void Reset() { m_position = 0; }
    TEnumFormatEtc Clone() const { return *this; }

private:
    std::vector<FORMATETC> m_formats;
    std::size_t m_position = 0;
};

class TDataObject
{
public:
    using TAdviseSink = std::function<void(const FORMATETC&)>;

    /// Declares a format without data, and answers its index.
    int AddFormat(unsigned format, unsigned media);
    /// Only data that it may keep are taken. Of two entries for a format, the first is the one that is found.
    com::HRESULT SetData(const FORMATETC& format, STGMEDIUM medium, bool release);

    /// The medium must be exactly the one that holds the data.
    com::HRESULT GetData(const FORMATETC& format, STGMEDIUM& medium) const;
    /// The same for storages and streams alone: a storage is replaced, and a stream is appended to.
    com::HRESULT GetDataHere(const FORMATETC& format, STGMEDIUM& medium) const;
    /// Any one of the media will do, with or without data.
    com::HRESULT QueryGetData(const FORMATETC& format) const;
    com::HRESULT GetCanonicalFormatEtc(const FORMATETC&) const { return DATA_S_SAMEFORMATETC; }
    /// Nothing for another direction than `DATADIR_GET`.
    std::optional<TEnumFormatEtc> EnumFormatEtc(int direction) const;

    /// Answers the number of the connection.
    int DAdvise(const FORMATETC& format, TAdviseSink sink);
    com::HRESULT DUnadvise(int connection);
    std::vector<int> EnumDAdvise() const;
    /// Calls every sink with its format.
    void SendOnDataChange() const;

private:
    struct TEntry
    {
        FORMATETC Format;
        STGMEDIUM Medium;
    };

    std::vector<TEntry> m_entries;
    std::map<int, std::pair<FORMATETC, TAdviseSink>> m_sinks;
    int m_lastConnection = 0;
};

/// Gives the clipboard copies of the data, so the object may go at once.
void OleSetClipboard(const TDataObject& data, const gui::TClipboardObject& object);

} // namespace qor::exchange
