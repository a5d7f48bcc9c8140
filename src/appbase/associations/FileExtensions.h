#pragma once

// The types of file that the program opens, and whether it is the one that opens them.

#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace qor::hostlink {
enum class TRegistrationMode;
}

namespace qor::appbase {

/// Bits, so that a mask selects several.
enum TAssociationState : std::uint8_t
{
    asUnchecked = 0,
    asOwn = 1,
    asFree = 2,    ///< Nobody's, or that of a copy of this program in another folder.
    asForeign = 4, ///< Another program's, and left to it.
    asOffered = 8  ///< Another program's, and the user has not been asked yet.
};

struct TFileExtensionRegItem
{
    /// In lower case, without its dot.
    std::string Extension;
    std::string Description;
    /// 0 and an empty name stand for the list's.
    int IconIndex = 0;
    std::string ClassName;
    TAssociationState State = asUnchecked;
    /// A path, or the name of a desktop entry; empty for none.
    std::string AssociatedProgram;
    std::string CommandTail;
    /// An installation takes the type even from another program.
    bool AlwaysRegister = false;
};

class TFileExtensionsProcessor
{
public:
    /// For the running program, unless another of its folder is named.
    explicit TFileExtensionsProcessor(int defaultIconIndex, std::string defaultClassName = {},
                                      const std::string& programFileName = {});

    /// By extension.
    std::map<std::string, TFileExtensionRegItem> Items;

    const std::string& ProgramPath() const { return m_programPath; }
    int DefaultIconIndex() const { return m_defaultIconIndex; }
    std::string ProgramKeyName() const;
    /// Below the maker's key.
    std::string SettingsKey() const { return "Extensions\\" + ProgramKeyName(); }
    /// Another file name that counts as this program.
    void AddOwnExeName(const std::string& path);

    /// The extension may be a file name or a mask. The first declaration of an extension holds. An unchecked item is
    /// checked at once.
    TFileExtensionRegItem& AddFileType(TFileExtensionRegItem item);
    /// The desktop's choice of another program counts before the registry.
    void CheckItem(TFileExtensionRegItem& item) const;
    void CheckAll();
    int CountInState(TAssociationState state) const;

    /// Foreign types that the user has not been asked about become `asOffered`.
    void ReadForeign();
    /// Records all types that are not the program's as left to others.
    bool WriteForeign() const;

    /// Registers the types whose state is in the mask; an empty mask removes the program's registrations.
    bool RegisterInStates(unsigned mask);
    bool Install();

private:
    bool Register(const TFileExtensionRegItem& item) const;

    std::string m_programPath;
    int m_defaultIconIndex;
    std::string m_defaultClassName;
    std::set<std::string> m_ownExeNames;
};

/// Makes the program's list, unless it exists. The icon is a resource of the program.
void SetupFileExtensions(int iconNumber, const std::string& programFileName = {}, const std::string& className = {});
TFileExtensionsProcessor& FileExtensions();
TFileExtensionRegItem& AddFileType(const std::string& mask, const std::string& description, bool alwaysRegister = false,
                                   const std::string& className = {}, int iconNumber = 0);

enum class TAssociationCheck
{
    Install = 0,
    AtStartUp = 1,
    OnCommand = 2
};

/// Takes the free types, and asks about those of other programs. The desktop's own files change only on
/// installation and after the user has answered.
void CheckFileAssociations(TAssociationCheck occasion);
bool RemoveFileAssociations();
/// Ends a program's declaration of its types: installs or removes them when the program was started to do that.
void ApplyRegistrationMode(hostlink::TRegistrationMode mode);

} // namespace qor::appbase
