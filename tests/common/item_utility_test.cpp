/*
 * Looks up names and icons of rewards in small master data tables and checks the errors for those
 * that cannot be found. The tables are shared by the whole program, so they are released before
 * the test fills them with its own rows.
 */
#include "common/item_utility.h"

#include <gmock/gmock.h>

#include "common/constants.h"
#include "masterdata/rows.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/items.h"

using namespace Velnor;
using Category = Server::Const::AppConst::Category;
using testing::ThrowsMessage;

TEST(ItemUtility, NamesWhatCanBeAReward) {
  Orsik::MasterDataManager::Release();
  LoadRows<MasterData::Currencies>({{.Id = 1, .Name = "ゴールド", .Image = "gold"}});
  LoadRows<MasterData::Items>({{.Id = 1, .Name = "おにぎり", .Image = "rice"}});
  LoadRows<MasterData::Characters>({{.Id = 1, .Name = "ルカ"}});

  EXPECT_EQ(ItemUtility::GetName(Category::Currency, 1), "ゴールド");
  EXPECT_EQ(ItemUtility::GetName(Category::Item, 1), "おにぎり");
  EXPECT_EQ(ItemUtility::GetName(Category::Character, 1), "ルカ");
  EXPECT_EQ(ItemUtility::GetIconPath(Category::Currency, 1), "gold");
  EXPECT_EQ(ItemUtility::GetIconPath(Category::Item, 1), "rice");

  // Returns a function instead of calling GetName(), because ThrowsMessage has to make the call
  // itself. It copies both values, since the parameters are gone by then.
  const auto name = [](Category category, int id) { return [=] { ItemUtility::GetName(category, id); }; };
  EXPECT_THAT(name(Category::Item, 2),
              ThrowsMessage<Engine::InvalidOperation>("[FAIL] アイテムマスターデータから[アイテムID:2]の取得に失敗しました"));
  EXPECT_THAT(name(Category::Interior, 1), ThrowsMessage<Engine::InvalidOperation>("未知のcaseです。 case: 5"));
  EXPECT_THROW(ItemUtility::GetName(Category::Currency, 2), Engine::InvalidOperation);

  // No row exists for 99, so the answer depends on the id alone; an id that is not known throws.
  EXPECT_TRUE(CurrencyIdExtensions::IsHardCurrency(99));
  EXPECT_FALSE(CurrencyIdExtensions::IsHardCurrency(1));
  EXPECT_THROW(CurrencyIdExtensions::IsHardCurrency(5), Engine::InvalidOperation);
}
