/*
 * Demangles a type's name once and keeps the short form, so the returned views stay valid.
 */
#include "engine/object/ClassName.h"
#include <cstdlib>
#include <cxxabi.h>
#include <string>
#include <typeindex>
#include <unordered_map>

namespace velmora {

std::string_view ClassName(const std::type_info& type) {
    static std::unordered_map<std::type_index, std::string> names;
    std::string& name = names[type];
    if (name.empty()) {
        char* full = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
        name = full ? full : type.name();
        std::free(full);
        // Only colons before '<' count: "a::Foo<b::Bar>" becomes "Foo<b::Bar>".
        name.erase(0, name.substr(0, name.find('<')).rfind(':') + 1);
    }
    return name;
}

}
