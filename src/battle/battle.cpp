/*
 * Fills the battle's arguments in two steps: the constructor copies what is known from the quest,
 * and SetStart() adds the transaction and the drop counts from the result of starting the battle.
 */
#include "battle/battle.h"

namespace Velnor::Battle {

BattleArguments::BattleArguments(const QuestOrigin& origin, const Quest& quest) {
  Origin = origin;
  QuestEpisodeId = origin.QuestId;
  QuestType = origin.Type;
  Difficulty = origin.Difficulty;
  LimitTime = static_cast<float>(quest.ClearLimitTime);
  StageDataName = quest.StageName;
  SeasonName = quest.SeasonName;
  ChapterName = quest.ChapterName;
  EpisodeName = quest.Name;
  EnemyLevel = quest.EnemyLevel;
  BgmQueId = quest.StageBgmCueId;
}

void BattleArguments::SetStart(const BattleStartResultData& start) {
  UserQuestTransactionId = start.TransactionId;
  NormalDropItemCount = start.NormalDropItemCount;
  RareDropItemCount = start.RareDropItemCount;
}

}  // namespace Velnor::Battle
