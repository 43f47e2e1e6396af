/*
 * Shows what an evolution would change, what it costs and why it may be refused, then carries it
 * out. Begin builds the whole screen from the current target and a modified copy of it, and runs
 * again when the character store changes and after a successful request. Grow sends that request,
 * redraws and plays the animation. SetRefusal gets the first obstacle found, or null if there is
 * none.
 */
#include "character/character_detail_view.h"
#include "character/growth_play.h"
#include "character/growth_presenter.h"
#include "common/constants/items.h"
#include "common/text_manager.h"
#include "datastore/character_skill_data.h"
#include "datastore/vip_effect_data_store.h"
#include "item/item_detail_window.h"
#include "item/item_grid.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"

namespace Velnor {

using namespace Server::Const;

// Evolution screen: raises the rarity of a character who has reached the maximum level.
class CharacterEvolutionPresenter : public CharacterGrowthPresenter {
 public:
  Ref<ItemIconView> material;
  Ref<Label> rarityBefore, rarityAfter, detail;
  // Shares its index with openings and with the character's skill list; Begin walks the three
  // together.
  std::vector<Ref<CharacterDetailSkillView>> skillViews;
  std::vector<Ref<Object>> openings;  // highlights for the skills that the evolution unlocks
  Ref<CharacterEvolutionAnimationView> play;
  LAYOUT_OF(CharacterGrowthPresenter, CharacterEvolutionPresenter, play, material, rarityBefore, rarityAfter, detail, skillViews, openings);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::CharacterEvolution; }
  void Initialize() override {
    Merge(material->OnClick(), material->OnLongPress()).Subscribe([this] {
      ItemListDetailWindowPresenter::ShowWindow(material->Shown()->ItemId).Forget();
    }).AddTo(*this);
    // The target may no longer exist after a change, and Begin needs it.
    Store().All().Subscribe([this] { if (Target()) Begin(); }).AddTo(*this);
    CharacterGrowthPresenter::Initialize();
  }
  void Begin() override {
    const auto character = Target();
    const auto row = MasterDataManager::Get<MasterData::EvolutionItems>().ListByKey(character->Rarity);
    const MasterData::EvolutionItemT cost = row ? *row : MasterData::EvolutionItemT();
    CharacterData after = *character;
    // At maximum rarity the copy stays as it is, so before and after show the same values.
    // Otherwise the experience starts over at 0 with the new rarity.
    if (!character->IsMaxRarity()) {
      after.SetRarity(character->Rarity + 1);
      after.SetExp(0);
    }
    overview->SetData(*character);
    overview->SetAfterData(after);
    rarityBefore->text = std::to_string(character->Rarity);
    rarityAfter->text = std::to_string(after.Rarity);
    detail->text = TextManager::Format("CHARACTER_EVOLUTION_DETAIL_ABILITY", after.Rarity, after.MaxLevel());

    const auto skills = Model::Character::CharacterSkillDataParameter::CreateBattleSkillList(*character);
    bool opensSlot = false;
    for (std::size_t i = 0; i < skillViews.size(); ++i) {
      skillViews[i]->SetData(skills[i]);
      // A locked slot that unlocks at rarity 4 is marked when a character goes from 3 to 4, since
      // 4 >= 4; one for rarity 5 isn't.
      const bool opens = skills[i].IsLocked && after.Rarity >= character->BattleSkillSlotUnlockedRarities[i];
      openings[i]->SetActive(opens);
      opensSlot |= opens;
    }
    if (opensSlot) detail->text = TextManager::Format("CHARACTER_EVOLUTION_DETAIL_SLOT", after.Rarity) + "\n" + detail->text;

    const auto item = FindItem(AppConst::ItemCategory::EvolutionMaterial, character->Attribute);
    ItemIconData marks;
    marks.NeedCount = cost.Count;
    material->Show(item, marks);

    const bool isRich =
        SetExecuteGold(Model::AtRate(*Model::GetDataStore<Model::VipEffectDataStore>().CharacterEvolutionCostRate, cost.Gold));
    // The first matching reason wins, so maximum rarity comes before level, material and gold,
    // which can't help there. If 5 items are needed, 4 are refused and 5 pass.
    SetRefusal(character->IsMaxRarity()        ? "CHARACTER_EVOLUTION_ERROR_901"
               : !character->IsMaxLevel()      ? "CHARACTER_EVOLUTION_ERROR_900"
               : item->ItemCount < cost.Count ? "CHARACTER_EVOLUTION_ERROR_402"
               : !isRich                       ? "CHARACTER_EVOLUTION_ERROR_321"
                                               : nullptr);
  }

  Task<bool> Grow() override {
    if (!co_await model->RequestEvolution(target)) co_return false;
    // Drawn again before the animation, so the screen already has the new rarity when it ends.
    Begin();
    co_await play->Play(*Target(), {GrowthResult::Evolution, true, Text("GROWTH_EVOLVED")});
    // The notice is reached only at maximum rarity; below that, && stops early and the result is
    // false.
    co_return Target()->IsMaxRarity() &&
              co_await NotifyMaximumReached("CHARACTER_REINFORCE_RETURN_MESSAGE_TITLE", "CHARACTER_EVOLUTION_RETURN_MESSAGE");
  }
};

class CharacterEvolutionScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterEvolutionScene);
};

}  // namespace Velnor
