/*
 * Lists story or event scenes by chapter or event and plays a chosen one again once a dialog is
 * confirmed. Entering the screen or tapping a tab runs SetSelectCategory(), which loads the rows,
 * sorts them into groups and copies a template view per group; that view copies a template button
 * per scene. A tap goes from the button through the view's OnClick to ShowPlotDialog() and on to
 * AdvManager. The presenter remembers its copies in `shown`, so that the next selection can remove
 * them first.
 */
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/presented_scene.h"
#include "dialog/questions.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "scenario/adv_manager.h"
#include "ui/icon_loader.h"
#include "ui/tabs.h"

namespace Velnor {

using ScenarioCategory = AdvCommonData::ScenarioCategory;

// Scenes of a chapter or an event.
struct AdvScrollGroupData {
  std::string Name, Image;  // Image: path on the server
  std::vector<AdvCommonData> AdvCommonDataList;
};

// The digits of a scene's id contain its event, or its series and chapter.
static AdvScrollGroupData GroupOf(const AdvCommonData& first) {
  if (first.Category == ScenarioCategory::Event) {
    // The key gives both the name and the image: 12 leads to ADV_EVENT_NAME_12 and
    // Quest/event_12_list.png.
    const std::string event = std::to_string(first.GetGroupByKey());
    return {Text("ADV_EVENT_NAME_" + event), "Quest/event_" + event + "_list.png", {}};
  }
  // substr() shortens a length that runs past the end of the id, but throws if the start lies
  // beyond it.
  const auto digits = [id = std::to_string(first.Id)](const char* start, const char* length) {
    return id.substr(Constants::GetInt(start), Constants::GetInt(length));
  };
  // stoi() drops leading zeros, so "01" gives the text key ADV_SERIES_NAME_1. The chapter stays
  // text, so "03" keeps its zero in the label and is converted just for the comparison below.
  const int series = std::stoi(digits("ADV_STORY_SERIES_START_INDEX", "ADV_STORY_SERIES_LENGHT"));
  const std::string chapter = digits("ADV_STORY_CHAPTER_START_INDEX", "ADV_STORY_CHAPTER_LENGHT");
  AdvScrollGroupData group;
  group.Name =
      Text("ADV_SERIES_NAME_" + std::to_string(series)) + " : " + TextManager::Format("ADV_GROUP_CHAPTER_FORMAT", chapter);
  // If several rows match, the last one wins; without a match the image path stays empty.
  for (auto& row : MasterDataManager::Get<MasterData::QuestChapters>())
    if (row.QuestSeasonId == series && row.No == std::stoi(chapter)) group.Image = row.Image;
  return group;
}

static std::vector<AdvScrollGroupData> LoadScenarioData(ScenarioCategory category) {
  std::vector<AdvScrollGroupData> groups;
  for (auto& scene : AdvCommonData::All(category)) {
    // Reading element 0 needs groups that are not empty. This holds because a new group gets its
    // scene right after it is inserted.
    auto group = std::ranges::find_if(
        groups, [key = scene.GetGroupByKey()](auto& one) { return one.AdvCommonDataList[0].GetGroupByKey() == key; });
    if (group == groups.end()) group = groups.insert(group, GroupOf(scene));
    group->AdvCommonDataList.push_back(scene);
  }
  return groups;
}

// A group, with a button for each of its scenes.
class AdvGridScrollGroupView : public ViewBase {
 public:
  Ref<Image> image;
  Ref<Label> groupName;
  Ref<VelnorButton> gridScrollViewItem;
  Subject<AdvCommonData> OnClick{this};
  LAYOUT_OF(ViewBase, AdvGridScrollGroupView, image, groupName, gridScrollViewItem);

  void Show(const AdvScrollGroupData& group) {
    groupName->text = group.Name;
    imageLoad = BannerLoader::LoadBanner(group.Image, *image);
    for (auto& scene : group.AdvCommonDataList) {
      Object& copy = Copy(*gridScrollViewItem->object, gridScrollViewItem->object->Parent());
      copy.name = "scene" + std::to_string(scene.Id);
      copy.SetActive(true);
      const auto button = copy.Get<VelnorButton>();
      button->SetText(scene.Name);
      // Captures a copy of the scene, as `group` belongs to a list that is gone once the gallery
      // is built.
      button->OnClick().Subscribe([this, scene] { OnClick.Send(scene); }).AddTo(*button);
    }
    object->SetActive(true);
  }

 private:
  Subscription imageLoad;
};

class AdvScenarioGalleryPresenter : public ScreenPresenter {
 public:
  Ref<TabButtonGroup> tabButtonGroup;
  Ref<AdvGridScrollGroupView> group;
  LAYOUT_OF(ScreenPresenter, AdvScenarioGalleryPresenter, tabButtonGroup, group);

  Task<> Enter() override {
    SetSelectCategory(0);
    co_return;
  }

 protected:
  void Initialize() override {
    tabButtonGroup->OnClickTab().Subscribe([this](int index) { SetSelectCategory(index); }).AddTo(*this);
  }

 private:
  void SetSelectCategory(int index) {
    tabButtonGroup->Select(index);
    for (auto& one : shown) one->DetachAndDestroy();
    shown.clear();
    for (auto& data : LoadScenarioData(index ? ScenarioCategory::Event : ScenarioCategory::Story)) {
      const auto view = Copy(*group->object, group->object->Parent()).Get<AdvGridScrollGroupView>();
      view->Show(data);
      view->OnClick.Subscribe([this](const AdvCommonData& scene) { ShowPlotDialog(scene).Forget(); }).AddTo(*view);
      shown.push_back(view->object);
    }
  }

  // Takes the scene by value: the coroutine goes on after the click handler has returned, when a
  // reference could already be invalid.
  Task<> ShowPlotDialog(AdvCommonData scene) {
    const AdvPlotDialogParameter plot{scene.Name, scene.PlotText, Text("ADV_GALLERY_PLAY"), Text("ADV_GALLERY_CLOSE")};
    if (!co_await CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(plot))) co_return;
    const auto cover = co_await AdvManager::Play(scene);
  }

  std::vector<Ref<Object>> shown;
};

// Gallery in which story scenes can be played again.
class AdvScenarioGalleryScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, AdvScenarioGalleryScene);
};

}  // namespace Velnor
