/*
 * Fills one page of the gacha screen from a GachaParameter. Refresh() sets banners, label, period
 * and text, then hands the price options to the button group, which turns each into up to two
 * draws, of 1 and 10, and spreads them over the large and small buttons. Each button keeps the ids
 * of its draw and sends them when clicked; these streams are merged on the way up to the page. The
 * currency list is filled separately, from a list of price options.
 */
#include "gacha/gacha_page.h"

#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "datastore/owned.h"
#include "datastore/user_data_store.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;

// ---------------------------------------------------------------- draw button

std::string GetConfirmLotteryBalloonText(const GachaRecordParameter& record, int playTimes) {
  if (!record.Management) {
    LogError(Format("確定枠が設定されているのに、gacha_managementsマスタが存在しない : gacha_id={0}, detail_id={1}", record.Gacha.Id, record.Detail.Id));
    return "";
  }
  const auto& table = *record.Management;
  const int weights[] = {table.Rarity1Weight, table.Rarity2Weight, table.Rarity3Weight,
                         table.Rarity4Weight, table.Rarity5Weight, table.Rarity6Weight};
  const auto isPossible = [](int weight) { return weight > 0; };
  const auto* lowest = std::ranges::find_if(weights, isPossible);
  // With weights 0, 0, 90, 10, 0, 0 the lowest possible rarity is 3, from index 2, and the second
  // positive weight adds the text for higher ones. If the guarantee covers exactly the number of
  // draws, that text is left out.
  const bool canBeMore = std::count_if(lowest, std::end(weights), isPossible) > 1 && playTimes != record.Detail.ConfirmLotteryCount;
  const bool isCharacter = record.Gacha.Category == AppConst::Category::Character;
  return TextManager::Format(
      isCharacter ? "GACHA_BUTTON_BALLOON_TEXT_CONFIRM_LOTTERY_CHARA" : "GACHA_BUTTON_BALLOON_TEXT_CONFIRM_LOTTERY_STILL",
      record.IsPaidCrystal() ? Text("GACHA_BUTTON_BALLOON_TEXT_CONFIRM_LOTTERY_PAID_CURRENCY") : "", lowest - weights + 1,
      canBeMore ? Text("GACHA_BUTTON_BALLOON_TEXT_CONFIRM_LOTTERY_GREATER") : "", record.Detail.ConfirmLotteryCount);
}

std::string GetBalloonText(const GachaRecordParameter& record, int playTimes) {
  const bool isUsedUp = record.IsWaitResale();
  // The reset hour comes before other texts. An option for paid crystals shows it only once used
  // up; until then it falls through to the texts on guarantee or payment. Testing IsResale() first
  // keeps GetResaleHour() from throwing.
  if (record.IsPurchaseLimit() && record.IsResale() && (isUsedUp || !record.IsPaidCrystal()))
    return TextManager::Format("GACHA_BUTTON_BALLOON_TEXT_RESALE_HOUR", record.GetResaleHour());
  if (isUsedUp) return "";
  // A guarantee is announced on the ten-draw button, or on the single one if the option has no ten
  // draws.
  if (record.Detail.ConfirmLotteryCount > 0 && (playTimes == 10 || !record.IsOffered(10)))
    return GetConfirmLotteryBalloonText(record, playTimes);
  if (record.IsPaidCrystal()) return Text("GACHA_BUTTON_BALLOON_TEXT_CONFIRM_PAID_CURRENCY");
  return record.IsPurchaseLimit() && !record.IsResale() ? Text("GACHA_BUTTON_BALLOON_TEXT_ONLY_ONCE") : "";
}

void GachaButtonView::OnStart() {
  ViewBase::OnStart();
  // Reads the parameter at the time of the click, so one subscription serves later calls of Set().
  Button().OnClick().Subscribe([this] { OnClickGachaButton.Send(parameter); }).AddTo(*this);
}

void GachaButtonView::Set(const GachaRecordParameter& record, int playTimes) {
  const auto& detail = record.Detail;
  // Set before SetPrice(), which names the detail id in its exception.
  parameter = {detail.Id, playTimes, record.IsRedraw()};
  const bool isOnceADay = detail.PurchaseLimit == 1 && record.IsResale();
  timesText->text = Text(playTimes == 10 ? "GACHA_BUTTON_TEN" : isOnceADay ? "GACHA_BUTTON_ONCE_A_DAY" : "GACHA_BUTTON_ONCE");
  const int price = record.PriceOf(playTimes);
  const bool isCash = detail.Category == AppConst::Category::Currency && detail.ReferenceId == AppConst::CurrencyId::Cash;
  priceIcon->object->SetActive(price > 0 && !isCash);
  if (detail.Category == AppConst::Category::Item) priceIcon->SetItemIcon(detail.ReferenceId);
  else if (!isCash) priceIcon->SetCurrencyIcon(AppConst::CurrencyId(detail.ReferenceId));
  SetPrice(price);
  // Has to follow SetPrice(), as it wraps the text written there.
  if (isCash) priceText->text = TextManager::Format("PURCHASE_HISTORY_FORMAT_UNIT", priceText->text);
  const std::string words = GetBalloonText(record, playTimes);
  balloon->SetActive(!words.empty());
  balloonText->text = words;
  Button().SetGrayout(record.IsWaitResale());
  object->SetActive(true);
}

void GachaButtonView::SetPrice(int price) {
  if (price < 0)
    throw ArgumentError(Format("failed to set a gacha price : gacha detail id = {0} : price = {1}", parameter.GachaDetailId, price));
  priceText->object->SetActive(price > 0);
  // Price 0 means free: just one of the two labels is visible.
  freeText->object->SetActive(!price);
  priceText->text = TextManager::Format("COMMON_SET_COMMA", price);
}

// ---------------------------------------------------------------- page

Stream<GachaPlayParameter> GachaButtonGroupView::OnClickPlay() const {
  // Hidden buttons are merged too, so a subscription stays valid when Set() later shows other
  // draws.
  Stream<GachaPlayParameter> all = largeButton->OnClickGachaButton;
  for (auto& one : gachaButtonViewList) all = Merge(all, Stream<GachaPlayParameter>(one->OnClickGachaButton));
  return all;
}

void GachaButtonGroupView::Set(const GachaParameter& gacha) {
  struct Draw {
    const GachaRecordParameter* record;
    int times;
  };
  std::vector<Draw> draws;
  for (auto& record : gacha.GachaDetailList) {
    for (int times : {1, 10}) {
      // A ticket option disappears when tickets are short, while a crystal option stays. The
      // tutorial offers single draws only.
      if (record.IsOffered(times) && record.HasTickets(times) && !(gacha.IsTutorialGacha && times == 10)) draws.push_back({&record, times});
    }
  }
  // Hidden first, because Set() turns a button on again and buttons without a draw must stay off.
  largeButton->object->SetActive(false);
  for (auto& one : gachaButtonViewList) one->object->SetActive(false);
  if (draws.empty()) return;
  // Pairs compare the draw count first, then the price: 10 draws for 0 beat 1 for 300, and 10 for
  // 3000 beat both.
  const auto dearest = std::ranges::max_element(draws, {}, [](auto& draw) {
    return std::pair(draw.times, draw.record->PriceOf(draw.times));
  });
  largeButton->Set(*dearest->record, dearest->times);
  // Comes after the last use of dearest, which the erasure invalidates; the remaining draws keep
  // their list order.
  draws.erase(dearest);
  for (std::size_t i = 0; i < draws.size(); ++i) {
    const auto [record, times] = draws[i];
    if (i == gachaButtonViewList.size())
      return LogErrorOnce(Format("ボタンが配置できなかった : gacha detail id is {0} : IsOnceFree = {1}", record->Detail.Id, record->Detail.IsOnceFree));
    gachaButtonViewList[i]->Set(*record, times);
  }
}

void GachaCurrencyListView::SetLabels(const std::vector<GachaRecordParameter>& details) {
  using Money = AppConst::CurrencyId;
  std::size_t count = 0;
  std::set<std::pair<int, int>> shown;
  const auto add = [&](AppConst::Category category, int referenceId, const char* name) {
    // Several options can take the same ticket, which gets one label. The category belongs to the
    // key because ids of different categories could coincide.
    if (!shown.insert({category, referenceId}).second) return;
    if (count == labels.size()) return LogErrorOnce("これ以上ラベルを表示できません");
    labels[count]->Set(category, referenceId, Text(name), Model::CountOwned(category, referenceId));
    labels[count++]->Show();
  };
  const auto pays = [&](Money money) {
    return std::ranges::any_of(details, [=](auto& one) {
      return one.Detail.Category == AppConst::Category::Currency && one.Detail.ReferenceId == money;
    });
  };
  for (auto& label : labels) label->Hide();
  const bool hasFree = pays(Money::FreeCrystal);
  if (hasFree) add(AppConst::Category::Currency, Money::FreeCrystal, "GACHA_CURRENCY_LABEL_FREE_CRYSTAL");
  // Accepting free crystals also brings up the paid balance, whereas a gacha for paid crystals
  // shows that without the free one.
  if (hasFree || pays(Money::Crystal)) add(AppConst::Category::Currency, Money::Crystal, "GACHA_CURRENCY_LABEL_PAID_CRYSTAL");
  for (auto& one : details) {
    if (one.Detail.Category != AppConst::Category::Item) continue;
    const int id = one.Detail.ReferenceId;
    const bool isTen = id == MasterConst::GachaTicketId::CharaGachaTicketTen || id == MasterConst::GachaTicketId::StillGachaTicketTen;
    add(AppConst::Category::Item, id, isTen ? "GACHA_CURRENCY_LABEL_TEN_TICKET" : "GACHA_CURRENCY_LABEL_ONE_TICKET");
  }
}

static const char* NameOfKind(int leftUiType) {  // null: no label
  switch (IconGachaTabKind(leftUiType)) {
    case IconGachaTabKind::Normal: return nullptr;
    case IconGachaTabKind::Update: return "GACHA_KIND_UPDATE";
    case IconGachaTabKind::Pickup: return "GACHA_KIND_PICKUP";
    case IconGachaTabKind::Fes: return "GACHA_KIND_FES";
    case IconGachaTabKind::Stepup: return "GACHA_KIND_STEPUP";
    case IconGachaTabKind::Box: return "GACHA_KIND_BOX";
  }
  // Reached for values outside the enum, since its cases all return; they get no label, like
  // Normal.
  LogErrorOnce(Format("未知のタイプ値です。 type is {0}", leftUiType));
  return nullptr;
}

void GachaListScrollItemView::Refresh(const GachaParameter& parameter) {
  constexpr int maxGachaYear = 2050;  // an end from this year on means that there is none
  const auto& gacha = parameter.Gacha;
  // IdOnClick() reads this at click time, so its streams follow the gacha on display.
  gachaId = gacha.Id;
  topImageLoad = GachaLoader::LoadGachaTopBanner(gacha.ImageTop, *topImage);
  titleImageLoad = GachaLoader::LoadGachaTitleBanner(gacha.ImageTitle, *titleImage);
  if (parameter.IsTutorialGacha) sheet->transform.size.y = -sheet->transform.position.y;  // up to the top edge: the header is hidden
  const char* name = NameOfKind(gacha.LeftUiType);
  kind->SetActive(name != nullptr);
  kindText->text = name ? Text(name) : "";
  // An end in 2049 is shown and one in 2050 hidden, while a missing end shows the text for an
  // indefinite period.
  period->SetActive(!parameter.IsTutorialGacha && (!gacha.EndAt || gacha.EndAt->Year() < maxGachaYear));
  periodText->text = gacha.EndAt ? TextManager::Format("GACHA_DETAIL_PERIOD_FORMAT", DateTimeUtility::ToYMDHM_JP(*gacha.EndAt))
                                 : Text("GACHA_DETAIL_PERIOD_INDEFINITE");
  informationText->text = gacha.Information;
  provisionRateButton->object->SetActive(gacha.GachaType != AppConst::GachaType::Redraw);
  buttons->Set(parameter);
}

}  // namespace Velnor
