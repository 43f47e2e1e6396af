#pragma once

// What the VIP levels bring, by the types of AppConst::VipEffectType. Each level adds to those below.
namespace Velnor::VipLevelEffectsExtensions {

int GetTotal(int vipLevel, int type);

// A total counts in per cent where a gain rises or a cost falls.
inline float ToGainRate(int total) { return static_cast<float>(100 - total) / -100 + 1 + 1; }
inline float ToCostRate(int total) { return static_cast<float>(100 - total) / 100; }

}  // namespace Velnor::VipLevelEffectsExtensions
