#pragma once
#include "housing/view.h"

namespace Velnor::Vuvo2 {

// Somebody who lives in the house. He walks about by himself, and has icons over his head when he has something to give.
class VuvoCharacterView : public IInteriorView {
 public:
  void Move(const MoveToResult& moveTo) override;  // he stands there at once, in the grid too, and walks on from there
  Direction NextDirection() const override { return DirectionExtensions::Default; }  // he turns by himself
  void SetTint(const Color& color) override;
  void EnableTap(bool isOn) override;
  LAYOUT_OF(ViewBase, VuvoCharacterView);
};

// All who live in the room, and what they have for the player.
class CharacterRoot : public VorbexBase {
 public:
  void Initialize(Ref<VuvoModel> model);  // once, before all else

  // Exactly these live here from now on, in the model's current room. Who was here already stays, and walks on.
  void ReDraw(std::vector<OrnamentArgument> characters);
  void Add(OrnamentArgument character);  // one more
  bool Remove(const PlaceID& id);        // false: he isn't here

  const std::vector<Ref<VuvoCharacterView>>& CharacterViewList() const { return characters; }

  void Pause();   // all stand still, until
  void Resume();
  void EnableTapCharacters(bool isOn);  // residents and their icons. While a call is under way, icons take no taps by themselves
  void SetIconViewMode(bool isOn);      // only the room is looked at: no icons, no words
  LAYOUT_OF(VorbexBase, CharacterRoot);

 private:
  std::vector<Ref<VuvoCharacterView>> characters;
};

}  // namespace Velnor::Vuvo2
