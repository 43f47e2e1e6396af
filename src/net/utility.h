#pragma once
#include <string>

#include "engine/base/error.h"

namespace Server::Utility {

// Converts a flag, which is a number on the wire and in the master tables. Throws unless it is 0 or 1.
inline bool IntToBool(int value) {
  if (value != 0 && value != 1) throw Engine::OutOfRange("valueは0か1です。value=" + std::to_string(value));
  return value;
}

}  // namespace Server::Utility
