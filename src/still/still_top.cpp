/*
 * Runs the still menu: four buttons lead to other screens, while a badge and a row of prints
 * follow the still store through subscriptions. Equipping goes through the character selection,
 * reinforcing and effect drawing through the still selection, each with the final scene as
 * argument.
 */
#include "character/character_select.h"
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/still_data_store.h"
#include "ui/badges.h"
#include "ui/facts.h"

namespace Velnor {

// Menu of the still screens.
class StillTopPresenter : public ScreenPresenter {
 public:
  Ref<VelnorButton> equipButton, listButton, reinforceButton, drawButton;
  Ref<ExclamationBadgeView> stillBadgeView;
  std::vector<Ref<StillDataSender>> prints;  // the player's rarest stills
  LAYOUT_OF(ScreenPresenter, StillTopPresenter, equipButton, listButton, reinforceButton, drawButton, stillBadgeView, prints);

 protected:
  void Initialize() override {
    NavigateOnClick(*equipButton, SceneName::CharacterSelect, [] { return SelectArguments{SceneName::StillEquip}; });
    NavigateOnClick(*listButton, SceneName::StillList);
    NavigateOnClick(*reinforceButton, SceneName::StillSelect, [] { return SelectArguments{SceneName::StillReinforce}; });
    NavigateOnClick(*drawButton, SceneName::StillSelect, [] { return SelectArguments{SceneName::StillDrawEffectWindow}; });
    const auto& store = Model::GetDataStore<Model::Still::StillDataStore>();
    // The callbacks capture `this`, so AddTo ties both subscriptions to the life of this object.
    store.NewStillIds.Subscribe([this](auto& ids) { stillBadgeView->Show(!ids.empty()); }).AddTo(*this);
    store.Stills.Subscribe([this](auto& all) { ShowBestStills(all); }).AddTo(*this);
  }

 private:
  void ShowBestStills(const auto& all) {
    std::vector<std::shared_ptr<const Model::Still::StillData>> stills;
    for (auto& [id, still] : all) stills.push_back(still);
    // Descending by rarity, then level, then id: rarity 4 at level 1 comes before rarity 3 at
    // level 50. The id settles ties, so the order is the same each time.
    std::ranges::sort(stills, std::greater(), [](auto& still) { return std::tuple(still->Rarity(), still->Level, still->Id.Value); });
    for (std::size_t i = 0; i < prints.size(); ++i) {
      // Spare prints are hidden: with 2 stills and 5 prints, 0 and 1 are filled and 2 to 4
      // switched off.
      prints[i]->object->SetActive(i < stills.size());
      if (i < stills.size()) prints[i]->SetData(*stills[i]);
    }
  }
};

class StillTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StillTopScene);
};

}  // namespace Velnor
