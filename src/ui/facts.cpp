/*
 * Distributes the data of characters and stills to the UI elements that display them. A sender's
 * SetData collects what it knows as optional values in Facts, and Show hands them to the receivers
 * found through its object. Each receiver picks the value it is set up for and leaves its display
 * unchanged if that value is absent, so partial sends add to earlier ones. Texts, images, flags,
 * gauges and stars each have a receiver, and the named subclasses at the end preset their fields
 * for layouts.
 */
#include "ui/facts.h"

#include "common/color_type.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/battle_power_calculator.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/icon_type.h"
#include "datastore/still_data_store.h"
#include "masterdata/master_data_manager.h"
#include "net/utility.h"
#include "ui/character_skelar.h"

namespace Velnor {

using Model::Character::CharacterData;
using Model::Still::StillData;
using TextManager::Format;

// ---------------------------------------------------------------- senders

void FactSender::Show(const Facts& facts) const {
  for (auto& receiver : object->AllInChildren<FactReceiver>()) receiver->Show(facts);
}

void CharacterDataSender::SetData(const CharacterData& data) {
  // Designated initializers have to follow the order in which Facts declares its members. What is
  // left out, such as IsEquipped, stays unset and doesn't touch its receivers.
  Show({.Rarity = data.Rarity,
        .InitialRarity = data.InitialRarity,
        .Rank = data.Rank,
        .LimitBreak = data.LimitBreakNum,
        .Power = data.BattlePower(),
        .Level = Amount{data.Level, data.MaxLevel()},
        .Exp = Amount{data.Exp, data.NextExp},
        .OffsetExp = Amount{data.OffsetExp, data.OffsetNextExp},
        .IsLocked = data.IsLocked,
        .IsFavorite = data.IsFavorite,
        .Title = data.Title,
        .Name = data.Name,
        .Description = data.Description,
        .Image = data.Image,
        .Avatar = data.AvatarName,
        .Emblem = data.EmblemName,
        .Hp = Stat{data.Hp(), data.HpBase, data.HpCorrection},
        .Attack = Stat{data.Attack(), data.AttackBase, data.AttackCorrection},
        .Defense = Stat{data.Defense(), data.DefenseBase, data.DefenseCorrection},
        .Critical = Stat{data.Critical(), data.CriticalBase, data.CriticalCorrection},
        .Guard = Stat{data.Guard(), data.GuardBase, data.GuardCorrection},
        .Agility = Stat{data.Agility(), data.AgilityBase, data.AgilityCorrection},
        .Attribute = data.Attribute,
        .BattleType = data.BattleType});
}

// Uses master data only, so receivers of rarity, level or stats keep what they show. The character
// needs a row, and so does its team.
void CharacterDataSender::SetData(int characterId) {
  const auto row = MasterDataManager::Get<MasterData::Characters>().ListByKey(characterId);
  Show({.Title = row->Title,
        .Name = row->Name,
        .Description = row->Description,
        .Image = row->IconName,
        .Avatar = row->AvatarName,
        .Emblem = MasterDataManager::Get<MasterData::Teams>().ListByKey(row->TeamId)->IconName,
        .Attribute = MasterConst::Attribute(row->Attribute),
        .BattleType = MasterConst::BattleType(row->BattleStyle)});
}

// Sends twice: first the master data of the character, then the values calculated for the given
// rarity, level and rank. InitialRarity is in neither, so images of the kind Frame don't change.
void CharacterDataSender::SetData(int characterId, int rarity, int level, int rank, int maxLevel, int limitBreakNum) {
  SetData(characterId);
  const auto parameters =
      Model::Character::ParameterCalculator::CalcCharacterParameter(MasterCharacterId(characterId), rarity, level, rank);
  // There are no corrections here: the total equals the base, and texts in the Bonus format become
  // empty.
  const auto stat = [](int value) { return Stat{value, value, 0}; };
  // Unlike the other stats, agility is looked up by character and rarity alone; level and rank
  // don't affect it.
  Show({.Rarity = rarity,
        .Rank = rank,
        .LimitBreak = limitBreakNum,
        .Power = Model::Character::BattlePowerCalculator::CalcBaseParameterBattlePower(parameters),
        .Level = Amount{level, maxLevel},
        .Hp = stat(parameters.Hp),
        .Attack = stat(parameters.Attack),
        .Defense = stat(parameters.Defense),
        .Critical = stat(parameters.Critical),
        .Guard = stat(parameters.Guard),
        .Agility = stat(CharacterParametersExtensions::GetParameter(characterId, rarity)->Agility)});
}

// Converts total experience to experience within the level. At the maximum level, both numbers are what the last level up required.
static Amount Within(int total, int next, int level, int maxLevel, int rarity) {
  // The table holds the total needed to leave a level, so the entry of the level before is where
  // this one starts. If that is 200, a total of 250 with the next level at 400 gives 50 of 200. At
  // the maximum level, with 80 as the entry before that, the result is 120 of 120, which a gauge
  // shows as full.
  const int start = StillLevelsExtensions::GetStillNextExp(rarity, level - 1);
  if (level < maxLevel) return {total - start, next - start};
  const int step = start - StillLevelsExtensions::GetStillNextExp(rarity, level - 2);
  return {step, step};
}

void StillDataSender::SetData(const StillData& data) {
  const auto& row = *data.Record;
  // A still may have no team with a row. The emblem is then left unset, and its image stays as it
  // is.
  const auto team = MasterDataManager::Get<MasterData::Teams>().ListByKey(row.TeamId1);
  // Exp is converted here from totals to the part within the level, whereas OffsetExp is passed on
  // as the data has it. Ids without a row are sent too; NameAt turns them into a dash.
  Show({.Rarity = data.Rarity(),
        .Level = Amount{data.Level, data.MaxLevel},
        .Exp = Within(data.Exp, data.NextExp, data.Level, data.MaxLevel, data.Rarity()),
        .OffsetExp = Amount{data.OffsetExp, data.OffsetNextExp},
        .IsLocked = data.IsLocked,
        .IsFavorite = data.IsFavorite,
        .IsEquipped = Model::GetDataStore<Model::Still::StillBoardDataStore>().IsEquip(data.Id),
        .Name = row.Name,
        .Image = data.ImagePath,
        .Emblem = team ? std::optional(team->IconName) : std::nullopt,
        .ConditionEffect = data.StillConditionEffectDesc(),
        .Persons = std::vector<int>{row.PersonId1, row.PersonId2, row.PersonId3},
        .Teams = std::vector<int>{row.TeamId1, row.TeamId2},
        .Effects = std::vector<std::pair<int, int>>{{data.StillEffectIds[0], data.StillEffectValues[0]},
                                                    {data.StillEffectIds[1], data.StillEffectValues[1]}}});
}
void StillDataSender::SetExp(int total, int next, int level, int maxLevel, int rarity) {
  // Only the experience is sent, so all other receivers keep the still shown before.
  Show({.Exp = Within(total, next, level, maxLevel, rarity)});
}

// ---------------------------------------------------------------- texts

struct Number {
  int now = 0, of = 0;  // of: the maximum, if there is one
};

// Returns nothing if the value is absent or the fact isn't a number. The format matters only for
// stats, where it selects one of three numbers.
static std::optional<Number> NumberOf(const Facts& facts, Fact fact, FactFormat format) {
  const auto plain = [](const std::optional<int>& value) { return value ? std::optional(Number{*value}) : std::nullopt; };
  const auto amount = [](const std::optional<Amount>& value) {
    return value ? std::optional(Number{value->Now, value->Of}) : std::nullopt;
  };
  const auto stat = [&](const std::optional<Stat>& value) -> std::optional<Number> {
    if (!value) return {};
    // A stat with total 120, base 100 and correction 20 gives 100 for Base, 20 for Correction and
    // Bonus, and 120 for the other formats.
    return Number{format == FactFormat::Base                                        ? value->Base
                  : format == FactFormat::Correction || format == FactFormat::Bonus ? value->Correction
                                                                                    : value->Total};
  };
  switch (fact) {
    case Fact::Rarity: return plain(facts.Rarity);
    case Fact::Rank: return plain(facts.Rank);
    case Fact::LimitBreak: return plain(facts.LimitBreak);
    case Fact::Power: return plain(facts.Power);
    case Fact::Level: return amount(facts.Level);
    case Fact::Exp: return amount(facts.Exp);
    case Fact::OffsetExp: return amount(facts.OffsetExp);
    case Fact::Hp: return stat(facts.Hp);
    case Fact::Attack: return stat(facts.Attack);
    case Fact::Defense: return stat(facts.Defense);
    case Fact::Critical: return stat(facts.Critical);
    case Fact::Guard: return stat(facts.Guard);
    case Fact::Agility: return stat(facts.Agility);
    default: return {};
  }
}

// 30 of 120 gives 0.25, and a surplus is cut to 1. Without a positive maximum the result is 1, so
// there is no division by zero and the gauge is full.
static float RateOf(Amount amount) { return amount.Of > 0 ? Clamp01(static_cast<float>(amount.Now) / amount.Of) : 1; }

static std::string TextOf(Number number, FactFormat format) {
  const auto [now, of] = number;
  switch (format) {
    case FactFormat::Value:
    case FactFormat::Base: return Format("COMMON_SET_COMMA", now);
    case FactFormat::Correction: return Format("COMMON_PLUS_PARENTHESIS_SET_COMMA", now);
    case FactFormat::Limit: return Format("COMMON_SET_COMMA", of);
    // Capped, so that 120 of 100 appears as 100 of 100. The level fraction below isn't capped.
    case FactFormat::Fraction: return Format("COMMON_SET_COMMA_FRACTION", std::min(now, of), of);
    case FactFormat::Level: return Format("COMMON_LEVEL_VALUE", now);
    case FactFormat::LevelFraction: return Format("COMMON_LEVEL_VALUE_FRACTION", now, of);
    case FactFormat::Percent: return Format("COMMON_PERCENT", ToInt(RateOf({now, of}) * 100));
    case FactFormat::Plus: return Format("COMMON_PLUS", now);
    // Zero gives an empty text, which still replaces the label's previous one.
    case FactFormat::PlusOrNothing: return now ? Format("COMMON_PLUS", now) : "";
    case FactFormat::Bonus:
      // Only a decrease carries its color in the text. Zero falls through to the empty text in the
      // next line.
      if (now < 0) return AddColorTag(Format("COMMON_PARENTHESIS_SET_COMMA", now), ColorType::Decrease);
      return now ? Format("COMMON_PLUS_PARENTHESIS_SET_COMMA", now) : "";  // the label has the color for increases
    // A rank comes without a maximum in the facts, so the maximum is read from the constants. The
    // inner text adds the plus sign to the rank alone.
    case FactFormat::PlusFraction: return Format("COMMON_FRACTION", Format("COMMON_PLUS", now), Constants::GetInt("CHARACTER_MAX_RANK"));
    case FactFormat::Power: return Format("COMMON_POWER_VALUE", now);
  }
  // Reached only by a value that has no case above, since each case returns.
  throw InvalidOperation(Engine::Format("未知のcaseです。 case {0}", static_cast<int>(format)));
}

template <class List>
static std::optional<std::string> NameAt(const std::optional<std::vector<int>>& ids, int index) {
  // Tells two situations apart: without a list nothing is returned and the label stays unchanged,
  // while a list without a usable entry at this index gives a dash.
  if (!ids) return {};
  // The index comes from the layout and may exceed the list; the lookup is then skipped.
  const auto row = index < static_cast<int>(ids->size()) ? MasterDataManager::Get<List>().ListByKey((*ids)[index])
                                                         : MasterData::Row<List>();
  return row ? row->Name : "-";
}

static std::optional<std::string> WordsOf(const Facts& facts, Fact fact, int index) {
  switch (fact) {
    case Fact::Title: return facts.Title;
    case Fact::Name: return facts.Name;
    case Fact::FullName:
      // The name is required, but a missing title counts as empty.
      return facts.Name ? std::optional(CharacterData::ToFullName(facts.Title.value_or(""), *facts.Name)) : std::nullopt;
    case Fact::Description: return facts.Description;
    case Fact::ConditionEffect: return facts.ConditionEffect;
    case Fact::BattleType:
      // The battle type is the index into the names.
      return facts.BattleType ? std::optional(Text(Model::Icon::IconType::CharacterBattleTypeNames[*facts.BattleType])) : std::nullopt;
    case Fact::Person: return NameAt<MasterData::Persons>(facts.Persons, index);
    case Fact::Team: return NameAt<MasterData::Teams>(facts.Teams, index);
    case Fact::EffectName:
    case Fact::EffectValue: {
      if (!facts.Effects) return {};
      // Throws if the index is outside the list. StillDataSender sends two effects, so 0 and 1 are
      // valid.
      const auto [id, value] = facts.Effects->at(index);
      // Id 0 marks an unused effect and is shown as a dash.
      if (!id) return "-";
      using namespace StillEffectsExtensions;
      return fact == Fact::EffectName ? GetStillEffectName(id) : GetValueText(id, value);
    }
    // Numeric facts end up here, which makes FactText go on to NumberOf.
    default: return {};
  }
}

void FactText::Show(const Facts& facts) {
  const auto label = object->Get<Label>();
  // Words come first. A fact yields either words or a number, so the format is ignored for words.
  if (const auto words = WordsOf(facts, fact, index)) {
    label->text = *words;
  } else if (const auto number = NumberOf(facts, fact, format)) {
    label->text = TextOf(*number, format);
    // Only a label that wraps is switched to shrinking. Since wrapping is turned off right after,
    // this happens once, and a label that never wrapped keeps its own overflow setting.
    if (label->wraps) label->overflow = Engine::Overflow::Shrink;  // shrinks long numbers instead of wrapping them
    label->wraps = false;
  }
}

// ---------------------------------------------------------------- images

void FactImage::Show(const Facts& facts) {
  Image& image = *object->Get<Image>();
  const auto load = [&](ImageKind from, const std::optional<std::string>& name) {
    // Without a name, the current image stays. The load is held in a member, where the next one
    // replaces it.
    if (name) imageLoad = IconLoader::Load(from, *name, image);
  };
  const auto choose = [&](int place) {
    // A place without a sprite hides the image instead of failing, and a later valid place shows
    // it again.
    image.SetEnabled(place >= 0 && place < static_cast<int>(sprites.size()));
    if (image.IsEnabled()) image.sprite = sprites[place];
  };
  // Shared by the two icon styles, which differ only in the function that finds the sprite.
  const auto attribute = [&](auto find) {
    if (!facts.Attribute) return;
    // The attribute None has no icon, so the image is hidden. An absent attribute, in contrast,
    // changes nothing.
    image.SetEnabled(*facts.Attribute != MasterConst::Attribute::None);
    if (image.IsEnabled()) image.sprite = find(Model::Icon::IconType::AttributeIconNames[*facts.Attribute]);
  };
  using enum FactImageKind;
  // The kinds of character pictures all use the same name from the facts; the ImageKind decides
  // which version of the picture is loaded.
  switch (kind) {
    case Card: return load(ImageKind::CharacterCardImage, facts.Image);
    case WaistUp: return load(ImageKind::CharacterWaistUpImage, facts.Image);
    case LargeIcon: return load(ImageKind::CharacterLargeIcon, facts.Image);
    case Icon: return load(ImageKind::CharacterIcon, facts.Image);
    case Enemy: return load(ImageKind::EnemyImage, facts.Image);
    case Still: return load(ImageKind::Still, facts.Image);
    case Emblem:
      // The three emblem kinds derive different image names from one emblem name, so the name must
      // be present before it can be converted.
      if (facts.Emblem) load(ImageKind::EmblemIcon, Model::Icon::IconType::ToTeamEmblemName(*facts.Emblem));
      return;
    case LargeEmblem:
      if (facts.Emblem) load(ImageKind::EmblemIcon, Model::Icon::IconType::ToMonoTeamLargeEmblemName(*facts.Emblem));
      return;
    case MonoEmblem:
      if (facts.Emblem) load(ImageKind::EmblemIcon, Model::Icon::IconType::ToMonoTeamEmblemName(*facts.Emblem));
      return;
    case StillIcon: return load(ImageKind::StillIcon, facts.Image);
    case Attribute: return attribute(ImageLoader::GetAttributeIcon);
    case BattleAttribute: return attribute(ImageLoader::GetBattleAttributeIcon);
    case BattleType:
      // The sprites in the layout have to be in the order of the battle type values.
      if (facts.BattleType) choose(*facts.BattleType);
      return;
    case Frame:  // bronze, silver, gold; characters with the highest initial rarity always have gold
      // The comparison yields 0 or 1: rarity 3 gives sprite 0 and rarity 4 gives sprite 1, while
      // an initial rarity of 4 gives sprite 2 whatever the current rarity is.
      if (facts.Rarity && facts.InitialRarity) choose(*facts.InitialRarity == 4 ? 2 : *facts.Rarity > 3);
      return;
  }
}

// ---------------------------------------------------------------- flags, gauges, stars, buttons

static std::optional<bool> FlagOf(const Facts& facts, Fact fact) {
  // Each flag may be unset itself, so the result distinguishes "no" from "not sent". Other facts
  // count as not sent.
  if (fact == Fact::IsLocked) return facts.IsLocked;
  if (fact == Fact::IsFavorite) return facts.IsFavorite;
  if (fact == Fact::IsEquipped) return facts.IsEquipped;
  return {};
}

static void ShowFirst(const std::vector<Ref<Object>>& objects, int count) {
  // A count above the number of objects shows them all, and 0 hides them all.
  for (int i = 0; i < static_cast<int>(objects.size()); ++i) objects[i]->SetActive(i < count);
}

void FactObjects::Show(const Facts& facts) {
  // Flags and texts switch the two groups against each other; a text counts as set if it isn't
  // empty. Numbers instead show that many objects.
  auto flag = FlagOf(facts, fact);
  if (const auto words = WordsOf(facts, fact, 0)) flag = !words->empty();
  if (flag) {
    for (auto& one : on) one->SetActive(*flag);
    for (auto& one : off) one->SetActive(!*flag);
  } else if (const auto number = NumberOf(facts, fact, FactFormat::Value)) {
    // With limit break 2 and a maximum of 4 for the rarity, the first two objects of `on` and the
    // first four of `off` are shown. The second group thus marks the possible steps, and it needs
    // the rarity in the same facts.
    ShowFirst(on, number->now);
    if (fact == Fact::LimitBreak && facts.Rarity) ShowFirst(off, CharacterLevelsExtensions::GetMaxLimitBreakNum(*facts.Rarity));
  }
}

void FactGauge::Show(const Facts& facts) {
  // Every fact other than Exp selects OffsetExp.
  if (const auto amount = fact == Fact::Exp ? facts.Exp : facts.OffsetExp) SetRate(RateOf(*amount));
}

void RarityStar::SetState(State state) {
  starOff->SetActive(state == State::Off);
  // A twinkling star is also on; the twinkle is an addition that a star may lack.
  starOn->SetActive(state != State::Off);
  if (starTwinkle) starTwinkle->SetActive(state == State::Twinkle);
}

void FactStars::Show(const Facts& facts) {
  if (!facts.Rarity) return;
  const auto stars = object->AllInChildren<RarityStar>();
  const int rarity = *facts.Rarity, count = static_cast<int>(stars.size());
  // At least one star must be lit, and the layout must have a star for each rarity it is going to
  // show.
  if (rarity < 1 || rarity > count) throw InvalidOperation(Engine::Format("指定したレアリティ指定可能範囲外の値です。：{0}", rarity));
  for (int i = 0; i < count; ++i) {
    using enum RarityStar::State;
    // Rarity 3 on five stars gives On, On, Twinkle, Off, Off if the last lit star twinkles.
    stars[i]->SetState(i >= rarity ? Off : twinkles && i == rarity - 1 ? Twinkle : On);
  }
}

// Shows the character as an animated figure, in the CharacterSkelar on the same object.
class AvatarNameReceiverSkelar : public FactReceiver {
 public:
  LAYOUT(AvatarNameReceiverSkelar);
  void Show(const Facts& facts) override {
    // The task is kept in a member because loading continues after Show has returned.
    if (facts.Avatar) loading = Load(*facts.Avatar);
  }

 private:
  // Takes the name by value: the coroutine still uses it when the facts of the caller may be gone.
  Task<> Load(std::string avatarName) {
    const auto target = object->Get<CharacterSkelar>();
    co_await target->Load(avatarName);
    // Has to wait for the load, as the slot is empty until then and Play would be ignored. If
    // loading fails, the slot stays empty and nothing is played.
    target->Play("idle");
  }
  Task<> loading;
};

void FactButton::Show(const Facts& facts) {
  // Only onButton is switched; offButton keeps its state.
  if (const auto flag = FlagOf(facts, fact)) onButton->object->SetActive(*flag);
}
void FactButton::OnStart() {
  FactReceiver::OnStart();
  // Joins the clicks of both buttons into one stream that carries the state before the click. The
  // display flips at once, without waiting for new facts, and a later Show sets it from the data
  // again.
  Merge(offButton->OnClick().As(false), onButton->OnClick().As(true)).Subscribe([this](bool wasOn) {
    onButton->object->SetActive(!wasOn);
    click.Send(wasOn);
  }).AddTo(*this);
}

// ---------------------------------------------------------------- names for layouts

// Subclasses with preset fields, so that layouts can use them without parameters.
#define RECEIVER(base, name, ...)   \
  class name : public base {        \
   public:                          \
    name() { __VA_ARGS__; }         \
    LAYOUT_OF(base, name);          \
  };
// The assignments after the class name run in the constructor, joined by the comma operator if
// there are several. Fields that aren't listed keep the defaults of the base class, such as the
// format of HpReceiverText. Layouts refer to these classes by name, so a class can't be renamed
// without changing the layouts that use it, even if another one has the same presets.
RECEIVER(FactText, HpReceiverText, fact = Fact::Hp)
RECEIVER(FactText, AttackReceiverText, fact = Fact::Attack)
RECEIVER(FactText, DefenseReceiverText, fact = Fact::Defense)
RECEIVER(FactText, CriticalReceiverText, fact = Fact::Critical)
RECEIVER(FactText, GuardReceiverText, fact = Fact::Guard)
RECEIVER(FactText, AgilityReceiverText, fact = Fact::Agility)
RECEIVER(FactText, BattleTypeReceiverText, fact = Fact::BattleType)
RECEIVER(FactText, CharacterNameReceiverText, fact = Fact::FullName)
RECEIVER(FactText, CharacterReinforceLevelReceiver, fact = Fact::Level)
RECEIVER(FactText, LevelReceiverText, fact = Fact::Level, format = FactFormat::LevelFraction)
RECEIVER(FactText, DescriptionReceiverText, fact = Fact::Description)
RECEIVER(FactText, ExpReceiverText, fact = Fact::Exp, format = FactFormat::Fraction)
RECEIVER(FactText, OffsetExpReceiverText, fact = Fact::OffsetExp, format = FactFormat::Fraction)
RECEIVER(FactText, OffsetExpReceiverPercentText, fact = Fact::OffsetExp, format = FactFormat::Percent)
RECEIVER(FactText, RankReceiverText, fact = Fact::Rank, format = FactFormat::PlusOrNothing)
RECEIVER(FactText, StillNameReceiverText, fact = Fact::Name)
RECEIVER(FactText, StillCondEffectReceiverText, fact = Fact::ConditionEffect)
RECEIVER(FactText, StillEffectReceiverText, fact = Fact::EffectValue)
RECEIVER(FactText, PersonReceiverNames, fact = Fact::Person)
RECEIVER(FactText, TeamReceiverNames, fact = Fact::Team)
RECEIVER(FactText, TotalPowerReceiverText, fact = Fact::Power, format = FactFormat::Power)
RECEIVER(FactImage, AttributeReceiverIconImage, kind = FactImageKind::Attribute)
RECEIVER(FactImage, BattleAttributeReceiverIconImage, kind = FactImageKind::BattleAttribute)
RECEIVER(FactImage, BattleTypeReceiverLabelImage, kind = FactImageKind::BattleType)
RECEIVER(FactImage, EmblemReceiverIconImage, kind = FactImageKind::Emblem)
RECEIVER(FactImage, ImageNameReceiverCardImage, kind = FactImageKind::Card)
RECEIVER(FactImage, ImageNameReceiverPhotoImage, kind = FactImageKind::WaistUp)
RECEIVER(FactImage, ImageNameReceiverLargeIcon, kind = FactImageKind::LargeIcon)
RECEIVER(FactImage, ImageNameReceiverEnemyImage, kind = FactImageKind::Enemy)
RECEIVER(FactImage, StillImageNameReceiverImage, kind = FactImageKind::Still)
RECEIVER(FactImage, RarityReceiverImage, kind = FactImageKind::Frame)
RECEIVER(FactObjects, IsEquipReceiverObject, fact = Fact::IsEquipped)
RECEIVER(FactObjects, IsFavoriteReceiverObjects, fact = Fact::IsFavorite)
RECEIVER(FactObjects, IsLockReceiverObjects, fact = Fact::IsLocked)
RECEIVER(FactObjects, IsFavoriteReceiverSwitchObjects, fact = Fact::IsFavorite)
RECEIVER(FactObjects, IsLockReceiverSwitchObjects, fact = Fact::IsLocked)
RECEIVER(FactObjects, LimitBreakReceiverObjects, fact = Fact::LimitBreak)
RECEIVER(FactObjects, RarityReceiverObjects, fact = Fact::Rarity)
RECEIVER(FactGauge, ExpReceiverFillImage, fact = Fact::Exp)
RECEIVER(FactGauge, OffsetExpReceiverFillImage, fact = Fact::OffsetExp)
RECEIVER(FactGauge, OffsetExpReceiverFillSlider, fact = Fact::OffsetExp)
RECEIVER(FactStars, RarityReceiverStars, twinkles = false)
RECEIVER(FactStars, RarityReceiverEvolveStars, twinkles = true)
RECEIVER(FactStars, RarityReceiverBrightObjects, twinkles = true)
RECEIVER(FactButton, IsFavoriteReceiverButton, fact = Fact::IsFavorite)
RECEIVER(FactButton, IsLockReceiverButton, fact = Fact::IsLocked)

}  // namespace Velnor
