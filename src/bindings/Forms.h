#pragma once

// The forms library of another product.

#include "bindings/LibraryBinding.h"
#include "lib/core/Exceptions.h"

namespace qor::bindings {

class ETabuloError : public core::EQorException
{
public:
    using EQorException::EQorException;
};

class ETabuloLoadError : public ETabuloError
{
public:
    using ETabuloError::ETabuloError;
};

bool FormsLibraryExists(std::string_view folder = {});

class TTabulorary : public TLibraryBinding
{
public:
    /// Throws `ETabuloLoadError`.
    explicit TTabulorary(std::string_view folder = {});

    /// 0 when the library does not tell.
    int Version() const { return m_version; }
    /// `table` is a block with a table, or null. Throws `ETabuloError` when the library lacks the function; its own
    /// exceptions pass.
    bool ManageCommonForms(gui::HWND owner, system::HGLOBAL table, const std::string& formsFile) const;

private:
    int m_version = 0;
};

/// The program's one binding, made by the first call that succeeds.
TTabulorary& GetTabulorary(std::string_view folder = {});

class TDBFormDLL
{
public:
    explicit TDBFormDLL(std::string_view folder = {}) : m_library(GetTabulorary(folder)) {}

    /// Runs the forms manager; without a file, on the program's own list among the common forms.
    bool ManageForms(gui::HWND owner, std::string formsFile = {}) const;

private:
    TTabulorary& m_library;
};

} // namespace qor::bindings
