#pragma once
#include <string_view>
#include <typeinfo>

namespace velmora {

std::string_view ClassName(const std::type_info& type);

/// The short name of what the object really is: "WalletController".
template <class T> std::string_view ClassName(const T& object) { return ClassName(typeid(object)); }

}
