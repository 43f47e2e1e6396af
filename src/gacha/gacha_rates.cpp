/*
 * Turns the lottery weights sent by the server into the probabilities that players see, and lays
 * them out as a scrolling list. CreateProvisionRateParameters builds one table for normal draws
 * and one for guaranteed draws: weights first become a rate for each rarity, which is then split
 * among the items of that rarity. The dialog view takes the result in SetParameters and copies a
 * template line for each heading, rate, note and item. An empty Confirm.Rates tells the view to
 * leave out everything about guaranteed draws.
 */
#include "gacha/gacha_rates.h"

#include <cmath>

#include "common/color_type.h"
#include "common/constants/characters.h"
#include "common/text_manager.h"
#include "engine/base/format.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/stills.h"

namespace Velnor {

using Parameters = GachaProvisionRateDialogParameters;

// ---------------------------------------------------------------- rates from weights

static std::vector<std::pair<int, float>> GetRatesByRarity(const Models::GachaManagement& table) {
  // Index 0 holds rarity 1, hence the rarity - 1 in the loop below.
  const int weights[] = {table.Rarity1Weight, table.Rarity2Weight, table.Rarity3Weight,
                         table.Rarity4Weight, table.Rarity5Weight, table.Rarity6Weight};
  int total = 0;
  for (const int weight : weights) total += weight;
  std::vector<std::pair<int, float>> rates;
  // Rarities of weight 0 are left out, so nothing is divided when all weights are 0. Weights 0, 0,
  // 90, 8, 2, 0 add up to 100 and give (5, 0.02), (4, 0.08), (3, 0.9). Counting down puts the
  // lowest possible rarity last, where SetParameters reads it with back().
  for (int rarity = 6; rarity >= 1; --rarity)
    if (const int weight = weights[rarity - 1]) rates.emplace_back(rarity, static_cast<float>(weight) / static_cast<float>(total));
  return rates;
}

// Leaves Rate at 0; GetIndividualRates sets it right after the call.
static GachaIndividualRate Describe(const Models::GachaCharacterLottery& lottery) {
  constexpr int special = 4;  // initial rarity that only special characters have
  const auto& row = MasterDataManager::Get<MasterData::Characters>().FindOrEmpty(lottery.CharacterId);
  const std::string title = row.Title.empty() ? "" : row.Title + " ";
  const std::string suffix = row.InitialRarity == special ? std::string(" ") + MasterConst::GachaRateFourRarityNotation : "";
  return {lottery.Rarity, title + row.Name + suffix, row.Attribute};
}
static GachaIndividualRate Describe(const Models::GachaStillLottery& lottery) {
  return {lottery.Rarity, MasterDataManager::Get<MasterData::Stills>().FindOrEmpty(lottery.StillId).Name};
}

// Splits the rate of each rarity in proportion to the weights of its items. If rarity 5 has the
// rate 0.02 and two items of weights 1 and 3, sum is 4 and they get 0.005 and 0.015. The result
// follows the order of rates, so the highest rarity comes first here too, and lotteries of a
// rarity that is missing from rates are left out.
static std::vector<GachaIndividualRate> GetIndividualRates(const std::vector<std::pair<int, float>>& rates, const auto& lotteries) {
  std::vector<GachaIndividualRate> all;
  for (const auto [rarity, rate] : rates) {
    int sum = 0;
    for (auto& lottery : lotteries)
      if (lottery.Rarity == rarity) sum += lottery.Weight;
    for (auto& lottery : lotteries) {
      if (lottery.Rarity != rarity) continue;
      all.push_back(Describe(lottery));
      all.back().Rate = static_cast<float>(lottery.Weight) / static_cast<float>(sum) * rate;
    }
  }
  return all;
}

Parameters CreateProvisionRateParameters(const GachaParameter& gacha, const Models::GetGachaRatesResponse& rates) {
  Parameters parameters{.Category = AppConst::Category(gacha.Gacha.Category)};
  bool hasGuaranteedDraw = false;
  for (auto& record : gacha.GachaDetailList) {
    parameters.HaveOneTimes |= record.IsOffered(1);
    parameters.HaveTenTimes |= record.IsOffered(10);
    hasGuaranteedDraw |= record.Detail.ConfirmLotteryCount > 0;
  }
  for (auto& management : rates.GachaManagements) {
    const bool isNormal = management.ConfirmMng == 1;
    // The table for guaranteed draws is ignored unless at least one record of this gacha has such
    // a draw.
    if (!isNormal && !hasGuaranteedDraw) continue;
    auto& table = isNormal ? parameters.Normal : parameters.Confirm;
    table.Rates = GetRatesByRarity(management);
    // Normal and guaranteed draws share the same lotteries; they differ in the rates by rarity
    // that are split among them.
    table.IndividualRates = parameters.Category == AppConst::Category::Character
                                ? GetIndividualRates(table.Rates, rates.GachaCharacterLotteries)
                                : GetIndividualRates(table.Rates, rates.GachaStillLotteries);
  }
  return parameters;
}

std::string RateParTruncateToString(float itemRate) {
  constexpr double digits = 10000;
  const float percent = itemRate * 100;
  // Cuts digits off instead of rounding: 0.0123456 is 1.23456 percent, times 10000 is 12345.6,
  // which becomes 12345 and is shown as 1.2345%.
  return Format("{0:0.0000}%", std::trunc(digits * percent) / digits);
}

// ---------------------------------------------------------------- dialog

void GachaRateContentListItemReceiver::SetText(Color backgroundColor, const GachaIndividualRate& line, AppConst::Category category) {
  object->Get<Image>()->color = backgroundColor;
  itemName->text = Format("★{0} {1}", line.Rarity, line.Name);
  rate->text = RateParTruncateToString(line.Rate);
  attribute->object->SetActive(category == AppConst::Category::Character);
  attribute->Show({.Attribute = MasterConst::Attribute(line.Attribute)});
  // Indexed by the attribute number, 0 to 4. For a character, at() throws on any other number; for
  // a still, the lookup is not reached.
  static constexpr std::array words{"COMMON_CHAR_ATTRIBUTE_TEXT_NONE", "COMMON_CHAR_ATTRIBUTE_TEXT_SPIRIT",
                                    "COMMON_CHAR_ATTRIBUTE_TEXT_TECHNIQUE", "COMMON_CHAR_ATTRIBUTE_TEXT_PHYSICAL",
                                    "COMMON_CHAR_ATTRIBUTE_TEXT_GENERIC"};
  attributeName->text = category == AppConst::Category::Character ? Text(words.at(line.Attribute)) : "";
}

// Copies the template into the scroll area and returns the view on the copy, so that the caller
// can fill it. The copy is also recorded in lines, which is how SetParameters finds it for
// removal.
template <class View>
View& GachaProvisionRateDialogView::AddLine(const Ref<View>& pattern) {
  Object& line = Copy(*pattern->object, scroll->content.Get());
  line.SetActive(true);
  lines.push_back(&line);
  return *line.Get<View>();
}

void GachaProvisionRateDialogView::InstantiateRateItem(const Parameters::Table& table, AppConst::Category category) {
  const char* name = category == AppConst::Category::Character ? "GACHA_RATE_DIALOG_CATEGORY_CHARACTER"
                                                               : "GACHA_RATE_DIALOG_CATEGORY_STILL";
  for (const auto [rarity, rate] : table.Rates) AddLine(rateLine).text = Format("★{0}{1}({2}%)", rarity, Text(name), rate * 100);
}

void GachaProvisionRateDialogView::InstantiateIndividualRateItems(const Parameters::Table& table, AppConst::Category category) {
  const bool isCharacter = category == AppConst::Category::Character;
  auto& columns = AddLine(columnsLine);
  columns.itemName->text = Text(isCharacter ? "GACHA_RATE_DIALOG_LIST_HEADER_TITLE_CHARACTER"
                                            : "GACHA_RATE_DIALOG_LIST_HEADER_TITLE_STILL");
  columns.object->Find("attributeColumn")->SetActive(isCharacter);
  bool isDark = false;
  for (auto& one : table.IndividualRates) {
    // Flipped before use, so the first row is the dark one.
    isDark = !isDark;
    AddLine(itemLine).SetText(GetColor(isDark ? ColorType::GachaRateDialogDarkGray : ColorType::GachaRateDialogGray), one, category);
  }
}

void GachaProvisionRateDialogView::SetParameters(const Parameters& parameters) {
  // Binds by position: the names must follow the field order of
  // GachaProvisionRateDialogParameters.
  const auto& [category, normal, confirm, hasOne, hasTen] = parameters;
  // Removes the lines of an earlier call, which would otherwise stay above the new ones.
  for (auto& line : lines) line->DetachAndDestroy();
  lines.clear();
  const auto add = [this](const Ref<Label>& pattern, const char* text, auto... values) {
    AddLine(pattern).text = TextManager::Format(text, values...);
  };
  add(headingLine, "GACHA_RATE_DIALOG_SINGLE_RATES_TITLE");
  InstantiateRateItem(normal, category);
  if (!confirm.Rates.empty()) {
    add(noteLine, hasOne ? "GACHA_RATE_DIALOG_SINGLE_RATES_WARNING_2" : "GACHA_RATE_DIALOG_ONLY_TEN_SINGLE_RATES_WARNING_2");
    add(headingLine, "GACHA_RATE_DIALOG_BUNDLE_RATES_TITLE");
    InstantiateRateItem(confirm, category);
    // Rates runs from high to low, so back() is the lowest rarity that a guaranteed draw can give,
    // such as 4 for rates of 6, 5 and 4. The check for an empty table above makes back() valid.
    add(noteLine, confirm.Rates.size() == 1 ? "GACHA_RATE_DIALOG_BUNDLE_CONFIRM_RATES_WARNING" : "GACHA_RATE_DIALOG_BUNDLE_RATES_WARNING",
        confirm.Rates.back().first);
  }
  add(headingLine, hasTen ? "GACHA_RATE_DIALOG_SINGLES_LIST_TITLE" : "GACHA_RATE_DIALOG_ONETIME_SINGLES_LIST_TITLE",
      normal.IndividualRates.size());
  InstantiateIndividualRateItems(normal, category);
  if (!confirm.Rates.empty()) {
    add(headingLine, "GACHA_RATE_DIALOG_BUNDLES_LIST_TITLE", confirm.IndividualRates.size());
    InstantiateIndividualRateItems(confirm, category);
  }
  add(noteLine, "GACHA_RATE_DIALOG_WARNING");
}

}  // namespace Velnor
