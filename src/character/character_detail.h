#pragma once
#include <vector>

#include "common/typed_id.h"

namespace Velnor {

struct CharacterDetailArguments {
  std::vector<UserCharacterId> ids;  // those that one can page through
  UserCharacterId shown;

  static inline UserCharacterId seenLast;  // where the list goes on when one comes back
};

}  // namespace Velnor
