#pragma once
#include "common/scene_number.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/data_store.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Writes a price, and tells whether the player has as much. One that his VIP class lowers on this screen stands out.
bool ShowPrice(Label& label, int gold, SceneName screen);

// The foot of a growth screen: what it costs, and the one button.
class GrowthFootPresenter : public ScreenPresenter {
 public:
  Ref<Label> executeGoldText;
  Ref<VelnorButton> executeButton;
  LAYOUT_FIELDS(ScreenPresenter, executeGoldText, executeButton)

 protected:
  void Initialize() override {
    executeButton->OnClick().Subscribe([this] { Execute().Forget(); }).AddTo(*this);
  }
  virtual Task<bool> Grow() = 0;  // what the button does. True: it can't go further, the player knows it, and the screen leaves

  bool SetExecuteGold(int gold);         // whether the player has as much
  static Task<bool> TellOfEnd(std::string title, std::string message, std::string wayBack = {});  // true, when he has read it
  void SetRefusal(const char* message);  // what the button says in place of doing it, or none
  SceneName screen{};                    // since it was entered

 private:
  Task<> Execute();
  const char* refusal = nullptr;
};

// The screen on which one character, skill or still grows. Of `Unit` it takes the Store, the Network model, the Overview, the
// Arguments that say which one, and the menu behind it.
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
  Task<> Stay() override { return ShowFirstTutorial(Number()); }
  virtual MasterConst::SceneNumber Number() const = 0;
  virtual void Begin() = 0;  // with nothing chosen

  static typename Unit::Store& Store() { return Model::GetDataStore<typename Unit::Store>(); }
  std::shared_ptr<const Data> Target() const { return Store().Get(target); }  // none: it has been used up

  decltype(Data::Id) target;
};

}  // namespace Velnor
