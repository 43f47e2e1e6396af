#pragma once
#include "datastore/shop_data_store.h"
#include "dialog/reward_dialogs.h"
#include "engine/ui/layout_group.h"

// Shop items and their views, used by all shops.
namespace Velnor {

// A shop item, with the discount that was valid when the list was created.
struct ShopItemData {
  std::shared_ptr<Model::IShopItemData> Data;
  bool IsDiscount = false;
  int DiscountRate = 0;  // percent

  ShopItemData() = default;
  ShopItemData(std::shared_ptr<Model::IShopItemData> data, DateTime now);
  const Model::IShopItemData* operator->() const { return Data.get(); }

  int GetDiscountPrice() const;
  bool IsCostHardCurrency() const;  // the price is in crystals, rubies or money
  bool IsSoldOut() const { return Data->StockCountMax() > 0 && Data->StockCount() <= 0; }
};
std::vector<ShopItemData> FindOpenItems(const Model::IShopData& shop, DateTime now);  // items on sale now, including sold-out ones

std::vector<CommonItem> ContentsOf(const ShopItemData& item);         // items that it grants, bonuses last
std::vector<RewardLine> CreateItemSetList(const ShopItemData& item);  // the same as rows for dialogs

int CountMoney(const ShopItemData& item);  // the player's balance of the currency or item that the price is in
int GetEventShopPoint(int shopId);  // the player's points of the event that this shop belongs to

// Checks that the player can pay and has free slots for the contents; otherwise sets `message`. Balances of crystals and rubies aren't
// checked: the payment dialog does that, and offers to get more.
bool IsAvailableShopItem(const ShopItemData& item, std::string& message);

// Price with its currency; in a sale also the regular price.
class ShopPriceView : public ViewBase {
 public:
  Ref<Image> icon;
  Ref<LayoutGroup> line;
  Ref<Label> priceText, beforePriceText;
  LAYOUT_OF(ViewBase, ShopPriceView, icon, line, priceText, beforePriceText);
  void SetPrice(const ShopItemData& item);

 private:
  Subscription imageLoad;
};

// A shop item with its image, price, remaining time and stock.
class ShopItemView : public TypedViewBase<ShopItemData> {
 public:
  Ref<Image> itemImage, lamp;  // lamp: background of available items
  Ref<Object> dark;            // background of unavailable items
  Ref<Label> itemNameText, discountBanner, labelText, periodText;
  Ref<ShopPriceView> priceView;
  Ref<Label> vipText;  // replaces the price: reason why the item is unavailable
  LAYOUT_OF(ViewBase, ShopItemView, itemImage, lamp, dark, itemNameText, discountBanner, labelText, periodText, priceView, vipText);
  void Refresh(const ShopItemData& item) override;
  void OnStart() override;
  Stream<ShopItemData> OnClick() const { return click; }  // only of available items; others show the reason
  void LightUp(float delay);                              // the lamp flickers on, like neon
  void Flicker();                                         // does nothing for items without an end date

 private:
  int MissingVipLevel() const;  // level that the item requires; 0: reached
  void Click();

  ShopItemData item;
  Subscription imageLoad;
  Tween light;
  Subject<ShopItemData> click{this};
};

class ShopItemGridScrollView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, ShopItemGridScrollView);
  Stream<ShopItemData> OnClickItem() const { return clickItem; }
  void SetDataSource(std::vector<ShopItemData> items);
  void PrepareNewList();  // call it before SetDataSource() with other items: scrolls to the top and replays LightUp()
  void OnStart() override;

 private:
  bool isNewList = true;
  Subject<ShopItemData> clickItem{this};
  Subscription cells;
};

}  // namespace Velnor
