/*
 * The number of opponents for matches and the categories of boost effects.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t PvpMatchOpponentCount = 5;

CONSTANTS(BoostStillEffectCategory, Atk = 1, Hp = 2, PvpPoint = 3, Exp = 4)

}  // namespace Server::Const::AppConst
