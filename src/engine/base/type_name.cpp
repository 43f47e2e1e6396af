/*
 * Demangles the name of a type and strips the qualifiers in front of it, falling back to the raw
 * name if demangling fails.
 */
#include "engine/base/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace Engine {

std::string TypeName(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  const std::string name = text ? text.get() : type.name();
  const auto arguments = name.find('<');  // template arguments may keep their namespaces
  // Searches backwards from the `<`, so `A::B<C::D>` becomes `B<C::D>`; without a `<`, it searches
  // the whole name.
  const auto last = name.rfind("::", arguments);
  return last == std::string::npos ? name : name.substr(last + 2);
}

}  // namespace Engine
