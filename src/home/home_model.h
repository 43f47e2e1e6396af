#pragma once
#include "calls/network_model_base.h"
#include "datastore/collection.h"
#include "net/endpoints/account.h"

namespace Velnor {

// What the server says of today: what waits for the player, banners, offers, the day's bonus.
class HomeModel : public NetworkModelBase {
 public:
  Observable<int> NoticeCount{this}, MissionCount{this}, DeliveryItemCount{this};
  Observable<bool> IsExcahngeShop{this};
  Model::Collection<std::vector<Models::HomeBanner>> HomeBanners{this};  // in their order, as many as are shown
  std::vector<Models::OfferWall> OfferWalls;
  LAYOUT_OF(NetworkModelBase, HomeModel);

  Task<> RequestHomeApi();
  Task<> RequestGetLoginBonusApi();  // on a new day
  Task<bool> GetShopList();
  Task<bool> GetEventQuestSchedules();
  std::vector<Models::OfferWall> GetShowOfferWalls() const;  // those that the player hasn't answered today

  // For the whole run of the game: a login begins anew.
  static void AddReadOfferWall(const Models::OfferWall& offerWall) { alreadyReadOfferWallIds.push_back(offerWall.Id); }
  static void ClearAlreadyReadOfferWallIds() { alreadyReadOfferWallIds.clear(); }
  static void SetLastAccessDateTime(DateTime dateTime) { lastAccessDateTime = dateTime; }
  static inline bool IsReceivePvpReward = false;
  // The day's bonus until the player has seen it: he may be on his way elsewhere as it comes.
  static inline auto& UnseenLoginBonus = *new std::optional<Models::GetLoginBonusResponse>;

 private:
  static inline auto& alreadyReadOfferWallIds = *new std::vector<int>;
  static inline DateTime lastAccessDateTime;
};

}  // namespace Velnor
