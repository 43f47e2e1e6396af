/*
 * Shows a stage as markers on a map and as text beside it. Choosing a name reads the stage into
 * the tree below the root, and each marker then changes the object it stands for. The tree is the
 * only state that counts: after each drag the text is made from it again, and saving and trying
 * convert it anew. A tried stage is handed to the battle scene and back through triedStage, so
 * unsaved changes survive the change of scenes.
 */
#include <filesystem>

#include "battle/stage/stage_data.h"
#include "development/battle_trial.h"
#include "development/name_list.h"
#include "development/stage_components.h"
#include "engine/base/files.h"
#include "engine/draw/graphics.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

// Stage editor: --scene StageEditor. A map, seen from above, on which everything can be dragged.
namespace Velnor::StageEditor {

using Battle::triedStage;
using Development::NameList;

// Marker on the map for a part of the stage, which moves with it.
class StageMarkerView : public ViewBase, public IDrag {
 public:
  static constexpr float unit = 15, depth = 44;  // pixels per unit along the battlefield, and across it
  static constexpr Vec2 origin{12, 4};           // map position of the world's origin, in units from the lower left corner
  Ref<Label> caption;
  Ref<Object> target;
  Subject<> OnChange{this};
  LAYOUT_OF(ViewBase, StageMarkerView, caption);

  // Each drag step starts from this position and the whole way since the press, so rounding errors
  // don't add up.
  void OnDragBegin(const Pointer&) override { from = target->WorldPosition(); }
  void OnDrag(const Pointer& pointer) override {  // rounded to tenths
    // Scales screen pixels to a map 750 high: on a screen 1500 high, 30 pixels to the right become
    // 15 on the map, which is 1 unit of x.
    const Vec2 way = (pointer.position - pointer.pressedAt) * (750 / static_cast<float>(graphics->height));
    const auto round = [](float place) { return std::nearbyint(place * 10) / 10; };
    // Map height stands for z, and the object's own height y is kept. An x of 3.27 becomes 3.3.
    target->SetWorldPosition({round(from.x + way.x / unit), from.y, round(from.z + way.y / depth)});
    OnChange.Send();
  }
  void OnFrame() override {
    // The marker goes when its target is gone.
    if (!target) return object->Destroy();
    const Vec3 place = target->WorldPosition();
    // Done in each frame, not only when dragged, so the marker of an offset follows when its enemy
    // is moved. World x = 8, z = 0 gives (20 * 15, 4 * 44) = (300, 176).
    object->transform.position = Vec3((place.x + origin.x) * unit, (place.z + origin.y) * depth);
  }

 private:
  Vec3 from;  // position at the start of the drag
};

class StageEditorView : public ViewBase {
 public:
  Ref<StageRoot> stage;
  Ref<NameList> stages;
  // Template for Mark(). It has no target and must stay hidden, since OnFrame() would destroy it.
  Ref<StageMarkerView> marker;
  Ref<Label> words;
  Ref<Button> writeButton, tryButton;
  LAYOUT_OF(ViewBase, StageEditorView, stage, stages, marker, words, writeButton, tryButton);

  void OnStart() override {
    ViewBase::OnStart();
    std::vector<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(contentFolder + "/assets/Stage")) {
      const std::string name = file.path().filename();
      // "1-2_StageDataAsset" becomes "1-2"; a name without this ending is kept whole.
      names.push_back(name.substr(0, name.find("_StageDataAsset")));
    }
    // A directory iterator gives files in no particular order.
    std::ranges::sort(names);
    stages->Show(names);
    stages->Chosen().Subscribe([this](auto& name) { Show(Battle::ReadStage(name)); }).AddTo(*this);
    writeButton->OnClick().Subscribe([this] { Save(); }).AddTo(*this);
    tryButton->OnClick().Subscribe([this] { Try(); }).AddTo(*this);
    // Taking the stage out of triedStage makes sure that it is restored only once. Show() comes
    // after Choose(), so that the edited waves replace those which the choice reads from the file.
    if (const auto tried = std::exchange(triedStage, {})) {
      stages->Choose(tried->StageName);
      Show(tried->Waves);
    }
  }

 private:
  void Show(const std::vector<WaveData>& waves) {
    // The markers go first, as SetWaveDataList() destroys their targets.
    for (auto& one : markers) one->DetachAndDestroy();
    markers.clear();
    stage->SetWaveDataList(waves);
    for (auto& one : stage->object->AllInChildren<StartPositionComponent>()) Mark(one->object, "始", {0.2f, 0.75f, 0.3f});
    for (auto& one : stage->object->AllInChildren<StageLimitComponent>())
      for (auto& limit : {one->leftLimit, one->rightLimit}) Mark(limit, "端", {0.9f, 0.2f, 0.15f});
    for (auto& one : stage->object->AllInChildren<EnemyComponent>()) {
      // Needs at least one enemy id in each spawn.
      Mark(one->object, std::to_string(one->data.EnemyIds[0]), {0.8f, 0.2f, 0.8f});
      // Other conditions keep their offset in the data, but get no marker for it.
      if (one->data.SpawnCondition == Battle::SpawnCondition::Offset) Mark(one->offset, "出", {0.5f, 0.5f, 0.55f});
    }
    for (auto& one : stage->object->AllInChildren<StageObjectComponent>()) Mark(one->object, "物", {0.2f, 0.4f, 1});
    for (auto& one : stage->object->AllInChildren<EventAreaComponent>()) Mark(one->object, "映", {0.9f, 0.8f, 0.1f});
    UpdateText();
  }
  void Mark(const Ref<Object>& target, const std::string& text, Color color) {
    const auto one = Copy(*marker->object, marker->object->Parent()).Get<StageMarkerView>();
    one->object->name = target->name;  // for test scripts
    // Has to be set before the copy is activated, because a marker without a target destroys
    // itself.
    one->target = target;
    one->caption->text = text;
    one->object->Get<Image>()->color = color;
    one->OnChange.Subscribe([this] { UpdateText(); }).AddTo(*this);
    one->object->SetActive(true);
    markers.push_back(one->object);
  }
  void UpdateText() {
    words->text = WriteStage(stage->ToWaveDataList());
    // Keeps the width and fits the height to the wrapped text.
    words->object->SetSize({words->object->Size().x, words->PreferredSize(words->object->Size().x).y});
  }
  void Save() {  // into the data folder; the author can copy it to content/assets/Stage/
    // Adds the ending that OnStart() cuts off the names.
    const std::string file = dataFolder / "stages" / (*stages->Chosen() + "_StageDataAsset");
    WriteFile(file, WriteStage(stage->ToWaveDataList()));
    LogInfo("The stage has been written to " + file);
  }
  void Try() {
    // Has to be filled before the scene changes, as the tree belongs to this scene.
    triedStage = {*stages->Chosen(),  stage->characterIds, stage->level,           stage->skillLevel,
                  stage->enemyLevel, stage->limitTime,    stage->ToWaveDataList()};
    Scenes::LoadOnly("BattleTrial");
  }
  std::vector<Ref<Object>> markers;
};

}  // namespace Velnor::StageEditor
