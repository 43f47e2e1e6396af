#pragma once
#include "calls/network_model_base.h"
#include "gacha/gacha.h"
#include "net/endpoints/shop.h"

namespace Velnor {

// The available gachas, with the selected category and the selected gacha.
class GachaTopModel : public NetworkModelBase {
 public:
  Observable<AppConst::Category> SelectedCategory{this, AppConst::Category::Character};
  Observable<int> SelectedGachaIdProperty{this};
  Subject<> OnChangeGachas{this};  // another category, or new data
  LAYOUT_OF(NetworkModelBase, GachaTopModel);

  void SetTutorial(bool value) { isTutorial = value; }
  const std::vector<GachaParameter>& Gachas() const { return gachas; }  // of the selected category, by their sequence
  const GachaParameter* GetGacha(int gachaId) const;
  std::optional<GachaRecordParameter> GetGachaDetail(int gachaDetailId) const;  // empty: not offered anymore
  int GetSelectedGachaIndex() const;
  int GetSelectedGachaBGM() const { return gachas.empty() ? 0 : gachas[0].Gacha.BgmCueId; }  // the same for all gachas of a category

  void SetSelectCategory(AppConst::Category category);
  void SetSelectGachaId(int gachaId);  // also selects its category; ignored if it isn't offered
  void SetSelectGachaIdFromIndex(int index);

  // An empty result, or false, means a failure that the player has been shown.
  using Drawn = std::optional<std::vector<Models::GachaItemObject>>;
  Task<bool> RequestGetGachas();
  Task<Drawn> RequestPlayGacha(GachaPlayParameter parameter);
  bool HasSentPresents() const { return hasSentPresents; }  // some results of the last draw went to the present box, for lack of free slots
  Task<bool> RequestCommitGacha(int gachaDetailId);  // accepts the last result of a gacha that can be redrawn
  Task<std::shared_ptr<const Models::GetGachaRatesResponse>> RequestGachaRates(int gachaId);  // cached for each gacha

 private:
  template <class Request, class Response>
  Task<Drawn> Draw(Request request, Server::Endpoint<Request, Response> call);
  void SetGachas(const auto& reply);
  std::vector<GachaParameter> FindGachas(AppConst::Category category) const;
  void Refresh();

  bool isTutorial = false, hasSentPresents = false;
  Models::GetGachasResponse offers;
  std::vector<GachaParameter> gachas;
  std::map<int, std::shared_ptr<const Models::GetGachaRatesResponse>> rates;
};

}  // namespace Velnor
