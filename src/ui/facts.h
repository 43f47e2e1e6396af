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

// A number with what it is measured by: the level's limit, the next level's experience; or with its two halves.
struct Amount {
  int Now = 0, Of = 0;
};
struct Stat {
  int Total = 0, Base = 0, Correction = 0;
};

// What views show of a character or a still. What isn't set leaves them as they are.
struct Facts {
  std::optional<int> Rarity, InitialRarity, Rank, LimitBreak, Power;
  std::optional<Amount> Level, Exp, OffsetExp;  // experience in total, and within the level
  std::optional<bool> IsLocked, IsFavorite, IsEquipped;
  std::optional<std::string> Title, Name, Description, Image, Avatar, Emblem, ConditionEffect;
  std::optional<Stat> Hp, Attack, Defense, Critical, Guard, Agility;
  std::optional<MasterConst::Attribute> Attribute;
  std::optional<MasterConst::BattleType> BattleType;
  std::optional<std::vector<int>> Persons, Teams;
  std::optional<std::vector<std::pair<int, int>>> Effects;  // of a still: which, and its value
};

// Shows one fact in one way. All below a sender hear of what it shows.
class FactReceiver : public VorbexBase {
 public:
  virtual void Show(const Facts& facts) = 0;
};

class FactSender : public VorbexBase {
 public:
  void Show(const Facts& facts) const;  // Show({.Power = 1200}) changes only that
};
class CharacterDataSender : public FactSender {
 public:
  LAYOUT(CharacterDataSender);
  void SetData(const Model::Character::CharacterData& data);
  void SetData(int characterId);  // what is true of all who own the card
  void SetData(int characterId, int rarity, int level, int rank, int maxLevel, int limitBreakNum);  // as it would be
};
class StillDataSender : public FactSender {
 public:
  LAYOUT(StillDataSender);
  void SetData(const Model::Still::StillData& data);
  void SetExp(int total, int next, int level, int maxLevel, int rarity);  // as it would be
};

// ---------------------------------------------------------------- the receivers

NAMED_ENUM(Fact, Rarity, Rank, LimitBreak, Power, Level, Exp, OffsetExp, IsLocked, IsFavorite, IsEquipped, Title, Name, FullName,
           Description, ConditionEffect, Hp, Attack, Defense, Critical, Guard, Agility, BattleType, Person, Team, EffectName, EffectValue)
NAMED_ENUM(FactFormat, Value, Limit, Fraction, Level, LevelFraction, Percent, Plus, PlusOrNothing, PlusFraction, Base,
           Correction, Power, Bonus)  // Bonus: what comes on top, or nothing

// Writes a fact into the label of its object.
class FactText : public FactReceiver {
 public:
  Fact fact{};
  FactFormat format{};
  int index = 0;  // of persons, teams and effects
  LAYOUT_OF(FactReceiver, FactText, fact, format, index);
  void Show(const Facts& facts) override;
};

NAMED_ENUM(FactPictureKind, Card, WaistUp, LargeIcon, Icon, Enemy, Still, Emblem, LargeEmblem, Attribute, BattleAttribute, BattleType,
           Frame, MonoEmblem, StillIcon)

// Shows a fact as a picture, in the image of its object.
class FactPicture : public FactReceiver {
 public:
  FactPictureKind kind{};
  std::vector<std::shared_ptr<const Sprite>> sprites;  // of battle types, and of frames by rarity
  LAYOUT_OF(FactReceiver, FactPicture, kind, sprites);
  void Show(const Facts& facts) override;

 private:
  Subscription picture;
};

// Shows a fact by objects. A flag has those for yes and those for no, and so has a text, which may be empty; a number
// shows as many as it is, of as many places as there can be.
class FactObjects : public FactReceiver {
 public:
  Fact fact{};
  std::vector<Ref<Object>> on, off;
  LAYOUT_OF(FactReceiver, FactObjects, fact, on, off);
  void Show(const Facts& facts) override;
};

// Shows how far a fact is, by the slider of its object.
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

// Shows the rarity by the stars below its object.
class FactStars : public FactReceiver {
 public:
  bool twinkles = false;  // the last one
  LAYOUT_OF(FactReceiver, FactStars, twinkles);
  void Show(const Facts& facts) override;
};

// A lock or a heart that the player turns. It shows the new state at once; the stream tells the one before.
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
