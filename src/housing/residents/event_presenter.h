#pragma once
#include "housing/user_data.h"

namespace Velnor::Vuvo2 {

class CharacterRoot;
class VuvoCharacterView;

// Shows over residents' heads what they have to say and to give, and fetches it when the player taps.
class EventPresenter : public VorbexBase {
 public:
  void Initialize(Ref<VuvoModel> model, Ref<CharacterRoot> residents);
  void Join(Ref<VuvoCharacterView> one);
  void OnFrame() override;

 private:
  Task<> Receive(Ref<VuvoCharacterView> one, bool isEvent);

  Ref<VuvoModel> model;
  Ref<CharacterRoot> residents;
  bool isEventplay = false;  // something is being fetched, and all signs stay as they are
};

}  // namespace Velnor::Vuvo2
