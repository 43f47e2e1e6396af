#pragma once
#include "battle/hud/hud.h"
#include "battle/rules/character_parameter.h"
#include "common/velnor.h"
#include "engine/draw/particles.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"

namespace MasterData { struct EnemyT; }

// Cut-ins: short animations that fill the screen. Worker threads load their images in advance.
namespace Velnor::Battle::UI {

using Engine::Task;

// Character with effects in team colors. Effects that a cut-in's layout doesn't have are null.
class CharacterCutinView : public ViewBase {
 public:
  Ref<Image> characterSpriteRenderer, emblemSpriteRenderer;
  Ref<Graphic> sparkEffect, fireEffect, lineEffect;
  Ref<Particles> explosionEffect;
  LAYOUT_OF(ViewBase, CharacterCutinView, characterSpriteRenderer, emblemSpriteRenderer, sparkEffect, fireEffect, lineEffect,
            explosionEffect);
  void SetCutinResources(const CutIn& cutIn);
};

class SkillNameView : public ViewBase {
 public:
  Ref<Label> skillName;
  LAYOUT_OF(ViewBase, SkillNameView, skillName);
};

// Cut-in of a skill: darkens the battlefield and shows the skill's name on a splash of ink. A special skill also shows the character.
class UIBattleSkillCutInView : public ViewBase {
 public:
  Ref<Timeline> fadeBackAnimation, spFadeBackAnimation;
  Ref<Timeline> spInkAnimation, leftInkNormalAnimation, rightInkNormalAnimation;
  LAYOUT_OF(ViewBase, UIBattleSkillCutInView, fadeBackAnimation, spFadeBackAnimation, spInkAnimation, leftInkNormalAnimation,
            rightInkNormalAnimation);
  Task<> LoadSkillCutinAsync(MasterCharacterId character);  // called before the skill starts
  Task<> ShowBlackBandAsync(bool isSpSkill);
  Task<> HideBlackBandAsync();
  Task<> BlackSplashAsync(int skillIndex);  // splash of ink, from the side of the skill's button
  void ShowSkillName(const std::string& name);
  void HideSkillName() { Close(skillNameCutIn); }
  void ShowCharaCutIn(const std::string& skillName);  // closes by itself
  void HideCharaCutIn() { Close(characterCutIn); }

 private:
  static void Close(Ref<Object>& view);
  Ref<Timeline> showFadeBackAnimation;
  MasterCharacterId currentCharaId;
  std::shared_ptr<const CutIn> cutIn;
  std::vector<std::shared_ptr<const Sprite>> sprites;  // kept loaded between skills
  Ref<Object> skillNameCutIn, characterCutIn;
};

// Name, attribute, skills and still effects of the boss. Unused lines stay empty.
class BossFactsView : public ViewBase {
 public:
  Ref<Label> bossName;
  Ref<Image> attributeImage;
  std::vector<Ref<Label>> skillNames, stillEffectNames;
  Ref<Object> stillEffects;
  LAYOUT_OF(ViewBase, BossFactsView, bossName, attributeImage, skillNames, stillEffectNames, stillEffects);
  void SetStatus(const MasterData::EnemyT& boss);
};

// Announcements of the last wave and of the boss.
class WarningView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, WarningView);
  Task<> Prepare(int bossId);  // preloads the images of the announcement; 0: no boss
  Task<> PlayWarning();  // last wave
  Task<> PlayBossWarning(int enemyId, std::function<void()> onCutIn);  // onCutIn: called when the boss should appear

 private:
  std::vector<std::shared_ptr<const Sprite>> sprites;
};

// Cut-ins of the team finisher.
class BattleUITribeFinishView : public ViewBase {
 public:
  float tribeFinishSec = 0.9f, tribeVictorySec = 0.7f;
  LAYOUT_OF(ViewBase, BattleUITribeFinishView, tribeFinishSec, tribeVictorySec);
  float GetTribeTime() const { return tribeFinishSec; }
  float TribeVictorySec() const { return tribeVictorySec; }
  Task<> ShowButtonFireAsync();  // splash of ink from the button
  Task<> LoadImageAsync(std::vector<MasterCharacterId> members);  // called while the members jump in
  Task<> ShowCutinAsync();                                        // shows the members
  Task<> ShowTribeHit();                                          // completes when the hit lands

 private:
  std::vector<CutIn> cutIns;
  std::vector<std::shared_ptr<const Sprite>> sprites;
};

}  // namespace Velnor::Battle::UI
