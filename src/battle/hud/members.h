/*
 * Links the controls of the battle HUD to the character that the player controls and to the party.
 * OnChangedCharacter tells three of the presenters about a substitution; each keeps its own
 * reference to the current character. The finisher button depends only on the party, so it needs
 * no such notice.
 */
#pragma once
#include "battle/characters/character_presenter.h"
#include "battle/hud/skill_buttons.h"
#include "battle/hud/status.h"
#include "battle/hud/virtual_pad.h"

// Presenters that connect the HUD's controls with the party members.
namespace Velnor::Battle::UI {

// Turns gestures on the pad into requests to the character. What a gesture leads to is decided
// there, not here.
class VirtualPadPresenter : public PresenterBase, public ICharacterChangedHandler, public IUserControlHandler {
 public:
  Ref<VirtualPadView> view;
  LAYOUT_OF(PresenterBase, VirtualPadPresenter, view);
  void OnChangedCharacter(CharacterPresenter& presenter) override;
  void OnControllable() override;
  void OnUncontrollable() override;

 protected:
  void Initialize() override;

 private:
  // Null until the first OnChangedCharacter; input is ignored until then.
  Ref<CharacterPresenter> characterPresenter;
  // Blocks all requests but the stop of a movement.
  bool isControlable = true;
};

class SkillButtonPresenter : public PresenterBase, public ICharacterChangedHandler {
 public:
  Ref<SkillButtonView> view;
  LAYOUT_OF(PresenterBase, SkillButtonPresenter, view);
  // Subscribes to the party's stock of special skills, apart from the character's own cool times.
  void SetPartyModel(PartyModel& model);
  void OnChangedCharacter(CharacterPresenter& presenter) override;

 protected:
  void Initialize() override;

 private:
  void Use(int slot);
  Ref<CharacterPresenter> characterPresenter;
  Ref<PartyModel> partyModel;
  // Belongs to the current character only and is replaced with it.
  Subscription coolTimes;
};

// Shows either the gauge or the button, depending on whether the party can use the finisher.
class TribeFinishButtonPresenter : public PresenterBase {
 public:
  Ref<TribeFinishButtonView> view;
  LAYOUT_OF(PresenterBase, TribeFinishButtonPresenter, view);
  void SetPartyModel(PartyModel& model);
};

// Status of all members: the main one for the player's character, the others for the reserve, in deck order.
class CharacterChangePresenter : public PresenterBase, public ICharacterChangedHandler {
 public:
  Ref<PlayerStatusView> player;
  std::vector<Ref<ReserveStatusView>> reserve;
  LAYOUT_OF(PresenterBase, CharacterChangePresenter, player, reserve);
  void SetModels(std::vector<Ref<CharacterModel>> models);  // the first one is the player's character
  void OnChangedCharacter(CharacterPresenter& presenter) override;

 private:
  void Draw();
  Task<> FlyIcon(Ref<Image> from);
  std::vector<Ref<CharacterModel>> models;
  // Decides which member gets the main status; the reserve views follow from it.
  Ref<CharacterModel> controlled;
  // bindings are renewed at each Draw, while icons keeps the preloaded images for as long as the
  // presenter exists.
  std::vector<Subscription> bindings, icons;
};

}  // namespace Velnor::Battle::UI
