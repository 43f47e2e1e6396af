#pragma once
#include "calls/network_model_base.h"
#include "datastore/collection.h"
#include "net/endpoints/account.h"

namespace Velnor {

// Data of the home screen from the server: badge counts, banners, offers and the login bonus.
class HomeModel : public NetworkModelBase {
 public:
  Observable<int> NoticeCount{this}, MissionCount{this}, DeliveryItemCount{this};
  Observable<bool> IsExcahngeShop{this};
  Model::Collection<std::vector<Models::HomeBanner>> HomeBanners{this};  // sorted; at most HOME_BANNER_SHOW_LIMIT
  std::vector<Models::OfferWall> OfferWalls;
  LAYOUT_OF(NetworkModelBase, HomeModel);

  Task<> RequestHomeApi();
  Task<> RequestGetLoginBonusApi();  // does nothing if it was already requested today
  Task<bool> GetShopList();
  Task<bool> GetEventQuestSchedules();
  std::vector<Models::OfferWall> GetShowOfferWalls() const;  // not shown yet since the login or the last date change
};

}  // namespace Velnor
