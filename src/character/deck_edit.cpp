/*
 * Lets the player edit decks: a tap in the list adds a character, a tap on a slot removes one, and
 * a drag swaps two slots. The handlers check an action and pass it to NormalDeckEditModel; its
 * change signal then leads to Show(), which updates slots, totals, tabs and list together. Enter()
 * chooses the deck to show, and Exit() saves the changes. While the tutorial runs, removing,
 * dragging and details are blocked, and the header is hidden until a recommended deck has been
 * accepted.
 */
#include "character/character_detail_window.h"
#include "character/character_grid.h"
#include "character/deck_edit_model.h"
#include "common/constants/tutorial.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header.h"
#include "core/presented_scene.h"
#include "datastore/character_data_store.h"
#include "datastore/character_skill_data.h"
#include "datastore/user_data_store.h"
#include "dialog/list_bar.h"
#include "dialog/questions.h"
#include "engine/draw/graphics.h"
#include "engine/input/input.h"
#include "engine/motion/tween.h"
#include "media/sound_manager.h"
#include "ui/overlay_text.h"
#include "ui/skill_icon_view.h"
#include "ui/tabs.h"
#include "ui/tutorial_mask.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;

// Slot of the deck. Its card can be dragged to another slot.
class NormalDeckMemberView : public ViewBase, public IDrag {
 public:
  Ref<Object> content, emptyContent, leader, grayout;
  Ref<CharacterIconView> card;
  std::vector<Ref<SkillIconView>> skillImages;
  std::vector<Ref<Object>> lockImages;
  Ref<VelnorButton> button, informationButton;
  LAYOUT_OF(ViewBase, NormalDeckMemberView, content, emptyContent, leader, grayout, card, skillImages, lockImages, button,
            informationButton);

  std::function<bool()> mayDrag;                    // called when a drag begins; false: the card stays
  std::function<void(Vec2 place, bool ends)> drag;  // place: offset of the card from its slot

  // Null switches to the empty view and leaves the card untouched; the next character overwrites
  // it.
  void SetCharacterData(std::shared_ptr<const CharacterData> next) {
    content->SetActive(next != nullptr);
    emptyContent->SetActive(!next);
    if (!next) return;
    card->Show(next, {});
    // Each skill's Slot must be a valid index for both vectors. An empty icon name shows the lock
    // instead of an icon. Slots that the list doesn't mention keep their previous look.
    for (auto& skill : Model::Character::CharacterSkillDataParameter::CreateBattleSkillList(*next)) {
      const bool isShown = !skill.IconName.empty();
      skillImages[skill.Slot]->object->SetActive(isShown);
      lockImages[skill.Slot]->SetActive(!isShown);
      if (isShown) skillImages[skill.Slot]->SetIcon(skill.IconName);
    }
  }

  void OnDragBegin(const Pointer&) override {
    // Without a callback the drag is refused. The answer is stored because OnDrag() and
    // OnDragEnd() must ignore a refused drag.
    isDragged = mayDrag && mayDrag();
    // Moves the slot behind its siblings in order, so that the other slots don't cover the dragged
    // card.
    if (isDragged) object->SetIndex(static_cast<int>(object->Parent()->Children().size()));
  }
  void OnDrag(const Pointer& pointer) override {
    if (isDragged) drag(Move(pointer), false);
  }
  void OnDragEnd(const Pointer& pointer) override {
    // Tests and resets the flag in one step; a refused drag ends here without a move or a
    // callback.
    if (!std::exchange(isDragged, false)) return;
    // Taken before the card starts to slide back, because the callback needs the place where it
    // was dropped.
    const Vec2 place = Move(pointer);
    MoveValue(this, [this] { return content->transform.position; }, [this](Vec3 now) { content->transform.position = now; }, Vec3(), 0.12f);
    drag(place, true);
  }

 private:
  Vec2 Move(const Pointer& pointer) {
    // Converts screen pixels to layout units. On a screen twice as high as the reference, scale is
    // 2 and a move of 100 pixels becomes 50 units.
    const float scale = static_cast<float>(graphics->height) / Canvas::reference.y;
    const Vec2 moved = (pointer.position - pointer.pressedAt) * (1 / scale);
    content->transform.position = Vec3(moved.x, moved.y + 20, 0);  // slightly above the touch
    // Leaves out the 20 units of lift, so the search for a target slot follows the finger and not
    // the raised card.
    return moved;
  }
  bool isDragged = false;
};

class NormalDeckEditPresenter : public ScreenPresenter {
 public:
  Ref<NormalDeckEditModel> model;
  Ref<CharacterGridScrollView> grid;
  Ref<CharacterSortFilteringView> bar;
  Ref<TabButtonGroup> tabButtonGroup;
  std::vector<Ref<NormalDeckMemberView>> members;
  Ref<VelnorButton> bestSelectButton;
  Ref<Label> overallTotalPowerText, tribeFinishPower, tutorialText;
  Ref<TutorialMask> tutorialMask;
  Ref<Object> memberArea;
  LAYOUT_OF(ScreenPresenter, NormalDeckEditPresenter, model, grid, bar, tabButtonGroup, members, bestSelectButton, overallTotalPowerText,
            tribeFinishPower, tutorialText, tutorialMask, memberArea);

  Task<> Enter() override;
  Task<> Exit(SceneName) override;

 protected:
  void Initialize() override;

 private:
  void Show();
  void Add(const CharacterData& character);
  void Remove(int place);
  void Drag(int from, Vec2 moved, bool ends);
  Task<> ShowBestSelectConfirmDialog();
  void ShowTutorial(const char* text, Ref<Object> target);

  CharacterIconDataListSelectableModel list{this, CharacterKind()};
  bool isTutorial = false, hasTriedRecommendation = false, isAsking = false;
};

void NormalDeckEditPresenter::Initialize() {
  // Favorites come first here, unlike in CommonGridPresenter.
  list.rank = [](auto& character) { return character.IsFavorite ? 0 : 1; };
  bar->Bind(list, "NormalDeckEdit");
  grid->decorate = [this](const CharacterData& character, CharacterIconData& marks) {
    // The answer changes with each edit, which is why Show() also redraws the grid.
    if (!model->IsEditCharacter(character.Id)) return;
    marks.state = SelectableState::Unselectable;
    marks.UnselectableText = "CHARACTER_ICON_UNSELECTABLE_TEXT_DECK";
  };
  grid->Bind(list);
  grid->OnClick().Subscribe([this](auto& character) { Add(*character); }).AddTo(*this);
  grid->OnLongPress().Subscribe([](auto& character) { CharacterDetailWindowPresenter::ShowWindow(character->Id).Forget(); }).AddTo(*this);
  GetDataStore<Model::Character::CharacterDataStore>().Characters.Subscribe([this](auto& all) { list.SetUnits(all); }).AddTo(*this);

  for (int i = 0; i < NormalDeckEditModel::slotCount; ++i) {
    // An empty slot or a running tutorial refuses without a sound. The last member is refused too,
    // but with a sound and a message. The lambdas copy `i` because they run after the loop has
    // ended.
    members[i]->mayDrag = [this, i] {
      if (isTutorial || !model->EditMembers()[i]) return false;
      PlaySE(SEType::SeDialogOpen);
      if (model->CheckLastMember()) OverLayText::Show(Text("CHARACTER_EDIT_LAST_MEMBER"));
      return !model->CheckLastMember();
    };
    members[i]->drag = [this, i](Vec2 moved, bool ends) { Drag(i, moved, ends); };
    members[i]->button->OnClick().Subscribe([this, i] { Remove(i); }).AddTo(*this);
    members[i]->informationButton->OnClick().Subscribe([this, i] {
      // Looked up at the tap, since the member in this slot changes with the edits.
      const auto one = model->EditMembers()[i];
      if (one && !isTutorial) CharacterDetailWindowPresenter::ShowWindow(one->Id).Forget();
    }).AddTo(*this);
  }
  // Aligns the deck members with the columns of the list below them.
  EveryFrame().Subscribe([this] {
    // Offsets are measured from the first card: columns at 50, 150 and 250 put the slots at 0, 100
    // and 200. If the list has fewer cards than there are slots, the remaining slots stay where
    // they are.
    const auto& cards = grid->object->Get<InfiniteScrollView>()->Items();
    for (std::size_t i = 0; i < std::min(members.size(), cards.size()); ++i)
      members[i]->object->transform.position.x = cards[i]->transform.position.x - cards[0]->transform.position.x;
  }).AddTo(*this);
  tabButtonGroup->OnClickTab().Subscribe([this](int index) { model->RequestChangeEditDeckIndex(index).Forget(); }).AddTo(*this);
  bestSelectButton->OnClick().Subscribe([this] { ShowBestSelectConfirmDialog().Forget(); }).AddTo(*this);
  model->OnChange().Subscribe([this] { Show(); }).AddTo(*this);
}

Task<> NormalDeckEditPresenter::Enter() {
  isTutorial = *GetDataStore<Model::UserDataStore>().TutorialState == AppConst::TutorialState::Running;
  // An index passed by the previous screen takes precedence over the saved one.
  model->SetFirstViewDeckIndex(GameManager::GetArguments<int>().value_or(NormalDeckEditModel::LoadLastEditDeckIndex()));
  tutorialMask->object->SetActive(isTutorial);
  if (!isTutorial) co_return;
  Events::Execute<IHeader>([](IHeader& header) { header.HideHeader(); });  // its buttons lead away from the tutorial
  ShowTutorial("TUTORIAL_DECK_RECOMMEND", bestSelectButton->object);
}

Task<> NormalDeckEditPresenter::Exit(SceneName) {
  // Stored before the requests, so the choice of deck is remembered even if saving fails.
  NormalDeckEditModel::SaveLastEditDeckIndex(*model->EditDeckIndex);
  // The order of the tests matters. Nothing is sent on the way back to the title; otherwise the
  // deck is saved with or without a tutorial. The tutorial step is reported only after a
  // successful save and an accepted recommendation.
  if (NetworkModelBase::IsReturningToTitle() || !co_await model->RequestSaveDeck() || !isTutorial || !hasTriedRecommendation) co_return;
  isTutorial = false;
  co_await model->RequestSaveTutorial(MasterConst::TutorialId::FinishDeckEdit);
}

void NormalDeckEditPresenter::Show() {
  const auto shown = model->EditMembers();
  for (int i = 0; i < NormalDeckEditModel::slotCount; ++i) {
    members[i]->SetCharacterData(shown[i]);
    members[i]->leader->SetActive(i == model->LeaderIndex());
  }
  overallTotalPowerText->text = TextManager::Format("COMMON_SET_COMMA", model->CalclateOverallTotalPower());
  tribeFinishPower->text = TextManager::Format("COMMON_PERCENT", model->TribeFinishPower());
  tabButtonGroup->Select(*model->EditDeckIndex);
  grid->Redraw();
  Events::Execute<INormalEditHandler>([&](INormalEditHandler& handler) { handler.SetDeckMembers(shown); });
}

void NormalDeckEditPresenter::Add(const CharacterData& character) {
  // FindRefusal() returns the key of a message, or null if the character may join.
  if (const char* refusal = model->FindRefusal(character)) return OverLayText::Show(Text(refusal));
  model->SetMember(character);
}

void NormalDeckEditPresenter::Remove(int place) {
  // Repeats the conditions of mayDrag, because a tap reaches this method without a drag.
  if (isTutorial || !model->EditMembers()[place]) return;
  if (model->CheckLastMember()) return OverLayText::Show(Text("CHARACTER_EDIT_LAST_MEMBER"));
  model->RemoveMember(place);
}

void NormalDeckEditPresenter::Drag(int from, Vec2 moved, bool ends) {
  // The offset counts from the slot's resting place, so the sum is where the card is now.
  const Vec3 at = members[from]->object->transform.position + Vec3(moved.x, moved.y, 0);
  int target = -1;
  for (int i = 0; i < NormalDeckEditModel::slotCount; ++i) {
    const Vec3 away = members[i]->object->transform.position - at;
    // A slot is hit if the card is less than 90 units away sideways and less than 140 vertically.
    // With a neighbor 200 units to the right, a drag of 130 leaves 70 and hits, while one of 100
    // leaves 100 and misses. If several slots qualify, the last one wins.
    if (i != from && std::abs(away.x) < 90 && std::abs(away.y) < 140) target = i;
  }
  // Runs at the end of a drag too, and then clears the highlight from every slot.
  for (int i = 0; i < NormalDeckEditModel::slotCount; ++i) members[i]->grayout->SetActive(!ends && i == target);
  if (!ends) return;
  PlaySE(SEType::SeDialogOpen);
  if (target >= 0) model->SwapMembers(from, target);
}

Task<> NormalDeckEditPresenter::ShowBestSelectConfirmDialog() {
  if (std::exchange(isAsking, true)) co_return;
  // Resets the flag on every way out of the coroutine. It must come after the test above, or a
  // rejected second tap would release the flag of the first.
  const Subscription end([this] { isAsking = false; });
  if (list.DataList().empty()) {
    OverLayText::Show(Text("LIST_EMPTY"));
    co_return;
  }
  if (!co_await ConfirmRecommendedDeck(isTutorial)) co_return;
  model->SetBestSelectMamber(list.DataList());
  std::vector<Ref<Object>> cards;
  // Collects the contents and not the slots, whose x position is rewritten every frame.
  for (auto& member : members) cards.push_back(member->content);
  EnterCards(cards);
  if (!isTutorial) co_return;

  // Reached only after the player has agreed; Exit() needs this to finish the tutorial.
  hasTriedRecommendation = true;
  ShowTutorial("TUTORIAL_DECK_READY", memberArea);
  // Leaves time to read the first text. isAsking is still set, so further taps on the button do
  // nothing meanwhile.
  co_await Delay(3.5f);
  ShowTutorial("TUTORIAL_DECK_HOME", nullptr);
  // Takes back the hiding done in Enter(), so the player can now leave the screen through the
  // header.
  Events::Execute<IHeader>([](IHeader& header) { header.ShowHeader(); });
}

void NormalDeckEditPresenter::ShowTutorial(const char* text, Ref<Object> target) {
  tutorialMask->target = target;
  tutorialText->text = Text(text);
}

// Deck editing: five decks of four characters.
class NormalDeckEditScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, NormalDeckEditScene);
};

}  // namespace Velnor
