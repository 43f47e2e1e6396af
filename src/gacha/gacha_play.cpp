/*
 * Plays a draw as a chain of coroutines. The presenter starts the view's sequence, fades in, and
 * waits for its end or the skip-all button. The sequence runs through movie, glass and one card
 * after another, and a tap on the section button cuts the current step short. Animation clips call
 * back through OnClipEvent(), which plays sounds and voice in time with the motion. One card view
 * is reused for the items, so SetData() must run before each card's animation.
 */
#include "gacha/gacha_play.h"

#include "common/game_constants.h"
#include "core/fade_manager.h"
#include "engine/core/clock.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stills.h"
#include "media/sound_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

// ---------------------------------------------------------------- window

Task<> GlassAnimationView::Play(GachaRarityMode mode) {
  object->SetActive(true);
  const auto animator = object->Get<Animator>();
  // The states carry the names of the enum values, so renaming a value needs the same change in
  // the animator.
  animator->Play(NameOf(mode));
  co_await animator->WaitForState();
}

void GlassAnimationView::OnClipEvent(const std::string&, int hit) {
  PlaySE(hit == 1 ? SEType::SeGchIntro : hit == 2 ? SEType::SeGchExciteM : SEType::SeGchExciteL);
}

// ---------------------------------------------------------------- card

static bool IsCharacter(const Models::GachaItemObject& item) { return item.CategoryId == AppConst::Category::Character; }
static bool IsStill(const Models::GachaItemObject& item) { return item.CategoryId == AppConst::Category::Still; }
static ImageKind KindOf(const Models::GachaItemObject& item) {
  return IsStill(item) ? ImageKind::Still : ImageKind::CharacterCardImage;
}
static std::string ImageNameOf(const Models::GachaItemObject& item) {
  const std::string name = RewardUtility::ImageOf(ToItem(item));
  return IsCharacter(item) ? IconLoader::InPose(name, "arrival") : name;
}

void GachaAnimationView::SetData(const Models::GachaItemObject& item) {
  const bool isStill = IsStill(item), isCharacter = IsCharacter(item), isThing = !isStill && !isCharacter;
  mode = GachaUtility::GetRarityMode(item);
  rarity = item.Rarity;
  // Cleared because the view is reused: otherwise a still could speak with the voice of the
  // character before it.
  characterMasterId = 0;
  nameText->text = RewardUtility::MakeDispItemName(ToItem(item));
  titleText->text = "";
  if (isThing) thing->Refresh(GachaUtility::IconOf(item));
  else imageLoad = IconLoader::Load(KindOf(item), ImageNameOf(item), isStill ? *stillCard : *characterCard);
  characterCard->object->SetActive(isCharacter);
  still->SetActive(isStill);
  thing->object->SetActive(isThing);
  if (isCharacter) SetCharacterData(item.ReferenceId);
  else SetTeam(isStill ? MasterDataManager::Get<MasterData::Stills>().FindOrEmpty(item.ReferenceId).TeamId1 : 0);
  for (auto& part : {serif, special}) part->SetActive(isCharacter && mode == GachaRarityMode::SuperRare);
  // Images are numbered from 1: Normal, value 0, takes burst_1 and SuperRare takes burst_3.
  burst->sprite = Sprite::Find("gacha/burst_" + std::to_string(static_cast<int>(mode) + 1));
  for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(static_cast<int>(i) < rarity);
}

void GachaAnimationView::SetCharacterData(int characterId) {
  const auto& row = MasterDataManager::Get<MasterData::Characters>().FindOrEmpty(characterId);
  characterMasterId = row.Id;
  titleText->text = row.Title;
  serifText->text = row.GachaText;
  SetTeam(row.TeamId);
}

void GachaAnimationView::SetTeam(int teamId) {
  const int others = static_cast<int>(teamColors.size());
  // With 7 colors, team 3 takes index 2, and both team 9 and team 0 take index 6, the color for
  // others.
  ground->color = teamColors[(teamId > 0 ? std::min(teamId, others) : others) - 1];
  const auto team = MasterDataManager::Get<MasterData::Teams>().ListByKey(teamId);
  emblemLoad = GachaEmblemLoader::LoadGachaEmblemSpriteImage(team ? team->IconName : "", *emblem);
}

std::string GachaAnimationView::State() const {
  // A still of rarity 4 shares CharaGacha_Rare; from rarity 5 on it has StillGacha_SuperRare. The
  // choice depends on which object SetData() has activated, so that must come first.
  const bool isSpecialStill = still->IsActive() && mode == GachaRarityMode::SuperRare;
  return (isSpecialStill ? "StillGacha_" : "CharaGacha_") + std::string(NameOf(mode));
}

Task<> GachaAnimationView::PlayAnimator() {
  Motion().Play(State());
  co_await Motion().WaitForState();
}

void GachaAnimationView::FinishAnimator() {
  Motion().Play(State(), 0, 1);
  PlaySE(mode == GachaRarityMode::SuperRare ? SEType::SeGchFixedL : SEType::SeGchFixedM);
}

void GachaAnimationView::OnClipEvent(const std::string& name, int number) {
  // At rarity 3, stars 1 and 2 play SeGchFixedM, star 3 closes with SeGchFixedL, and higher
  // numbers stay silent.
  if (name == "star" && number <= rarity) PlaySE(number == rarity ? SEType::SeGchFixedL : SEType::SeGchFixedM);
  if (name == "burst") PlaySE(SEType::SeGchCutin);
  if (name == "aura") PlaySE(SEType::SeGchFixedS);
  if (name == "team") {
    PlaySE(SEType::SeGchExciteS);
    if (mode != GachaRarityMode::Normal) PlaySE(mode == GachaRarityMode::Rare ? SEType::SeGchExciteM : SEType::SeGchExciteL);
  }
  if (name == "voice" && characterMasterId) SoundManager::Instance()->Voice->Play(MasterCharacterId(characterMasterId));
}

// ---------------------------------------------------------------- full sequence

void GachaPlayView::Show() {
  object->SetActive(true);
  glass->object->SetActive(false);
  card->object->SetActive(false);
  tapToNext->SetActive(false);
}

void GachaPlayView::StopSound() {
  SoundManager::Instance()->SE->Stop();
  SoundManager::Instance()->Voice->Stop();
}

// Voice line that starts during the movie.
static Task<> Speak() {
  co_await Delay(2.5f);
  SoundManager::Instance()->Voice->Play(MasterCharacterId(Constants::GetInt("GACHA_VOICE_PLAY_CHARACTER_ID")));
}

Task<> GachaPlayView::PlayMovie() {
  // Held but not awaited, so the voice runs beside the movie. When this coroutine ends or is
  // skipped, the task goes with it, and a line that has not begun stays unspoken.
  const Task<> voice = Speak();
  // The delay caps the movie's length; the constant is in milliseconds, so 4500 becomes 4.5
  // seconds.
  co_await FirstOf(startMoviePlayer->PlayStart(MovieResource::GetFileInfo(MovieDefine::MovieName::GachaStart).Path, 0),
                   Delay(static_cast<float>(Constants::GetInt("GACHA_WAIT_MOVIE_MILLISECOND")) / 1000));
}

// Taken by value: the coroutine goes on after the call has returned, and a reference could dangle
// while it waits.
Task<> GachaPlayView::PlayAll(std::vector<Models::GachaItemObject> items) {
  std::vector<Subscription> imageLoads;  // keep the preloaded images of the cards
  for (auto& item : items)
    if (IsCharacter(item) || IsStill(item)) imageLoads.push_back(IconLoader::Preload(KindOf(item), ImageNameOf(item)));
  // FirstOf() gives the index of what ended first; 1 is the tap, after which the sound of the
  // section must be cut off.
  if (co_await FirstOf(PlayMovie(), skipSectionButton->OnClick().First()) == 1) StopSound();
  startMoviePlayer->Stop();
  auto best = GachaRarityMode::Normal;
  // Relies on the enum being ordered from low to high: Normal, Rare and Normal give Rare.
  for (auto& item : items) best = std::max(best, GachaUtility::GetRarityMode(item));
  if (co_await FirstOf(glass->Play(best), skipSectionButton->OnClick().First()) == 1) StopSound();
  glass->object->SetActive(false);
  for (auto& item : items) co_await PlayCard(item);
}

// The first tap completes the animation, the next one continues.
Task<> GachaPlayView::PlayCard(Models::GachaItemObject item) {
  card->object->SetActive(false);
  card->SetData(item);
  card->object->SetActive(true);
  tapToNext->SetActive(false);
  if (co_await FirstOf(card->PlayAnimator(), skipSectionButton->OnClick().First()) == 1) {
    StopSound();
    card->FinishAnimator();
  }
  tapToNext->SetActive(true);
  co_await skipSectionButton->OnClick().First();
  StopSound();
}

Task<> GachaPlayPresenter::Play(std::vector<Models::GachaItemObject> items) {
  view->Show();
  Task<> all = view->PlayAll(std::move(items));
  auto skipped = view->skipAllButton->OnClick().First();
  co_await FadeManager::Instance()->FadeIn();
  co_await FirstOf(std::move(all), std::move(skipped));
  // Skipping everything can strike in the midst of the movie or a card, so both movie and sound
  // are stopped here too.
  view->startMoviePlayer->Stop();
  view->StopSound();
  co_await FadeManager::Instance()->FadeOut();
}

}  // namespace Velnor
