#pragma once
#include "common/scene_number.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/data_store.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Shows a price in gold, highlighted if the player's VIP level reduces it on this screen. Returns whether the player can afford it.
bool ShowPrice(Label& label, int gold, SceneName screen);

// Base of the upgrade screens: the footer with the price and the execute button.
class GrowthFootPresenter : public ScreenPresenter {
 public:
  Ref<Label> executeGoldText;
  Ref<VelnorButton> executeButton;
  LAYOUT_FIELDS(ScreenPresenter, executeGoldText, executeButton)

 protected:
  void Initialize() override {
    executeButton->OnClick().Subscribe([this] { Execute().Forget(); }).AddTo(*this);
  }
  virtual Task<bool> Grow() = 0;  // executes the upgrade; true: no further one is possible, so return to the previous screen

  // Shows a notice after the last possible upgrade. Takes text keys and, if the message contains it, the name of the previous screen.
  // Always returns true, as the result of Grow().
  static Task<bool> NotifyMaximumReached(std::string title, std::string message, std::string previousScreen = {});

  bool SetExecuteGold(int gold);         // shows the price; returns whether the player can afford it
  void SetRefusal(const char* message);  // text key: why the button is disabled; null: enabled
  SceneName screen{};                    // set on entering

 private:
  Task<> Execute();
  const char* refusal = nullptr;
};

// Base of the screens that upgrade one character, skill or still. `Unit` defines the types Data, Store, Network, Overview and Arguments.
// Arguments contains the id of the unit. If there is no such unit, the screen `Unit::menu` opens instead.
template <class Unit>
class UnitGrowthPresenter : public GrowthFootPresenter {
 public:
  using Data = typename Unit::Data;

  Ref<typename Unit::Network> model;
  Ref<typename Unit::Overview> overview;
  LAYOUT_FIELDS(GrowthFootPresenter, model, overview)

 protected:
  void Initialize() override {
    if constexpr (requires { overview->lockButton; }) {
      overview->lockButton->OnClick().Subscribe([this] { model->RequestToggleLocked({target}).Forget(); }).AddTo(*this);
      overview->favoriteButton->OnClick().Subscribe([this] { model->RequestToggleFavorite({target}).Forget(); }).AddTo(*this);
      overview->lookButton->OnLongPress().Subscribe([this] { Unit::Look(target).Forget(); }).AddTo(*this);
    }
    GrowthFootPresenter::Initialize();
  }
  Task<> Enter() override {
    target = GameManager::GetArguments<typename Unit::Arguments>().value_or(typename Unit::Arguments()).id;
    if (!Target()) {
      GameManager::ChangeScene(Unit::menu);
      co_return;
    }
    screen = GameManager::GetCurrentSceneName();
    Begin();
    co_return;
  }
  Task<> OnEntered() override { return ShowFirstTutorial(Number()); }
  virtual MasterConst::SceneNumber Number() const = 0;
  virtual void Begin() = 0;  // called on entering, to clear the selection

  static typename Unit::Store& Store() { return Model::GetDataStore<typename Unit::Store>(); }
  std::shared_ptr<const Data> Target() const { return Store().Get(target); }  // null: it no longer exists

  decltype(Data::Id) target;  // the unit to upgrade
};

}  // namespace Velnor
