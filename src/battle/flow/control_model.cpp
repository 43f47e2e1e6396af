#include "battle/flow/control_model.h"

#include "common/text_manager.h"

namespace Velnor::Battle {

// An event's quests have no episode of their own: its name stands in the last line then.
void ControlModel::SetQuestData(const IBattleArguments& quest) {
  QuestSeasonName = quest.SeasonName;
  QuestChapterName = quest.ChapterName;
  const std::string difficulty = DifficultyName(quest.Difficulty);
  const bool hasEpisode = !quest.EpisodeName.empty();
  const std::string name = TextManager::Format("BATTLE_PAUSE_DIFFCULTY", hasEpisode ? quest.EpisodeName : quest.EventName, difficulty);
  (hasEpisode ? QuestEpisodeName : BattleStageName) = name;
}

}  // namespace Velnor::Battle
