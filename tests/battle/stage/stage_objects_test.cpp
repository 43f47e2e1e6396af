/*
 * Plays a battle with one crate on the field and follows it from the first hit to the item it
 * leaves behind. Hits go straight to the stage object handler instead of through a character's
 * attack, and PlayOn() lets the battle run between the steps. The steps build on each other: the
 * item exists only after the crate breaks, and is collected only after a character stands there.
 */
#include "battle/battle_run.h"
#include "battle/stage/stage_objects.h"

namespace Velnor::Battle {
namespace {

using StageObjectsTest = BattleRun;

TEST_F(StageObjectsTest, BrokenObjectDropsItsItem) {
  WaveData wave{.WaveId = 1, .FieldName = "alley", .StartPosition = {0, 0}, .Distance = 1, .Speed = 9, .LeftLimit = -9, .RightLimit = 40,
                .Spawns = {{.Id = 1, .Position = {38, 0}, .EnemyIds = {1}, .SpawnCondition = SpawnCondition::ScrollStop}},
                .StageObjects = {{.Position = {12, 0, 1}, .ObjectId = 1, .ItemId = 103}}, .Events = {}};
  auto& battle = Begin(Against({wave}, 40, 1));
  battle.Control->SetControlType(ControlType::Manual);  // without any input from the player
  PlayOn(0.5f);
  const auto crate = battle.object->Find("StageObject1");
  ASSERT_TRUE(crate);
  auto& objects = *Events::GetReference<IStageObjects>();
  BattleHit hit;
  const auto attack = [&](int id) {
    hit.HitId = id;
    hit.Position = crate->WorldPosition();
    objects.HitAttack(*battle.Controlled(), hit);
  };
  // These three calls make two counted hits, ids 1 and 2, so the later id 3 is the third and
  // breaks the crate.
  for (int id : {1, 1, 2}) attack(id);
  EXPECT_TRUE(crate->IsActive()) << "hits with the same id count once";
  PlayOn(1);
  EXPECT_GT(crate->WorldPosition().x, 12) << "pushed away from the attacker";
  EXPECT_EQ(crate->WorldPosition().y, 0);
  attack(3);
  EXPECT_FALSE(crate->IsActive());
  ASSERT_TRUE(battle.object->Find("StageItem103"));

  const int stock = *battle.Party->SpSkillStock;
  PlayOn(1);
  EXPECT_EQ(*battle.Party->SpSkillStock, stock) << "no party member is near the item";
  battle.Controlled()->model->SetPosition(crate->WorldPosition());
  PlayOn(1);
  EXPECT_EQ(*battle.Party->SpSkillStock, stock + 1);
  EXPECT_EQ(TakeEvents(), "[超必殺技のストックが回復しました。]");
  PlayOn(1);
  // A collected item is switched off but can still be found, unlike item 101 below, which is gone
  // after the field changes.
  EXPECT_FALSE(battle.object->Find("StageItem103")->IsActive());

  objects.CreateStageItem(101, {20, 0});
  objects.CreateStageObjects({.FieldName = "harbor", .Spawns = {}, .StageObjects = {}, .Events = {}});
  PlayOn(0.1f);
  EXPECT_FALSE(battle.object->Find("StageItem101")) << "items are removed when the battlefield changes";
}

}  // namespace
}  // namespace Velnor::Battle
