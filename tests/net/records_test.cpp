/*
 * Compares the JSON text of several request and response records with the exact keys the server
 * uses. Most records here are left at their defaults, which also shows how unset members are
 * written: strings as null, numbers as 0, lists as [].
 */
#include "net/records.h"

#include <gtest/gtest.h>

#include "net/endpoints/account.h"
#include "net/endpoints/character.h"
#include "net/endpoints/event.h"
#include "net/endpoints/item.h"
#include "net/endpoints/pvp.h"
#include "net/endpoints/quest.h"
#include "net/endpoints/shop.h"
#include "net/endpoints/still.h"
#include "net/endpoints/vuvo.h"

using namespace Server::Models;
using Orsik::Network::ToJson;

// Keys whose spelling differs from that of the other records.
TEST(Records, KeepTheServersKeys) {
  EXPECT_EQ(ToJson(UserProfile{}),
            R"({"userId":0,"identificationKey":null,"nickname":null,"lastPlayedAt":"0001-01-01T00:00:00"})");
  // Here the keys have underscores, unlike those of UserProfile above.
  EXPECT_EQ(ToJson(SaveTutorialRequest{.TutorialId = 131}), R"({"tutorial_id":131,"value1":null,"value2":null})");
  EXPECT_NE(ToJson(GachaManagement{.Rarity6Weight = 6}).find(R"("rarity6_weight":6)"), std::string::npos);
  // 2^40 doesn't fit in 32 bits, so the id must be written from a 64-bit member.
  EXPECT_EQ(ToJson(ContinueQuestRequest{.UserQuestTransactionId = 1ll << 40}),
            R"({"quest_type":0,"user_quest_transaction_id":1099511627776})");
  EXPECT_EQ(ToJson(GetDeliveryItemsRequest{.Page = 1}), R"({"page":1,"categories":[],"expire":null,"order":null})")
      << "no filter: an empty list, not null";
  EXPECT_EQ(ToJson(ExtendedVuvoRequest{}), R"({"gold":0,"user_interior_setting_ids":[],"set_positions":[]})");
}
