#pragma once

// Effects of the VIP levels, by AppConst::VipEffectType. They are cumulative: each level adds to those below.
namespace Velnor::VipLevelEffectsExtensions {

int GetTotal(int vipLevel, int type);

// Convert a total in percent to a factor. For 20 %, gains are multiplied by 1.2 and costs by 0.8.
inline float ToGainRate(int total) { return static_cast<float>(100 - total) / -100 + 1 + 1; }
inline float ToCostRate(int total) { return static_cast<float>(100 - total) / 100; }

}  // namespace Velnor::VipLevelEffectsExtensions
