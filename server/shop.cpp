#include <algorithm>

#include "answers.h"
#include "common/constants.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "net/endpoints/shop.h"
#include "net/trial_receipt.h"

using namespace Server::Models;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Server::AppResultCode;
using Server::Const::AppConst;

static constexpr int noBirthday = 11021;

// How much young people may pay in a month, in yen; 0 is no limit. Both values are known once the birthday is.
static void AddPayments(const Player& player, auto& reply) {
  if (!player.BornAt) return;
  const DateTime now = DateTime::Now();
  const int months = 12 * (now.Year() - player.BornAt->Year()) + now.Month() - player.BornAt->Month();
  reply.MonthlyPaymentLimit = months < 16 * 12 ? 5'000 : months < 20 * 12 ? 20'000 : 0;
  reply.CurrentMonthPayment = 0;
  for (auto& purchase : player.Purchases)
    if (purchase.PurchasedAt.Year() == now.Year() && purchase.PurchasedAt.Month() == now.Month())
      *reply.CurrentMonthPayment += purchase.Price;
}

static DateTime ReadBirthday(const std::string& text) {
  int year = 0, month = 0, end = 0;
  Require(text.size() == 7 && std::sscanf(text.c_str(), "%4d-%2d%n", &year, &month, &end) == 2 && end == 7 && year >= 1900 &&
              month >= 1 && month <= 12,
          AppResultCode::ShopInvalidBirthdayFormat);
  const DateTime born(year, month, 1);
  Require(born <= DateTime::Now(), AppResultCode::ShopInvalidBirthdayFormat);
  return born;
}

// The VIP level counts all crystals that were ever paid for. What a new one brings lies in the present box.
static void AddPaidCrystals(Player& player, int count) {
  auto& user = player.User();
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Crystal, count);
  user.TotalPaymentCrystal += count;
  int level = 0;
  for (auto& row : Get<MasterData::VipLevels>())
    if (row.NextLevelCrystal <= user.TotalPaymentCrystal) level = std::max(level, row.Level + 1);
  for (auto& reward : Get<MasterData::VipRewards>())
    if (reward.VipLevel > user.VipLevel && reward.VipLevel <= level)
      player.Send(reward.CategoryId, reward.ReferenceId, reward.ItemCount, AppConst::ReasonIds::ReasonIdVipRankReward, reward.VipLevel);
  user.VipLevel = std::max(level, user.VipLevel);
}

// Whatever breaks on the way, the client asks until it hears that the order is credited. It is credited once.
static PurchaseCrystalResponse Purchase(Player& player, const PurchaseCrystalRequest& request, const GetUserShopsResponse& content) {
  Require(player.BornAt.has_value(), noBirthday);
  Require(request.Signature == Server::TrialReceipt::Sign(request.Receipt), AppResultCode::SignatureVerificationFailed);
  const auto receipt = Orsik::Network::FromJson<Server::TrialReceipt>(request.Receipt);
  Require(receipt->ProductId == request.ProductId, AppResultCode::GooglePlayIncorrectProductId);
  const auto product = std::ranges::find(content.Products, request.ProductId, &ProductObject::ProductId);
  Require(product != content.Products.end(), AppResultCode::PremiumItemNotFound);

  PurchaseCrystalResponse reply{.Products = content.Products, .VipLevelBefore = player.User().VipLevel};
  if (std::ranges::find(player.Orders, receipt->OrderId) == player.Orders.end()) {
    player.Orders.push_back(receipt->OrderId);
    player.Purchases.push_back({DateTime::Now(), product->Name, product->Price});
    AddPaidCrystals(player, product->Coin);
  }
  reply.CrystalAfter = player.User().Crystal;
  reply.VipLevelAfter = player.User().VipLevel;
  AddPayments(player, reply);
  return reply;
}

void AnswerShop(GameServer& server) {
  using namespace Server::Shop;
  const auto content = server.ReadLive<GetUserShopsResponse>("shop");
  server.On(ShopGetProductsPost, [content](Player&) { return GetProductsResponse{content.Products}; });
  server.On(ShopGetUserShopsPost, [content](Player& player) {
    auto reply = content;
    AddPayments(player, reply);
    return reply;
  });
  server.On(ShopSetBirthdayPost, [](Player& player, const auto& request) {
    if (!player.BornAt) player.BornAt = ReadBirthday(request.Birthday);
    SetBirthdayResponse reply;
    AddPayments(player, reply);
    return reply;
  });
  server.On(ShopPurchaseCrystalPost,
            [content](Player& player, const auto& request) { return Purchase(player, request, content); });
  server.On(Server::PurchaseHistory::PurchaseHistoryGetPurchaseHistoriesPost, [](Player& player) {
    GetPurchaseHistoriesResponse reply{player.Spent, player.Purchases, player.Drawn};
    reply.EachMember([](auto&... histories) { (std::ranges::reverse(histories), ...); });  // the newest first
    return reply;
  });
}
