#pragma once
#include "engine/base/math.h"

namespace Velnor {

// What a good of the shop costs in a sale, as game and server count it: what is taken off is rounded up.
inline int PriceInSale(int price, int percentOff) {
  return price + Engine::FloorToInt(static_cast<float>(int64_t{price} * percentOff) * -0.01f);
}

}  // namespace Velnor
