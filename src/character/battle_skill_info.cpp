/*
 * Shows a battle skill with its level and experience, and previews the state after an upgrade;
 * also finds out whether the player has material for one. SetData() stores the current skill in
 * shown and resets the preview, and SetAfterData() compares a possible result with it. So
 * SetData() has to come first, while the preview can change any number of times.
 */
#include "character/battle_skill_info.h"

#include "common/constants/items.h"
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/item_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"

namespace Velnor {

using Model::Character::CharacterDataStore;

bool TeachesSkill(const Model::Character::CharacterData& character, int personId, int battleSkillId) {
  return character.PersonId == personId &&
         std::ranges::count(CharactersExtensions::GetSelectableCharacterIds(battleSkillId), character.CharacterId.Value);
}

// One item of the category is enough, whatever the person or skill. Otherwise the player needs at
// least two characters that teach the skill: a single one returns false.
bool HasSkillMaterial(int personId, int battleSkillId) {
  for (auto& [id, item] : *Model::GetDataStore<Model::Item::ItemDataStore>().Items)
    if (item->Category == Server::Const::AppConst::ItemCategory::SkillMaterial && item->ItemCount > 0) return true;
  const auto teaches = [=](auto& entry) { return TeachesSkill(*entry.second, personId, battleSkillId); };
  return std::ranges::count_if(*Model::GetDataStore<CharacterDataStore>().Characters, teaches) > 1;
}

// Image of the person's character with the highest rarity that the player owns.
static std::string ImageNameOf(int personId) {
  std::shared_ptr<const Model::Character::CharacterData> best;
  // With equal rarity, the first one found stays. The result is empty if the player owns no
  // character of this person.
  for (auto& [id, one] : *Model::GetDataStore<CharacterDataStore>().Characters)
    if (one->PersonId == personId && (!best || one->Rarity > best->Rarity)) best = one;
  return best ? best->Image : "";
}

// Share of the experience for the next level, from 0 to 1; at the maximum level 1.
static float ExpRateOf(const BattleSkillData& skill) {
  // With 30 of 120 points the result is 0.25. A next value of 0 means the maximum level and would
  // otherwise be a division by zero.
  return skill.CurrentLevelNextExp > 0
             ? Clamp01(static_cast<float>(skill.CurrentLevelExp) / static_cast<float>(skill.CurrentLevelNextExp))
             : 1;
}

void BattleSkillInfoView::SetData(const BattleSkillData& skill) {
  // The portrait and name are reloaded only for another person, so this comparison needs the old
  // value of shown.
  if (skill.PersonId != shown.PersonId) {
    const std::string image = ImageNameOf(skill.PersonId);
    personImage->object->SetActive(!image.empty());
    if (!image.empty()) portrait = IconLoader::Load(ImageKind::CharacterCardImage, image, *personImage);
    personName->text = MasterDataManager::Get<MasterData::Persons>().ListByKey(skill.PersonId)->Name;
  }
  if (skill.IconName != shown.IconName) icon->SetIcon(skill.IconName);
  shown = skill;
  skillName->text = skill.Name;
  beforeLevel->text = TextManager::Format("COMMON_LEVEL_VALUE_FRACTION", skill.Level, skill.MaxLevel);
  beforeExpImage->amount = ExpRateOf(skill);
  // Previewing the skill itself shows no gain. This must follow the assignment to shown, which
  // SetAfterData() reads.
  SetAfterData(skill);
}

void BattleSkillInfoView::SetAfterData(const BattleSkillData& after) {
  const bool isLevelUp = after.Level != shown.Level;
  for (auto& part : afterDataObjects) part->SetActive(isLevelUp);
  afterLevel->text = TextManager::Format("COMMON_LEVEL_VALUE", after.Level);
  expText->text = TextManager::Format("COMMON_FRACTION", after.CurrentLevelExp, after.CurrentLevelNextExp);
  // From 40 to 70 of 100 points at the same level, the bars show 0.4 and 0.7. Without a gain this
  // one is empty.
  afterExpImage->amount = after.Exp == shown.Exp ? 0 : ExpRateOf(after);
  // After a level-up the old bar is hidden, since its share refers to the previous level.
  beforeExpImage->object->SetActive(!isLevelUp);
  description->text = isLevelUp ? after.GetValueDescription(shown) : after.GetValueDescription(true);
}

}  // namespace Velnor
