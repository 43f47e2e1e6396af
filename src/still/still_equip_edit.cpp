/*
 * Lets the player choose a still for one slot of a character's board, or take the present one off.
 * Enter loads the character's board, which the list's ranking, refusals and icon marks then
 * consult. A tap that isn't refused leads to ShowSetConfirmDialog, which first computes the board
 * and character as they would be after the change, shows both states with the price, and sends the
 * request once the player agrees. Afterwards the board screen takes over.
 */
#include "character/character_select.h"
#include "common/color_type.h"
#include "core/game_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/parameter_calculator.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "masterdata/master_data_manager.h"
#include "still/still_equip.h"
#include "still/still_unit.h"
#include "unit/growth_presenter.h"

namespace Velnor {

using Model::GetDataStore;

// Planned change of one slot: the character and the board before and after it.
struct StillEquipSetConfirmDialogParameters {
  CharacterData before, after;
  StillBoard stills, changedStills;  // before and after
  int slot = 0, gold = 0;  // gold: price for removing the previous still
};

// Rank 0 stands for a board without a set effect. Boards are compared by this rank and not by the
// id of the set effect, which says nothing about strength.
static int HandRankOf(const StillBoard& stills) {
  const auto row = MasterDataManager::Get<MasterData::StillSetEffects>().ListByKey(CheckSetEffectType(stills));
  return row ? row->HandRank : 0;
}

// Status values, each with the part that is added to the base value.
static std::array<std::pair<int, int>, 6> ValuesOf(const CharacterData& one) {
  // SetParameters pairs these entries with afterTexts and afterCorrections by index, so the order
  // must match the layout's labels.
  return {{{one.Hp(), one.HpCorrection},
           {one.Attack(), one.AttackCorrection},
           {one.Defense(), one.DefenseCorrection},
           {one.Critical(), one.CriticalCorrection},
           {one.Guard(), one.GuardCorrection},
           {one.Agility(), one.AgilityCorrection}}};
}

// State before or after the change: the still in the slot, and the set effect of the board.
class StillStatus : public ViewBase {
 public:
  Ref<StillDataSender> still;
  Ref<Object> vacant;
  Ref<StillEquipSetEffectUtil> hand;
  LAYOUT_OF(ViewBase, StillStatus, still, vacant, hand);

  // The two arguments are independent: with this slot vacant, the other stills of the board can
  // still form a set effect.
  void Show(const std::shared_ptr<const StillData>& data, int setEffectId) {
    still->object->SetActive(bool(data));
    vacant->SetActive(!data);
    if (data) still->SetData(*data);
    hand->ShowSetEffect(setEffectId);
  }
};

class StillEquipSetConfirmDialogView : public VelnorDialogViewBase<StillEquipSetConfirmDialogParameters> {
 public:
  Ref<Label> stillSetText, replaceCost;
  Ref<StillStatus> beforeStatus, afterStatus;
  Ref<CharacterDataSender> now, then;                    // the character before and after the change
  std::vector<Ref<Label>> afterTexts, afterCorrections;  // status values, and their corrections
  Ref<Object> spendMoney;
  Ref<VelnorButton> decisionButton, cancelButton;
  LAYOUT_OF(CustomDialogViewBase, StillEquipSetConfirmDialogView, stillSetText, replaceCost, beforeStatus, afterStatus, now, then,
            afterTexts, afterCorrections, spendMoney, decisionButton, cancelButton);

  // True: confirmed and affordable; false: canceled.
  Stream<bool> OnClickButton() const {
    // A click on the grayed decision button is dropped here, so the dialog stays open. OnStart
    // listens to the same button and explains the lack of gold.
    return Merge(decisionButton->OnClick().Where([this](auto&) { return !decisionButton->IsGrayout(); }).As(true),
                 Merge(cancelButton->OnClick(), OnClickModal()).As(false));
  }
  void OnStart() override {
    CustomDialogViewBase::OnStart();
    decisionButton->OnClick().Subscribe([this] {
      if (!decisionButton->IsGrayout()) return;
      OverLayText::Show(Text(isRemoved ? "STILL_EQUIP_REMOVE_LACK_GOLD_ERROR" : "STILL_EQUIP_REPLACE_LACK_GOLD_ERROR"));
    }).AddTo(*this);
  }

 protected:
  void SetParameters(const StillEquipSetConfirmDialogParameters& change) override {
    // The two stills decide the case: no next one means removal, two stills mean a swap, and a
    // next one alone fills a vacant slot.
    const auto &still = change.stills[change.slot], &next = change.changedStills[change.slot];
    isRemoved = !next;
    stillSetText->text = Text(isRemoved ? "STILL_EQUIP_CONFIRM_REMOVE" : still ? "STILL_EQUIP_CONFIRM_SWAP" : "STILL_EQUIP_CONFIRM_SET");
    beforeStatus->Show(still, CheckSetEffectType(change.stills));
    afterStatus->Show(next, CheckSetEffectType(change.changedStills));
    // Warns when the change weakens the set effect: going from rank 3 to none compares 0 < 3 and
    // colors the name as a decrease. An equal rank isn't marked.
    const bool isWorse = HandRankOf(change.changedStills) < HandRankOf(change.stills);
    afterStatus->hand->nameText->color = GetColor(isWorse ? ColorType::Decrease : ColorType::CommonWhiteText);

    now->SetData(change.before);
    then->SetData(change.after);
    const auto before = ValuesOf(change.before), after = ValuesOf(change.after);
    for (std::size_t i = 0; i < afterTexts.size(); ++i) {
      // Total and correction are colored separately, each by its own difference. If attack goes
      // from 500 with a correction of 50 to 480 with 30, both differ by -20.
      afterTexts[i]->color = ColorOfChange(after[i].first - before[i].first);
      afterCorrections[i]->color = ColorOfChange(after[i].second - before[i].second);
    }
    // Gold is due for taking off the present still, so a vacant slot shows no cost.
    spendMoney->SetActive(bool(still));
    decisionButton->SetGrayout(!ShowPrice(*replaceCost, change.gold, SceneName::StillEquip));
  }

 private:
  bool isRemoved = false;
};

// Selects the still for a slot of the board, or removes the current one.
class StillEquipEditPresenter : public ScreenPresenter {
 public:
  Ref<StillNetworkModel> model;
  Ref<StillGridScrollView> stillGrid;
  Ref<StillSortFilteringView> sortFilterButtons;
  Ref<VelnorButton> removeButton;
  LAYOUT_OF(ScreenPresenter, StillEquipEditPresenter, model, stillGrid, sortFilterButtons, removeButton);

 protected:
  void Initialize() override {
    // The still in this slot comes first, then those that aren't equipped.
    list.rank = [this](auto& still) { return IsHere(still) ? -1 : RankBy(list.refusals, still); };
    list.refusals = {Refuse([](auto& still) { return StillSelectableCheckEquip.holds(still); }),
                     Refuse([this](auto& still) {
                       // Compares StillId, not Id, so a second copy of a still on the board is
                       // refused. This includes a copy of the still in this very slot: it can't be
                       // swapped for its twin. The board is read when the check runs, after Enter
                       // has filled it.
                       return std::ranges::any_of(board, [&](auto& worn) { return worn && worn->StillId == still.StillId; });
                     })};
    stillGrid->decorate = [this](const StillData& still, StillIconData& marks) {
      marks.isEquipped = IsHere(still);
      // The count is used as a yes or no: nonzero if the still helps to form the set effect.
      marks.hasSetEffect = std::ranges::count(setEffectStills, still.Id);
    };
    stillGrid->Bind(list);
    stillGrid->OnClick().Subscribe([this](auto& still) {
      if (const auto* refusal = list.FindRefusal(*still)) OverLayText::Show(Text(refusal->UnselectableMessage));
      else ShowSetConfirmDialog(IsHere(*still) ? nullptr : still).Forget();
    }).AddTo(*this);
    stillGrid->OnLongPress().Subscribe([](auto& still) { StillUnit::Look(still->Id).Forget(); }).AddTo(*this);
    removeButton->OnClick().Subscribe([this] { ShowSetConfirmDialog(nullptr).Forget(); }).AddTo(*this);
    sortFilterButtons->Bind(list, "StillEquipEdit");
  }
  Task<> Enter() override {
    target = GameManager::GetArguments<StillEquipEditArguments>().value_or(StillEquipEditArguments());
    if (!GetDataStore<Model::Character::CharacterDataStore>().Get(target.id)) {
      GameManager::ChangeScene(SceneName::StillTop);
      co_return;
    }
    // The board has to be loaded before the list gets its units below, because ranking and
    // refusals read it.
    board = FindStillBoard(target.id);
    if (const auto* record = GetDataStore<Model::Still::StillBoardDataStore>().Dict.Find(target.id))
      setEffectStills = Model::Character::ParameterCalculator::GetUserStillIdsForStillSetEffect(*record);
    // Offered for a filled slot alone, since a removal needs the id of the still that is there.
    removeButton->object->SetActive(bool(board[target.slot]));
    GetDataStore<Model::Still::StillDataStore>().Stills.Subscribe([this](auto& all) { list.SetUnits(all); }).AddTo(*this);
    co_return;
  }

 private:
  // Compares the id of the owned still. For a vacant slot it is false for every still.
  bool IsHere(const StillData& still) const { return board[target.slot] && board[target.slot]->Id == still.Id; }
  // Creates a refusal that doesn't apply to the still that is already in the slot: tapping that one removes it.
  IStillSelectableCheck Refuse(std::function<bool(const StillData&)> holds) const {
    // The check is stored in the list and outlives this call, so it keeps its own copy of holds.
    return {[=, this](auto& still) { return !IsHere(still) && holds(still); }, "STILL_EQUIP_DURING_SET", "STILL_ICON_ERROR_IN_DECK"};
  }

  // Works out the result of the change without sending anything. It relies on Enter having found
  // the character in the store.
  StillEquipSetConfirmDialogParameters GetConfirmDialogParameter(std::shared_ptr<const StillData> next) const {
    const auto character = GetDataStore<Model::Character::CharacterDataStore>().Get(target.id);
    // Both states start out equal; the lines below then change the after side and the price.
    StillEquipSetConfirmDialogParameters change{*character, *character, board, board, target.slot, 0};
    // Removing and swapping both take off the present still, so both cost gold, by its rarity and
    // the current rate. For a vacant slot the price stays 0.
    if (const auto& still = board[target.slot])
      change.gold = Model::AtRate(*GetDataStore<Model::VipEffectDataStore>().StillRemoveCostRate,
                                  StillCommonsExtensions::GetRemovePrice(still->Rarity()));
    change.changedStills[target.slot] = std::move(next);
    std::vector<UserStillId> ids;
    // A vacant slot contributes a default id instead of being skipped. A board with stills in
    // slots 0 and 2 thus still gives five ids, with the second one empty.
    for (auto& still : change.changedStills) ids.push_back(still ? still->Id : UserStillId());
    const auto halves = Model::Character::ParameterCalculator::CalcEquipStillParameter(*character, ids);
    // Touches just the copy for the after side, so change.before keeps the present values for
    // comparison.
    change.after.SetParameter(halves.Base, halves.Passive);
    return change;
  }

  // Returns to the board even if the request has failed: the board shows the actual state.
  Task<> ShowSetConfirmDialog(std::shared_ptr<const StillData> next) {
    const auto change = GetConfirmDialogParameter(next);
    // Canceling ends here: no request is sent, and the player stays on this screen.
    if (!co_await CustomDialog<StillEquipSetConfirmDialogView>::Ask(change, [](auto& view) { return view.OnClickButton(); })) co_return;
    // Setting and swapping use the same request. The price passed along is the one that the dialog
    // showed.
    if (next) co_await model->EquipStill(target.id, target.slot, next->Id, change.gold);
    else co_await model->RemoveStill(target.id, board[target.slot]->Id, change.gold);
    GameManager::ChangeScene(SceneName::StillEquip, CharacterArguments{target.id});
  }

  StillIconDataListSelectableModel list{this, StillKind()};
  StillEquipEditArguments target;  // the character and the slot to change
  // Copied in Enter and not refreshed when the still store changes.
  StillBoard board;
  std::vector<UserStillId> setEffectStills;  // on the board
};

class StillEquipEditScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StillEquipEditScene);
};

}  // namespace Velnor
