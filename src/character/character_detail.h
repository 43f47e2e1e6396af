#pragma once
#include <vector>

#include "common/typed_id.h"

namespace Velnor {

struct CharacterDetailArguments {
  std::vector<UserCharacterId> ids;  // characters that the player can page through
  UserCharacterId shown;

  static inline UserCharacterId seenLast;  // the list scrolls to it when the player returns
};

}  // namespace Velnor
