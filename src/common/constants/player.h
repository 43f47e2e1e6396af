/*
 * Length limits for a player's nickname and profile text, the kinds of profile icons, and the
 * types and views of login bonuses.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t UserNicknameMaxLength = 12, UserProfileTextMaxLength = 200;

CONSTANTS(ProfileIconCategories, Character = 1, Team = 2)
CONSTANTS(LoginBonusType, Beginner = 1, Normal = 2, Loop = 3)

}  // namespace Server::Const::AppConst

namespace Server::Const::MasterConst {

CONSTANTS(LoginBonusViewType, Day = 1, Week = 2)

}  // namespace Server::Const::MasterConst
