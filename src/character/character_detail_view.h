#pragma once
#include "character/character_kind.h"
#include "character/character_network_model.h"
#include "datastore/character_skill_data.h"
#include "engine/text/label.h"
#include "framework/vorbex_base.h"
#include "ui/facts.h"
#include "ui/skill_icon_view.h"

namespace Velnor {

using namespace Orsik;
using Model::Character::CharacterSkillData;

// One of a character's skill slots, which may be locked.
class CharacterDetailSkillView : public ViewBase {
 public:
  Ref<SkillIconView> icon;
  Ref<Object> lockIcon;
  Ref<Label> skillName, level;
  Ref<VelnorButton> iconButton, changeButton;  // changeButton: null in the dialog
  LAYOUT_OF(ViewBase, CharacterDetailSkillView, icon, lockIcon, skillName, level, iconButton, changeButton);
  void SetData(const CharacterSkillData& next);
  const CharacterSkillData& Data() const { return data; }

 private:
  CharacterSkillData data;
};

// Details of a character, updated whenever the player's characters change. Used by the screen and by the dialog.
class CharacterDetailView : public ViewBase {
 public:
  Ref<CharacterDataSender> target;
  Ref<CharacterNetworkModel> networkModel;
  Ref<FactButton> lockButton, favoriteButton;
  Ref<Label> friendlyLevel;
  std::vector<Ref<CharacterDetailSkillView>> skillViews;
  LAYOUT_OF(ViewBase, CharacterDetailView, target, networkModel, lockButton, favoriteButton, friendlyLevel, skillViews);

  void Show(UserCharacterId id);
  std::shared_ptr<const CharacterData> Character() const;  // null: it no longer exists
  Stream<CharacterSkillData> OnClickSkillChange() const { return clickSkillChange; }
  Stream<> OnRefresh() const { return refresh; }  // another character is shown, or its data has changed
  void OnStart() override;

 private:
  void Draw();
  Task<> ShowSkill(CharacterSkillData skill);

  UserCharacterId shown;
  Subject<CharacterSkillData> clickSkillChange{this};
  Subject<> refresh{this};
};

}  // namespace Velnor
