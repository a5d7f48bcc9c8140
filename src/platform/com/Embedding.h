#pragma once

// The interfaces between a container and the server of an object embedded in it.
//
// A failure is an EOleError; a method answers an HRESULT only where it can succeed in more than one way. Formats go by
// name (see gui::RegisterClipboardFormat), since their numbers hold in one process only.

#include "platform/com/Storage.h"

namespace qor::com {

inline constexpr HRESULT S_OK = 0, S_FALSE = 1, OLE_S_USEREG = 0x00040000, DATA_S_SAMEFORMATETC = 0x00040130,
                         OLEOBJ_S_INVALIDVERB = 0x00040180;
inline constexpr HRESULT E_POINTER = 0x80004003, OLE_E_NOCONNECTION = 0x80040004, OLE_E_CANT_BINDTOSOURCE = 0x8004000A,
                         OLE_E_PROMPTSAVECANCELLED = 0x8004000C, DV_E_FORMATETC = 0x80040064,
                         CLASS_E_NOAGGREGATION = 0x80040110, REGDB_E_CLASSNOTREG = 0x80040154;

constexpr bool Failed(HRESULT result)
{
    return result >> 31 != 0;
}

/// The kinds of medium. Whatever the kind, the data travel as bytes.
inline constexpr unsigned TYMED_NULL = 0, TYMED_HGLOBAL = 1, TYMED_ISTREAM = 4, TYMED_ISTORAGE = 8, TYMED_GDI = 16,
                          TYMED_MFPICT = 32;
inline constexpr unsigned DVASPECT_CONTENT = 1;
inline constexpr int DATADIR_GET = 1, DATADIR_SET = 2;
inline constexpr int OLEIVERB_PRIMARY = 0, OLEIVERB_SHOW = -1, OLEIVERB_OPEN = -2, OLEIVERB_HIDE = -3;
inline constexpr int OLECLOSE_SAVEIFDIRTY = 0, OLECLOSE_NOSAVE = 1, OLECLOSE_PROMPTSAVE = 2;
inline constexpr int HimetricPerInch = 2540;

struct TFormatRequest
{
    std::string Format;
    std::uint32_t Media = TYMED_HGLOBAL;
    std::uint32_t Aspect = DVASPECT_CONTENT;

    auto Fields() { return std::tie(Format, Media, Aspect); }
};

/// In hundredths of a millimetre.
struct TExtent
{
    std::int32_t Width = 0;
    std::int32_t Height = 0;

    auto Fields() { return std::tie(Width, Height); }
    bool operator==(const TExtent&) const = default;
};

// clang-format off
QOR_INTERFACE(IAdviseSink, IUnknown, "{0000010F-0000-0000-C000-000000000046}",
    (void, OnDataChange, (const TFormatRequest&, format)),
    (void, OnSave),
    (void, OnClose));

QOR_INTERFACE(IOleClientSite, IUnknown, "{00000118-0000-0000-C000-000000000046}",
    (void, SaveObject),
    (void, ShowObject),
    (void, OnShowWindow, (bool, show)));

// The enumerations answer arrays: of TFormatRequest records, and of connection numbers.
QOR_INTERFACE(IDataObject, IUnknown, "{0000010E-0000-0000-C000-000000000046}",
    (TBytes, GetData, (const TFormatRequest&, format)),
    (HRESULT, GetDataHere, (const TFormatRequest&, format), (const TRef<IStorage>&, storage)),
    (HRESULT, QueryGetData, (const TFormatRequest&, format)),
    (HRESULT, GetCanonicalFormatEtc, (const TFormatRequest&, format)),
    (void, SetData, (const TFormatRequest&, format), (const TBytes&, data), (bool, release)),
    (TVariantArray, EnumFormatEtc, (int, direction)),
    (int, DAdvise, (const TFormatRequest&, format), (const TRef<IAdviseSink>&, sink)),
    (void, DUnadvise, (int, connection)),
    (TVariantArray, EnumDAdvise));

QOR_INTERFACE(IPersist, IUnknown, "{0000010C-0000-0000-C000-000000000046}",
    (std::string, GetClassID),
    (bool, IsDirty));

QOR_INTERFACE(IPersistStorage, IPersist, "{0000010A-0000-0000-C000-000000000046}",
    (void, InitNew, (const TRef<IStorage>&, storage)),
    (HRESULT, Load, (const TRef<IStorage>&, storage)),
    (HRESULT, Save, (const TRef<IStorage>&, storage), (bool, sameAsLoad)),
    (void, SaveCompleted, (const TRef<IStorage>&, newStorage)),
    (void, HandsOffStorage));

QOR_INTERFACE(IPersistFile, IPersist, "{0000010B-0000-0000-C000-000000000046}",
    (HRESULT, Load, (const TNativeText&, fileName)),
    (HRESULT, Save, (const TNativeText&, fileName), (bool, remember)),
    (void, SaveCompleted, (const TNativeText&, fileName)),
    (TNativeText, GetCurFile));

QOR_INTERFACE(IOleObject, IUnknown, "{00000112-0000-0000-C000-000000000046}",
    (void, SetClientSite, (const TRef<IOleClientSite>&, site)),
    (TRef<IOleClientSite>, GetClientSite),
    (void, SetHostNames, (const TNativeText&, application), (const TNativeText&, object)),
    (void, Close, (int, saveOption)),
    (void, SetMoniker, (const TNativeText&, name)),
    (TNativeText, GetMoniker),
    (HRESULT, InitFromData, (const TRef<IDataObject>&, data)),
    (TRef<IDataObject>, GetClipboardData),
    (HRESULT, DoVerb, (int, verb)),
    (HRESULT, EnumVerbs),
    (void, Update),
    (HRESULT, IsUpToDate),
    (std::string, GetUserClassID),
    (HRESULT, GetUserType),
    (void, SetExtent, (std::uint32_t, aspect), (const TExtent&, size)),
    (TExtent, GetExtent, (std::uint32_t, aspect)),
    (int, Advise, (const TRef<IAdviseSink>&, sink)),
    (void, Unadvise, (int, connection)),
    (TVariantArray, EnumAdvise),
    (HRESULT, GetMiscStatus),
    (void, SetColorScheme, (const TBytes&, palette)));
// clang-format on

} // namespace qor::com
