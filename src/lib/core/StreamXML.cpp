#include "lib/core/Stream.h"

#include "lib/core/Strings.h"

#include <algorithm>

// The XML mode of TBaseStream.
namespace qor::core {
namespace {

struct TEntity
{
    char Character;
    std::string_view Text;
};

// Line ends are escaped as well, because a variable has to stay on its line.
constexpr TEntity Entities[] = {{'&', "&amp;"}, {'<', "&lt;"}, {'>', "&gt;"}, {'\r', "&#13;"}, {'\n', "&#10;"}};
constexpr std::string_view VarEnd = "</var>";

std::string Escape(std::string_view value)
{
    std::string text;
    for (const char c : value) {
        const TEntity* entity = std::ranges::find(Entities, c, &TEntity::Character);
        if (entity != std::end(Entities))
            text += entity->Text;
        else
            text += c;
    }
    return text;
}

std::string Unescape(std::string_view text)
{
    std::string value;
    while (!text.empty()) {
        const TEntity* entity =
            std::ranges::find_if(Entities, [&](const TEntity& e) { return text.starts_with(e.Text); });
        const bool known = entity != std::end(Entities);
        value += known ? entity->Character : text.front();
        text.remove_prefix(known ? entity->Text.size() : 1);
    }
    return value;
}

/// An opening tag up to the end of its name, without the closing quote.
std::string TagStart(std::string_view element, std::string_view name)
{
    return "<" + std::string(element) + " name=\"" + std::string(name);
}

std::string VarTag(std::string_view name)
{
    return TagStart("var", name) + "\">";
}

std::string RecordTag(std::string_view name, bool empty)
{
    return TagStart("record", name) + (empty ? R"(" value="empty">)" : "\">");
}

std::string SuperclassPart(std::string_view superclass)
{
    return "superclass=\"" + std::string(superclass) + "\">";
}

bool Closes(std::string_view closing, std::string_view opening)
{
    if (!closing.starts_with("</") || !closing.ends_with('>'))
        return false;
    const std::string_view element = closing.substr(2, closing.size() - 3);
    return opening.starts_with("<" + std::string(element) + " ");
}

} // namespace

std::string_view BoolToXMLText(bool flag)
{
    return flag ? "TRUE" : "FALSE";
}

bool XMLTextToBool(std::string_view text)
{
    return EqualNoCase(text, "TRUE");
}

void TBaseStream::XMLIndent()
{
    WriteBytes(std::string(m_xmlStack.size(), ' '));
}

void TBaseStream::XMLBeginStoreClass(const TBaseObject& object, std::string_view superclass)
{
    m_xmlStack.emplace_back("</class>");
    XMLIndent();
    WriteLine(TagStart("class", object.ClassName()) +
              (superclass.empty() ? "\">" : "\" " + SuperclassPart(superclass)));
}

void TBaseStream::XMLBeginStoreRecord(std::string_view name, bool empty)
{
    m_xmlStack.emplace_back("</record>");
    XMLIndent();
    WriteLine(RecordTag(name, empty));
}

void TBaseStream::XMLStoreVar(std::string_view name, std::string_view value)
{
    XMLIndent();
    WriteLine(VarTag(name) + Escape(value) + std::string(VarEnd));
}

void TBaseStream::XMLEndStore()
{
    if (m_xmlStack.empty()) {
        ReportError(StreamError::XMLEndStore, 0);
        return;
    }
    XMLIndent();
    WriteLine(m_xmlStack.back());
    m_xmlStack.pop_back();
}

bool TBaseStream::XMLBeginLoadClass(const TBaseObject& object, std::string_view superclass)
{
    const std::string& line = m_xmlStack.emplace_back(TrimStr(ReadLine()));
    if (line.starts_with(TagStart("class", object.ClassName())) &&
        (superclass.empty() || line.find(SuperclassPart(superclass)) != std::string::npos))
        return true;
    ReportError(StreamError::XMLUnknownClass, 0);
    return false;
}

bool TBaseStream::XMLBeginLoadRecord(std::string_view name)
{
    const std::string& line = m_xmlStack.emplace_back(TrimStr(ReadLine()));
    if (line == RecordTag(name, false))
        return true;
    if (line != RecordTag(name, true))
        ReportError(StreamError::XMLUnknownRecord, 0);
    return false;
}

std::string TBaseStream::XMLLoadVar(std::string_view name)
{
    const std::string line = ReadLine();
    const std::string tag = VarTag(name);
    const std::size_t start = line.find(tag);
    const std::size_t end = line.find(VarEnd);
    if (start == std::string::npos || end == std::string::npos || end < start + tag.size()) {
        ReportError(StreamError::XMLNoVariable, 0);
        return {};
    }
    return Unescape(std::string_view(line).substr(0, end).substr(start + tag.size()));
}

bool TBaseStream::XMLEndLoad()
{
    bool closed = false;
    if (!m_xmlStack.empty()) {
        closed = Closes(TrimStr(ReadLine()), m_xmlStack.back());
        m_xmlStack.pop_back();
    }
    if (!closed)
        ReportError(StreamError::XMLEndLoad, 0);
    return closed;
}

} // namespace qor::core
