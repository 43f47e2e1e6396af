#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t InvalidGachaId = 0;
constexpr int32_t GachaResaleHourNone = 999;  // value of GachaDetail::ResaleHour: the purchase limit is never reset

CONSTANTS(GachaType, Normal = 1, Box = 2, Step = 3, Redraw = 99)

}  // namespace Server::Const::AppConst

namespace Server::Const::MasterConst {

inline constexpr const char* GachaRateFourRarityNotation = "(SP)";

// items that pay for a draw
CONSTANTS(GachaTicketId, CharaGachaTicketOne = 1201001, CharaGachaTicketTen = 1201002, StillGachaTicketOne = 1201003,
          StillGachaTicketTen = 1201004)

}  // namespace Server::Const::MasterConst
