/*
 * Fills the episode map of one story chapter. On entry the scene arguments pick the chapter, whose
 * name, background, caption and music are set before Begin is called on the base presenter; the
 * overrides supply that base with the chapter's episodes and tab states. The map is shown anew
 * when the episode records change. Reading a scenario plays it, reports it as read and, if that
 * releases a season or chapter, leads on to the season screen.
 */
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "datastore/quest_data_store.h"
#include "masterdata/master_data_manager.h"
#include "media/sound_manager.h"
#include "quest/episode_street.h"
#include "quest/quest_model_base.h"
#include "quest/story.h"
#include "scenario/adv_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

class StoryQuestEpisodeModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, StoryQuestEpisodeModel);
};

class StoryQuestEpisodePresenter : public EpisodeStreetPresenter {
 public:
  Ref<StoryQuestEpisodeModel> model;
  LAYOUT_OF(EpisodeStreetPresenter, StoryQuestEpisodePresenter, model);

  Task<> Enter() override {
    // ScheduleId holds a chapter id here; without arguments the map shows chapter 1.
    const auto next = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.ScheduleId = 1});
    const auto chapter = MasterDataManager::Get<MasterData::QuestChapters>().ListByKey(next.ScheduleId);
    sign->text = chapter->Name;
    background = BannerLoader::LoadBanner(chapter->BackgroundImage, *street);
    Events::Execute<IHeader>([caption = Story::ChapterCaption(*chapter)](IHeader& header) { header.Show(caption); });
    const auto season = MasterDataManager::Get<MasterData::QuestSeasons>().ListByKey(chapter->QuestSeasonId);
    SoundManager::Instance()->BGM->Play(BGMType(season->BgmCueId), 0.5f);
    Begin(next);
    co_return;
  }

 protected:
  void Initialize() override {
    EpisodeStreetPresenter::Initialize();
    Model::GetDataStore<Model::QuestDataStore>().Episodes.Subscribe([this](auto&) { Show(); }).AddTo(*this);
  }
  std::vector<Episode> Episodes() const override {
    std::vector<Episode> episodes;
    for (auto& row : MasterDataManager::Get<MasterData::QuestEpisodes>())
      if (row.QuestChapterId == origin.ScheduleId)
        episodes.push_back({row.Id, AppConst::Difficulty(row.Difficulty), row.Type == AppConst::EpisodeType::Scenario});
    return episodes;
  }
  AppConst::EpisodeState StateOf(AppConst::Difficulty difficulty) const override {
    return Story::GetStateDifficultyTab(difficulty, origin.ScheduleId);
  }
  void Show() override;
  Task<> ReadScenario(int episodeId) override;

 private:
  Subscription background;
};

// When a newly unlocked episode is listed for the first time, selects it for the unlock animation.
void StoryQuestEpisodePresenter::Show() {
  EpisodeStreetPresenter::Show();
  auto& store = Model::GetDataStore<Model::QuestDataStore>();
  const int released = store.ReleasedEpisodeId->value_or(0);
  // If the episode isn't among the rows, its id stays in the store for a later Show that does list
  // it.
  if (!std::ranges::count(rows, released, &EpisodeRow::Id)) return;
  opened = released;
  // Cleared once used, so that the next Show doesn't select the same episode again.
  store.ReleasedEpisodeId.Set({});
}

Task<> StoryQuestEpisodePresenter::ReadScenario(int episodeId) {
  static constexpr int reviewEpisode = 1011101;  // the player is asked for a review after it
  const int scenarioId = MasterDataManager::Get<MasterData::QuestEpisodes>().ListByKey(episodeId)->ScenarioId;
  // Holding cover until the coroutine ends keeps the map hidden during the request. When it is
  // disposed the screen fades in, unless a scene change has begun by then.
  const auto cover = co_await AdvManager::Play(AdvManager::ScenarioCategory::Story, scenarioId);
  const auto result = co_await model->RequestReadFinishScenario(episodeId);
  // A failed request or one that releases nothing leaves the player on this map.
  if (!result || (!result->ReleasedSeasonId && !result->ReleasedChapterId)) co_return;
  // A released season takes precedence and rules out the review question. If only a chapter was
  // released, season id 0 is passed, which matches no season in the list, so the season screen
  // falls back to its last one.
  GameManager::ChangeScene(SceneName::StoryQuestSeason,
                           SeasonArguments{result->ReleasedSeasonId.value_or(0), !result->ReleasedSeasonId && episodeId == reviewEpisode});
}

// Episode map of a story chapter.
class StoryQuestEpisodeScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StoryQuestEpisodeScene);
};

}  // namespace Velnor
