#pragma once
#include "dialog/dialog.h"
#include "engine/ui/scroll_area.h"
#include "gacha/gacha.h"
#include "net/endpoints/shop.h"
#include "ui/facts.h"

// Rates of a gacha, computed from the weights that the server uses.
namespace Velnor {

struct GachaIndividualRate {
  int Rarity = 0;
  std::string Name;
  int Attribute = 0;  // characters only
  float Rate = 0;     // 0 to 1
};

struct GachaProvisionRateDialogParameters {
  struct Table {
    std::vector<std::pair<int, float>> Rates;  // by rarity, the highest first
    std::vector<GachaIndividualRate> IndividualRates;
  };
  AppConst::Category Category{};
  Table Normal, Confirm;  // Confirm: rates of the guaranteed draws
  bool HaveOneTimes = false, HaveTenTimes = false;  // single draws, draws of ten are offered
};
GachaProvisionRateDialogParameters CreateProvisionRateParameters(const GachaParameter& gacha, const Models::GetGachaRatesResponse& rates);
std::string RateParTruncateToString(float itemRate);  // percentage, truncated to four decimals

// Row of the rate list: an item and its rate.
class GachaRateContentListItemReceiver : public ViewBase {
 public:
  Ref<Label> itemName, rate, attributeName;
  Ref<FactImage> attribute;
  LAYOUT_OF(ViewBase, GachaRateContentListItemReceiver, itemName, rate, attributeName, attribute);
  void SetText(Color backgroundColor, const GachaIndividualRate& line, AppConst::Category category);
};

class GachaProvisionRateDialogView : public VelnorDialogViewBase<GachaProvisionRateDialogParameters> {
 public:
  Ref<ScrollArea> scroll;
  Ref<Label> headingLine, rateLine, noteLine;  // templates that are copied for each line, like the next two
  Ref<GachaRateContentListItemReceiver> columnsLine, itemLine;
  Ref<VelnorButton> closeButton;
  LAYOUT_OF(CustomDialogViewBase, GachaProvisionRateDialogView, scroll, headingLine, rateLine, noteLine, columnsLine, itemLine,
            closeButton);
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const GachaProvisionRateDialogParameters& parameters) override;

 private:
  template <class View>
  View& AddLine(const Ref<View>& pattern);
  void InstantiateRateItem(const GachaProvisionRateDialogParameters::Table& table, AppConst::Category category);
  void InstantiateIndividualRateItems(const GachaProvisionRateDialogParameters::Table& table, AppConst::Category category);
  std::vector<Ref<Object>> lines;
};

}  // namespace Velnor
