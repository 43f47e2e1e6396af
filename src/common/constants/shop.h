#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

// the tabs of the shop
CONSTANTS(ShopCategory, None = 0, Crystal = 1, Item = 2, Exchange = 3, EventExchange = 4, SetItems = 5, Vip = 6, Pvp = 7)
// means of payment for shop items
CONSTANTS(PriceCategory, Cash = 1, Crystal = 2, Gold = 3, Point = 4)
CONSTANTS(OfferWallCategory, Event = 0, Gacha = 1, Shop = 2, Notice = 99)

}  // namespace Server::Const::AppConst
