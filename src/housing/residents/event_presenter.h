#pragma once
#include "housing/user_data.h"

namespace Velnor::Vuvo2 {

class CharacterRoot;
class VuvoCharacterView;

// Shows icons over residents who have an event or a reward, and claims it when the player taps the icon.
class EventPresenter : public VorbexBase {
 public:
  void Initialize(Ref<VuvoModel> model, Ref<CharacterRoot> residents);
  void AddResident(Ref<VuvoCharacterView> one);
  void OnFrame() override;

 private:
  Task<> Claim(Ref<VuvoCharacterView> one, bool isEvent);

  Ref<VuvoModel> model;
  Ref<CharacterRoot> residents;
  bool isEventplay = false;  // a claim is in progress: icons don't change
};

}  // namespace Velnor::Vuvo2
