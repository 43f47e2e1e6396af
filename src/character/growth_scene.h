#pragma once
#include "character/character_network_model.h"
#include "character/character_status_overview.h"
#include "core/velnor_scene_base.h"

namespace Velnor {

// What all screens have on which one character grows: who he is and what will have become of him, the price, and the one button.
class GrowthSceneBase : public VelnorSceneBase {
 public:
  Ref<CharacterNetworkModel> model;
  Ref<CharacterStatusOverviewView> overview;
  Ref<Label> executeGoldText;
  Ref<VelnorButton> executeButton;
  LAYOUT_FIELDS(VelnorSceneBase, model, overview, executeGoldText, executeButton)

 protected:
  Task<> OnStartAsync() override;
  Task<> CoEntranceDirection(SceneName previous) override;

  virtual void Begin() = 0;        // with nothing chosen
  virtual Task<bool> Grow() = 0;   // what the button does. True: he can't go further, and the screen leaves

  std::shared_ptr<const Model::Character::CharacterData> Target() const;  // none: he has been used up
  bool ShowGold(int gold);               // whether the player has as much
  void SetRefusal(const char* message);  // what the button says in place of doing it, or none

  UserCharacterId target;

 private:
  Task<> Execute();
  const char* refusal = nullptr;
};

}  // namespace Velnor
