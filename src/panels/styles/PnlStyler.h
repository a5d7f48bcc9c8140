#pragma once

#include "panels/styles/PnlStyleList.h"

namespace qor::panels {

class TPnlHandler;

inline constexpr std::string_view DefaultStyleKey = "DefMolStyle";

/// Moves named styles between the two libraries and the controller's actor. The standard library is searched first.
class TPnlStyler : public core::TBaseObject
{
public:
    /// Needs no more of the controller than its actor.
    explicit TPnlStyler(TPnlHandler& controller);

    /// Opens the libraries, and makes the default style of the settings the editor's current one.
    void ReloadLibraries();
    /// Either may be null.
    const TPnlStyleList* StandardLibrary() const { return m_standard.get(); }
    const TPnlStyleList* UserLibrary() const { return m_user.get(); }

    bool LoadStyle(std::string_view name, bool* isStandard = nullptr);
    /// Both ask the user first.
    bool SaveStyle(std::string_view name);
    bool DeleteStyle(std::string_view name);

    /// The actor's values; the editor's current ones where those are mixed.
    TPnlStyleRec MakeStyleRecord() const;
    void ApplyStyleRecord(const TPnlStyleRec& record);

    /// Empty while there is none.
    const std::string& DefaultName() const { return m_defaultName; }
    const std::string& CurrentName() const { return m_currentName; }
    void SetDefaultName(std::string_view name) { m_defaultName = name; }
    void SetCurrentName(std::string_view name) { m_currentName = name; }

    /// Every question counts as answered with Yes, and only failures of the file are reported.
    bool Quiet = false;

private:
    void OpenUserLibrary();
    bool IsStandard(std::string_view name) const;
    int UserIndexOf(std::string_view name);
    bool Confirm(int captionId, int questionId, std::string_view name) const;
    void RefuseStandard(int captionId, std::string_view name) const;

    TPnlHandler& m_controller;
    std::unique_ptr<TPnlStyleList> m_standard;
    std::unique_ptr<TPnlStyleList> m_user;
    std::string m_defaultName;
    std::string m_currentName;
};

} // namespace qor::panels
