#pragma once
#include "datastore/shop_data_store.h"
#include "dialog/reward_dialogs.h"
#include "engine/ui/layout_group.h"

// Goods, as all shops show them.
namespace Velnor {

// One of them, at the price of the moment when the list was made.
struct ShopItemData {
  std::shared_ptr<Model::IShopItemData> Data;
  bool IsDiscount = false;
  int DiscountRate = 0;  // per cent

  ShopItemData() = default;
  ShopItemData(std::shared_ptr<Model::IShopItemData> data, DateTime now);
  const Model::IShopItemData* operator->() const { return Data.get(); }

  int GetDiscountPrice() const;
  bool IsCostHardCurrency() const;  // crystals, rubies, money
  bool IsSoldOut() const { return Data->StockCountMax() > 0 && Data->StockCount() <= 0; }
};
std::vector<ShopItemData> FindOpenItems(const Model::IShopData& shop, DateTime now);

std::vector<CommonItem> ContentsOf(const ShopItemData& item);         // what it gives, extras last
std::vector<RewardLine> CreateItemSetList(const ShopItemData& item);  // the same, in words

int CountMoney(const ShopItemData& item);  // what the player has of that in which its price is named
int GetEventShopPoint(int shopId);  // the player's points of the event that this shop belongs to

// Whether the player can pay for it and has room for all that it brings; if not, the message says why. For more crystals there is a
// way, so their lack shows only at the payment.
bool IsAvailableShopItem(const ShopItemData& item, std::string& message);

// The price, with its currency. In a sale the old one stands before it.
class ShopPriceView : public ViewBase {
 public:
  Ref<Image> icon;
  Ref<LayoutGroup> line;
  Ref<Label> priceText, beforePriceText;
  LAYOUT_OF(ViewBase, ShopPriceView, icon, line, priceText, beforePriceText);
  void SetPrice(const ShopItemData& item);

 private:
  Subscription picture;
};

// One good with its picture, its price, and how long and how often there is still one.
class ShopItemView : public TypedViewBase<ShopItemData> {
 public:
  Ref<Image> itemImage, lamp;  // the lamp stands behind what can be bought
  Ref<Object> dark;            // behind what can't
  Ref<Label> itemNameText, discountBanner, labelText, periodText;
  Ref<ShopPriceView> priceView;
  Ref<Label> vipText;  // in place of the price: why it isn't for sale
  LAYOUT_OF(ViewBase, ShopItemView, itemImage, lamp, dark, itemNameText, discountBanner, labelText, periodText, priceView, vipText);
  void Refresh(const ShopItemData& item) override;
  void OnStart() override;
  Stream<ShopItemData> OnClick() const { return click; }  // of one that can be bought; of others it says why not
  void LightUp(float delay);                              // as neon does
  void Flicker();                                         // when it won't be there for long

 private:
  int MissingVipLevel() const;  // 0: none
  void Click();

  ShopItemData item;
  Subscription picture;
  Tween light;
  Subject<ShopItemData> click{this};
};

class ShopItemGridScrollView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, ShopItemGridScrollView);
  Stream<ShopItemData> OnClickItem() const { return clickItem; }
  void SetDataSource(std::vector<ShopItemData> items);
  void ShowOthers();  // the next ones are other goods: from the first on, their lamps go on
  void OnStart() override;

 private:
  bool areOthers = true;
  Subject<ShopItemData> clickItem{this};
  Subscription cells;
};

}  // namespace Velnor
