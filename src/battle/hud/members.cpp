/*
 * Passes input from the HUD's views to the player's character and shows the state of the party in
 * them. Subscriptions to the views are made once and look up the current character when an event
 * arrives, so they survive a substitution. Those bound to one character's model are replaced in
 * OnChangedCharacter or Draw.
 */
#include "battle/hud/members.h"

#include "common/game_constants.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "media/sound_manager.h"
#include "ui/icon_loader.h"

namespace Velnor::Battle::UI {

// ---------------------------------------------------------------- virtual pad

void VirtualPadPresenter::Initialize() {
  // A second call would subscribe again, and each input would then cause two requests.
  if (std::exchange(isInitialized, true)) throw InvalidOperation("初期化済みです。");
  view->Initialize();
  // Wraps a request so that it is dropped while there is no character or control is disabled. Both
  // are checked at each event, not when subscribing.
  const auto ask = [this](auto request) {
    return [this, request](const auto& value) { if (characterPresenter && isControlable) request(*characterPresenter, value); };
  };
  // The strength is the share of the pad's radius, at most 1: with a radius of 60, a length of 30
  // gives 0.5 and a length of 90 gives 1.
  view->OnMove().Subscribe(ask([this](auto& member, Vec2 way) {
    member.RequestMove(way, std::min(way.Length() / view->CustomRadius(), 1.0f));
  })).AddTo(*this);
  // Doesn't go through ask: the stop must reach the character even while control is disabled, or a
  // movement begun earlier could go on.
  view->OnMoveStop().Subscribe([this] { if (characterPresenter) characterPresenter->RequestMoveStop(); }).AddTo(*this);
  view->OnFlick().Subscribe(ask([](auto& member, Direction way) { member.RequestDodge(way); })).AddTo(*this);
  // Only a short press is a normal attack. Longer ones are handled through the long press rate
  // below.
  view->OnUp().Subscribe(ask([this](auto& member, float held) {
    if (held < view->LaunchAttackTime()) member.RequestAttack();
  })).AddTo(*this);
  view->LongPressRate().Subscribe(ask([](auto& member, float rate) { member.View().UpdateGauge(rate); })).AddTo(*this);
  // Compares each rate with the one before. A step from 0.9 to 1 requests the launch attack once;
  // further values of 1 request the repeat.
  view->LongPressRate().Pairwise().Subscribe(ask([](auto& member, const std::pair<float, float>& rates) {
    if (rates.first < 1 && rates.second >= 1) member.RequestLunchAttack();
    else if (rates.second >= 1) member.RequestLaunchRepeat();
  })).AddTo(*this);
}

void VirtualPadPresenter::OnChangedCharacter(CharacterPresenter& presenter) {
  // The previous character must give up manual control first, but not if the same one is reported
  // again.
  if (characterPresenter && characterPresenter.Get() != &presenter) characterPresenter->SetManualControl(false);
  characterPresenter = &presenter;
  // The constant is in milliseconds, the view expects seconds: 250 becomes 0.25.
  view->SetLaunchAttackTime(static_cast<float>(Constants::GetInt("BATTLE_LAUNCH_ATTACK_TIME")) / 1000);
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  presenter.SetManualControl(!provider || provider->CurrentControlType() == ControlType::Manual);
}

void VirtualPadPresenter::OnControllable() {
  // Set before the view is enabled, so that events it sends during the call already pass.
  isControlable = true;
  view->SetControllable(true);
}
void VirtualPadPresenter::OnUncontrollable() {
  view->SetControllable(false);  // before the flag changes, since this also resets the character's gauge
  isControlable = false;
}

// ---------------------------------------------------------------- skills

void SkillButtonPresenter::Initialize() {
  view->Initialize();
  view->OnClick().Subscribe([this](int slot) { Use(slot); }).AddTo(*this);
  // Tells the model which button is held down; -1 stands for none.
  const auto notify = [this](int slot) { if (characterPresenter) characterPresenter->Model().NotifyBattleSkill(slot); };
  view->OnButtonDown().Subscribe(notify).AddTo(*this);
  view->OnButtonUp().Subscribe([=](int) { notify(-1); }).AddTo(*this);
  view->OnCoolEnd().Subscribe([](int) {
    const auto* provider = BattleServiceLocator::GetBattleDataProvider();
    // In the tutorial, the sound stays off up to and including State2.
    const bool isBeforeSkillStep = provider && provider->IsTutorial() && provider->TutorialState() <= TutorialState::State2;
    if (!isBeforeSkillStep) PlaySE(SEType::SeBattleSkillUsePossible);
  }).AddTo(*this);
}

void SkillButtonPresenter::SetPartyModel(PartyModel& model) {
  // Set before subscribing, since the handler reads the maximum from it.
  partyModel = &model;
  model.SpSkillStock.Subscribe([this](int stock) { view->SetStock(stock, partyModel->SpSkillStockMax); }).AddTo(*this);
}

// Brings all buttons to the state of the new character, whose cool times may have been running
// before the change.
void SkillButtonPresenter::OnChangedCharacter(CharacterPresenter& presenter) {
  characterPresenter = &presenter;
  const CharacterModel& model = presenter.Model();
  const auto& parameter = model.CharacterParameter;
  for (int slot = 0; slot < static_cast<int>(parameter.BattleSkills.size()); ++slot) {
    const auto place = static_cast<std::size_t>(slot);
    const bool hasSkill = parameter.BattleSkills[place].has_value();
    // The icon of slot 0 isn't set here.
    if (slot > 0) view->SetIcon(slot, parameter.BattleSkillIconNames[place]);
    view->Lock(slot, !hasSkill);
    view->UpdateCoolTime(slot, (*model.SkillCoolEndTimes)[place], static_cast<float>(model.GetBattleSkillCoolTime(slot)));
    view->SkipCoolEnd(slot);
  }
  // Replaces the subscription to the previous character, so that its cool times no longer change
  // the buttons.
  coolTimes = model.SkillCoolEndTimes.OnReplace().Subscribe([this](auto& change) {
    view->UpdateCoolTime(change.index, change.value, static_cast<float>(characterPresenter->Model().GetBattleSkillCoolTime(change.index)));
  });
}

// Without a character, or if it refuses the request, the player hears and sees the refusal.
void SkillButtonPresenter::Use(int slot) {
  if (characterPresenter && characterPresenter->RequestBattleSkill(slot)) return PlaySE(SEType::SeBattleInput);
  PlaySE(SEType::SeBattleInactive);
  view->PlayRefusal(slot);
}

void TribeFinishButtonPresenter::SetPartyModel(PartyModel& model) {
  view->ShowGauge();
  model.TribeFinishValue.Subscribe([this, party = Ref(&model)](int value) {
    view->SetGauge(value, PartyModel::TribeFinishMaxValue);
    // Decided anew at each change of the value, so the gauge returns once the finisher is no
    // longer possible.
    party->CanTribeFinish() ? view->ShowButton() : view->ShowGauge();
  }).AddTo(*this);
  view->OnClicked().Subscribe([party = Ref(&model)] { if (party) party->FireTribeFinish(); }).AddTo(*this);
}

// ---------------------------------------------------------------- status of the members

void CharacterChangePresenter::SetModels(std::vector<Ref<CharacterModel>> party) {
  models = std::move(party);
  // The party must not be empty: at() throws otherwise.
  controlled = models.at(0);
  for (auto& model : models)  // preloads both icons, so that a substitution shows them immediately
    for (const auto kind : {ImageKind::CharacterBattleIcon, ImageKind::CharacterIcon})
      icons.push_back(IconLoader::Preload(kind, model->CharacterParameter.IconName));
  for (std::size_t i = 0; i < reserve.size(); ++i) {
    reserve[i]->OnClick().Subscribe([this, i] {  // selects the member that this view currently shows
      // Counts the members other than the controlled one, as Draw does. If B of A, B, C is
      // controlled, slot 0 means A and slot 1 means C. A member that can't change still counts, so
      // nobody else is selected in its place.
      std::size_t place = 0;
      for (auto& model : models)
        if (model != controlled && place++ == i && model->CanChange()) return model->SetUserControl(true);
    }).AddTo(*this);
  }
  Draw();
}

void CharacterChangePresenter::OnChangedCharacter(CharacterPresenter& presenter) {
  // Nothing to do before SetModels, or if the character is already shown as the main one.
  if (models.empty() || controlled.Get() == &presenter.Model()) return;
  // Finds the slot that shows the new character before the change. With A controlled in A, B, C, a
  // change to C passes B and gives slot 1.
  std::size_t place = 0;
  for (auto& model : models)
    if (model != controlled && model.Get() != &presenter.Model()) ++place;
    else if (model != controlled) break;
  // Must come before Draw, which gives this slot the icon of another member.
  if (place < reserve.size()) FlyIcon(reserve[place]->characterButtonImage).Forget();
  controlled = &presenter.Model();
  Draw();
}

// Moves the icon of the new character to the main status.
Task<> CharacterChangePresenter::FlyIcon(Ref<Image> from) {
  const Ref<Object> face = &Copy(*from->object, player->object->Parent());
  face->Get<Image>()->sprite = from->sprite;
  // The copy has another parent than the original, so its position is set in world space.
  face->SetWorldPosition(from->object->WorldPosition());
  co_await MoveWorld(face, player->characterButtonImage->object->WorldPosition(), 0.12f);
  face->Destroy();
}

void CharacterChangePresenter::Draw() {
  // The old handlers write to views that may show other members from now on, so they go first.
  bindings.clear();
  std::size_t place = 0;
  for (auto& model : models) {
    const bool isControlled = model == controlled;
    // Members beyond the available reserve views aren't shown.
    if (!isControlled && place >= reserve.size()) break;
    PlayerStatusView& view = isControlled ? *player : *reserve[place++];
    view.object->SetActive(true);
    view.Initialize(model->CharacterParameter.Attribute, *model->CurrentHp, model->MaxHp());
    view.LoadCharacterIcon(model->CharacterParameter.IconName);
    bindings.push_back(model->CurrentHp.Subscribe([&view](int hp) { view.UpdateHp(hp); }));
    if (isControlled) continue;
    // The cast is valid because every view that gets here comes from the reserve list.
    auto& waiting = static_cast<ReserveStatusView&>(view);
    waiting.nameText->text = MasterDataManager::Get<MasterData::Characters>().ListByKey(model->CharacterParameter.ID.Value)->Name;
    // A defeated member's view becomes inactive, and active again if its HP rise above 0.
    bindings.push_back(model->CurrentHp.Subscribe([&waiting](int hp) { waiting.SetActive(hp > 0); }));
    bindings.push_back(model->ChangeWaitEndTime.Subscribe([&waiting](float end) { waiting.SetWaitEndTime(end); }));
  }
  // Hides the views that are left over in a small party.
  for (; place < reserve.size(); ++place) reserve[place]->object->SetActive(false);
}

}  // namespace Velnor::Battle::UI
