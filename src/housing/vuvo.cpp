/*
 * Joins the room, its residents and the screen's menu to the model. A menu button opens a dialog
 * through Open or OpenPlaces. Both rely on Cover, which keeps the screen in the mode Window until
 * its subscription ends and then sets the mode that follows. The model's OnChangeLayout leads to
 * ShowRoom, which redraws the room and its residents and refreshes the texts. Enter loads the
 * house first, and the camera is initialized once the model has started.
 */
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/presented_scene.h"
#include "housing/placing/placing.h"
#include "housing/room/vuvo_camera.h"
#include "ui/overlay_text.h"

namespace Velnor::Vuvo2 {

// Presenter of the housing screen: the room, and the menu that opens the dialogs.
class VuvoPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, VuvoPresenter, whole, model, view, characters, screen, placing);
  Task<> Enter() override;
  Task<> Reveal() override;

 protected:
  void Initialize() override;

 private:
  Task<bool> Load();  // loads the house and waits until its room is shown
  void ShowRoom(const IHousingCharacters& room);
  void ShowHouseInfo();
  Subscription Cover(const ScreenMode& next);
  // The default suits dialogs opened from the menu: a result of false leads back to it.
  Task<> Open(Task<bool> window, ScreenMode otherwise = ScreenMode::Menu);
  Task<> OpenPlaces();

  Ref<Object> whole;
  Ref<VuvoModel> model;
  Ref<VuvoView> view;
  Ref<CharacterRoot> characters;
  Ref<VuvoMenuView> screen;
  Ref<PlacePresenter> placing;
  // Extension of the room shown last; 0 until ShowRoom has run for the first time.
  int extension = 0;
};

void VuvoPresenter::Initialize() {
  // The index is the button's position in menuButtons, and at() throws if the layout holds fewer
  // buttons. AddTo ties each subscription to the presenter.
  const auto onButton = [this](int index, auto action) { screen->menuButtons.at(index)->OnClick().Subscribe(action).AddTo(*this); };
  onButton(0, [this] { Open(ShowVuvoBuildDialog(model)).Forget(); });
  onButton(1, [this] { OpenPlaces().Forget(); });
  onButton(2, [this] { Open(ShowVuvoRestoreDialog(model)).Forget(); });
  onButton(3, [this] { Open(ShowVuvoEffectDialog(model)).Forget(); });
  // The dialog needs a next extension to offer, so at the last one a short text appears instead
  // and the mode stays as it is.
  onButton(4, [this] {
    if (model->UserData.CreateNextExtend().HasNext) Open(ShowVuvoExtendDialog(model)).Forget();
    else OverLayText::Show(Text("VUVO_EXTEND_LIMIT"));
  });
  onButton(5, [this] { Open(ShowVuvoChangeDialog(model)).Forget(); });
  onButton(6, [this] { Open(ShowVuvoSelectPersonDialog(model)).Forget(); });

  characters->Initialize(model, view);
  screen->Mode.Subscribe([this](ScreenMode mode) { characters->SetIconViewMode(mode == ScreenMode::View); }).AddTo(*this);
  model->OnChangeLayout.Subscribe([this](auto& room) { ShowRoom(room); }).AddTo(*this);
}

Task<> VuvoPresenter::Enter() {
  whole->SetActive(true);  // inactive until now; its components are created while the screen is still covered
  if (!co_await Load() && GameManager::GetCurrentSceneName() == SceneName::Vuvo)  // error handling may have changed the screen already
    GameManager::ChangeScene(SceneName::Home);
}

Task<bool> VuvoPresenter::Load() {
  const auto header = Events::GetReference<IHeader>();
  // Renaming starts from the header rather than from the menu, so a canceled dialog goes back to
  // the room too.
  header->OnClickVuvoRenameButton().Subscribe([this] { Open(OpenRenameDialog(model), ScreenMode::Room).Forget(); }).AddTo(*this);
  header->OnClickMenuButton().Subscribe([this] { screen->Mode.Set(ScreenMode::Room); }).AddTo(*this);
  if (!co_await model->Start()) co_return false;
  // This has to follow Start, because extension is still 0 until a room has been shown. The stream
  // passed along is true in the modes Menu and Window and false in the others, such as Room and
  // View.
  view->Camera().Initialize(extension, screen->Mode.Select([](ScreenMode mode) {
    return mode == ScreenMode::Menu || mode == ScreenMode::Window;
  }));
  co_await WaitUntil([this] { return view->IsInitialized(); });
  co_return true;
}

void VuvoPresenter::ShowRoom(const IHousingCharacters& room) {
  view->Renewal(room);
  characters->ReDraw(room.Characters);
  // The first room changes extension from 0 and is left to the camera's Initialize. Later, 2 to 3
  // calls ChangeSize(3), while a redraw with 3 again does nothing here.
  if (const int before = std::exchange(extension, room.Current->Extension); before && before != extension)
    view->Camera().ChangeSize(extension);
  placing->SettleResidents().Forget();
  ShowHouseInfo();
}

// Runs after each redraw and again whenever a Cover ends, so that a name or a count changed by a
// dialog shows up without a redraw of the room.
void VuvoPresenter::ShowHouseInfo() {
  screen->level->text = Format("Lv.{0}", model->UserData.Agits().Level);
  screen->placed->text = std::to_string(model->UserData.PlacedCount());
  screen->capacity->text = std::to_string(VuvoUserData::MaxCharacters());
  const auto header = Events::GetReference<IHeader>();
  header->SetType(HeaderType::HasDisplayName);
  header->SetDisplayName(model->UserData.Catalog().CurrentName(), HeaderTitleType::Text);
  header->HideVipIcon();
  header->ShowVuvoRenameIcon();
}

// Sets the mode Window. The end of the subscription sets `next`, which the caller may still change until then.
Subscription VuvoPresenter::Cover(const ScreenMode& next) {
  screen->Mode.Set(ScreenMode::Window);
  // Holds a reference to the caller's variable, not a copy. That variable must outlive the
  // subscription, so callers declare it first: locals are destroyed in reverse order.
  return Subscription([this, &next] {
    screen->Mode.Set(next);
    ShowHouseInfo();
  });
}

Task<> VuvoPresenter::Reveal() {
  const ScreenMode next = ScreenMode::Room;
  const Subscription covered = Cover(next);
  co_await ShowFirstTutorial(MasterConst::SceneNumber::Vuvo);
}

// Returns to the room if the dialog's result is true, else to `otherwise`.
Task<> VuvoPresenter::Open(Task<bool> window, ScreenMode otherwise) {
  // Stays in effect if the dialog returns false or throws, since `covered` ends in both cases when
  // the coroutine's locals are destroyed.
  ScreenMode next = otherwise;
  const Subscription covered = Cover(next);
  if (co_await std::move(window)) next = ScreenMode::Room;
}

Task<> VuvoPresenter::OpenPlaces() {
  ScreenMode next = ScreenMode::Menu;
  Subscription covered = Cover(next);
  PlaceChoice choice = co_await ShowVuvoPlaceDialog(model);
  // Leaving here ends `covered` with `next` still at Menu, so the player can pick something else.
  if (!choice.IsDecided) co_return;
  next = ScreenMode::Room;
  // Ended by hand, because placing happens in the room: without this the mode would remain Window
  // until Place had finished.
  covered.Dispose();
  co_await placing->Place(std::move(choice));
}

// ---------------------------------------------------------------- scene root

class VuvoScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, VuvoScene);
};

}  // namespace Velnor::Vuvo2
