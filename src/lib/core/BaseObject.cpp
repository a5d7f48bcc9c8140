#include "lib/core/BaseObject.h"

#include "lib/core/ClassName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <typeinfo>

namespace qor::core {

void TBaseObject::LoadXML(TBaseStream& /*stream*/)
{
    RaiseAbstract("LoadXML");
}

void TBaseObject::StoreXML(TBaseStream& /*stream*/) const
{
    RaiseAbstract("StoreXML");
}

std::string TBaseObject::ClassName() const
{
    return ClassNameOf(typeid(*this));
}

std::string ClassNameOf(const std::type_info& type)
{
    const char* mangled = type.name();
    const std::unique_ptr<char, void (*)(void*)> demangled(abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr),
                                                           std::free);

    std::string name;
    int templateDepth = 0;
    for (const char c : std::string_view(demangled ? demangled.get() : mangled)) {
        if (c == '<' || c == '>')
            templateDepth += c == '<' ? 1 : -1;
        else if (templateDepth == 0 && c == ':')
            name.clear();
        else if (templateDepth == 0)
            name += c;
    }
    return name;
}

void TBaseObject::Fail() const
{
    throw EFail::CreateForObject(this);
}

void TBaseObject::RaiseAbstract(std::string_view operation) const
{
    throw EAbstract(this, operation);
}

void TBaseObject::RaiseAbstractUnknown() const
{
    RaiseAbstract("UNKNOWN");
}

} // namespace qor::core
