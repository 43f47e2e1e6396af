#include "calls/network_model_base.h"
#include "core/velnor_scene_base.h"
#include "housing/room/housing_view.h"
#include "housing/room/move_detector.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"

// A furnished room of each size, without an account: --scene HouseSample
namespace Velnor::Vuvo2 {

class HouseSampleModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, HouseSampleModel);
};

class HouseSampleScene : public VelnorSceneBase {
 public:
  Ref<HouseSampleModel> model;
  Ref<VuvoView> room;
  Ref<Label> story;
  Ref<Button> small, middle, large, place, turn, done;
  LAYOUT_OF(VelnorSceneBase, HouseSampleScene, model, room, story, small, middle, large, place, turn, done);

 protected:
  Task<> OnStartAsync() override {
    if (!co_await model->SetupRemoteData("", 0)) co_return;
    Show(1);
    room->Camera().ChangeSize(1);
    for (int size = 1; auto& button : {small, middle, large}) {
      button->OnClick().Subscribe([this, size] {
        Show(size);
        room->Camera().ChangeSize(size);
      }).AddTo(*this);
      ++size;
    }
    room->OnInteriorTap.Subscribe([this](auto& view) {
      hand = view;
      story->text = view->GetOrnamentArgument().PrefabName;
      view->SetLifted(true);
    }).AddTo(*this);
    place->OnClick().Subscribe([this] { Move(); }).AddTo(*this);
    turn->OnClick().Subscribe([this] {
      MoveToResult to = hand->CreateMoveToResult();
      to.Direction = hand->NextDirection();
      grid->SetDefaultPosition(to, hand);
    }).AddTo(*this);
    done->OnClick().Subscribe([this] {
      grid->Destroy();
      hand->SetLifted(false);
      room->Housing().SetTint({});
      room->EnableTapCharacter();
    }).AddTo(*this);
  }

 private:
  struct Thing {
    int interior;
    CellAddress at;
    Direction direction = Direction::RightDown;
  };

  void Show(int extension) {
    using enum Direction;
    static const std::vector<Thing> things = {
        {306, {12, 0, 1}}, {302, {9, 0, 1}}, {203, {5, 0, 1}}, {404, {4, 0, 1}}, {304, {1, 0, 1}}, {301, {1, 0, 4}, LeftDown},
        {403, {1, 0, 7}, LeftDown}, {303, {1, 0, 12}, LeftDown}, {204, {6, 0, 6}}, {105, {9, 0, 7}}, {105, {7, 0, 9}}, {401, {2, 0, 12}},
        {406, {12, 0, 12}}, {501, {9, 4, 0}}, {504, {0, 3, 9}, LeftDown}, {603, {0, 4, 11}, LeftDown}, {702, {4, 5, 1}},
        {702, {1, 5, 8}, LeftDown}};
    housing = std::make_unique<VuvoHousing>(1, "", extension);
    housing->ThemePrefabName = "1101";
    int64_t setting = 0;
    for (auto& thing : things) housing->Place(Unit(thing, ++setting));
    const int beyond = housing->RoomSize - 12;
    for (auto& thing : std::vector<Thing>{{802, {14 + beyond, 0, 2}, LeftDown}, {803, {14 + beyond, 0, 10}}, {801, {6, 0, 14 + beyond}}})
      housing->Place(Unit(thing, ++setting));
    room->Renewal({housing.get(), {}});
  }

  static InteriorUnit Unit(const Thing& thing, int64_t setting) {
    return CreateInteriorUnit({.interiorId = UserInteriorId(thing.interior), .SettingId = setting, .MasterId = thing.interior}, {thing.at, thing.direction});
  }

  void Move() {
    room->DisableTapCharacter();
    room->Housing().SetTint({0.49f, 0.49f, 0.49f, 1}, hand);
    grid = room->Housing().CreateDetector(hand->GetOrnamentArgument().ArrangementCategory());
    grid->OnMoveTo.Subscribe([this](const MoveToResult& moveTo) {
      InteriorUnit unit = hand->GetOrnamentArgument();
      unit.Coordinate = {moveTo.Cell, moveTo.Direction};
      const bool canPlace = housing->CanPlace(unit);
      grid->DisplayEnable(canPlace);
      story->text = unit.PrefabName + ": " + moveTo.Cell.ToText() + (canPlace ? "" : " ×");
    }).AddTo(*grid);
    grid->SetDefaultPosition(hand->CreateMoveToResult(), hand);
  }

  std::unique_ptr<VuvoHousing> housing;
  Ref<IInteriorView> hand;
  Ref<MoveDetector> grid;
};

}  // namespace Velnor::Vuvo2
