#pragma once
#include "common/constants/shop.h"
#include "common/typed_id.h"

namespace Velnor {

// Arguments of the shop screen: a shop by its id, otherwise the first one of a category.
struct ShopArguments {
  MasterShopId ShopId;
  Server::Const::AppConst::ShopCategory Category = Server::Const::AppConst::ShopCategory::Crystal;
};

}  // namespace Velnor
