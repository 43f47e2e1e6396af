/*
 * Loads and plays the full-screen effects of a battle: skill cut-ins, warnings before a wave or
 * boss, and the team finisher. Pictures and team colors are gathered into a CutIn first, and
 * SetCutinResources then puts them into an instantiated prefab. Such a prefab usually plays its
 * own timeline and is destroyed by PlayAndClose, while callers either wait for that or let it run.
 * Loading is split from showing for skills and the finisher, so their load methods have to finish
 * before the pictures can appear. A missing picture is logged and left out instead of stopping the
 * effect.
 */
#include "battle/hud/cut_ins.h"

#include <array>

#include "battle/hud/status.h"
#include "common/text_manager.h"
#include "datastore/still_data.h"
#include "engine/assets/assets.h"
#include "engine/base/color.h"
#include "engine/base/config_node.h"
#include "engine/draw/particles.h"
#include "engine/motion/animator.h"
#include "engine/motion/timeline.h"
#include "engine/scene/template.h"
#include "engine/text/label.h"
#include "framework/events.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "media/sound_manager.h"
#include "ui/character_back_canvas_view.h"

namespace Velnor::Battle {

// ---------------------------------------------------------------- images and team colors

static Task<std::shared_ptr<const Sprite>> LoadOrNone(std::string address) {
  // The address is taken by value because the coroutine may outlive the caller's string. Callers
  // get null for a missing sprite and go on.
  auto sprite = co_await Assets::LoadSprite(address);
  if (!sprite) LogError(address + " を読み込めませんでした。");
  co_return sprite;
}

// Teams that are not in the table share the name "other", which is then used for both their emblem
// and their colors.
static std::string TeamIcon(int teamId) {
  const auto team = MasterDataManager::Get<MasterData::Teams>().ListByKey(teamId);
  return team ? team->IconName : "other";
}

static Task<std::shared_ptr<const Sprite>> LoadEmblem(int teamId) {
  const std::string team = TeamIcon(teamId);
  return LoadOrNone("BattleCutinTeam/" + team + "/skillcutin_emblem_" + team);
}

// The colors are read on first use and kept for the rest of the program; after a failed read, the
// next call tries again. A team without an entry gets the last one in the file, and a color that
// is missing or unreadable becomes the default color.
SkillCutInSettings FindTeamColors(int teamId) {
  static auto& teams = *new std::vector<ConfigNode>;
  if (teams.empty()) LogExceptions([] { teams = ConfigNode::Read(contentFolder + "/assets/BattleCutinTeam").lines; });
  if (teams.empty()) return {};  // already logged; the battle works without them
  const auto found = std::ranges::find(teams, TeamIcon(teamId), &ConfigNode::name);
  const ConfigNode& team = found == teams.end() ? teams.back() : *found;
  const auto color = [&](const char* field) { return ReadColor(team.Get(field)).value_or(Color()); };
  return {color("spark"), color("fire"), color("line"), color("explosion")};
}

// The pictures are loaded one after the other, and each may be null in the result.
Task<std::shared_ptr<const CutIn>> FindCutIn(std::string image, int teamId) {
  auto found = std::make_shared<CutIn>();
  found->colors = FindTeamColors(teamId);
  found->person = co_await LoadOrNone("BattleCutinCharacter/" + image);
  found->emblem = co_await LoadEmblem(teamId);
  co_return found;
}

namespace UI {

static constexpr const char* folder = "Prefabs/Battle/CutIns/";

static Ref<Object> Open(const std::string& name, Object& parent) { return Instantiate(folder + name, &parent); }
// The local variable holds the preloaded sprites until the prefab has been instantiated.
static Task<Ref<Object>> OpenLater(std::string name, Ref<Object> parent) {
  const auto sprites = co_await Preload(folder + name);
  co_return Open(name, *parent);
}

void CharacterCutinView::SetCutinResources(const CutIn& cutIn) {
  for (const auto& [image, sprite] : {std::pair(characterSpriteRenderer, cutIn.person), {emblemSpriteRenderer, cutIn.emblem}}) {
    image->sprite = sprite;
    // Without a sprite the image is switched off, which also undoes the pictures of an earlier
    // call.
    image->SetEnabled(sprite != nullptr);
  }
  const auto& colors = cutIn.colors;
  // Prefabs may leave out effects, so each reference is checked. The explosion has a second color,
  // that of the fire, at its end.
  for (const auto& [effect, color] : {std::pair(sparkEffect, colors.Spark), {fireEffect, colors.Fire}, {lineEffect, colors.Line}})
    if (effect) effect->color = color;
  if (!explosionEffect) return;
  explosionEffect->color = colors.Explosion;
  explosionEffect->endColor = colors.Fire;
}

// Plays the clip that has the same name as the object, then destroys the object.
static Task<> PlayAndClose(Ref<Object> view) {
  co_await view->Get<Timeline>()->Play(view->name);
  if (view) view->Destroy();  // may have been destroyed with its screen
}

// ---------------------------------------------------------------- skills

void UIBattleSkillCutInView::Close(Ref<Object>& view) {
  if (view) view->Destroy();
  view = {};
}

Task<> UIBattleSkillCutInView::LoadSkillCutinAsync(MasterCharacterId character) {
  // The new character is stored before loading starts, so a repeated call for the same one returns
  // at once, even if the first is still loading. The character must exist in the table, as the row
  // is used unchecked.
  if (std::exchange(currentCharaId, character) == character) co_return;
  const auto row = MasterDataManager::Get<MasterData::Characters>().ListByKey(character.Value);
  if (sprites.empty()) sprites = co_await Preload(std::string(folder) + "SkillCutIn");
  cutIn = co_await FindCutIn("skillcutin_character_" + row->IconName, row->TeamId);
}

Task<> UIBattleSkillCutInView::ShowBlackBandAsync(bool isSpSkill) {
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  if (const auto behind = Events::GetReference<CharacterBackCanvasView>(); behind && provider)
    behind->SetFieldCamera(provider->FieldCamera());
  // The last skill's band may still be visible and may be the other of the two, so it is hidden
  // before the switch.
  if (showFadeBackAnimation) showFadeBackAnimation->object->SetActive(false);
  showFadeBackAnimation = isSpSkill ? spFadeBackAnimation : fadeBackAnimation;
  showFadeBackAnimation->object->SetActive(true);
  co_await showFadeBackAnimation->Play("FadeIn");
}

Task<> UIBattleSkillCutInView::HideBlackBandAsync() {
  // Emptying the member before the fade lets the check at the end notice a band that
  // ShowBlackBandAsync has set in the meantime.
  const auto band = std::exchange(showFadeBackAnimation, {});
  if (!band) co_return;
  co_await band->Play("FadeOut");
  if (band != showFadeBackAnimation) band->object->SetActive(false);  // the next skill may already use it
}

// Index 0 is the ink of the SP skill, 1 the left and 2 the right one. Other values throw; a
// negative one turns into a huge index and throws as well.
Task<> UIBattleSkillCutInView::BlackSplashAsync(int skillIndex) {
  const Ref<Timeline> ink =
      std::array{spInkAnimation, leftInkNormalAnimation, rightInkNormalAnimation}.at(static_cast<std::size_t>(skillIndex));
  ink->object->SetActive(true);
  co_await ink->Play(ink->object->name);
  ink->object->SetActive(false);
}

void UIBattleSkillCutInView::ShowSkillName(const std::string& name) {
  // A new name replaces the one on screen, unlike a character cut-in, which is left to finish. The
  // PlayAndClose of the old name then finds its object gone and does nothing more.
  Close(skillNameCutIn);
  skillNameCutIn = Open("SkillName", *object);
  skillNameCutIn->Get<SkillNameView>()->skillName->text = name;
  PlayAndClose(skillNameCutIn).Forget();
}

void UIBattleSkillCutInView::ShowCharaCutIn(const std::string& skillName) {
  // The reference becomes null again once PlayAndClose has destroyed the object, which allows the
  // next cut-in. Nothing is shown before the first load has finished.
  if (characterCutIn || !cutIn) return;
  characterCutIn = Open("SkillCutIn", *object);
  characterCutIn->Get<CharacterCutinView>()->SetCutinResources(*cutIn);
  characterCutIn->Get<SkillNameView>()->skillName->text = skillName;
  PlaySE(SEType::SeBattleSkillCutIn);
  PlayAndClose(characterCutIn).Forget();
}

// ---------------------------------------------------------------- announcements

void BossFactsView::SetStatus(const MasterData::EnemyT& boss) {
  bossName->text = boss.Name;
  ShowAttribute(*attributeImage, MasterConst::Attribute(boss.Attribute));
  std::vector<std::string> skills, effects;
  // Ids of 0 or less mark unused slots and are skipped, so the remaining skills move up without
  // gaps. Other ids must exist in the skill table.
  for (const auto& [key, id] : {std::pair("BATTLE_BOSS_SP_SKILL", boss.BattleSpSkillId), {"BATTLE_BOSS_SKILL", boss.BattleSkillId1},
                                {"BATTLE_BOSS_SKILL", boss.BattleSkillId2}})
    if (id > 0) skills.push_back(TextManager::Format(key, MasterDataManager::Get<MasterData::BattleSkills>().ListByKey(id)->Name));
  for (const auto& [id, level] : {std::pair(boss.StillConditionEffectId1, boss.StillConditionEffectLevel1),
                                  {boss.StillConditionEffectId2, boss.StillConditionEffectLevel2},
                                  {boss.StillConditionEffectId3, boss.StillConditionEffectLevel3}})
    if (id > 0) effects.push_back(Model::Still::StillData::GetStillConditionEffectText(id, level, level));
  // Clears the labels left over: two facts in three labels leave the third empty. Facts beyond the
  // last label are not shown.
  const auto list = [](auto& lines, const std::vector<std::string>& facts) {
    for (std::size_t i = 0; i < lines.size(); ++i) lines[i]->text = i < facts.size() ? facts[i] : "";
  };
  list(skillNames, skills);
  list(stillEffectNames, effects);
  stillEffects->SetActive(!effects.empty());
}

Task<> WarningView::Prepare(int bossId) {
  const auto boss = MasterDataManager::Get<MasterData::Enemies>().ListByKey(bossId);
  const bool hasImage = boss && !boss->CutinName.empty();
  // Must choose the same prefabs as the two play methods below: with a picture, without one, and
  // for a wave whose id has no enemy.
  sprites = co_await Preload(std::string(folder) + (hasImage ? "BossCutIn" : boss ? "BossWarning" : "LastWave"));
  if (!hasImage) co_return;
  const auto cutIn = co_await FindCutIn(boss->CutinName, boss->TeamId);
  // Kept in the member together with the prefab's sprites, so they stay loaded until the warning
  // is played.
  sprites.insert(sprites.end(), {cutIn->person, cutIn->emblem});
}

Task<> WarningView::PlayWarning() {
  const auto view = co_await OpenLater("LastWave", object);
  // Played after loading, so that sound and animation start together.
  PlaySE(SEType::SeBattleWarning);
  co_await PlayAndClose(view);
}

// Needs an existing enemy, unlike Prepare. Counted from the start of the animation, the intro
// sound follows after 3 s and onCutIn after 5 s with a picture or 4 s without. The task itself
// completes when the animation has ended as well.
Task<> WarningView::PlayBossWarning(int enemyId, std::function<void()> onCutIn) {
  const auto boss = MasterDataManager::Get<MasterData::Enemies>().ListByKey(enemyId);
  const bool hasImage = !boss->CutinName.empty();
  const auto cutIn = hasImage ? co_await FindCutIn(boss->CutinName, boss->TeamId) : nullptr;
  const auto view = co_await OpenLater(hasImage ? "BossCutIn" : "BossWarning", object);
  if (hasImage) view->Get<CharacterCutinView>()->SetCutinResources(*cutIn);
  view->GetInChildren<BossFactsView>()->SetStatus(*boss);

  PlaySE(SEType::SeBattleWarning);
  // Runs alongside the delays below and is awaited at the end.
  auto animation = PlayAndClose(view);
  co_await Delay(3);
  PlaySE(SEType::SeBattleBossintro);
  co_await Delay(hasImage ? 2.0f : 1.0f);
  onCutIn();
  co_await std::move(animation);
}

// ---------------------------------------------------------------- team finisher

Task<> BattleUITribeFinishView::ShowButtonFireAsync() { co_await PlayAndClose(co_await OpenLater("FinisherInk", object)); }

Task<> BattleUITribeFinishView::ShowTribeHit() {
  const auto view = co_await OpenLater("FinisherHit", object);
  // The caller continues after tribeFinishSec, however long the animation takes; the view closes
  // itself.
  PlayAndClose(view).Forget();
  co_await Delay(tribeFinishSec);
}

// Fills the list in the order of the members, which becomes their order on screen from left to
// right. Each member must exist in the character table.
Task<> BattleUITribeFinishView::LoadImageAsync(std::vector<MasterCharacterId> members) {
  cutIns.clear();
  sprites = co_await Preload(std::string(folder) + "TeamFinisher");
  for (const auto member : members) {
    const auto row = MasterDataManager::Get<MasterData::Characters>().ListByKey(member.Value);
    const auto sprite = co_await Sprite::Load("battle/cut_ins/finisher_" + row->IconName);
    const auto emblem = co_await LoadEmblem(row->TeamId);
    cutIns.push_back({sprite, emblem, FindTeamColors(row->TeamId)});
  }
}

Task<> BattleUITribeFinishView::ShowCutinAsync() {
  const auto view = co_await OpenLater("TeamFinisher", object);
  static constexpr float step = 334;
  const auto views = view->AllInChildren<CharacterCutinView>();
  for (std::size_t i = 0; i < views.size(); ++i) {
    views[i]->object->SetActive(i < cutIns.size());
    if (i >= cutIns.size()) continue;
    views[i]->SetCutinResources(cutIns[i]);
    Object& place = *views[i]->object->Parent();  // not the view itself: the animation sets its position
    // Centers the group around 0: two members stand at -167 and 167, three at -334, 0 and 334. The
    // subtraction can't wrap around, because this point is reached only with at least one cut-in.
    place.transform.position.x = step * (static_cast<float>(i) - static_cast<float>(cutIns.size() - 1) / 2);
  }
  static constexpr std::array states{"TFcutin_01", "TFcutin_02", "TFcutin_03", "TribeFinish_All"};
  const auto animator = view->Get<Animator>();
  // The state depends on the number of members: one to three use the numbered states, four or more
  // the last one. An empty list is treated like one member, which keeps the index from wrapping
  // below 0.
  animator->Play(states[std::clamp<std::size_t>(cutIns.size(), 1, states.size()) - 1]);
  co_await animator->WaitForState();
  if (view) view->Destroy();
  // Lets go of the sprites preloaded for the prefab; the members' pictures remain in cutIns until
  // the next load.
  sprites.clear();
}

}  // namespace UI
}  // namespace Velnor::Battle
