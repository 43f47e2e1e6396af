#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/math.h"

namespace Velnor::AutoMaterialSelect {

// What can be spent: the worth of one, how many there are, and how many are chosen.
template <class T>
concept IMaterial = requires(T one) {
  { one.Value } -> std::convertible_to<float>;
  one.SelectCount = one.MaxCount;
};

// Chooses so many of each that their worth comes close to the target: the most valuable first as long as they fit, then small ones to
// reach it, and in the end whatever small ones have become needless. The largest come first afterwards.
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
