#pragma once

#include "bindings/Companions.h"
#include "bindings/Naming.h"
#include "document/model/GraphDocument.h"

namespace qor::shell {

class TExtEditHandler;

/// Turns the selected structures, or all, into a text, which it puts under them as one undo step.
class TStruct2TextConverter
{
public:
    /// `failureCaption` heads the messages that say why there is no text.
    TStruct2TextConverter(TExtEditHandler& handler, std::string failureCaption);
    virtual ~TStruct2TextConverter() = default;

    void Run();

protected:
    /// Throws `EFail`.
    virtual void CreateLibrary() = 0;
    /// Tells the user when it answers false.
    virtual bool CheckStructure() const { return true; }
    virtual std::optional<std::string> Convert(const std::string& molFileName) const = 0;
    /// Why `Convert` gave nothing.
    virtual std::string LibraryError() const = 0;
    /// The text is markup.
    virtual bool FormattedResult() const { return false; }

    void ReportFailure(std::string_view reason) const;

    /// Copies of the structures, with their labels expanded.
    document::TPicture m_structures;

private:
    void CollectStructures();
    std::optional<std::string> TextOfStructures() const;
    void PlaceText(std::string_view text, const TRect& under) const;

    TExtEditHandler& m_handler;
    std::string m_failureCaption;
};

class TStruct2SMILESConverter final : public TStruct2TextConverter
{
public:
    explicit TStruct2SMILESConverter(TExtEditHandler& handler);

private:
    void CreateLibrary() override { m_library.emplace(); }
    bool CheckStructure() const override;
    std::optional<std::string> Convert(const std::string& molFileName) const override;
    std::string LibraryError() const override { return m_library->GetLastErrorText(); }

    std::optional<bindings::TSmilesDLL> m_library;
};

/// Uses the full naming library where it is installed, unless the settings ask for the free one.
class TStruct2NameConverter final : public TStruct2TextConverter
{
public:
    explicit TStruct2NameConverter(TExtEditHandler& handler);

private:
    void CreateLibrary() override;
    std::optional<std::string> Convert(const std::string& molFileName) const override;
    std::string LibraryError() const override { return m_library->GetLastErrorText(); }
    bool FormattedResult() const override { return true; }

    std::unique_ptr<bindings::TNameDll> m_library;
};

/// Has the active mode copy its selection; false when there is none.
bool CopyModeSelection(TExtEditHandler& handler, document::TPicture& target);

} // namespace qor::shell
