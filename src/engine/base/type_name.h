#pragma once
#include <string>
#include <typeinfo>

namespace Engine {

std::string TypeName(const std::type_info& type);  // as written in the source, without namespaces
template <class T>
std::string TypeName(const T& object) { return TypeName(typeid(object)); }

}  // namespace Engine
