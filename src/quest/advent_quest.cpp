/*
 * Lists the advents that are open now, with the player's progress, and leads from a tapped one to
 * its difficulty screen. AdventQuestPresenter::Enter waits for the model's request, turns the open
 * schedules into cards with MakeCard, sorts them and gives them to the list, where
 * AdventScrollItemView draws them. MakeCard reads the progress from AdventQuestDataStore, so it
 * must run after the request.
 */
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "framework/infinite_scroll_view.h"
#include "quest/quest_model_base.h"
#include "ui/badges.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Model::AdventQuestDataStore;
using Model::GetDataStore;

class AdventQuestModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, AdventQuestModel);
};

// List entry of an advent, the visit of a rival for a limited time, with the player's progress.
struct AdventCard {
  Models::AdventSchedule Schedule;
  AppConst::EpisodeState State{};
  int Stars = 0, StarCount = 0;  // earned, available
};

// Compares the player's records with the number of quests the schedule has. Quests without a
// record still count toward that number, so they keep the advent from being cleared.
static AdventCard MakeCard(const Models::AdventSchedule& schedule) {
  using State = AppConst::EpisodeState;
  const auto& store = GetDataStore<AdventQuestDataStore>();
  const auto isOfIt = [&](auto& quest) { return quest.second.AdventScheduleId == schedule.Id; };
  const auto quests = static_cast<int>(std::ranges::count_if(*store.AdventQuestEpisodes, isOfIt));
  // The stars available depend on QuestMissionNum, while those earned come from three mission
  // flags per record. The two must agree for Complete to be reachable.
  AdventCard card{schedule, State::Unlocked, 0, quests * AppConst::QuestMissionNum};
  int cleared = 0, begun = 0;
  for (auto& record : store.GetUserAdventQuestsByScheduleId(schedule.Id)) {
    const int state = record.State.value_or(State::Hide);
    // The comparisons add 0 or 1 and rely on the numeric order of the states. A record without a
    // state is taken as Hide.
    begun += state >= State::NotCleared;
    cleared += state >= State::Cleared;
    card.Stars += record.IsClearMission1 + record.IsClearMission2 + record.IsClearMission3;
  }
  // With no quest begun, the card stays Unlocked. Of 4 quests, 3 cleared give NotCleared; all 4
  // give Cleared while stars are missing, and Complete once Stars equals StarCount.
  if (begun) card.State = cleared < quests ? State::NotCleared : card.Stars < card.StarCount ? State::Cleared : State::Complete;
  return card;
}

class AdventScrollItemView : public TypedViewBase<AdventCard> {
 public:
  Ref<Image> icon, banner;
  Ref<Label> name, description, period, stars;
  Ref<QuestItemBadgeView> badge;
  LAYOUT_OF(ViewBase, AdventScrollItemView, icon, banner, name, description, period, stars, badge);

  void Refresh(const AdventCard& card) override {
    const auto& schedule = card.Schedule;
    // Kept for the click handler, which is subscribed once and has to open the advent shown at the
    // time of the click.
    id = schedule.Id;
    object->name = "advent" + std::to_string(id);
    imageLoad = BannerLoader::LoadBanner(schedule.IconImage, *icon);
    ground = BannerLoader::LoadBanner(schedule.AdventTopImage, *banner);
    name->text = schedule.Name;
    description->text = schedule.Description;
    period->text = DateTimeUtility::ConvertTextLimitTime(schedule.EndAt, Model::ServerNow());
    stars->text = TextManager::Format("COMMON_FRACTION", card.Stars, card.StarCount);
    badge->Show(card.State);
  }
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnClick().Subscribe([this] {
      GameManager::ChangeScene(SceneName::AdventQuestDifficulty,
                               QuestOrigin{.Type = AppConst::QuestType::AdventQuestStory, .ScheduleId = id});
    }).AddTo(*this);
  }

 private:
  int id = 0;
  Subscription imageLoad, ground;
};

class AdventQuestPresenter : public ScreenPresenter {
 public:
  Ref<AdventQuestModel> model;
  Ref<InfiniteScrollView> list;
  Ref<Object> noContent;
  Ref<Image> street;  // background
  LAYOUT_OF(ScreenPresenter, AdventQuestPresenter, model, list, noContent, street);

  Task<> Enter() override {
    co_await model->RequestGetUserAdventQuests();
    std::vector<AdventCard> cards;
    for (auto& [id, schedule] : *GetDataStore<AdventQuestDataStore>().AdventQuestSchedules)
      if (IsOpenNow({.Type = AppConst::QuestType::AdventQuestStory, .ScheduleId = id})) cards.push_back(MakeCard(schedule));
    // The highest Sequence comes first, hence the minus sign; equal ones are ordered by ascending
    // Id.
    std::ranges::sort(cards, {}, [](auto& card) { return std::pair(-card.Schedule.Sequence, card.Schedule.Id); });
    noContent->SetActive(cards.empty());
    // The first card supplies the background, so this has to follow the sorting and precede the
    // move of cards into the list. Without cards, the street keeps its color and image.
    if (!cards.empty()) {
      street->color = Color(0.5f, 0.5f, 0.5f);
      background = BannerLoader::LoadBanner(cards[0].Schedule.BackgroundImage, *street);
    }
    list->Refresh(std::move(cards));
  }

 private:
  Subscription background;
};

class AdventQuestScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, AdventQuestScene);
};

}  // namespace Velnor
