/*
 * Runs the rank-up screen, where the player picks one of two materials and may add an item for a
 * better rate. The choice is kept in `chosen` and `usesRateUp`; each change of it ends in Draw,
 * which fills the item views and derives preview, rate, cost and refusal. The views also serve as
 * storage, because the other methods read the items back through Shown(), so Draw has to run
 * before them. Grow sends the choice and judges the outcome by the rank gained.
 */
#include "character/growth_play.h"
#include "character/growth_presenter.h"
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/character_masters.h"
#include "datastore/vip_effect_data_store.h"
#include "item/item_detail_window.h"
#include "item/item_grid.h"
#include "ui/overlay_text.h"

namespace Velnor {

using namespace Server::Const;
using Model::Character::CharacterData;
using TextManager::Format;

// Rank-up screen: an attempt to raise the rank of a character. The expensive material may raise it further; an optional item increases the
// success rate.
class CharacterRankUpPresenter : public CharacterGrowthPresenter {
 public:
  Ref<ItemIconView> normalMaterial, expensiveMaterial, rateUpMaterial;
  Ref<Label> normalEffect, expensiveEffect, rateUpEffect, rankBefore, rankAfter, rateText;
  Ref<CharacterDataSender> best;  // best possible result with the chosen material
  Ref<CharacterRankUpAnimationView> play;
  LAYOUT_OF(CharacterGrowthPresenter, CharacterRankUpPresenter, play, normalMaterial, expensiveMaterial, rateUpMaterial, normalEffect,
            expensiveEffect, rateUpEffect, rankBefore, rankAfter, rateText, best);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::CharacterRankUp; }
  void Initialize() override {
    // `view` is captured by value, since the loop's list is gone by the time of a click.
    for (auto& view : {normalMaterial, expensiveMaterial}) view->OnClick().Subscribe([=, this] { ToggleMaterial(view); }).AddTo(*this);
    rateUpMaterial->OnClick().Subscribe([this] { ToggleSuccessRateUpMaterial(); }).AddTo(*this);
    // The item is read from the view at the time of the press, so the window matches what was
    // drawn last.
    for (auto& view : {normalMaterial, expensiveMaterial, rateUpMaterial})
      view->OnLongPress().Subscribe([=] { ItemListDetailWindowPresenter::ShowWindow(view->Shown()->ItemId).Forget(); }).AddTo(*this);
    // Draw uses Target() without a check, hence the test here.
    Store().All().Subscribe([this] { if (Target()) Draw(); }).AddTo(*this);
    CharacterGrowthPresenter::Initialize();
  }
  void Begin() override {
    chosen = {};
    usesRateUp = false;
    Draw();
  }
  Task<bool> Grow() override {
    // Rank, kind of material and rate item are read first, because the request updates the target
    // and Begin clears the choice.
    const int before = Target()->Rank;
    const bool isExpensive = chosen == expensiveMaterial;
    const MasterItemId rateUp = usesRateUp ? rateUpMaterial->Shown()->ItemId : MasterItemId();
    // `chosen` must not be null here; Draw sets a refusal as long as no material is chosen.
    if (!co_await model->RequestRankUp(target, chosen->Shown()->ItemId, rateUp)) co_return false;
    Begin();
    const int now = Target()->Rank, gain = now - before;
    // The result follows from the ranks gained: from rank 4, staying at 4 is a failure, 5 or 6 a
    // success, and 7 or more a great success.
    const GrowthResult result = gain == 0 ? GrowthResult::Failed : gain < 3 ? GrowthResult::Success : GrowthResult::GreatSuccess;
    const char* word = gain == 0 ? "GROWTH_FAILED" : gain < 3 ? "GROWTH_RANKED" : "GROWTH_RANKED_HIGH";
    co_await play->Play(*Target(), {result, isExpensive, Text(word), Format("COMMON_PLUS", before), Format("COMMON_PLUS", now)});
    co_return Target()->IsMaxRank() &&
              co_await NotifyMaximumReached("CHARACTER_RANKUP_RETURN_MESSAGE_TITLE", "CHARACTER_RANKUP_RETURN_MESSAGE");
  }

 private:
  // The row belongs to the present rank, not to the one aimed at. It needs a target.
  MasterData::Row<MasterData::CharacterRanks> Step() const { return CharacterRanksExtensions::GetRecordFromRank(Target()->Rank); }

  void ToggleMaterial(Ref<ItemIconView> view) {
    if (view->Shown()->ItemCount < Step()->ItemCount) return OverLayText::Show(Text("CHARACTER_LIMITBREAK_ERROR_2301"));
    // A second tap on the same material deselects it, and a tap on the other one replaces it.
    chosen = chosen == view ? Ref<ItemIconView>() : view;
    // The rate item can't stay in use without a material, but it survives a change from one
    // material to the other.
    usesRateUp &= bool(chosen);
    Draw();
  }
  void ToggleSuccessRateUpMaterial() {
    // The first obstacle is named: no material, a rate that is already 100 or more, or too few
    // items.
    const char* refusal =
        !chosen                                                             ? "CHARACTER_RANKUP_UNSELECTABLE_TEXT_NO_MATERIAL"
        : Step()->SuccessRate >= 100                                        ? "CHARACTER_RANKUP_UNSELECTABLE_TEXT_MAX_RATE_ITEM"
        : rateUpMaterial->Shown()->ItemCount < Step()->SuccessRateItemCount ? "CHARACTER_LIMITBREAK_ERROR_2301"
                                                                            : nullptr;
    if (refusal) return OverLayText::Show(Text(refusal));
    usesRateUp = !usesRateUp;
    Draw();
  }

  void Draw() {
    const auto character = Target();
    const auto step = Step();
    // Fills one item view. `isClosed` outranks `isChosen`, so a closed item never looks selected.
    const auto show = [](const Ref<ItemIconView>& view, std::shared_ptr<const ItemData> item, int needed, bool isChosen,
                         bool isClosed = false) {
      ItemIconData marks;
      marks.NeedCount = needed;
      marks.state = isClosed ? SelectableState::Unselectable : isChosen ? SelectableState::Selected : SelectableState::NotSelected;
      view->Show(std::move(item), marks);
    };
    // These three calls come first because the texts, ranks and rate below read the items back
    // from the views.
    show(normalMaterial, FindItem(AppConst::ItemCategory::RankUpMaterial, character->Attribute), step->ItemCount, chosen == normalMaterial);
    show(expensiveMaterial, FindItem(AppConst::ItemCategory::ExpensiveRankUpMaterial, character->Attribute), step->ItemCount,
         chosen == expensiveMaterial);
    show(rateUpMaterial, FindItem(AppConst::ItemCategory::RankUpSuccessRateUp, MasterConst::Attribute::None), step->SuccessRateItemCount,
         usesRateUp, !chosen || step->SuccessRate >= 100);
    const ItemData &expensive = *expensiveMaterial->Shown(), &rateUp = *rateUpMaterial->Shown();
    normalEffect->text = Format("CHARACTER_RANKUP_MAT_NORMAL_EFFECT", normalMaterial->Shown()->Value);
    expensiveEffect->text = Format("CHARACTER_RANKUP_MAT_EXPENSIVE_EFFECT", expensive.Value, expensive.Value2);
    rateUpEffect->text = Format("CHARACTER_RANKUP_MAT_RATE_EFFECT", rateUp.Value);

    // Builds a copy of the character with a higher rank, capped at the maximum: if that were 20,
    // rank 19 and a gain of 3 would give 20.
    const auto rankWith = [&](int gain) {
      CharacterData after = *character;
      after.SetRank(std::min(character->Rank + gain, Constants::GetInt("CHARACTER_MAX_RANK")));
      return after;
    };
    // Value is the smaller gain and Value2 the larger. At rank 4, a material with 1 and 3 gives 5
    // and 7, shown as a range with the best result beside it. Without a material both gains are 0,
    // and the preview equals the present state.
    const CharacterData low = rankWith(chosen ? chosen->Shown()->Value : 0), high = rankWith(chosen ? chosen->Shown()->Value2 : 0);
    overview->SetData(*character);
    overview->SetAfterData(low);
    best->object->SetActive(high.Rank > low.Rank);
    best->SetData(high);
    rankBefore->text = Format("COMMON_PLUS", character->Rank);
    // If the cap or equal gains make both ranks the same, a single rank is shown instead of a
    // range.
    rankAfter->text = !chosen               ? Text("GROWTH_UNKNOWN")
                      : low.Rank == high.Rank ? Format("COMMON_PLUS", low.Rank)
                                              : Format("GROWTH_RANKS", low.Rank, high.Rank);
    // The rate item multiplies the rate: 40 with a value of 2 becomes 80, while 60 would become
    // 120 and is cut to 100.
    const int rate = std::min(100, step->SuccessRate * (usesRateUp ? rateUp.Value : 1));
    rateText->text = chosen ? Format("GROWTH_SUCCESS_RATE", rate) : Text("CHARACTER_RANKUP_SUCCESS_RATE_INIT");

    // The cost in the row is adjusted by the player's VIP rate before it is compared with the
    // gold.
    const bool isRich =
        SetExecuteGold(Model::AtRate(*Model::GetDataStore<Model::VipEffectDataStore>().CharacterRankUpCostRate, step->Gold));
    // Maximum rank comes first, since neither material nor gold would help then. Null means no
    // refusal.
    SetRefusal(character->IsMaxRank() ? "CHARACTER_RANKUP_ERROR_RANK_MAX"
               : !chosen              ? "CHARACTER_RANKUP_ERROR_LACK_MATERIAL"
               : !isRich              ? "CHARACTER_RANKUP_ERROR_LACK_GOLD"
                                      : nullptr);
  }

  Ref<ItemIconView> chosen;  // normalMaterial, expensiveMaterial, or null
  // Stays false as long as `chosen` is null; ToggleMaterial, ToggleSuccessRateUpMaterial and Begin
  // keep to this.
  bool usesRateUp = false;
};

class CharacterRankUpScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterRankUpScene);
};

}  // namespace Velnor
