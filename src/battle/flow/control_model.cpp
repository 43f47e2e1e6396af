#include "battle/flow/control_model.h"

#include "common/text_manager.h"

namespace Velnor::Battle {

// Event quests have no episode name. The event's name is shown in the last line instead.
void ControlModel::SetQuestData(const IBattleArguments& quest) {
  QuestSeasonName = quest.SeasonName;
  QuestChapterName = quest.ChapterName;
  const std::string difficulty = DifficultyName(quest.Difficulty);
  const bool hasEpisode = !quest.EpisodeName.empty();
  const std::string name = TextManager::Format("BATTLE_PAUSE_DIFFCULTY", hasEpisode ? quest.EpisodeName : quest.EventName, difficulty);
  (hasEpisode ? QuestEpisodeName : BattleStageName) = name;
}

}  // namespace Velnor::Battle
