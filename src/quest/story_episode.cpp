#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/presented_scene.h"
#include "datastore/quest_data_store.h"
#include "masterdata/master_data_manager.h"
#include "media/sound_manager.h"
#include "quest/episode_list.h"
#include "quest/quest_model_base.h"
#include "quest/story.h"
#include "scenario/adv_manager.h"
#include "ui/image_loader.h"
#include "ui/overlay_text.h"
#include "ui/tabs.h"

namespace Velnor {

using AppState = AppConst::EpisodeState;

// A tab that may be locked, or new.
class QuestDifficultyTab : public ViewBase {
 public:
  Ref<Object> lockedObject, badgeView;
  LAYOUT_OF(ViewBase, QuestDifficultyTab, lockedObject, badgeView);
  void Show(AppState state) {
    lockedObject->SetActive(state == AppState::Hide);
    badgeView->SetActive(state == AppState::Unlocked);
  }
};

class StoryQuestEpisodeModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, StoryQuestEpisodeModel);
};

class StoryQuestEpisodePresenter : public ScreenPresenter {
 public:
  Ref<StoryQuestEpisodeModel> model;
  Ref<EpisodeList> list;
  Ref<TabButtonGroup> difficulties;
  std::vector<Ref<QuestDifficultyTab>> tabs;
  Ref<Image> street;
  Ref<Label> sign;
  LAYOUT_OF(PresenterBase, StoryQuestEpisodePresenter, model, list, difficulties, tabs, street, sign);

  Task<> Enter() override {
    origin = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.ScheduleId = 1});
    const auto chapter = MasterDataManager::Get<MasterData::QuestChapters>().ListByKey(origin.ScheduleId);
    sign->text = chapter->Name;
    background = ImageLoader::Shared().LoadImage(chapter->BackgroundImage, ImageLoader::LoadSpriteFromUrl, *street);
    Events::Execute<IHeader>([caption = Story::ChapterCaption(*chapter)](IHeader& header) { header.Show(caption); });
    const auto season = MasterDataManager::Get<MasterData::QuestSeasons>().ListByKey(chapter->QuestSeasonId);
    SoundManager::Instance()->BGM->Play(BGMType(season->BgmCueId), 0.5f);
    hasEntered = true;
    Show();
    co_return;
  }
  Task<> Reveal() override { return list->Enter(std::exchange(opened, 0)); }

 protected:
  void Initialize() override {
    Model::GetDataStore<Model::QuestDataStore>().Episodes.Subscribe([this](auto&) { Show(); }).AddTo(*this);
    difficulties->OnClickTab().Subscribe([this](int index) { ChooseDifficulty(AppConst::Difficulty(index + 1)); }).AddTo(*this);
    list->OnClick().Subscribe([this](int id) { Open(id); }).AddTo(*this);
    list->OnClickDetails().Subscribe([](int id) {
      ShowMissionsOf({.QuestId = id}).Forget();
    }).AddTo(*this);
    isInitialized = true;
  }

 private:
  void Show();
  void ChooseDifficulty(AppConst::Difficulty difficulty);
  void Open(int episodeId);
  Task<> ReadScenario(int episodeId, int scenarioId);

  QuestOrigin origin;
  int opened = 0;  // by the last battle
  bool hasEntered = false, isReading = false;
  Subscription background;
};

void StoryQuestEpisodePresenter::Show() {
  if (!hasEntered) return;
  for (std::size_t i = 0; i < tabs.size(); ++i)
    tabs[i]->Show(Story::GetStateDifficultyTab(AppConst::Difficulty(i + 1), origin.ScheduleId));
  difficulties->Select(origin.Difficulty - 1);

  std::vector<EpisodeRow> rows;
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>()) {
    if (episode.QuestChapterId != origin.ScheduleId || episode.Difficulty != origin.Difficulty) continue;
    const auto quest = FindQuest({.QuestId = episode.Id});
    if (quest->State == AppState::Hide) continue;
    EpisodeRow row{.Id = episode.Id,
                   .Name = quest->Name,
                   .Number = TextManager::Format("COMMON_HYPHEN", quest->ChapterNo, quest->No),
                   .State = quest->State,
                   .Power = quest->TotalPower,
                   .Stamina = quest->ActionPoint,
                   .Drops = quest->Drops};
    for (auto& mission : quest->Missions)
      if (mission.Number >= 1 && mission.Number <= 3) row.Stars[mission.Number - 1] = mission.IsClear;
    if (episode.Type == AppConst::EpisodeType::Scenario && row.State == AppState::Cleared) row.State = AppState::Complete;
    rows.push_back(std::move(row));
  }
  std::ranges::sort(rows, std::greater(), &EpisodeRow::Id);
  list->Show(rows);

  auto& store = Model::GetDataStore<Model::QuestDataStore>();
  const int released = store.ReleasedEpisodeId->value_or(0);
  if (!std::ranges::count(rows, released, &EpisodeRow::Id)) return;
  opened = released;
  store.ReleasedEpisodeId.Set({});
}

void StoryQuestEpisodePresenter::ChooseDifficulty(AppConst::Difficulty difficulty) {
  if (Story::GetStateDifficultyTab(difficulty, origin.ScheduleId) == AppState::Hide) {
    PlaySE(SEType::SeNg);
    return OverLayText::Show(Text("QUEST_DIFFICULTY_LOCK_ERROR"));
  }
  origin.Difficulty = difficulty;
  GameManager::KeepArguments(origin);
  Show();
}

void StoryQuestEpisodePresenter::Open(int episodeId) {
  const auto episode = MasterDataManager::Get<MasterData::QuestEpisodes>().ListByKey(episodeId);
  origin.QuestId = episodeId;
  if (episode->Type == AppConst::EpisodeType::Scenario) ReadScenario(episodeId, episode->ScenarioId).Forget();
  else GoToDeck(origin);
}

Task<> StoryQuestEpisodePresenter::ReadScenario(int episodeId, int scenarioId) {
  static constexpr int reviewEpisode = 1011101;  // after it the player knows the game
  if (isReading) co_return;
  isReading = true;
  const Subscription end([this] { isReading = false; });
  co_await AdvManager::Play(Server::Const::MasterConst::ScenarioCategory::Story, scenarioId);
  const auto result = co_await model->RequestReadFinishScenario(episodeId);
  if (!result || (!result->ReleasedSeasonId && !result->ReleasedChapterId)) co_return;
  GameManager::ChangeScene(SceneName::StoryQuestSeason,
                           SeasonArguments{result->ReleasedSeasonId.value_or(0), !result->ReleasedSeasonId && episodeId == reviewEpisode});
}

// The episodes of a chapter: a street of shops.
class StoryQuestEpisodeScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StoryQuestEpisodeScene);
};

}  // namespace Velnor
