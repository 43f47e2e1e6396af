/*
 * Handles the claim of the daily VIP bonus. The player's log tells which levels were already
 * served today; the table rows above those, up to the player's level, go into the reply one by one
 * and to the player as summed presents.
 */
#include <map>

#include "common/constants/reasons.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "net/endpoints/shop.h"

using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Server::AppResultCode;

// The first claim of a day grants the bonuses of all VIP levels up to the player's. After a level-up, a second claim grants the difference.
static ReceiveVipDailyBonusResponse ReceiveDailyBonus(Player& player) {
  const int level = player.User().VipLevel;
  auto& log = player.Holdings->UserVipDailyLog;
  // A log from an earlier day counts as nothing served. This must be read before the log is
  // overwritten below.
  const int served = log && log->ReceiveDailyAt.Date() == DateTime::Today() ? log->ReceiveVipLevel : 0;
  Require(level > 0, AppResultCode::UserVipLevelNotEnough);
  Require(level > served, AppResultCode::CannotReceiveVipDailyBonus);
  log = UserVipDailyLog{.Id = 1, .UserId = player.User().UserId, .ReceiveDailyAt = DateTime::Now(), .ReceiveVipLevel = level};

  ReceiveVipDailyBonusResponse reply{.UserVipDailyLog = *log};
  std::map<std::pair<int, int>, int> sums;  // one present for each kind
  for (auto& row : Orsik::MasterDataManager::Get<MasterData::VipDailyBonuses>()) {
    // With level 2 served and the player at level 5, the rows of levels 3, 4 and 5 remain.
    if (row.VipLevel <= served || row.VipLevel > level) continue;
    reply.VipDailyBonuses.push_back(
        {.Id = row.Id, .VipLevel = row.VipLevel, .CategoryId = row.CategoryId, .ReferenceId = row.ReferenceId, .ItemCount = row.ItemCount});
    sums[{row.CategoryId, row.ReferenceId}] += row.ItemCount;
  }
  // Two rows of the same item with counts 10 and 20 arrive as a single present of 30, though the
  // reply lists both.
  for (auto& [kind, count] : sums) player.Send(kind.first, kind.second, count, AppConst::ReasonIds::ReasonIdVipDailyBonus, level);
  return reply;
}

void RegisterVipHandlers(GameServer& server) { server.On(Server::Vip::VipReceiveVipDailyBonusPost, ReceiveDailyBonus); }
