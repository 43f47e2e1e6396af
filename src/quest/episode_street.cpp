/*
 * Fills an episode map for one difficulty and handles its presses. A subclass supplies the
 * episodes and calls Begin(), after which Show() turns those of the current difficulty into rows
 * for the list. Choosing a tab changes origin and shows the rows anew; Open() leads on to a
 * scenario or to the deck screen.
 */
#include "quest/episode_street.h"

#include "common/text_manager.h"
#include "core/game_manager.h"
#include "ui/overlay_text.h"

namespace Velnor {

using State = AppConst::EpisodeState;

void EpisodeStreetPresenter::Initialize() {
  // Tabs count from 0 and difficulties from 1, so tab 2 selects difficulty 3.
  difficulties->OnClickTab().Subscribe([this](int index) { SetDifficulty(AppConst::Difficulty(index + 1)); }).AddTo(*this);
  list->OnClick().Subscribe([this](int id) { Open(id).Forget(); }).AddTo(*this);
  list->OnClickDetails().Subscribe([this](int id) { ShowMissionsOf({.Type = origin.Type, .QuestId = id}).Forget(); }).AddTo(*this);
}

void EpisodeStreetPresenter::Begin(QuestOrigin next) {
  origin = next;
  hasEntered = true;
  Show();
}

void EpisodeStreetPresenter::Show() {
  if (!hasEntered) return;
  for (std::size_t i = 0; i < tabs.size(); ++i) tabs[i]->Show(StateOf(AppConst::Difficulty(i + 1)));
  difficulties->Select(origin.Difficulty - 1);

  rows.clear();
  for (auto& episode : Episodes()) {
    const auto quest = FindQuest({.Type = origin.Type, .QuestId = episode.Id});
    if (episode.Difficulty != origin.Difficulty || quest->State == State::Hide) continue;
    EpisodeRow row = MakeRow(episode.Id, *quest);
    // Lets a scenario that was read carry the complete tag instead of the clear tag.
    if (episode.IsScenario && row.State == State::Cleared) row.State = State::Complete;
    rows.push_back(std::move(row));
  }
  // Highest number first, as EpisodeList takes row 0 for the newest.
  std::ranges::sort(rows, std::greater(), &EpisodeRow::No);
  list->Show(rows);
}

void EpisodeStreetPresenter::SetDifficulty(AppConst::Difficulty difficulty) {
  if (StateOf(difficulty) == State::Hide) return OverLayText::Show(Text("QUEST_DIFFICULTY_LOCK_ERROR"));
  origin.Difficulty = difficulty;
  GameManager::KeepArguments(origin);
  Show();
}

Task<> EpisodeStreetPresenter::Open(int episodeId) {
  if (std::exchange(isOpening, true)) co_return;
  // Holds the flag until the check and the scenario are over, so a double press opens one episode
  // only.
  const Subscription end([this] { isOpening = false; });
  if (!co_await CheckOpen()) co_return;
  const auto episodes = Episodes();
  if (std::ranges::find(episodes, episodeId, &Episode::Id)->IsScenario) co_return co_await ReadScenario(episodeId);
  origin.QuestId = episodeId;
  GoToDeck(origin);
}

}  // namespace Velnor
