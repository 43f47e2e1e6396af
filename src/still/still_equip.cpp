/*
 * Shows a character's board of five stills with the set effect they form, and leads to the screens
 * that change it. Data flows from the stores through FindStillBoard into FindSetEffect, and Draw
 * passes both results to the slots, the set effect display and the lights. Enter fixes the
 * character before anything is drawn; OnEntered then compares the board with the last one viewed
 * to play an effect on a new still. The board lookup and the set effect display also serve the
 * screen that selects a still.
 */
#include "still/still_equip.h"

#include "character/character_detail_view.h"
#include "character/character_detail_window.h"
#include "character/character_select.h"
#include "common/constants/stills.h"
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/character_data_store.h"
#include "datastore/parameter_calculator.h"
#include "dialog/dialog.h"
#include "engine/motion/tween.h"
#include "masterdata/master_data_manager.h"
#include "media/sound_manager.h"
#include "still/still_detail_window.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Model::Still::StillData;

// Follows the ids in the character's board record to the stills in the store. A character without
// a record gets a board of five null pointers, so callers need no separate case for it.
StillBoard FindStillBoard(UserCharacterId character) {
  StillBoard board;
  if (const auto* record = GetDataStore<Model::Still::StillBoardDataStore>().Dict.Find(character))
    for (std::size_t i = 0; i < board.size(); ++i)
      board[i] = GetDataStore<Model::Still::StillDataStore>().Get(UserStillId(record->*Model::Still::stillBoardSlots[i].still));
  return board;
}

// Returns a record with the set effect of the board and the stills that form it; empty if there is none.
static std::optional<Model::UserStillBoard> FindSetEffect(const StillBoard& board) {
  // The raw pointers borrow from the board, which keeps the stills alive during the call. Vacant
  // slots go in as null, so that each position remains the slot number.
  std::vector<const StillData*> stills;
  for (auto& still : board) stills.push_back(still.get());
  return Model::Character::ParameterCalculator::GetStillSetEffect(stills);
}
// Reduces the record to its id, with 0 for no set effect, which is the form that ShowSetEffect
// accepts.
int CheckSetEffectType(const StillBoard& board) {
  const auto setEffect = FindSetEffect(board);
  return setEffect ? setEffect->StillSetEffectId : 0;
}

void StillEquipSetEffectUtil::ShowSetEffect(int setEffectId) {
  using Hand = AppConst::StillSetEffectHands;
  // Id 0, or another id without a row, gives the look for no set effect: the substitute name, no
  // bonus, no cards, and the hint if there is one.
  const auto row = MasterDataManager::Get<MasterData::StillSetEffects>().ListByKey(setEffectId);
  nameText->text = row ? row->Name : Text("STILL_EQUIP_NO_SET_EFFECT");
  rateText->text = row ? Text("STILL_EQUIP_PLUS_STILL_PARAMETER") + TextManager::Format("COMMON_PERCENT", row->ParameterRate) : "";
  // Indexed by the row's Hand, which must lie between 0 and 7. Hand 2 gives 4, so cards 0 to 3 are
  // shown and the fifth is hidden.
  constexpr int counts[] = {0, 2, 4, 3, 4, 5, 5, 5};  // number of stills, by AppConst::StillSetEffectHands
  const int hand = row ? row->Hand : 0;
  for (int i = 0; i < std::ssize(cards); ++i) cards[i]->SetActive(i < counts[hand]);
  // The hint is optional: a layout may leave it out.
  if (hint) hint->SetActive(!row);
  plus->SetActive(hand == Hand::TwoPair || hand == Hand::FullHouse);
}

// ---------------------------------------------------------------- board

// Label for the status value that an effect of a still improves.
class StillEquipLabel : public FactReceiver {
 public:
  int index = 0;
  Ref<Label> categoryText;
  LAYOUT_OF(FactReceiver, StillEquipLabel, index, categoryText);

  void Show(const Facts& facts) override {
    if (!facts.Effects) return;
    const auto row = MasterDataManager::Get<MasterData::StillEffects>().ListByKey(facts.Effects->at(index).first);
    // Turns the subcategory into an index into names: StatusHp gives 0 and StatusHp + 5 gives the
    // last one, 5. The order of names therefore has to follow the subcategories. A missing row
    // gives -1.
    const int status = row ? row->SubCategory - AppConst::StillEffectSubCategory::StatusHp : -1;
    static constexpr const char* names[] = {"SORT_STILL_STATE_ICON_TEXT_HP",       "SORT_STILL_STATE_ICON_TEXT_ATTACK",
                                            "SORT_STILL_STATE_ICON_TEXT_DEFENCE",  "SORT_STILL_STATE_ICON_TEXT_CRITICAL",
                                            "SORT_STILL_STATE_ICON_TEXT_GUARD",    "SORT_STILL_STATE_ICON_TEXT_AGILITY"};
    // Effects outside these six hide the label. The text below is set just for a shown label, as
    // any other index would read outside names.
    object->SetActive(status >= 0 && status < std::ssize(names));
    if (object->IsActive()) categoryText->text = Text(names[status]) + (row->IsRate ? "%" : "");
  }
};

// Slot of the board: its still, or a placeholder.
class StillEquipSlotView : public ViewBase {
 public:
  Ref<StillDataSender> still;
  Ref<Object> vacant, pegOn;  // pegOn: highlights a still that is part of the set effect
  Ref<CanvasGroup> shine;
  LAYOUT_OF(ViewBase, StillEquipSlotView, still, vacant, pegOn, shine);
  VelnorButton& Button() const { return *object->Get<VelnorButton>(); }

  void Show(const std::shared_ptr<const StillData>& data, bool isInSetEffect) {
    still->object->SetActive(bool(data));
    vacant->SetActive(!data);
    pegOn->SetActive(isInSetEffect);
    if (data) still->SetData(*data);
  }
  // Turns the slot by 2 from its resting angle and lets it spring back within half a second. The
  // resting angle is read first because the layout may have tilted the slot.
  void Swing() {  // when the screen opens
    float& angle = object->transform.rotation.z;
    const float restingAngle = angle;
    angle += 2;
    Change(*this, angle, restingAngle, 0.5f, Ease::OutBack);
  }
  // Starts at full brightness and fades out, so the shine leaves no trace after 0.6 seconds.
  void PlayEquipEffect() {  // for a newly equipped still
    shine->alpha = 1;
    Fade(shine, 0, 0.6f);
  }
};

// Status and skills of the character, beside the board.
class StillEquipCharacterStatusAreaView : public ViewBase {
 public:
  Ref<CharacterDataSender> sender;
  Ref<VelnorButton> characterIconView;
  std::vector<Ref<CharacterDetailSkillView>> skillIconDatas;
  LAYOUT_OF(ViewBase, StillEquipCharacterStatusAreaView, sender, characterIconView, skillIconDatas);
  Stream<> OnClickIcon() const { return characterIconView->OnClick(); }

  void SetData(const CharacterData& character) {
    sender->SetData(character);
    const auto skills = Model::Character::CharacterSkillDataParameter::CreateBattleSkillList(character);
    // The number of icons sets the loop's end, so the skill list must have at least as many
    // entries as the layout has icons.
    for (std::size_t i = 0; i < skillIconDatas.size(); ++i) skillIconDatas[i]->SetData(skills[i]);
  }
};

// List of all set effects and their bonuses. The board's current set effect is highlighted.
class StillEquipSetEffectEstablishDialogView : public VelnorDialogViewBase<int> {
 public:
  Ref<InfiniteScrollView> hands;
  Ref<VelnorButton> closeButton;
  LAYOUT_OF(CustomDialogViewBase, StillEquipSetEffectEstablishDialogView, hands, closeButton);
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const int& setEffectId) override {
    std::vector<const MasterData::StillSetEffectT*> rows;
    for (auto& row : MasterDataManager::Get<MasterData::StillSetEffects>()) rows.push_back(&row);
    // Highest rank first. The sorted pointers refer to rows owned by the master data.
    std::ranges::sort(rows, std::greater(), &MasterData::StillSetEffectT::HandRank);
    const auto current = std::ranges::find(rows, setEffectId, &MasterData::StillSetEffectT::Id);
    // The callback takes its own copy of rows, since the scroll view may fill places after this
    // method has returned.
    hands->Show(ToInt(rows.size()), [rows, setEffectId](int place, ViewBase& view) {
      view.object->Get<StillEquipSetEffectUtil>()->ShowSetEffect(rows[place]->Id);
      view.object->Find("lit")->SetActive(rows[place]->Id == setEffectId);
    });
    // Opens at the current set effect, or at the top if the board has none.
    hands->ScrollTo(current == rows.end() ? 0 : ToInt(current - rows.begin()));
  }
};

// Still board: the five stills of a character, and their set effect.
class StillEquipPresenter : public ScreenPresenter {
 public:
  Ref<StillEquipCharacterStatusAreaView> statusAreaView;
  Ref<VelnorButton> buttonSetEffect;
  std::vector<Ref<StillEquipSlotView>> slots;
  Ref<StillEquipSetEffectUtil> hand;
  std::vector<Ref<Object>> lights;  // on while there is a set effect
  LAYOUT_OF(ScreenPresenter, StillEquipPresenter, statusAreaView, buttonSetEffect, slots, hand, lights);

 protected:
  void Initialize() override {
    for (int i = 0; i < std::ssize(slots); ++i) {
      // The slot number is captured by value, as the loop variable ends with its pass. The
      // character is read through this at click time, so the handlers can be set up before Enter
      // has chosen one.
      slots[i]->Button().OnShortClick().Subscribe([=, this] {
        GameManager::ChangeScene(SceneName::StillEquipEdit, StillEquipEditArguments{character, i});
      }).AddTo(*this);
      slots[i]->Button().OnLongPress().Subscribe([=, this] {
        // A long press on a vacant slot does nothing.
        if (const auto still = FindStillBoard(character)[i]) Look(still->Id).Forget();
      }).AddTo(*this);
    }
    statusAreaView->OnClickIcon().Subscribe([this] { CharacterDetailWindowPresenter::ShowWindow(character).Forget(); }).AddTo(*this);
    buttonSetEffect->OnClick().Subscribe([this] {
      CustomDialog<StillEquipSetEffectEstablishDialogView>::Show(CheckSetEffectType(FindStillBoard(character))).Forget();
    }).AddTo(*this);
    GetDataStore<Model::Still::StillDataStore>().Stills.Subscribe([this] { Draw(); }).AddTo(*this);
    GetDataStore<Model::Character::CharacterDataStore>().Characters.Subscribe([this] { Draw(); }).AddTo(*this);
  }
  Task<> Enter() override {
    // Missing arguments give a default character id. If the store doesn't have the character, the
    // player goes to StillTop and nothing is drawn.
    character = GameManager::GetArguments<CharacterArguments>().value_or(CharacterArguments()).id;
    if (!GetDataStore<Model::Character::CharacterDataStore>().Get(character)) {
      GameManager::ChangeScene(SceneName::StillTop);
      co_return;
    }
    Draw();
    for (auto& slot : slots) slot->Swing();
    co_return;
  }
  Task<> OnEntered() override {
    // FindFilled overwrites the remembered board, so call it once per visit: a second call would
    // find no difference and return -1.
    if (const int filled = FindFilled(); filled >= 0) {
      PlaySE(SEType::SeCmEvtPos);
      slots[filled]->PlayEquipEffect();
    }
    co_await ShowFirstTutorial(MasterConst::SceneNumber::StillEquip);
  }

 private:
  Task<> Look(UserStillId still) {
    co_await StillDetailWindowPresenter::OpenWindow({still, true});
    Draw();  // its effects may have changed
  }
  void Draw() {
    const auto data = GetDataStore<Model::Character::CharacterDataStore>().Get(character);
    // Store changes can trigger this method while no valid character is set; then nothing is
    // drawn.
    if (!data) return;
    statusAreaView->SetData(*data);
    const StillBoard board = FindStillBoard(character);
    const auto setEffect = FindSetEffect(board);
    // Uses the same slot table as FindStillBoard, so the flag in the set effect record belongs to
    // the still at this position. The layout may not have more slots than the board.
    for (std::size_t i = 0; i < slots.size(); ++i)
      slots[i]->Show(board[i], setEffect && (*setEffect).*Model::Still::stillBoardSlots[i].isStillSetEffect);
    hand->ShowSetEffect(setEffect ? setEffect->StillSetEffectId : 0);
    for (auto& light : lights) light->SetActive(setEffect.has_value());
  }

  // Returns the slot that has got another still since the player last viewed this board, or -1. Only the last viewed board is remembered.
  int FindFilled() {
    auto& seen = GetDataStore<Model::Still::StillBoardDataStore>().Seen;
    // Takes the old memory and starts a blank one for this character, so slots that are now vacant
    // are remembered as vacant. A still put back there later counts as new.
    const auto before = std::exchange(seen, {character, {}});
    const StillBoard board = FindStillBoard(character);
    int filled = -1;
    // Runs backwards so that the lowest changed slot wins: with new stills in slots 1 and 3,
    // filled becomes 3 and then 1.
    for (int i = ToInt(board.size()) - 1; i >= 0; --i) {
      if (!board[i]) continue;
      seen.second[i] = board[i]->Id;
      // If the last viewed board belonged to another character, there is nothing to compare, and
      // the result stays -1.
      if (before.first == character && before.second[i] != board[i]->Id) filled = i;
    }
    return filled;
  }

  UserCharacterId character;
};

class StillEquipScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StillEquipScene);
};

}  // namespace Velnor
