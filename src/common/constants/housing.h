/*
 * Limits for wallpapers and the length of a name, and the three extension sizes.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t MaxWallpaperPosition = 5, UserVuvoNameMaxLength = 24;

CONSTANTS(VuvoExtendedSizes, SizeS = 1, SizeM = 2, SizeL = 3)

}  // namespace Server::Const::AppConst
