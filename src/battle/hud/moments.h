#pragma once
#include "battle/hud/hud.h"
#include "battle/rules/character_parameter.h"
#include "common/velnor.h"
#include "engine/draw/particles.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"

namespace MasterData { struct EnemyT; }

// The great moments of a fight: each fills the screen for a breath. Their pictures are read on workers before they are shown, and go
// with them.
namespace Velnor::Battle::UI {

using Engine::Task;

// Somebody in the colours of his team; each moment names what of this it has.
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

// A skill darkens the street behind the fighters, ink shoots from the side of its button, and its name stands on it; the special one
// shows the fighter himself, in the colours of his team.
class UIBattleSkillCutInView : public ViewBase {
 public:
  Ref<Timeline> fadeBackAnimation, spFadeBackAnimation;
  Ref<Timeline> spInkAnimation, leftInkNormalAnimation, rightInkNormalAnimation;
  LAYOUT_OF(ViewBase, UIBattleSkillCutInView, fadeBackAnimation, spFadeBackAnimation, spInkAnimation, leftInkNormalAnimation,
            rightInkNormalAnimation);
  Task<> LoadSkillCutinAsync(MasterCharacterId character);  // before the skill begins
  Task<> ShowBlackBandAsync(bool isSpSkill);
  Task<> HideBlackBandAsync();
  Task<> BlackSplashAsync(int skillIndex);  // from the side where its button stands
  void ShowSkillName(const std::string& name);
  void HideSkillName() { Close(line); }
  void ShowCharaCutIn(const std::string& skillName);  // it ends by itself
  void HideCharaCutIn() { Close(person); }

 private:
  static void Close(Ref<Object>& moment);
  Ref<Timeline> showFadeBackAnimation;
  MasterCharacterId currentCharaId;
  std::shared_ptr<const CutIn> cutIn;
  std::vector<std::shared_ptr<const Sprite>> pictures;  // held from one skill to the next
  Ref<Object> line, person;
};

// Who the boss is: his skills and his effects, one below the other. What he lacks leaves its line empty.
class BossFactsView : public ViewBase {
 public:
  Ref<Label> bossName;
  Ref<Image> attributeImage;
  std::vector<Ref<Label>> skillNames, stillEffectNames;
  Ref<Object> stillEffects;
  LAYOUT_OF(ViewBase, BossFactsView, bossName, attributeImage, skillNames, stillEffectNames, stillEffects);
  void SetStatus(const MasterData::EnemyT& boss);
};

// The last wave, and the boss.
class WarningView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, WarningView);
  Task<> Prepare(int bossId);  // reads the pictures of the one that will come; 0: there is no boss
  Task<> PlayWarning();
  Task<> PlayBossWarning(int enemyId, std::function<void()> onCutIn);  // onCutIn: now he may stand on the field

 private:
  std::vector<std::shared_ptr<const Sprite>> pictures;
};

// All of a party strike together.
class BattleUITribeFinishView : public ViewBase {
 public:
  float tribeFinishSec = 0.9f, tribeVictorySec = 0.7f;
  LAYOUT_OF(ViewBase, BattleUITribeFinishView, tribeFinishSec, tribeVictorySec);
  float GetTribeTime() const { return tribeFinishSec; }
  float TribeVictorySec() const { return tribeVictorySec; }
  Task<> ShowButtonFireAsync();  // ink shoots out of the button
  Task<> LoadImageAsync(std::vector<MasterCharacterId> members);  // while they jump in
  Task<> ShowCutinAsync();                                        // of them
  Task<> ShowTribeHit();                                          // for as long as they strike

 private:
  std::vector<CutIn> cutIns;
  std::vector<std::shared_ptr<const Sprite>> pictures;
};

}  // namespace Velnor::Battle::UI
