#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/math.h"

namespace Velnor::AutoMaterialSelect {

// Kind of material: the value of one, the number available and the number selected.
template <class T>
concept IMaterial = requires(T one) {
  { one.Value } -> std::convertible_to<float>;
  one.SelectCount = one.MaxCount;
};

// Selects materials whose total value is close to the target: first the most valuable ones that fit, then small ones until the target is
// reached. Finally removes small ones that are no longer needed. Sorts the materials by value, in descending order.
template <IMaterial T>
void CalcSelectCount(std::vector<T>& materials, float targetValue) {
  std::ranges::sort(materials, std::ranges::greater(), &T::Value);
  float left = targetValue;
  const auto take = [&left](T& one, int count) {
    one.SelectCount += count;
    left -= one.Value * static_cast<float>(count);
  };
  for (T& one : materials)
    if (left >= one.Value) take(one, std::min(Engine::FloorToInt(left / one.Value), one.MaxCount - one.SelectCount));
  for (auto one = materials.rbegin(); one != materials.rend() && left > 0; ++one)
    take(*one, std::min(Engine::ToInt(std::ceil(left / one->Value)), one->MaxCount - one->SelectCount));
  for (auto one = materials.rbegin(); one != materials.rend() && -left > one->Value; ++one)
    take(*one, -std::min(Engine::ToInt(std::ceil(-left / one->Value)), one->SelectCount));
}

}  // namespace Velnor::AutoMaterialSelect
