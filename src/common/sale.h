#pragma once
#include "engine/base/math.h"

namespace Velnor {

// Price of a shop item in a sale, for client and server. The discount is rounded up.
inline int PriceInSale(int price, int percentOff) {
  return price + Engine::FloorToInt(static_cast<float>(int64_t{price} * percentOff) * -0.01f);
}

}  // namespace Velnor
