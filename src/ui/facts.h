#pragma once
#include "common/constants/characters.h"
#include "common/velnor.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

namespace Velnor::Model {
namespace Character { struct CharacterData; }
namespace Still { struct StillData; }
}  // namespace Velnor::Model

namespace Velnor {

using namespace Server::Const;

// Amount: a value and its maximum, or the experience that the next level needs. Stat: a total and its two summands.
struct Amount {
  int Now = 0, Of = 0;
};
struct Stat {
  int Total = 0, Base = 0, Correction = 0;
};

// Displayable properties of a character or still. Views ignore those that aren't set.
struct Facts {
  std::optional<int> Rarity, InitialRarity, Rank, LimitBreak, Power;
  std::optional<Amount> Level, Exp, OffsetExp;  // OffsetExp: within the level; Exp: total, except for stills: within the level
  std::optional<bool> IsLocked, IsFavorite, IsEquipped;
  std::optional<std::string> Title, Name, Description, Image, Avatar, Emblem, ConditionEffect;
  std::optional<Stat> Hp, Attack, Defense, Critical, Guard, Agility;
  std::optional<MasterConst::Attribute> Attribute;
  std::optional<MasterConst::BattleType> BattleType;
  std::optional<std::vector<int>> Persons, Teams;
  std::optional<std::vector<std::pair<int, int>>> Effects;  // of a still: effect id and value
};

// Base of components that show one property. It receives all facts that a FactSender on its object or an ancestor shows.
class FactReceiver : public VorbexBase {
 public:
  virtual void Show(const Facts& facts) = 0;
};

class FactSender : public VorbexBase {
 public:
  void Show(const Facts& facts) const;  // Show({.Power = 1200}) changes only the power
};
class CharacterDataSender : public FactSender {
 public:
  LAYOUT(CharacterDataSender);
  void SetData(const Model::Character::CharacterData& data);
  void SetData(int characterId);  // only what the master data contains: name, images, attribute, ...
  void SetData(int characterId, int rarity, int level, int rank, int maxLevel, int limitBreakNum);  // preview with these values
};
class StillDataSender : public FactSender {
 public:
  LAYOUT(StillDataSender);
  void SetData(const Model::Still::StillData& data);
  void SetExp(int total, int next, int level, int maxLevel, int rarity);  // preview of a still with this experience
};

// ---------------------------------------------------------------- receivers

NAMED_ENUM(Fact, Rarity, Rank, LimitBreak, Power, Level, Exp, OffsetExp, IsLocked, IsFavorite, IsEquipped, Title, Name, FullName,
           Description, ConditionEffect, Hp, Attack, Defense, Critical, Guard, Agility, BattleType, Person, Team, EffectName, EffectValue)
// Formats of numbers. Limit: only the maximum. Base, Correction: the summands of a Stat. Bonus: like Correction, but empty if 0, and
// colored if negative.
NAMED_ENUM(FactFormat, Value, Limit, Fraction, Level, LevelFraction, Percent, Plus, PlusOrNothing, PlusFraction, Base,
           Correction, Power, Bonus)

// Shows a property as text, in its object's label.
class FactText : public FactReceiver {
 public:
  Fact fact{};
  FactFormat format{};
  int index = 0;  // position in Persons, Teams or Effects
  LAYOUT_OF(FactReceiver, FactText, fact, format, index);
  void Show(const Facts& facts) override;
};

NAMED_ENUM(FactImageKind, Card, WaistUp, LargeIcon, Icon, Enemy, Still, Emblem, LargeEmblem, Attribute, BattleAttribute, BattleType,
           Frame, MonoEmblem, StillIcon)

// Shows a property as an image, in its object's image.
class FactImage : public FactReceiver {
 public:
  FactImageKind kind{};
  std::vector<std::shared_ptr<const Sprite>> sprites;  // only for BattleType and Frame
  LAYOUT_OF(FactReceiver, FactImage, kind, sprites);
  void Show(const Facts& facts) override;

 private:
  Subscription imageLoad;
};

// Shows a property by activating objects. A flag or text activates `on` if it is true or not empty, otherwise `off`. A number activates
// that many of `on`; the limit break also activates as many of `off` as its maximum.
class FactObjects : public FactReceiver {
 public:
  Fact fact{};
  std::vector<Ref<Object>> on, off;
  LAYOUT_OF(FactReceiver, FactObjects, fact, on, off);
  void Show(const Facts& facts) override;
};

// Shows experience as a fraction, with its object's slider.
class FactGauge : public FactReceiver {
 public:
  Fact fact = Fact::OffsetExp;
  LAYOUT_OF(FactReceiver, FactGauge, fact);
  void Show(const Facts& facts) override;
  void SetRate(float rate) { object->Get<Slider>()->Set(rate); }
};

class RarityStar : public VorbexBase {
 public:
  enum class State { Off, On, Twinkle };
  Ref<Object> starOff, starOn, starTwinkle;
  LAYOUT(RarityStar, starOff, starOn, starTwinkle);
  void SetState(State state);
};

// Shows the rarity with the stars below its object.
class FactStars : public FactReceiver {
 public:
  bool twinkles = false;  // highlights the last lit star
  LAYOUT_OF(FactReceiver, FactStars, twinkles);
  void Show(const Facts& facts) override;
};

// Toggle button for the lock or favorite flag. It shows the new state immediately; OnClick() emits the previous one.
class FactButton : public FactReceiver {
 public:
  Fact fact = Fact::IsLocked;
  Ref<VelnorButton> offButton, onButton;
  LAYOUT_OF(FactReceiver, FactButton, fact, offButton, onButton);
  Stream<bool> OnClick() const { return click; }
  void Show(const Facts& facts) override;
  void OnStart() override;

 private:
  Subject<bool> click{this};
};

}  // namespace Velnor
