/*
 * Runs player housing on mock data, with buttons for its dialogs, room sizes and notices. The
 * model answers the dialogs' requests by editing `house`, its local copy of the player's data, and
 * then rebuilding UserData from it, so a change takes effect once ApplyHouse has run. The scene
 * redraws the room whenever the model reports a layout. Furniture is moved in steps that share
 * `selected` and `grid`: a tap selects a piece, `place` starts the move, `turn` rotates it and
 * `done` ends it.
 */
#include "core/velnor_scene_base.h"
#include "datastore/item_data_store.h"
#include "development/house_data.h"
#include "development/house_notices.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "housing/dialogs/dialogs.h"
#include "housing/pvp_room.h"
#include "housing/room/housing_view.h"
#include "housing/room/move_detector.h"
#include "masterdata/master_data_manager.h"

// Furnished rooms of all sizes, without an account: --scene HouseSample
namespace Velnor::Vuvo2 {

// Handles the dialogs' requests locally, with the mock data.
class HouseSampleModel : public VuvoModel {
 public:
  LAYOUT_OF(VuvoModel, HouseSampleModel);

  // The order matters: the mock rows are added to tables that must already be filled, and the
  // player's furniture is then made from the joined tables. If the setup fails, nothing is
  // changed.
  Task<bool> Load() {
    if (!co_await SetupRemoteData("", 0)) co_return false;
    LoadMastersMockup();
    sample = VuvoArgumentsMockup::CreateForScene();
    user.Gold = sample.Currency;
    UpdateUser(user);
    UpdateUserItems(sample.Items, true);
    UpdateUserCharacters(sample.Characters);
    ApplyHouse();
    ReDraw();
    co_return true;
  }
  // Starts again from a fresh house at extension 1, because Extend can only enlarge. Size 3
  // therefore extends twice and size 1 not at all. ApplyHouse is part of the condition so that
  // UserData is updated even when no step is needed. Changes made to the house are lost, but gold
  // and items stay as they are.
  Task<> ChangeSize(int extension) {
    house = VuvoArgumentsMockup::CreateForScene().House;
    while (ApplyHouse() && house.UserVuvo->Extension < extension) co_await Extend();
    ReDraw();
  }

  // The settings of all layouts are in `house`, so switching changes nothing but the number.
  Task<bool> ChangeLayout(int layoutNumber) override {
    house.UserVuvo->LayoutNumber = layoutNumber;
    co_return ApplyHouse();
  }
  // Pays with gold and materials, and turns the materials into housing experience.
  Task<bool> CreateInterior(int interiorId, int count) override {
    const auto row = MasterDataManager::Get<MasterData::Interiors>().ListByKey(interiorId);
    user.Gold -= row->Gold * count;
    UpdateUser(user);
    // A row has up to four materials, and an id of 0 marks an unused slot. Two of piece 3 take 16
    // of item 92, which gives 80 experience.
    for (auto [item, needed] : {std::pair(row->ItemId1, row->ItemCount1), std::pair(row->ItemId2, row->ItemCount2),
                                std::pair(row->ItemId3, row->ItemCount3), std::pair(row->ItemId4, row->ItemCount4)})
      if (item) house.UserVuvo->Exp += Use(item, needed * count);
    // `level` is a reference, so each rise is seen by the next row and one request can gain
    // several levels. With 40 experience, row 1 (10) raises the level to 2, row 2 (25) to 3, and
    // row 3 (300) stops it. This needs rows in ascending order.
    for (int& level = house.UserVuvo->Level; auto& row : MasterDataManager::Get<MasterData::VuvoLevels>())
      if (row.Level == level && house.UserVuvo->Exp >= row.NextLevelExp && level < UserData.Agits().MaxLevel) ++level;
    // Adds to an entry that must exist already; the mock player has one for every piece that isn't
    // a character.
    std::ranges::find(house.UserInteriors, interiorId, &Models::UserInterior::InteriorId)->ItemCount += count;
    co_return ApplyHouse();
  }
  // Moves the outdoor pieces of all layouts, not just the current one, since the layouts share one
  // extension.
  Task<bool> Extend() override {
    for (auto& setting : house.UserInteriorSettings)
      if (CreateInteriorUnit(setting).ArrangementCategory() == SubCategory::Outdoors)
        setting.Position = MoveOutwards(CellAddress::Parse(setting.Position), house.UserVuvo->Extension).ToText();
    // Must follow the loop, because MoveOutwards is given the extension before the change.
    ++house.UserVuvo->Extension;
    co_return ApplyHouse();
  }
  // Removes furniture from the current layout only. Settings of characters have no layout, so they
  // are cleared as a whole.
  Task<bool> StoreAll(std::vector<SubCategory> categories) override {
    std::erase_if(house.UserInteriorSettings, [&](auto& setting) {
      return setting.LayoutNumber == house.UserVuvo->LayoutNumber &&
             std::ranges::count(categories, CreateInteriorUnit(setting).ArrangementCategory());
    });
    if (std::ranges::count(categories, SubCategory::Character)) house.UserCharacterVuvoSettings.clear();
    co_return ApplyHouse();
  }
  // The level before the gift has to be read before `exp` grows, since `exp` refers to the stored
  // value. Rewards count if their level lies above the old one: a rise from 2 to 4 returns those
  // of levels 3 and 4.
  Task<std::optional<GiftReturn>> Gift(PersonId person, UserItemId item, int amount) override {
    int& exp = std::ranges::find(house.UserPersons, person.Value, &Models::UserPerson::PersonId)->FriendlyExp;
    const int before = PersonLevelFactory::FromExp(exp).Level;
    exp += Use(static_cast<int>(item.Value), amount);
    ApplyHouse();
    GiftReturn gifts;
    for (auto& reward : PersonLevelFactory::Rewards(PersonLevelFactory::FromExp(exp).Level))
      if (reward.Acquired && reward.Level > before) gifts.Items.push_back(reward.Item);
    co_return gifts;
  }

 private:
  // Updates UserData from `house`. Always returns true, as the result of the requests.
  bool ApplyHouse() {
    UserData = VuvoUserData(house);
    return true;
  }
  // Removes the items and returns their total value.
  int Use(int item, int count) {
    // A copy, so that the count and value are still those from before the update below.
    const auto own = **Model::GetDataStore<Model::Item::ItemDataStore>().Items->Find(MasterItemId(item));
    UpdateUserItems({{.Id = own.Id.Value, .ItemId = item, .ItemCount = own.ItemCount - count}});
    return own.Value * count;
  }
  VuvoArgumentsMockup sample;
  // Refers into `sample`, so it must be declared after it. Assigning a new sample or house
  // replaces the contents and leaves the reference valid.
  Models::GetUserAgitsResponse& house = sample.House;
  Models::User user{.Level = 1};
};

class HouseSampleScene : public VelnorSceneBase {
 public:
  Ref<HouseSampleModel> model;
  Ref<VuvoView> room;
  Ref<Label> story;
  Ref<Button> small, middle, large, place, turn, done, opponent, notices;
  std::vector<Ref<Button>> windows;
  LAYOUT_OF(VelnorSceneBase, HouseSampleScene, model, room, story, small, middle, large, place, turn, done, opponent, notices, windows);

 protected:
  Task<> OnStartAsync() override {
    // Subscribed before Load, which ends with ReDraw; otherwise the first layout would have no
    // listener.
    model->OnChangeLayout.Subscribe([this](auto& shown) {
      room->Renewal(shown);
      room->Camera().ChangeSize(shown.Current->Extension);
    }).AddTo(*this);
    if (!co_await model->Load()) co_return;
    using Window = Task<bool> (*)(Ref<VuvoModel> model);
    // The buttons in `windows` must be in the order of this list, and there must be at least
    // seven, or `at` throws.
    for (int way = 0; Window window : {ShowVuvoBuildDialog, ShowVuvoEffectDialog, Window(ShowPlaces), ShowVuvoRestoreDialog,
                                       ShowVuvoChangeDialog, ShowVuvoExtendDialog, ShowVuvoSelectPersonDialog})
      windows.at(way++)->OnClick().Subscribe([this, window] { window(model).Forget(); }).AddTo(*this);
    for (int size = 1; auto& button : {small, middle, large}) {
      // `size` is captured by value, so each button keeps its own number from 1 to 3 although the
      // loop goes on counting.
      button->OnClick().Subscribe([this, size] { model->ChangeSize(size).Forget(); }).AddTo(*this);
      ++size;
    }
    notices->OnClick().Subscribe([] { ShowNotices().Forget(); }).AddTo(*this);
    // Switches between the two rooms. The first click hides this room and creates the other, the
    // second shows this room again and destroys the other.
    opponent->OnClick().Subscribe([this] {
      room->object->SetActive(!room->object->IsActive());
      if (other) other->DetachAndDestroy();
      other = room->object->IsActive() ? Ref<Object>() : &Object::Create("other", object.Get());
      if (other) VuvoViewLoader::LoadMockup(*other);
    }).AddTo(*this);
    // The old piece is lowered before the new one is lifted. In this order a second tap on the
    // same piece leaves it lifted.
    room->OnInteriorTap.Subscribe([this](auto& view) {
      if (selected) selected->SetLifted(false);
      selected = view;
      story->text = view->GetOrnamentArgument().PrefabName;
      view->SetLifted(true);
    }).AddTo(*this);
    place->OnClick().Subscribe([this] {
      if (selected && !grid) Move();
    }).AddTo(*this);
    // Keeps the cell and changes the direction only. Does nothing unless a piece is being moved.
    turn->OnClick().Subscribe([this] {
      if (!selected || !grid) return;
      MoveToResult to = selected->CreateMoveToResult();
      to.Direction = selected->NextDirection();
      grid->SetDefaultPosition(to, selected);
    }).AddTo(*this);
    // Also works when no move is in progress. `selected` is kept, so `place` can pick up the same
    // piece again without a tap.
    done->OnClick().Subscribe([this] {
      if (grid) grid->Destroy();
      if (selected) selected->SetLifted(false);
      room->Housing().SetTint({});
      room->EnableTapCharacter();
    }).AddTo(*this);
  }

 private:
  // Reduces the dialog's result to a bool, so that it fits into the list of windows.
  static Task<bool> ShowPlaces(Ref<VuvoModel> model) { co_return (co_await ShowVuvoPlaceDialog(model)).Interior.has_value(); }

  // Each notice is awaited, so they appear one after another rather than on top of each other.
  static Task<> ShowNotices() {
    for (auto& notice : {PlaceDuplicatedDialog, PlaceLimitDialog, ExtendLimitDialog, BuildErrorDialog}) co_await notice.Open();
  }

  void Move() {
    room->DisableTapCharacter();
    room->Housing().SetTint({0.49f, 0.49f, 0.49f, 1}, selected);
    grid = room->Housing().CreateDetector(selected->GetOrnamentArgument().ArrangementCategory());
    // Subscribed before the default position is set below, and bound to the grid, so the handler
    // ends with the move.
    grid->OnMoveTo.Subscribe([this](const MoveToResult& moveTo) {
      // A copy with the new position, so that CanPlace can test a cell without changing the piece
      // itself.
      InteriorUnit unit = selected->GetOrnamentArgument();
      unit.Coordinate = {moveTo.Cell, moveTo.Direction};
      const bool canPlace = model->UserData.Current().CanPlace(unit);
      grid->DisplayEnable(canPlace);
      story->text = unit.PrefabName + ": " + moveTo.Cell.ToText() + (canPlace ? "" : " ×");
    }).AddTo(*grid);
    grid->SetDefaultPosition(selected->CreateMoveToResult(), selected);
  }

  Ref<Object> other;  // an opponent's room, shown instead of this one
  Ref<IInteriorView> selected;  // piece of furniture that was tapped last
  Ref<MoveDetector> grid;       // exists while the piece is being moved
};

}  // namespace Velnor::Vuvo2
