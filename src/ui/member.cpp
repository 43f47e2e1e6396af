/*
 * Fills a member card from one character, or switches it to its empty look. The same card can be
 * shown again with another character: the image subscriptions of the previous one are dropped
 * first.
 */
#include "ui/member.h"

#include "common/text_manager.h"
#include "datastore/character_skill_data.h"
#include "ui/icon_loader.h"

namespace Velnor {

using Model::Character::CharacterSkillDataParameter::CreateBattleSkillList;

static constexpr float starSize = 18, starsWidth = 72;

void Member::Show(Character next) {
  character = std::move(next);
  // Cleared before the null check, so that an emptied slot keeps no subscriptions either.
  imageLoads.clear();
  content->SetActive(character != nullptr);
  emptyContent->SetActive(!character);
  if (!character) return;

  const std::string rarity = std::to_string(character->Rarity);
  back->sprite = Sprite::Find("kit/slab_back_" + rarity);
  frame->sprite = Sprite::Find("kit/slab_" + rarity);
  imageLoads.push_back(IconLoader::Load(ImageKind::CharacterSlab, character->Image, *face));
  level->text = TextManager::Format("COMMON_LEVEL_VALUE", character->Level);

  const auto& places = stars->object->Children();
  for (std::size_t i = 0; i < places.size(); ++i) places[i]->SetActive(static_cast<int>(i) < character->Rarity);
  // Stars wider than the row overlap: 5 need 90 of 72, so the spacing is (72 - 90) / 4 = -4.5. Up
  // to 4 fit and get 0. A single star is handled apart, as it would divide by zero.
  stars->spacing = character->Rarity > 1 ? std::min(0.0f, (starsWidth - starSize * character->Rarity) / (character->Rarity - 1)) : 0;

  for (auto& skill : CreateBattleSkillList(*character)) {
    const bool isShown = !skill.IconName.empty();
    // The slot indexes both lists, so the layout needs an entry in each for every slot. A skill
    // without an icon name appears as locked.
    lockImages[skill.Slot]->SetActive(!isShown);
    skillImages[skill.Slot]->object->SetActive(isShown);
    if (isShown) imageLoads.push_back(IconLoader::LoadBattleSkillIcon(skill.IconName, *skillImages[skill.Slot]));
  }
}

}  // namespace Velnor
