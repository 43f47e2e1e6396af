#pragma once
#include "calls/network_model_base.h"
#include "gacha/gacha.h"
#include "net/endpoints/shop.h"

namespace Velnor {

// All gachas that the player can draw from, one category at a time, and one of its pages.
class GachaTopModel : public NetworkModelBase {
 public:
  Observable<AppConst::Category> SelectedCategory{this, AppConst::Category::Character};
  Observable<int> SelectedGachaIdProperty{this};
  Subject<> OnChangeGachas{this};  // another category, or another state of them
  LAYOUT_OF(NetworkModelBase, GachaTopModel);

  void SetTutorial(bool value) { isTutorial = value; }
  const std::vector<GachaParameter>& Gachas() const { return gachas; }  // of the selected category, in their order
  const GachaParameter* GetGacha(int gachaId) const;
  std::optional<GachaRecordParameter> GetGachaDetail(int gachaDetailId) const;  // none: it isn't offered any more
  int GetSelectedGachaIndex() const;
  int GetSelectedGachaBGM() const { return gachas.empty() ? 0 : gachas[0].Gacha.BgmCueId; }  // one for all pages of the category

  void SetSelectCategory(AppConst::Category category);
  void SetSelectGachaId(int gachaId);  // whatever category it belongs to; one that isn't there changes nothing
  void SetSelectGachaIdFromIndex(int index);

  // None, or false: the player has been told why.
  using Drawn = std::optional<std::vector<Models::GachaItemObject>>;
  Task<bool> RequestGetGachas();
  Task<Drawn> RequestPlayGacha(GachaPlayParameter parameter);
  bool HasSentPresents() const { return hasSentPresents; }  // not all of the last draw has found room
  Task<bool> RequestCommitGacha(int gachaDetailId);  // the last draw of one that can be drawn again belongs to the player
  Task<std::shared_ptr<const Models::GetGachaRatesResponse>> RequestGachaRates(int gachaId);  // once for each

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
