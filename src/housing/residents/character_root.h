#pragma once
#include "engine/input/input.h"
#include "housing/residents/icon_holder.h"
#include "housing/view.h"
#include "ui/character_skelar.h"

namespace Velnor::Vuvo2 {

class VuvoView;

// Resident of the house. Walks from cell to cell at random, and stops when tapped.
class VuvoCharacterView : public IInteriorView, public IPointerClick {
 public:
  Ref<CharacterSkelar> skelar;
  Ref<Graphic> tapDetector;
  Ref<EventIconHolder> IconHolder;
  LAYOUT_OF(ViewBase, VuvoCharacterView, skelar, tapDetector, IconHolder);

  void Move(const MoveToResult& moveTo) override;  // jumps to the cell, also in the grid, and continues walking from there
  Direction NextDirection() const override { return DirectionExtensions::Default; }  // the player can't turn residents
  void SetTint(const Color& color) override { skelar->SetColor(color); }
  void EnableTap(bool isOn) override;
  void PlayCharaAnimation();  // stops walking and plays the idle animation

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
  float rest = 0;                   // seconds until the next step
  std::optional<CellAddress> next;  // target cell of the current step, reserved in the grid
  float left = 0;                   // seconds until the step is finished
  Vec2 from, to;
};

// The residents of the current room, with the icons over their heads.
class CharacterRoot : public VorbexBase {
 public:
  void Initialize(Ref<VuvoModel> model, Ref<VuvoView> view);  // once, before all other calls

  // Sets the residents of the model's current room. Those already here keep their position; if it is occupied, they move to a free cell.
  void ReDraw(const std::vector<OrnamentArgument>& characters);
  bool Remove(const PlaceID& id);  // false: not in this room

  const std::vector<Ref<VuvoCharacterView>>& CharacterViewList() const { return characters; }
  Ref<VuvoCharacterView> Find(const PlaceID& id) const;  // by character, ignores SettingId

  void Pause();  // stops all residents until Resume()
  void Resume();
  void SetIconViewMode(bool isOn);  // true: hides icons and speech bubbles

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
