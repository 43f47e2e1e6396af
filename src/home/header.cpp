/*
 * Draws the header shared by the screens: player values, title and buttons. HeaderPresenter
 * subscribes to the user data stores and hands the values to HeaderView, while other code steers
 * it through IHeader. SetType is also a reset: it hides the rename button and brings back the
 * crystal button and the VIP icon, so calls that change these belong after it. HeaderScene keeps
 * all of this alive between screens and hides or unloads it when unused scenes are cleared away.
 */
#include "core/header.h"

#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/navigate_on_click.h"
#include "core/velnor_scene_base.h"
#include "datastore/api_access_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "dialog/more_crystals.h"
#include "dialog/vip_dialogs.h"
#include "engine/scene/scenes.h"
#include "home/menu.h"
#include "home/player_plate.h"
#include "shop/crystal_shop.h"
#include "ui/counting_label.h"

namespace Velnor {

using Model::GetDataStore;

// Shows its object only for some header types.
class ActiveTypes : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, ActiveTypes, hasDisplayName, noBack, nonInteractive);
  // The type's number is the index, so the flags must stand in the order of the HeaderType values:
  // number 1 picks noBack.
  void SetType(HeaderType type) {
    const bool shown[] = {hasDisplayName, noBack, nonInteractive};
    object->SetActive(shown[static_cast<int>(type)]);
  }

 private:
  bool hasDisplayName = true, noBack = true, nonInteractive = true;
};

// Fits its object into the area that the header leaves free.
class HeaderExclusionBounds : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, HeaderExclusionBounds, type);
  // Starts 73 units below the top edge. On screens with a title, also leaves 58 units free at the bottom.
  void OnLateFrame() override {
    Transform& place = object->transform;
    place.anchorMin.y = place.anchorMax.y = place.pivot.y = 1;
    place.position.y = -73;
    // 131 is 73 at the top plus 58 at the bottom. In a parent 800 high, 669 remain with a title
    // and 727 without.
    place.size.y = object->Parent()->Size().y - (type == HeaderType::HasDisplayName ? 131 : 73);
  }

 private:
  HeaderType type{};
};

// Displays gold, crystals, stamina with the time until its next point, and the VIP level.
class HeaderView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, HeaderView, gold, crystal, actionPoint, actionPointGauge, recoveryTime, vipIcon, vipLevel, vipExclamation,
            vipImages);

  void SetUserGold(int value) { gold->Set(value); }
  void SetUserCrystal(int value) { crystal->Set(value); }
  void SetActionPoint(int now, int max) {
    actionPoint->text = TextManager::Format("COMMON_FRACTION", now, max);
    // The gauge is filled by moving its right anchor: 30 of 120 gives 0.25. Points above the
    // maximum stay at 1, and a maximum of 0 counts as full instead of dividing by zero.
    actionPointGauge->transform.anchorMax.x = max > 0 ? Clamp01(static_cast<float>(now) / max) : 1;
    recoveryTime->object->SetActive(now < max);
  }
  void SetActionPointRecoveryTime(TimeSpan untilFull, int secondsPerPoint) {
    // What is left after taking out whole points is the time to the next one: 700 seconds until
    // full at 300 per point leave 100. The lower limit of 1 prevents a remainder by zero.
    const int seconds = static_cast<int>(untilFull.TotalSeconds()) % std::max(1, secondsPerPoint);
    recoveryTime->text = TextManager::Format("HEADER_ACTION_RECOVERY_TIME_MINUTES_SECONDS", TimeSpan::FromSeconds(seconds));
  }
  void SetVipLevel(int level) {
    // Also keeps the image index within 0 to 3, so vipImages needs four entries.
    level = std::clamp(level, 0, 10);
    vipIcon->sprite = Sprite::Find(vipImages[(level + 2) / 4]);  // levels 0-1, 2-5, 6-9, 10
    vipLevel->text = std::to_string(level);
  }
  void SetActiveVipIconExclamation(bool isOn) { vipExclamation->SetActive(isOn); }

 private:
  Ref<CountingLabel> gold, crystal;
  Ref<Label> actionPoint, recoveryTime, vipLevel;
  Ref<Object> actionPointGauge, vipExclamation;
  Ref<Image> vipIcon;
  std::vector<std::string> vipImages;
};

class HeaderPresenter : public PresenterBase, public IHeader {
 public:
  LAYOUT_OF(PresenterBase, HeaderPresenter, whole, view, values, menu, title, titleText, returnButton, homeButton, menuButton,
            crystalPlusButton, vipButton, vuvoRenameButton, crystalIcon, crystalAmount, crystalEffect);

  void Show(const std::string& text) override {
    SetType(HeaderType::HasDisplayName);
    SetDisplayName(text, HeaderTitleType::LargeImage);
    ShowHeader();
  }
  void ShowHeader() override { whole->SetActive(true); }
  void HideHeader() override { whole->SetActive(false); }
  void SetType(HeaderType type) override {
    for (auto& one : whole->AllInChildren<ActiveTypes>()) one->SetType(type);
    values->transform.position.x = type == HeaderType::NoBack ? 84 : 0;  // fills the place of the hidden home button
    vuvoRenameButton->object->SetActive(false);
    ShowCrystalPlusButton();
    ShowVipIcon();
  }
  // Of the two title labels, only the one that fits the type is shown and gets the text; the
  // hidden one keeps its old text.
  void SetDisplayName(const std::string& name, HeaderTitleType type) override {
    const bool isRich = type == HeaderTitleType::Text;
    titleText->object->SetActive(isRich);
    title->object->SetActive(!isRich);
    (isRich ? titleText : title)->text = name;
  }
  void SetActiveButtonsBackAndHome(bool isOn) override {
    returnButton->object->SetActive(isOn);
    homeButton->object->SetActive(isOn);
  }
  void ShowCrystalPlusButton() override { SetCrystalPlusButton(true); }
  void HideCrystalPlusButton() override { SetCrystalPlusButton(false); }
  void ShowVipIcon() override { vipButton->object->SetActive(true); }
  void HideVipIcon() override { vipButton->object->SetActive(false); }
  void ShowVuvoRenameIcon() override {
    vuvoRenameButton->object->SetActive(true);
    const Object& name = *titleText->object;
    Transform& place = vuvoRenameButton->object->transform;
    // Puts the button 14 units after the text, or after the label's width if the text is longer.
    // With the label at 100 and 200 wide, a text of 150 and a button 40 wide with pivot 0.5, x is
    // 100 + 150 + 14 + 20 = 284. The name must be set first, since its width is measured here.
    place.position.x = name.transform.position.x + std::min(titleText->PreferredSize().x, name.Size().x) + 14 +
                       place.pivot.x * place.size.x;
  }
  Stream<> OnClickVuvoRenameButton() const override { return vuvoRenameButton->OnClick(); }
  Stream<> OnClickMenuButton() const override { return menuButton->OnClick(); }

  Task<> PlayUserExpGaugeUp(int from, int to) override {
    expTween = Count(this, from, to, 3, [](int exp) {
      // Looks for the plates at every step and in all scenes, so one that appears during the count
      // is updated too.
      for (Object* scene : Scenes::All())
        for (auto& plate : scene->AllInChildren<PlayerPlate>()) plate->ShowTotal(exp);
    }, Ease::OutCubic);
    return expTween.End();
  }
  void ForcedCompleteLevelUp() override {
    if (expTween.IsPlaying()) expTween.Complete();
  }
  // count is the new total to display, not the number gained; it appears when the effect reaches
  // the icon.
  Task<> PlayGetCrystal(int count, Vec3 startWorldPos) override {
    crystalEffect->SetActive(true);
    crystalEffect->SetWorldPosition(startWorldPos);
    crystalTween = MoveWorld(crystalEffect, crystalIcon->WorldPosition(), 0.5f).OnComplete([this, count] {
      crystalEffect->SetActive(false);
      view->SetUserCrystal(count);
    });
    return crystalTween.End();
  }
  void ForcedCompleteGetCrystal() override {
    if (crystalTween.IsPlaying()) crystalTween.Complete();
  }

 protected:
  void Initialize() override;

 private:
  void SetCrystalPlusButton(bool isShown) {
    crystalPlusButton->object->SetActive(isShown);
    crystalAmount->transform.position.x = isShown ? 0 : 36;  // fills the place of the hidden button
  }

  Ref<Object> whole, values, crystalIcon, crystalAmount, crystalEffect;
  Tween expTween, crystalTween;
  Ref<HeaderView> view;
  Ref<HeaderMenu> menu;
  Ref<Label> title, titleText;
  Ref<VelnorButton> returnButton, homeButton, menuButton, crystalPlusButton, vipButton, vuvoRenameButton;
};

void HeaderPresenter::Initialize() {
  const auto& user = GetDataStore<Model::UserDataStore>();
  user.Gold.Subscribe([this](int gold) { view->SetUserGold(gold); }).AddTo(*this);
  user.AllCrystal.Subscribe([this](int crystals) { view->SetUserCrystal(crystals); }).AddTo(*this);
  user.VipLevel.Subscribe([this](int level) { view->SetVipLevel(level); }).AddTo(*this);
  // Combined, because text and gauge need both numbers: a change of either redraws them with the
  // latest pair.
  CombineLatest<int, int>(user.ActionPoint, user.MaxActionPoint).Subscribe([this](auto& points) {
    view->SetActionPoint(std::get<0>(points), std::get<1>(points));
  }).AddTo(*this);
  const int oneRecoverySecond = Constants::GetInt("ACTION_POINT_RECOVERY_TIME");
  user.ActionPointFullRecoveryTime.Subscribe([this, oneRecoverySecond](TimeSpan untilFull) {
    view->SetActionPointRecoveryTime(untilFull, oneRecoverySecond);
  }).AddTo(*this);
  GetDataStore<Model::UserVipDataStore>().ClassupResultData.Subscribe([this] {
    if (whole->IsActiveInTree()) ShowClassUpDialog().Forget();  // otherwise the battle screen shows it
  }).AddTo(*this);
  // Polled instead of subscribed to; the view is told only when the answer changes.
  EveryFrame()
      .Select([vipLevelMin = Constants::GetInt("VIP_LEVEL_MIN")](float) {
        return GetDataStore<Model::UserVipDataStore>().CanReceiveDailyBonus(vipLevelMin);
      })
      .DistinctUntilChanged()
      .Subscribe([this](bool can) { view->SetActiveVipIconExclamation(can); })
      .AddTo(*this);

  returnButton->OnClick().Subscribe([] {
    // The action is looked up at the click, since it can change while this subscription lives.
    // Without one the button does nothing.
    if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
  }).AddTo(*this);
  homeButton->OnClick().Subscribe([] { GameManager::ChangeScene(SceneName::Home); }).AddTo(*this);
  menuButton->OnClick().Subscribe([this] { menu->Open(); }).AddTo(*this);
  openCrystalShop = ShowCrystalSimpleDialog;
  crystalPlusButton->OnClick().Subscribe([] { ShowCrystalSimpleDialog().Forget(); }).AddTo(*this);
  NavigateOnClick(*vipButton, SceneName::Vip);
}

// Scene of the header. It persists when the screen changes, but is unloaded at the title screen, since its values belong to one account.
class HeaderScene : public VelnorSubSceneBase {
 public:
  LAYOUT_OF(VelnorSubSceneBase, HeaderScene);
  void Hide() override {}

 protected:
  void OnAwake() override {
    _dontDestroy = true;
    // Three outcomes: the title screen unloads the header, a screen that doesn't list this scene
    // in PreloadScenes only hides it, and one that lists it leaves it as it is.
    SceneBase::OnUnloadUnusedScene().Subscribe([this] {
      const auto screen = SceneBase::ActiveScene();
      if (!screen) return;
      if (screen->GetSceneName() == NameOf(::SceneName::Title)) Scenes::Unload(&object->Root()).Forget();
      else if (!std::ranges::count(screen->PreloadScenes, GetSceneName())) wholeCanvasGroup->object->SetActive(false);
    }).AddTo(*this);
  }
  // Plays only if the header is hidden; otherwise it would enter again while already in view.
  Task<> CoEntranceDirection() override {
    if (!wholeCanvasGroup->object->IsActive()) co_await VelnorSubSceneBase::CoEntranceDirection();
  }
  // Finishes at once, so leaving a screen neither waits for the header nor moves it out.
  Task<> CoExitDirection() override { co_return; }
};

}  // namespace Velnor
