/*
 * Keeps the server's gacha tables in offers and derives from them the list for the selected
 * category. Replies that carry new tables go through SetGachas to Refresh, which rebuilds the list
 * with FindGachas, repairs the selection and then notifies subscribers; a change of category takes
 * the same path without a request. Drawing and committing share Draw, so both also bring holdings
 * and offers up to date. The tutorial mode must be set before the list is built, because it
 * decides which gachas pass the filter.
 */
#include "gacha/gacha_top_model.h"

#include <ranges>

#include "common/game_constants.h"
#include "common/scene_name.h"
#include "datastore/banner_version_data_store.h"
#include "net/endpoints/account.h"

namespace Velnor {

using Model::GetDataStore;

// ---------------------------------------------------------------- available gachas

std::vector<GachaParameter> GachaTopModel::FindGachas(AppConst::Category category) const {
  constexpr int guaranteed = 2;  // ConfirmMng of the rarity weights for guaranteed draws
  const int tutorialId = Constants::GetInt("GACHA_TUTORIAL_GACHA_ID");
  std::multimap<int, GachaParameter> found;  // sorted by their sequence, like the records
  for (auto& gacha : offers.Gachas) {
    const bool isKnown = gacha.GachaType == AppConst::GachaType::Normal || gacha.GachaType == AppConst::GachaType::Redraw;
    // In the tutorial only the tutorial gacha passes, and otherwise only the others do. With
    // tutorial id 5 and isTutorial false, gacha 5 gives true != false and is skipped.
    if (!isKnown || gacha.Category != category || (gacha.Id == tutorialId) != isTutorial) continue;
    std::multimap<int, GachaRecordParameter> records;
    const auto guaranteedWeights = std::ranges::find_if(
        offers.GachaManagements, [&](auto& table) { return table.GachaId == gacha.Id && table.ConfirmMng == guaranteed; });
    for (auto& detail : offers.GachaDetails) {
      if (detail.GachaId != gacha.Id) continue;
      GachaRecordParameter record{.Gacha = gacha, .Detail = detail, .IsTutorialGacha = isTutorial};
      const auto user = std::ranges::find(offers.UserGachas, detail.Id, &Models::UserGacha::GachaDetailId);
      if (user != offers.UserGachas.end()) record.User = *user;
      if (guaranteedWeights != offers.GachaManagements.end()) record.Management = *guaranteedWeights;
      // Prices in tickets are hidden if the player has too few.
      const auto isShown = [&](int times) { return record.IsOffered(times) && record.HasTickets(times); };
      // One usable choice is enough: a detail that can be shown for ten draws but not for one
      // still gets a record. The multimap keeps details that share a sequence number.
      if (isShown(1) || isShown(10)) records.emplace(detail.Sequence, record);
    }
    const auto all = records | std::views::values;
    // A gacha without a single record is left out, so a listed gacha has at least one detail.
    if (!records.empty()) found.emplace(gacha.Sequence, GachaParameter{gacha, {all.begin(), all.end()}, isTutorial});
  }
  const auto all = found | std::views::values;
  return {all.begin(), all.end()};
}

void GachaTopModel::SetGachas(const auto& reply) {
  TakeOver(offers.Gachas, reply.Gachas);
  TakeOver(offers.GachaDetails, reply.GachaDetails);
  TakeOver(offers.UserGachas, reply.UserGachas);
  // Replies without this table leave the weights of an earlier reply in place.
  if constexpr (requires { reply.GachaManagements; }) TakeOver(offers.GachaManagements, reply.GachaManagements);
  Refresh();
}

// Keeps the selected gacha if it is still available.
void GachaTopModel::Refresh() {
  gachas = FindGachas(*SelectedCategory);
  // The list is replaced before the selection changes, and the event comes last, so subscribers to
  // either can already look up the new gacha.
  if (!GetGacha(*SelectedGachaIdProperty)) SelectedGachaIdProperty.Set(gachas.empty() ? AppConst::InvalidGachaId : gachas[0].Gacha.Id);
  OnChangeGachas.Send();
}

// The pointer leads into gachas and is valid only until the next Refresh. GetGachaDetail returns a
// copy instead, which outlives it.
const GachaParameter* GachaTopModel::GetGacha(int gachaId) const {
  const auto found = std::ranges::find_if(gachas, [=](auto& one) { return one.Gacha.Id == gachaId; });
  return found == gachas.end() ? nullptr : &*found;
}

std::optional<GachaRecordParameter> GachaTopModel::GetGachaDetail(int gachaDetailId) const {
  for (auto& gacha : gachas)
    for (auto& record : gacha.GachaDetailList)
      if (record.Detail.Id == gachaDetailId) return record;
  return {};
}

int GachaTopModel::GetSelectedGachaIndex() const {
  const auto* selected = GetGacha(*SelectedGachaIdProperty);
  return selected ? static_cast<int>(selected - gachas.data()) : -1;
}

void GachaTopModel::SetSelectCategory(AppConst::Category category) {
  SelectedCategory.Set(category);
  Refresh();
}

void GachaTopModel::SetSelectGachaId(int gachaId) {
  // Searches all offers, since the gacha may belong to a category that isn't selected. If the
  // filter hides it, the category still changes, but the selection stays as Refresh left it.
  const auto found = std::ranges::find(offers.Gachas, gachaId, &Models::Gacha::Id);
  if (found == offers.Gachas.end()) return;
  SetSelectCategory(AppConst::Category(found->Category));
  if (GetGacha(gachaId)) SelectedGachaIdProperty.Set(gachaId);
}

void GachaTopModel::SetSelectGachaIdFromIndex(int index) {
  if (index >= 0 && index < std::ssize(gachas)) SelectedGachaIdProperty.Set(gachas[index].Gacha.Id);
}

// ---------------------------------------------------------------- requests

Task<bool> GachaTopModel::RequestGetGachas() {
  // Banner versions are applied before SetGachas sends its event. Their failure doesn't stop the
  // request for the gachas, which alone decides the result.
  if (const auto versions = co_await CallApi(Server::App::AppGetBannerVersionsPost))
    GetDataStore<Model::BannerVersionDataStore>().Apply(versions->BannerVersions);
  const auto reply = co_await CallApi(Server::Gacha::GachaGetGachasPost);
  if (reply) SetGachas(*reply.Data);
  co_return reply.isSuccess;
}

template <class Request, class Response>
Task<GachaTopModel::Drawn> GachaTopModel::Draw(Request request, Server::Endpoint<Request, Response> call) {
  if (!isTutorial && co_await CheckChangeDate(SceneName::Home)) co_return std::nullopt;
  const auto reply = co_await CallApi(request, call);
  if (!reply) co_return std::nullopt;
  if constexpr (requires { reply->UserCharacters; }) {
    const auto needsSlot = [](int category) { return category == AppConst::Category::Character || category == AppConst::Category::Still; };
    // Compares the characters and stills added to the holdings with the drawn items of these two
    // categories. Ten such items with seven new characters and one new still give 8 < 10, so some
    // were sent as presents.
    hasSentPresents = std::ssize(reply->UserCharacters) + std::ssize(reply->UserStills) <
                      std::ranges::count_if(reply->GachaItems, needsSlot, &Models::GachaItemObject::CategoryId);
  }
  // Holdings come first, because SetGachas rebuilds the list and that asks whether the player has
  // enough tickets.
  UpdateHoldings(*reply.Data);
  SetGachas(*reply.Data);
  co_return reply->GachaItems;
}

Task<GachaTopModel::Drawn> GachaTopModel::RequestPlayGacha(GachaPlayParameter parameter) {
  const auto& [detailId, times, isRedraw] = parameter;
  Drawn drawn;
  if (isRedraw) drawn = co_await Draw(Models::PlayRedrawGachaRequest{detailId, times}, Server::Gacha::GachaPlayRedrawGachaPost);
  else drawn = co_await Draw(Models::PlayGachaRequest{detailId, times}, Server::Gacha::GachaPlayGachaPost);
  // Turns undelivered items into the same empty result as a failed call. Draw has already updated
  // holdings and offers by then.
  if (drawn && !EnsureDelivered(*drawn)) drawn.reset();
  co_return drawn;
}

Task<bool> GachaTopModel::RequestCommitGacha(int gachaDetailId) {
  const Drawn kept = co_await Draw(Models::CommitGachaRequest{gachaDetailId}, Server::Gacha::GachaCommitGachaPost);
  co_return kept.has_value();
}

Task<std::shared_ptr<const Models::GetGachaRatesResponse>> GachaTopModel::RequestGachaRates(int gachaId) {
  // Only successful replies are stored, so a failed request is repeated at the next call. The
  // shared pointer lets a caller keep the rates independently of the map.
  if (!rates.contains(gachaId)) {
    if (co_await CheckChangeDate(SceneName::Home)) co_return nullptr;
    const auto reply = co_await CallApi(Models::GetGachaRatesRequest{gachaId}, Server::Gacha::GachaGetGachaRatesPost);
    if (!reply) co_return nullptr;
    rates[gachaId] = std::make_shared<const Models::GetGachaRatesResponse>(*reply.Data);
  }
  co_return rates.at(gachaId);
}

}  // namespace Velnor
