#include "exchange/cml/CMLWriter.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "graphics/geometry/Numbers.h"
#include "lib/core/DateFormats.h"
#include "lib/core/Numbers.h"
#include "lib/core/Stream.h"
#include "molecule/molfile/MolFile.h"
#include "platform/system/CodePages.h"
#include "platform/system/Time.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;

namespace {

constexpr std::string_view Convention = "Qor/Vardex";

/// As the content of an element, in UTF-8. XML has no place for control characters.
std::string Escaped(std::string_view text)
{
    std::string escaped;
    for (const char character : text) {
        if (character == '&')
            escaped += "&amp;";
        else if (character == '<')
            escaped += "&lt;";
        else if (character == '>')
            escaped += "&gt;";
        else if (static_cast<unsigned char>(character) >= ' ')
            escaped += character;
    }
    return system::ToUtf8(escaped);
}

std::string Attribute(std::string_view name, std::string_view value)
{
    return std::string(name).append("=\"").append(value).append("\"");
}

std::string OwnTitle(std::string_view title)
{
    return Attribute("title", title) + ' ' + Attribute("convention", Convention);
}

std::string StartTag(const std::string& name, const std::string& attributes)
{
    return '<' + name + (attributes.empty() ? "" : " ") + attributes + '>';
}

/// Keeps the indentation and the names of the open elements.
class TCMLWriteHelper
{
public:
    explicit TCMLWriteHelper(core::TBaseStream& stream) : m_stream(stream) {}

    void OpenElement(const std::string& name, const std::string& attributes = {})
    {
        WriteLine(StartTag(name, attributes));
        m_open.push_back(name);
    }

    void CloseElement()
    {
        const std::string name = std::move(m_open.back());
        m_open.pop_back();
        WriteLine("</" + name + '>');
    }

    void WriteElement(const std::string& name, const std::string& attributes, std::string_view value)
    {
        WriteLine(StartTag(name, attributes) + Escaped(value) + "</" + name + '>');
    }

    void WriteBuiltin(const std::string& type, std::string_view builtin, std::string_view value)
    {
        WriteElement(type, Attribute("builtin", builtin), value);
    }

private:
    void WriteLine(const std::string& text) { m_stream.WriteLine(std::string(2 * m_open.size(), ' ') + text); }

    core::TBaseStream& m_stream;
    std::vector<std::string> m_open;
};

std::string AtomId(const TEdAtom& atom)
{
    return 'a' + std::to_string(atom.Index() + 1);
}

void WriteAtom(TCMLWriteHelper& xml, const TEdAtom& atom, bool threeDimensional)
{
    constexpr int Decimals = 4;
    const double scale = DefaultBondLength() > 0 ? DefaultBondLength() / molecule::StandardMolFileBond : 1;
    const auto coordinate = [&](char axis, float value) {
        xml.WriteBuiltin("float", std::string{axis, threeDimensional ? '3' : '2'},
                         core::RealToStrFmt(0, Decimals, value / scale));
    };
    const std::string_view symbol = atom.HasElement() ? atom.Element->Symbol : "?";

    xml.OpenElement("atom", Attribute("id", AtomId(atom)));
    xml.WriteBuiltin("string", "elementType", atom.HasLabelText() ? atom.LabelText : symbol);
    coordinate('x', atom.X);
    coordinate('y', -atom.Y);
    if (threeDimensional)
        coordinate('z', atom.Z);
    if (!atom.HasLabelText() && atom.Charge != 0)
        xml.WriteBuiltin("integer", "formalCharge", std::to_string(atom.Charge));
    if (!atom.HasLabelText() && atom.Isotope != NoIsotope)
        xml.WriteBuiltin("integer", "isotope", std::to_string(atom.Isotope));
    xml.CloseElement();
}

std::string_view OrderText(const TEdBond& bond)
{
    // The ids are compared as texts: "a10" comes before "a9".
    const bool ascending = AtomId(bond.Atom1()) < AtomId(bond.Atom2());
    switch (bond.Kind) {
    case TBondKind::Double:
        return "2";
    case TBondKind::Triple:
        return "3";
    case TBondKind::Wedge:
        return ascending ? "5" : "6";
    case TBondKind::Hashed:
        return ascending ? "7" : "8";
    default:
        return "1";
    }
}

/// Empty for the kinds that the order tells.
std::string_view BondTypeText(TBondKind kind)
{
    switch (kind) {
    case TBondKind::Coordinating:
        return "coordinating";
    case TBondKind::Undefined:
        return "undefined";
    case TBondKind::Aromatic:
        return "aroma";
    default:
        return {};
    }
}

/// The orders 5 to 8 mean a wedge only in our own convention. Other programs take them for a multiplicity and keep the
/// last order that they meet, so the bond is told once more in the common terms.
void WriteCommonWedge(TCMLWriteHelper& xml, const TEdBond& bond)
{
    xml.WriteElement("string", Attribute("builtin", "order") + ' ' + Attribute("convention", "CML"), "1");
    xml.WriteElement("bondStereo", {}, bond.Kind == TBondKind::Wedge ? "W" : "H");
}

void WriteBond(TCMLWriteHelper& xml, const TEdBond& bond)
{
    xml.OpenElement("bond", Attribute("id", 'b' + std::to_string(bond.Index() + 1)));
    xml.WriteBuiltin("string", "atomRef", AtomId(bond.Atom1()));
    xml.WriteBuiltin("string", "atomRef", AtomId(bond.Atom2()));
    xml.WriteBuiltin("string", "order", OrderText(bond));
    if (bond.IsWedge())
        WriteCommonWedge(xml, bond);
    if (const std::string_view type = BondTypeText(bond.Kind); !type.empty())
        xml.WriteElement("string", OwnTitle("bondtype"), type);
    xml.CloseElement();
}

} // namespace

bool WriteCmlMolecule(const document::TPicture& picture, core::TBaseStream& stream)
{
    document::TPicture scratch;
    const auto molecule = TEdMol::CreateFromPicture(picture, &scratch);
    if (!molecule)
        return false;
    RemoveBendPoints(*molecule);
    const bool threeDimensional = std::ranges::any_of(molecule->Atoms(), [&](const auto& atom) {
        return std::abs(atom->Z - molecule->AtomAt(0)->Z) > graphics::Epsilon;
    });

    stream.WriteLine(R"(<?xml version="1.0"?>)");
    stream.WriteLine(R"(<!DOCTYPE molecule SYSTEM "cml.dtd" []>)");
    TCMLWriteHelper xml(stream);
    xml.OpenElement("molecule", Attribute("convention", Convention));
    xml.WriteElement("string", Attribute("title", "GenerationSoftware"), Convention);
    xml.WriteElement("string", OwnTitle("date"), core::DateToStr(system::GetLocalTime(), R"(mm"/"dd"/"yyyy)"));
    xml.OpenElement("atomArray");
    for (const auto& atom : molecule->Atoms())
        WriteAtom(xml, *atom, threeDimensional);
    xml.CloseElement();
    xml.OpenElement("bondArray");
    for (const auto& bond : molecule->Bonds())
        WriteBond(xml, *bond);
    xml.CloseElement();
    xml.CloseElement();
    return stream.IsOk();
}

} // namespace qor::exchange
