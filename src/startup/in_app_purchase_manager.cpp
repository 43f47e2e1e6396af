#include "startup/in_app_purchase_manager.h"

#include "calls/network_model_base.h"
#include "engine/scene/scenes.h"
#include "net/endpoints/shop.h"

namespace Velnor {

static bool isInitialized = false;

class PurchaseModel : public NetworkModelBase {
 public:
  Task<bool> RequestGetProducts() {
    const auto reply = co_await CallApi(Server::Shop::ShopGetProductsPost);
    co_return reply && !reply->Products.IsNull();
  }
};

bool InAppPurchaseManager::IsInitialized() { return isInitialized; }

Task<bool> InAppPurchaseManager::Initialize() {
  static auto& model = *new Ref<PurchaseModel>;
  if (!model) model = &Object::Create("InAppPurchaseManager", &Scenes::Surviving()).Add<PurchaseModel>();
  isInitialized = co_await model->RequestGetProducts();
  co_return isInitialized;
}

}  // namespace Velnor
