/*
 * Draws a character's data and skill slots and passes the player's actions on. Show stores the id
 * and draws; a change in the character store draws again, and each completed draw ends with a
 * refresh signal for the owner. Character() looks the id up anew on each call, so the view itself
 * keeps just the id. A tap on a skill opens a dialog that can lead to the upgrade or evolution
 * screen, while the change button merely reports the skill.
 */
#include "character/character_detail_view.h"

#include "character/battle_skill_info.h"
#include "character/character_select.h"
#include "common/scene_name.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/character_data_store.h"
#include "dialog/character_dialogs.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;

void CharacterDetailSkillView::SetData(const CharacterSkillData& next) {
  data = next;
  object->SetActive(!data.Name.empty());  // a character may have fewer skills
  if (data.Name.empty()) return;
  skillName->text = data.Name;
  // Level 0 leaves the label blank. With a maximum of 5, level 4 shows its number and level 5 the
  // text for the maximum.
  level->text = data.Level == 0 ? ""
                : data.Level < BattleSkillLevelsExtensions::GetMaxLevel(data.BattleSkillId)
                    ? TextManager::Format("COMMON_LEVEL_VALUE", data.Level)
                    : Text("SKILL_LEVEL_MAX");
  icon->object->SetActive(!data.IsLocked);
  lockIcon->SetActive(data.IsLocked);
  if (!data.IsLocked) icon->SetIcon(data.IconName);
  if (!changeButton) return;
  changeButton->object->SetActive(!data.IsBattleSpSkill);
  // Grayed but still tappable: the handler in OnStart then shows why the skill can't be changed.
  changeButton->SetGrayout(data.IsLocked);
}

void CharacterDetailView::OnStart() {
  ViewBase::OnStart();
  GetDataStore<CharacterDataStore>().Characters.Subscribe([this] { Draw(); }).AddTo(*this);
  lockButton->OnClick().Subscribe([this] { networkModel->RequestToggleLocked({shown}).Forget(); }).AddTo(*this);
  favoriteButton->OnClick().Subscribe([this] { networkModel->RequestToggleFavorite({shown}).Forget(); }).AddTo(*this);
  for (auto& view : skillViews) {
    // Data() is read at the tap, so the handler gets the skill that the slot shows then.
    view->iconButton->OnClick().Subscribe([=, this] { ShowSkill(view->Data()).Forget(); }).AddTo(*this);
    if (!view->changeButton) continue;
    view->changeButton->OnClick()
        .Subscribe([=, this] {
          if (view->Data().IsLocked) OverLayText::Show(Text("CHARACTER_DETAIL_LOCKED_SKILL_ERROR"));
          else clickSkillChange.Send(view->Data());
        })
        .AddTo(*this);
  }
}

std::shared_ptr<const CharacterData> CharacterDetailView::Character() const {
  return GetDataStore<CharacterDataStore>().Get(shown);
}

void CharacterDetailView::Show(UserCharacterId id) {
  shown = id;
  Draw();
}

void CharacterDetailView::Draw() {
  const auto character = Character();
  // For a character that is gone, the last content stays and no refresh is sent.
  if (!character) return;
  target->SetData(*character);
  const auto& persons = GetDataStore<Model::Character::PersonDataStore>().Dict;
  const auto person = persons.find(character->PersonId);
  friendlyLevel->text =
      TextManager::Format("COMMON_FRIENDLY_LEVEL", person == persons.end() ? 1 : person->second.FriendlyLevel);
  const auto skills = Model::Character::CharacterSkillDataParameter::CreateBattleSkillList(*character);
  for (std::size_t i = 0; i < skillViews.size() && i < skills.size(); ++i) skillViews[i]->SetData(skills[i]);
  refresh.Send();
}

// The skill is taken by value because a redraw can overwrite the slot's data while the dialog is
// open.
Task<> CharacterDetailView::ShowSkill(CharacterSkillData skill) {
  const auto character = Character();
  if (!character) co_return;
  const auto dialog =
      co_await CustomDialog<BattleSkillInfoDialogView>::Open({skill, !HasSkillMaterial(character->PersonId, skill.BattleSkillId)});
  const bool isWanted =
      co_await Merge(dialog->OnClickReinforceButton().As(true), dialog->OnClickCancelButton().As(false)).First();
  co_await dialog->Close();
  if (!isWanted) co_return;
  const BattleSkillReinforceArguments next{skill.Id, character->Id, GameManager::GetCurrentSceneName()};
  // A locked skill can't be upgraded; evolution may unlock it, so the player is sent there unless
  // the rarity is already at its maximum.
  if (!skill.IsLocked) GameManager::ChangeScene(SceneName::BattleSkillReinforce, next);
  else if (character->IsMaxRarity()) OverLayText::Show(Text("CHARACTER_EVOLUTION_ERROR_901"));
  else GameManager::ChangeScene(SceneName::CharacterEvolution, CharacterArguments{character->Id});
}

}  // namespace Velnor
