/*
 * Shows one character at a time and lets the player page through a list of ids, change skills and
 * go on to the upgrade screens. Enter filters the ids and picks the index; arrows and swipes go
 * through Turn, and both end in Show, which hands the id to the view. The view's refresh stream
 * then updates the menu buttons, so these also follow data changes made while the screen is open.
 * The same task checks gray a button out and explain a tap on it.
 */
#include "character/character_detail.h"

#include "character/character_detail_view.h"
#include "character/character_select.h"
#include "character/skill_change_dialog.h"
#include "common/constants/characters.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/character_data_store.h"
#include "dialog/character_dialogs.h"
#include "engine/motion/tween.h"
#include "media/sound_manager.h"
#include "ui/character_skelar.h"
#include "ui/overlay_text.h"
#include "ui/spread_row.h"
#include "ui/tabs.h"

namespace Velnor {

using Model::GetDataStore;

// Detects horizontal swipes.
class FlickArea : public Component, public IDrag {
 public:
  Stream<int> OnFlick() const { return flick; }  // 1: to the next; -1: to the previous
  LAYOUT(FlickArea);
  void OnDrag(const Pointer&) override {}
  void OnDragEnd(const Pointer& pointer) override {
    // Scaled by 750 / height, so the needed distance is relative to the screen: at a height of
    // 1500, a drag of 120 pixels becomes 60 and counts, while 119 becomes 59.5 and doesn't.
    const float distance = (pointer.position.x - pointer.pressedAt.x) * 750 / static_cast<float>(graphics->height);
    if (std::abs(distance) >= 60) flick.Send(distance < 0 ? 1 : -1);
  }

 private:
  Subject<int> flick{this};
};

// Button to an upgrade screen. The first one that is currently useful is highlighted.
class CharacterDetailMenuView : public ViewBase {
 public:
  Ref<Object> badgeImage, primary;
  LAYOUT_OF(ViewBase, CharacterDetailMenuView, badgeImage, primary);
  VelnorButton& Button() const { return *object->Get<VelnorButton>(); }
};

// Details of a character. A swipe leads to the others in the list that the player came from.
class CharacterDetailPresenter : public ScreenPresenter {
 public:
  Ref<CharacterDetailView> view;
  Ref<VelnorButton> prevArrow, nextArrow, zoomUpButton;
  Ref<FlickArea> flickArea;
  Ref<Object> person;
  Ref<CharacterDetailMenuView> levelUpView, evolutionView, rankUpView, limitBreakView, equipmentView;
  Ref<SwitchCharaViewButton> charaViewButton;
  Ref<CharacterSkelar> figure;
  Ref<Object> figureArea;
  LAYOUT_OF(ScreenPresenter, CharacterDetailPresenter, view, prevArrow, nextArrow, zoomUpButton, flickArea, person, levelUpView,
            evolutionView, rankUpView, limitBreakView, equipmentView, charaViewButton, figure, figureArea);

 protected:
  void Initialize() override {
    prevArrow->OnClick().Subscribe([this] { Turn(-1); }).AddTo(*this);
    nextArrow->OnClick().Subscribe([this] { Turn(1); }).AddTo(*this);
    flickArea->OnFlick()
        .Subscribe([this](int way) {
          // The arrows are hidden for a single character, but the swipe area isn't, so the check
          // is needed here.
          if (ids.size() < 2) return;
          PlaySE(SEType::SeCmSwipe);
          Turn(way);
        })
        .AddTo(*this);
    zoomUpButton->OnClick().Subscribe([this] {
      ImageZoomDialog::Show(ImageKind::CharacterCardImage, view->Character()->Image).Forget();
    }).AddTo(*this);
    charaViewButton->OnClickCharaView().Subscribe([this](bool isFigure) { ChangeCharacterView(isFigure); }).AddTo(*this);
    view->OnClickSkillChange().Subscribe([this](auto& skill) { ShowSkillChangeDialog(skill.Slot).Forget(); }).AddTo(*this);
    view->OnRefresh().Subscribe([this] { UpdateMenuButtons(); }).AddTo(*this);
    // The pairs are temporaries that end with the loop, so the handler keeps its own copy of the
    // scene.
    for (auto& [menu, next] : MenuButtons()) menu->Button().OnClick().Subscribe([=, this, next = next] { Go(next); }).AddTo(*this);
  }
  Task<> Enter() override {
    const auto arguments = GameManager::GetArguments<CharacterDetailArguments>().value_or(CharacterDetailArguments());
    auto& store = GetDataStore<Model::Character::CharacterDataStore>();
    ids = arguments.ids;
    std::erase_if(ids, [&](auto id) { return !store.Get(id); });  // some may no longer exist
    if (ids.empty()) {
      GameManager::ChangeScene(SceneName::CharacterList);
      co_return;
    }
    for (auto& arrow : {prevArrow, nextArrow}) arrow->object->SetActive(ids.size() > 1);
    // Searched after the filtering, because the index must fit the shortened list: with A, B, C,
    // where B is gone, C is at 1. If the shown one is gone itself, paging starts at 0.
    const auto found = std::ranges::find(ids, arguments.shown);
    index = found == ids.end() ? 0 : ToInt(found - ids.begin());
    Show();
    // Entry starts with the image. This also replaces a figure load that Show may just have
    // started because the area was still active.
    ChangeCharacterView(false);
    co_return;
  }

 private:
  // The order decides the highlight: UpdateMenuButtons gives it to the first useful entry, so
  // level-up comes before evolution and limit break.
  std::vector<std::pair<Ref<CharacterDetailMenuView>, SceneName>> MenuButtons() const {
    return {{levelUpView, SceneName::CharacterReinforce},
            {evolutionView, SceneName::CharacterEvolution},
            {limitBreakView, SceneName::CharacterLimitBreak},
            {rankUpView, SceneName::CharacterRankUp},
            {equipmentView, SceneName::StillEquip}};
  }

  void Show() {
    view->Show(ids[index]);
    CharacterDetailArguments::seenLast = ids[index];
    // Stores the filtered ids with the current one, so a return opens the character that was paged
    // to, not the one first opened.
    GameManager::KeepArguments(CharacterDetailArguments{ids, ids[index]});
    if (figureArea->IsActive()) figureLoading = ShowFigure(view->Character()->AvatarName);
  }
  // Switches between the figure that appears in battles and the image.
  void ChangeCharacterView(bool isFigure) {
    charaViewButton->ChangeButton(isFigure);
    figureArea->SetActive(isFigure);
    person->SetActive(!isFigure);
    figureLoading = isFigure ? ShowFigure(view->Character()->AvatarName) : Task<>();
  }
  Task<> ShowFigure(std::string avatar) {
    co_await figure->Load(std::move(avatar));
    figure->Play("idle");
  }
  void Turn(int way) {  // 1: to the next character; -1: to the previous one
    const int count = ToInt(ids.size());
    // Adding count avoids a negative remainder: with 3 ids, going back from 0 gives (0 - 1 + 3) %
    // 3 = 2, and going on from 2 gives 6 % 3 = 0.
    index = (index + way + count) % count;
    Show();
    // During a slide the current x is an offset position; taking it as the resting one would let
    // the image drift with quick turns.
    if (!slide.IsPlaying()) restingX = person->transform.position.x;
    // The old tween has to end before x is set, or two of them would move the image.
    slide.Complete();
    person->transform.position.x = restingX + 24.0f * static_cast<float>(way);
    slide = Engine::Change(*person, person->transform.position.x, restingX, 0.15f);
  }

  void UpdateMenuButtons() {
    const auto character = view->Character();
    bool hasPrimary = false;
    for (auto& [menu, next] : MenuButtons()) {
      const auto& task = CharacterTaskFor(next);
      const bool isOpen = !task.FindRefusal(*character);
      // Rank-up and equipment can be open but aren't highlighted. If level-up is refused and
      // evolution and limit break are open, evolution alone gets the highlight.
      const bool helps = isOpen && next != SceneName::CharacterRankUp && next != SceneName::StillEquip;
      menu->Button().SetGrayout(!isOpen);
      menu->primary->SetActive(helps && !hasPrimary);
      hasPrimary |= helps;
      if (menu->badgeImage) menu->badgeImage->SetActive(IsReady(task, *character));
    }
  }
  void Go(SceneName next) {
    const auto character = view->Character();
    const auto* refusal = CharacterTaskFor(next).FindRefusal(*character);
    if (!refusal) GameManager::ChangeScene(next, CharacterArguments{character->Id});
    else if (next == SceneName::CharacterRankUp) OverLayText::Show(Text("CHARACTER_RANKUP_ERROR_RANK_MAX"));
    else if (next == SceneName::CharacterLimitBreak)
      OverLayText::Show(Text(character->IsMaxRarity() ? "CHARACTER_LIMITBREAK_ERROR_902" : "CHARACTER_LIMITBREAK_ERROR_901"));
    else OverLayText::Show(Text(refusal->UnselectableMessage));
  }

  Task<> ShowSkillChangeDialog(int slot) {
    const auto character = view->Character();
    SkillChangeDialogParameters parameters{
        Model::Character::CharacterSkillDataParameter::CreateBattleSkillList(*character), slot, {}};
    for (auto& skill : GetDataStore<Model::Skill::BattleSkillDataStore>().GetListFromPersonId(character->PersonId))
      if (skill->BattleSkillType <= Server::Const::AppConst::BattleSkillTypeIds::Debuff) parameters.Items.push_back(skill);
    // Read before the next statement moves parameters away.
    const UserSkillId current = parameters.CharaSkillData[slot].Id;
    const auto dialog = co_await CustomDialog<SkillChangeDialogView>::Open(std::move(parameters));
    const bool isChosen =
        co_await Merge(dialog->OnClickPositiveButton().As(true), dialog->OnClickNegativeButton().As(false)).First();
    const UserSkillId chosen = dialog->SelectedSkill();
    // Cancelling, keeping the same skill or choosing none sends no request.
    if (isChosen && chosen != current && chosen != UserSkillId())
      co_await view->networkModel->RequestSkillChange(character->Id, slot, chosen);
    // Closed after the request, so the dialog stays up until the request has finished.
    co_await dialog->Close();
  }

  std::vector<UserCharacterId> ids;
  int index = 0;
  Tween slide;
  float restingX = 0;    // position of the image while it isn't sliding
  Task<> figureLoading;  // replacing it cancels the previous load
};

class CharacterDetailScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterDetailScene);
};

}  // namespace Velnor
