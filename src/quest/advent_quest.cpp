#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "framework/infinite_scroll_view.h"
#include "net/endpoints/quest.h"
#include "quest/quest_model_base.h"
#include "ui/image_loader.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Model::AdventQuestDataStore;
using Model::GetDataStore;

class AdventQuestModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, AdventQuestModel);
  Task<bool> RequestGetUserAdventQuests() {
    const auto reply = co_await CallApi(Server::Advent::AdventGetUserAdventQuestsPost);
    if (reply) {
      GetDataStore<AdventQuestDataStore>().Set(*reply.Data);
      UpdateUserVipEffects(reply->UserVipEffects);
    }
    co_return reply.isSuccess;
  }
};

class AdventScrollItemView : public TypedViewBase<Models::AdventSchedule> {
 public:
  Ref<Image> icon;
  Ref<Label> name, description, period;
  Ref<Object> badge;
  LAYOUT_OF(ViewBase, AdventScrollItemView, icon, name, description, period, badge);

  void Refresh(const Models::AdventSchedule& schedule) override {
    id = schedule.Id;
    object->name = "advent" + std::to_string(id);
    picture = ImageLoader::Shared().LoadImage(schedule.IconImage, ImageLoader::LoadSpriteFromUrl, *icon);
    name->text = schedule.Name;
    description->text = schedule.Description;
    period->text = TextManager::Format("ADVENT_PERIOD", schedule.EndAt);
    const auto& known = *GetDataStore<AdventQuestDataStore>().NewAdventSchedulesDict;
    const auto found = known.find(id);
    badge->SetActive(found != known.end() && found->second);
  }
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnClick().Subscribe([this] {
      GetDataStore<AdventQuestDataStore>().SaveNewAdventQuestSchedule(id, false);
      GameManager::ChangeScene(SceneName::AdventQuestDifficulty, QuestOrigin{.Type = AppConst::QuestType::AdventQuestStory, .ScheduleId = id});
    }).AddTo(*this);
  }

 private:
  int id = 0;
  Subscription picture;
};

// Who has come down to the street at the moment.
class AdventQuestScene : public VelnorSceneBase {
 public:
  Ref<AdventQuestModel> model;
  Ref<InfiniteScrollView> list;
  Ref<Object> noContent;
  LAYOUT_OF(VelnorSceneBase, AdventQuestScene, model, list, noContent);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    co_await model->RequestGetUserAdventQuests();
    const DateTime now = GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->Now();
    std::vector<Models::AdventSchedule> open;
    for (auto& [id, schedule] : *GetDataStore<AdventQuestDataStore>().AdventQuestSchedules)
      if (schedule.StartAt <= now && now <= schedule.EndAt) open.push_back(schedule);
    std::ranges::sort(open, {}, [](auto& schedule) { return std::pair(schedule.Sequence, schedule.Id); });
    noContent->SetActive(open.empty());
    list->Refresh(std::move(open));
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }
};

}  // namespace Velnor
