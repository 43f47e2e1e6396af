#include "character/growth_play.h"
#include "character/growth_scene.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/character_masters.h"
#include "datastore/vip_effect_data_store.h"
#include "item/item_detail_window.h"
#include "item/item_grid.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::Character::CharacterData;
using Server::Const::AppConst;

// One character tries for a higher rank. The dearer light may bring more of them, and a charm helps the dice.
class CharacterRankUpScene : public GrowthSceneBase {
 public:
  Ref<ItemIconView> normalMaterial, expensiveMaterial, rateUpMaterial;
  Ref<Label> rankBefore, rankAfter, rateText;
  Ref<GrowthPlayView> play;
  LAYOUT_OF(GrowthSceneBase, CharacterRankUpScene, play, normalMaterial, expensiveMaterial, rateUpMaterial, rankBefore, rankAfter, rateText);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::CharacterRankUp; }
  Task<> OnStartAsync() override {
    const auto choose = [this](const Ref<ItemIconView>& view, AppConst::ItemCategory& chosen, AppConst::ItemCategory category) {
      view->OnClick().Subscribe([=, this, &chosen] {
        const int needed = category == AppConst::ItemCategory::RankUpSuccessRateUp ? Step()->SuccessRateItemCount : Step()->ItemCount;
        if (view->Shown()->ItemCount < needed) return OverLayText::Show(Text("CHARACTER_RANKUP_ERROR_LACK_MATERIAL"));
        chosen = chosen == category ? AppConst::ItemCategory::None : category;
        Draw();
      }).AddTo(*this);
      view->OnLongPress().Subscribe([=] { ItemListDetailWindowPresenter::ShowWindow(view->Shown()->ItemId).Forget(); }).AddTo(*this);
    };
    choose(normalMaterial, material, AppConst::ItemCategory::RankUpMaterial);
    choose(expensiveMaterial, material, AppConst::ItemCategory::ExpensiveRankUpMaterial);
    choose(rateUpMaterial, charm, AppConst::ItemCategory::RankUpSuccessRateUp);
    return GrowthSceneBase::OnStartAsync();
  }
  void Begin() override {
    material = charm = AppConst::ItemCategory::None;
    Draw();
  }
  Task<bool> Grow() override {
    const int before = Target()->Rank;
    const bool isDear = material == AppConst::ItemCategory::ExpensiveRankUpMaterial;
    if (!co_await model->RequestRankUp(target, chosen->ItemId, rateUp)) co_return false;
    Begin();
    const int now = Target()->Rank, gain = now - before;
    const GrowthResult result = gain == 0 ? GrowthResult::Failure : gain < 3 ? GrowthResult::Success : GrowthResult::GreatSuccess;
    const char* word = gain == 0 ? "GROWTH_FAILED" : gain < 3 ? "GROWTH_RANKED" : "GROWTH_RANKED_HIGH";
    co_await play->Play(*Target(), {result, isDear, Text(word), TextManager::Format("COMMON_PLUS", before), TextManager::Format("COMMON_PLUS", now)});
    co_return Target()->IsMaxRank() && co_await TellOfEnd("CHARACTER_RANKUP_RETURN_MESSAGE_TITLE", "CHARACTER_RANKUP_RETURN_MESSAGE");
  }

 private:
  MasterData::Row<MasterData::CharacterRanks> Step() const {
    return CharacterRanksExtensions::GetRecordFromRank(Target()->Rank);
  }

  std::shared_ptr<const ItemData> ShowItem(const Ref<ItemIconView>& view, AppConst::ItemCategory category, int needed, bool isChosen) {
    const auto character = Target();
    const bool isCharm = category == AppConst::ItemCategory::RankUpSuccessRateUp;
    const auto item = FindItem(category, isCharm ? MasterConst::Attribute::None : character->Attribute);
    ItemMarks marks;
    marks.needCount = needed;
    marks.state = isChosen ? SelectableState::Selected : SelectableState::NotSelected;
    view->Show(item, marks);
    return item;
  }

  void Draw() {
    const auto character = Target();
    const auto step = Step();
    const auto normal = ShowItem(normalMaterial, AppConst::ItemCategory::RankUpMaterial, step->ItemCount, material == AppConst::ItemCategory::RankUpMaterial);
    const auto expensive = ShowItem(expensiveMaterial, AppConst::ItemCategory::ExpensiveRankUpMaterial, step->ItemCount,
                                    material == AppConst::ItemCategory::ExpensiveRankUpMaterial);
    const auto helper = ShowItem(rateUpMaterial, AppConst::ItemCategory::RankUpSuccessRateUp, step->SuccessRateItemCount,
                                 charm != AppConst::ItemCategory::None);
    chosen = material == AppConst::ItemCategory::RankUpMaterial            ? normal
             : material == AppConst::ItemCategory::ExpensiveRankUpMaterial ? expensive
                                                                           : nullptr;
    rateUp = charm == AppConst::ItemCategory::None ? MasterItemId() : helper->ItemId;

    const auto rankWith = [&](int gain) {
      CharacterData after = *character;
      after.SetRank(std::min(character->Rank + gain, Constants::GetInt("CHARACTER_MAX_RANK")));
      return after;
    };
    const CharacterData low = rankWith(chosen ? chosen->Value : 0), high = rankWith(chosen ? chosen->Value2 : 0);
    overview->SetData(*character);
    overview->SetAfterData(low);
    const auto plus = [](int rank) { return TextManager::Format("COMMON_PLUS", rank); };
    rankBefore->text = plus(character->Rank);
    rankAfter->text = low.Rank == high.Rank ? plus(low.Rank) : plus(low.Rank) + "〜" + std::to_string(high.Rank);
    const int rate = std::min(100, step->SuccessRate * (rateUp == MasterItemId() ? 1 : helper->Value));
    rateText->text = TextManager::Format("GROWTH_SUCCESS_RATE", rate);

    const bool isRich = ShowGold(Model::AtRate(*Model::GetDataStore<Model::VipEffectDataStore>().CharacterRankUpCostRate, step->Gold));
    SetRefusal(character->IsMaxRank() ? "CHARACTER_RANKUP_ERROR_RANK_MAX"
               : !chosen              ? "CHARACTER_RANKUP_ERROR_LACK_MATERIAL"
               : !isRich              ? "CHARACTER_RANKUP_ERROR_LACK_GOLD"
                                      : nullptr);
  }

  AppConst::ItemCategory material = AppConst::ItemCategory::None, charm = AppConst::ItemCategory::None;  // what is chosen
  std::shared_ptr<const ItemData> chosen;
  MasterItemId rateUp;
};

}  // namespace Velnor
