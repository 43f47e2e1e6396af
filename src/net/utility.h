#pragma once
#include <string>

#include "engine/base/error.h"

namespace Server::Utility {

// Flags travel and stand in the master tables as numbers.
inline bool IntToBool(int value) {
  if (value != 0 && value != 1) throw Engine::OutOfRange("valueは0か1です。value=" + std::to_string(value));
  return value;
}

}  // namespace Server::Utility
