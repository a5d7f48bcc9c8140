#pragma once

#include "exchange/clipboard/DataObject.h"

namespace qor::exchange {

/// A `TDataObject` as other programs reach it.
class TSharedDataObject : public com::IDataObject
{
public:
    explicit TSharedDataObject(TDataObject data = {}) : m_data(std::move(data)) {}

    com::TBytes GetData(const com::TFormatRequest& format) override;
    com::HRESULT GetDataHere(const com::TFormatRequest& format, const com::TRef<com::IStorage>& storage) override;
    com::HRESULT QueryGetData(const com::TFormatRequest& format) override;
    com::HRESULT GetCanonicalFormatEtc(const com::TFormatRequest& format) override;
    void SetData(const com::TFormatRequest& format, const com::TBytes& data, bool release) override;
    com::TVariantArray EnumFormatEtc(int direction) override;
    int DAdvise(const com::TFormatRequest& format, const com::TRef<com::IAdviseSink>& sink) override;
    void DUnadvise(int connection) override;
    com::TVariantArray EnumDAdvise() override;

protected:
    TDataObject m_data;
};

com::TFormatRequest RequestFor(unsigned format, unsigned media);

/// Throws `EOleError` for a failure, and passes any other result on.
com::HRESULT OleCheck(com::HRESULT result);

/// For a call to a program that may have gone; false when it has failed.
template <typename Call>
bool TryOleCall(Call call)
{
    try {
        call();
        return true;
    } catch (const com::EOleError&) {
        return false;
    }
}

} // namespace qor::exchange
