#pragma once
#include "common/constants/shop.h"
#include "common/typed_id.h"

namespace Velnor {

// Which shop the screen opens: one by its id, or else the first of a category.
struct ShopArguments {
  MasterShopId ShopId;
  Server::Const::AppConst::ShopCategory Category = Server::Const::AppConst::ShopCategory::Crystal;
};

}  // namespace Velnor
