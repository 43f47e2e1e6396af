#pragma once
#include "engine/input/input.h"
#include "housing/residents/icon_holder.h"
#include "housing/view.h"
#include "ui/character_skelar.h"

namespace Velnor::Vuvo2 {

class VuvoView;

// Somebody who lives in the house. He walks from cell to cell by himself, and stops when he is tapped.
class VuvoCharacterView : public IInteriorView, public IPointerClick {
 public:
  Ref<CharacterSkelar> skelar;
  Ref<Graphic> tapDetector;
  Ref<EventIconHolder> IconHolder;
  LAYOUT_OF(ViewBase, VuvoCharacterView, skelar, tapDetector, IconHolder);

  void Move(const MoveToResult& moveTo) override;  // he stands there at once, in the grid too, and walks on from there
  Direction NextDirection() const override { return DirectionExtensions::Default; }  // he turns by himself
  void SetTint(const Color& color) override { skelar->SetColor(color); }
  void EnableTap(bool isOn) override;
  void PlayCharaAnimation();  // he stops, and takes his stance

  void OnPointerClick(const Pointer&) override;
  void OnFrame() override;

 private:
  friend class CharacterRoot;
  Task<> Appear(OrnamentArgument character, Ref<VuvoModel> model, Ref<VuvoHousingView> room);
  void EnterRoom(const OrnamentArgument& character);
  void LeaveRoom();
  void Pause(bool isOn);

  VuvoHousingLayout& Layout() const { return model->UserData.Current().HousingLayout; }
  void Stand(CellAddress at);
  void Walk();
  void Arrive();
  void ActAtRandom();

  Ref<VuvoModel> model;
  Ref<VuvoHousingView> room;
  bool isPaused = false;
  float rest = 0;                   // until he thinks of his next step
  std::optional<CellAddress> next;  // reserved: he is on his way there
  float left = 0;                   // seconds of that way
  Vec2 from, to;
};

// All who live in the room, and what they have for the player.
class CharacterRoot : public VorbexBase {
 public:
  void Initialize(Ref<VuvoModel> model, Ref<VuvoView> view);  // once, before all else

  // Exactly these live in the model's current room from now on. Who was here already stays where he is; who would stand in furniture
  // takes another cell.
  void ReDraw(const std::vector<OrnamentArgument>& characters);
  bool Remove(const PlaceID& id);  // false: he isn't here

  const std::vector<Ref<VuvoCharacterView>>& CharacterViewList() const { return characters; }
  Ref<VuvoCharacterView> Find(const PlaceID& id) const;  // whatever his setting

  void Pause();  // all stand still, until
  void Resume();
  void SetIconViewMode(bool isOn);  // only the room is looked at: no icons, no words

  void OnLateFrame() override;
  LAYOUT_OF(VorbexBase, CharacterRoot);

 private:
  void Show(const OrnamentArgument& character);

  Ref<VuvoModel> model;
  Ref<VuvoView> view;
  std::vector<Ref<VuvoCharacterView>> characters;
  bool isPaused = false, isViewMode = false;
};

}  // namespace Velnor::Vuvo2
