/*
 * Tests the contents of the tables against rules that the game and the server rely on, and
 * describes each violation in one message. FindBrokenRows makes one Check, whose Everything runs
 * the groups of rules one after another. The groups state most rules through Each, OneRowPer and
 * Ladder, which walk the rows of a table and add to the shared list of messages. Nothing stops at
 * a broken row, so one run shows the problems of all groups. Several rules compare a row with the
 * one before it and therefore depend on the order of the rows.
 */
#include <regex>
#include <set>

#include "common/constants/battle.h"
#include "common/constants/characters.h"
#include "common/constants/gallery.h"
#include "common/constants/items.h"
#include "common/constants/missions.h"
#include "common/constants/pvp.h"
#include "common/constants/quests.h"
#include "common/constants/stills.h"
#include "common/constants/tutorial.h"
#include "common/constants/vip.h"
#include "common/scene_number.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "masterdata/tables/adv_stories.h"
#include "masterdata/tables/api_error_messages.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/boost_stills.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/game_constants.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/media.h"
#include "masterdata/tables/missions.h"
#include "masterdata/tables/player_levels.h"
#include "masterdata/tables/pvp.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stage_items.h"
#include "masterdata/tables/stills.h"
#include "masterdata/tables/texts.h"
#include "masterdata/tables/tutorials.h"
#include "masterdata/tables/vip.h"
#include "tables.h"

using namespace MasterData;
using namespace Server::Const;

// Returns whether the text is a valid format string for numbers, time spans or dates.
static bool IsFormat(const flatbuffers::String* text) {
  // Each vector holds four copies of one argument, not the two values 4 and 1. The types are tried
  // in turn, and the text passes as soon as one of them formats without a FormatError.
  const std::vector<Engine::FormatArgument> samples[] = {std::vector<Engine::FormatArgument>(4, 1),
                                                         std::vector<Engine::FormatArgument>(4, Engine::TimeSpan()),
                                                         std::vector<Engine::FormatArgument>(4, Engine::DateTime())};
  for (auto& sample : samples) {
    try {
      Engine::FormatAll(GetString(text), sample);
      return true;
    } catch (const Engine::FormatError&) {  // try the next type
    }
  }
  return false;
}

// The conversion to a name throws InvalidOperation for a number it doesn't accept, so the
// exception is the answer here and not a failure.
static bool HasScreen(int sceneNumber) {
  try {
    Velnor::SceneNumberExtensions::ToSceneName(MasterConst::SceneNumber(sceneNumber));
    return true;
  } catch (const Engine::InvalidOperation&) {
    return false;
  }
}

// Columns casts any category_id to the enum, so values outside it do arrive here. They fall
// through the switch to the empty string, which Columns reports as a wrong category.
static std::string TableOf(AppConst::Category category) {
  switch (category) {
    case AppConst::Category::Currency: return "currencies";
    case AppConst::Category::Item: return "items";
    case AppConst::Category::Character: return "characters";
    case AppConst::Category::Still: return "stills";
    case AppConst::Category::Interior: return "interiors";
  }
  return "";
}

// Table whose ids the first value of a mission contains; empty: the value isn't an id; null: server/missions.cpp can't count such missions.
// NamesFor() in src/mission/mission_row.cpp returns the names for these ids.
static std::optional<std::string> TableFor(int missionKind) {
  using Kind = AppConst::MissionSubCategory;
  switch (missionKind) {
    case Kind::SeasonClear: return "season_names";
    case Kind::NormalEpisodeClear: case Kind::HardEpisodeClear: case Kind::VeryHardEpisodeClear: return "quest_episodes";
    case Kind::DailyBattleStageClear: return "daily_quests";
    case Kind::DailyBattleStageTypeClear: return "daily_quest_schedules";
    case Kind::CurrencyCount: return "currencies";
    case Kind::PlayerLevel: case Kind::MainStoryBattleClear: case Kind::PvpPlay: case Kind::PvpWin: case Kind::DailyBattleClear:
    case Kind::AdventClear: case Kind::EventBattleClear: case Kind::GetCharacter: case Kind::DeckChange: case Kind::CharacterReinforce:
    case Kind::Evolution: case Kind::LimitBreak: case Kind::CharacterLevel: case Kind::CharacterRank: case Kind::StillSet:
    case Kind::StillReinforce: case Kind::GachaPurchase: case Kind::VuvoLevel: case Kind::CreateInterior: case Kind::LoginCount:
    case Kind::EnemyKnockDown:
      return "";  // a number, or an id in the server's own content
    // No value at all, unlike the empty string above. Missions_ reports missions of such a kind,
    // so a new kind must be listed here before a table can use it.
    default: return {};
  }
}

// False for a table without rows, so a rule that demands a matching row fails on an empty table.
template <class Range, class Test>
static bool Any(const Range& rows, Test test) {
  return std::any_of(rows.begin(), rows.end(), test);
}

namespace {

// Meant for a single run: the messages only accumulate, and the ids in known are never read again
// after a table was loaded. It keeps a reference to the tables, which must outlive it.
class Check {
 public:
  explicit Check(const Tables& tables) : tables(tables) {}

  // No group needs the results of another. Their order only decides the order of the messages.
  void Everything() {
    Columns();
    Constants();
    GalleryAndFriendship();
    Characters_();
    Skills();
    Stills_();
    Items_();
    Missions_();
    Quests();
    Versus();
    Vip();
    Housing();
    Media();
    Messages();
  }

  std::vector<std::string> broken;

 private:
  // The number is usually the id of a row, but OneRowPer passes the value whose row is missing or
  // repeated, and GalleryAndFriendship passes the gallery type.
  void Report(const std::string& table, int id, const std::string& rule) {
    broken.push_back(table + " " + std::to_string(id) + ": " + rule);
  }

  // Calls the test exactly once per row, in table order. Tests with state depend on that: those
  // for duplicates insert into a set, and the one for QuestClearRanks remembers the row before. An
  // empty table passes.
  template <class List, class Test>
  void Each(const std::string& rule, Test holds) {
    for (auto* row : tables.Rows<List>())
      if (!holds(*row)) Report(Tables::Name<List>(), row->Id(), rule);
  }

  // Requires exactly one row for each of the values. The game looks these rows up without testing whether they exist.
  template <class List, class Column>
  void OneRowPer(const std::set<int>& values, const std::string& name, Column column) {
    // A multiset, so that repeated rows are counted. With the values {1, 2} and rows for 1, 1 and
    // 3, it reports 1 (has 2) and 2 (has 0). The row for 3 passes, because only the requested
    // values are looked up.
    std::multiset<int> found;
    for (auto* row : tables.Rows<List>()) found.insert(column(*row));
    for (int value : values)
      if (found.count(value) != 1)
        Report(Tables::Name<List>(), value, "needs one row with this " + name + ", has " + std::to_string(found.count(value)));
  }

  // Requires levels without gaps in each group, and more experience for each level than for the one before it.
  template <class List, class Group, class Level, class Goal>
  void Ladder(int first, Group group, Level level, Goal goal) {
    // Level and experience of the previous row in each group. Groups may alternate in the table,
    // but the rows of one group must come in the order of their levels.
    std::map<int, std::pair<int, int>> last;
    for (auto* row : tables.Rows<List>()) {
      // Adds an entry only for a new group. It starts one level below the first with experience 0,
      // so the first row must have the level first and an experience above 0.
      auto [at, isNew] = last.try_emplace(group(*row), first - 1, 0);
      if (level(*row) != at->second.first + 1)
        Report(Tables::Name<List>(), row->Id(), "levels must be consecutive, starting at " + std::to_string(first));
      if (!(goal(*row) > at->second.second)) Report(Tables::Name<List>(), row->Id(), "the experience must rise with the level");
      // Also moves on after a broken row, so one gap gives one message: for the levels 1, 2, 4, 5
      // only 4 is reported, as 5 follows 4.
      at->second = {level(*row), goal(*row)};
    }
  }
  template <class List>
  void Ladder() {
    // The constant group makes the whole table a single ladder from level 1.
    Ladder<List>(
        1, [](auto&) { return 0; }, [](auto& row) { return row.Level(); }, [](auto& row) { return row.NextLevelExp(); });
  }

  // Loads the ids of a table at the first question about it and keeps them, since Columns asks
  // again for every reference in every row.
  bool Exists(const std::string& table, int id) {
    auto& ids = known[table];
    if (ids.empty())
      for (auto* row : tables.AnyRows(table)) ids.insert(row->GetField<int>(4, 0));
    return ids.count(id);
  }

  // A missing key is reported and counts as 0, so loops from 1 up to a maximum don't run. The
  // first row with the key wins, and atoi stops at the first character that isn't part of a whole
  // number: "5.5" gives 5.
  int Constant(const std::string& key) {
    for (auto* row : tables.Rows<GameConstants>())
      if (GetString(row->TextKey()) == key) return std::atoi(GetString(row->Value()).c_str());
    broken.push_back("game_constants: no row has the key " + key);
    return 0;
  }

  // Checks the attributes of columns in the schemas: references to rows, flags, rewards. Also ids and periods.
  void Columns() {
    for (const std::string& table : tables.Names()) {
      const auto& columns = tables.RowType(table).fields;
      // Wider than an id and below every int, so the first row always passes. Ids must rise from
      // row to row, which is why comparing with the previous one is enough to find a repeated id.
      int64_t last = INT64_MIN;
      for (auto* row : tables.AnyRows(table)) {
        const int id = row->GetField<int>(4, 0);
        // The column must exist, because the result of Lookup is used without a test. So a table
        // with a reward column needs category_id, and one with start_at needs end_at.
        const auto number = [&](const char* name) { return row->GetField<int>(columns.Lookup(name)->value.offset, 0); };
        if (id <= last) Report(table, id, "duplicate id");
        last = id;
        for (const flatbuffers::FieldDef* column : columns.vec) {
          // Only int columns are read as int; in a string column the same bytes would be an
          // offset. Columns of other types count as 0.
          const int value =
              column->value.type.base_type == flatbuffers::BASE_TYPE_INT ? row->GetField<int>(column->value.offset, 0) : 0;
          const auto attribute = [&](const char* name) { return column->attributes.Lookup(name); };
          const std::string is = column->name + " is " + std::to_string(value) + ", ";
          // The two attributes differ only for 0: row_of looks for a row with the id 0, while
          // row_of_or_none takes 0 as no reference and skips the lookup.
          for (auto* other : {attribute("row_of"), value ? attribute("row_of_or_none") : nullptr})
            if (other && !Exists(other->constant, value)) Report(table, id, is + "which isn't in " + other->constant);
          if (attribute("flag") && value != 0 && value != 1) Report(table, id, is + "expected 0 or 1");
          if (attribute("reward") || (value && attribute("reward_or_none"))) {
            // A reward's id means nothing without the category_id of its own row, which selects
            // the table. The same number can be an item in one row and a still in the next.
            const std::string kind = TableOf(AppConst::Category(number("category_id")));
            if (kind.empty()) Report(table, id, "category_id must be 1 to 5");
            else if (!Exists(kind, value)) Report(table, id, is + "which isn't in " + kind);
          }
        }
        // An end equal to the start is reported too, since such a period has no length.
        if (columns.Lookup("start_at") && number("start_at") >= number("end_at"))
          Report(table, id, "the period must end after its start");
      }
    }
  }

  void Constants() {
    // Only these keys may have a fraction. "1.5" passes for BOSS_SCALE but for no key outside this
    // list, and "1.", "-1" and "1e3" pass for no number. The sets and patterns are static, so the
    // lambda can use them without a capture.
    static const std::set<std::string> decimals = {"BATTLE_ZOMBIE_TIME", "BOSS_SCALE", "CHARACTER_REINFORCE_GOLD_RATE",
                                                   "CHARACTER_REINFORCE_ITEM_EXP_RATE", "INTERIOR_FIRST_CREATE_EXP_RATE"};
    // Free text, which only has to be non-empty.
    static const std::set<std::string> texts = {"SHOP_AUTH_AGE_FORMAT", "SHOP_BIRTHDAY_CONFIRM_FORMAT", "VUVO_DEFAULT_NAME"};
    static const std::regex number("[0-9]+"), decimal("[0-9]+([.][0-9]+)?");
    Each<GameConstants>("the value must be a number of plain digits", [](auto& row) {
      const std::string key = GetString(row.TextKey()), value = GetString(row.Value());
      return texts.count(key) ? !value.empty() : std::regex_match(value, decimals.count(key) ? decimal : number);
    });
    std::set<std::string> keys;
    // insert() reports whether the key was new, so the first row with a key passes and each later
    // one is reported.
    Each<GameConstants>("duplicate key",
                        [&](auto& row) { return keys.insert(GetString(row.TextKey())).second; });
    Ladder<PlayerLevels>();
    Each<PlayerLevels>("the id must be the level", [](auto& row) { return row.Id() == row.Level(); });
    // The two rules above pass an empty table. This one fails it, as level 1 is missing.
    OneRowPer<PlayerLevels>({1}, "level", [](auto& row) { return row.Level(); });
    // The ladder only demands rising values, so the top of it needs its own limit: 999,999,999 is
    // reported. The test of the size comes first because an empty table has no last row. The size
    // serves as the id, since ids equal levels that count up from 1.
    if (tables.Rows<PlayerLevels>().size() && (*tables.Rows<PlayerLevels>().rbegin())->NextLevelExp() < 1'000'000'000)
      Report("player_levels", tables.Rows<PlayerLevels>().size(), "next_level_exp of the last level must be at least 1,000,000,000");
  }

  void GalleryAndFriendship() {
    Ladder<FriendlyLevels>();
    // Rows with a limited period don't count. A start of 0 and an end of INT_MAX mark a row
    // without limits, which still applies when all others have expired.
    for (int type : {AppConst::GalleryCountType::Character, AppConst::GalleryCountType::Still})
      if (!Any(tables.Rows<GalleryCountGauges>(),
               [&](auto* row) { return row->Type() == type && row->StartAt() == 0 && row->EndAt() == INT_MAX; }))
        Report("gallery_count_gauges", type, "this type needs a row that is valid at all times");
  }

  void Characters_() {
    const int highest = Constant("CHARACTER_MAX_RARITY"), ranks = Constant("CHARACTER_MAX_RANK"),
              breaks = Constant("CHARACTER_MAX_LIMIT_BREAK_LEVEL");
    // With a highest rarity of 5, rarities is 1 to 5 and below is 1 to 4, the ones that still have
    // a rarity above them. Steps count from 1, but ranks from 0, so a maximum rank of 10 needs 11
    // rows.
    std::set<int> rarities, steps, below, allRanks;
    for (int rarity = 1; rarity <= highest; rarity++) rarities.insert(rarity);
    for (int rarity = 1; rarity < highest; rarity++) below.insert(rarity);
    for (int step = 1; step <= breaks; step++) steps.insert(step);
    for (int rank = 0; rank <= ranks; rank++) allRanks.insert(rank);

    std::set<std::pair<int, int>> parameters;
    for (auto* row : tables.Rows<CharacterParameters>()) parameters.insert({row->CharacterId(), row->Rarity()});
    // A character that starts at rarity 3 needs rows for 3, 4 and 5 if the highest is 5. Rows
    // below its initial rarity aren't required.
    Each<Characters>("character_parameters needs a row for every rarity that it can reach", [&](auto& row) {
      for (int rarity = row.InitialRarity(); rarity <= highest; rarity++)
        if (!parameters.count({row.Id(), rarity})) return false;
      return true;
    });
    // Each rarity has its own ladder, which starts again at level 1.
    Ladder<CharacterLevels>(
        1, [](auto& row) { return row.Rarity(); }, [](auto& row) { return row.Level(); },
        [](auto& row) { return row.NextLevelExp(); });
    Each<CharacterLevels>("only the highest rarity has limit breaks",
                          [&](auto& row) { return !row.LimitBreak() || row.Rarity() == highest; });
    OneRowPer<CharacterRanks>(allRanks, "rank", [](auto& row) { return row.Rank(); });
    OneRowPer<CharacterLimitBreaks>(steps, "id", [](auto& row) { return row.Id(); });
    Each<CharacterLimitBreaks>("the id must be the step, and the rarity the highest",
                               [&](auto& row) { return row.Id() == row.LimitBreak() && row.Rarity() == highest; });
    OneRowPer<EvolutionItems>(below, "rarity as its id", [](auto& row) { return row.Id(); });
    // All three kinds of material must exist in the character's own attribute. An item with
    // another attribute doesn't count, so adding an attribute means adding three items.
    Each<Characters>("items needs evolution and rank-up materials for its attribute", [&](auto& row) {
      using Category = AppConst::ItemCategory;
      const int needed[] = {Category::EvolutionMaterial, Category::RankUpMaterial, Category::ExpensiveRankUpMaterial};
      return std::ranges::all_of(needed, [&](int category) {
        return Any(tables.Rows<Items>(), [&](auto* item) { return item->Category() == category && item->Attribute() == row.Attribute(); });
      });
    });
    OneRowPer<CharacterReinforceExps>(rarities, "rarity", [](auto& row) { return row.Rarity(); });
    OneRowPer<CharacterSells>(rarities, "rarity", [](auto& row) { return row.Rarity(); });
    // This demands the five types but ignores rows with others, which the next rule rejects.
    // Together they allow exactly one row for each type and nothing more.
    OneRowPer<CharacterBattlePowerRates>({1, 2, 3, 4, 5}, "type", [](auto& row) { return row.Type(); });
    Each<CharacterBattlePowerRates>("the type must be 1 to 5", [](auto& row) { return row.Type() >= 1 && row.Type() <= 5; });
  }

  void Skills() {
    Each<BattleSkillTypes>("the id must be the type", [](auto& row) { return row.Id() == row.Type(); });
    // An id without a row isn't special. A common skill of 0 therefore passes, while a special
    // skill must exist unless its id is 0.
    const auto isSpecial = [&](int id) {
      const auto* skill = tables.Find<BattleSkills>(id);
      return skill && skill->BattleSkillTypeId() >= AppConst::BattleSkillTypeIds::Sppanch;
    };
    Each<Characters>("the special skill needs a type of 7 or above, common skills one of 6 or below", [&](auto& row) {
      return (!row.BattleSpSkillId() || isSpecial(row.BattleSpSkillId())) && !isSpecial(row.BattleSkillId1()) &&
             !isSpecial(row.BattleSkillId2()) && !isSpecial(row.BattleSkillId3());
    });
    Ladder<BattleSkillLevels>(
        1, [](auto& row) { return row.BattleSkillId(); }, [](auto& row) { return row.Level(); },
        [](auto& row) { return row.NextLevelExp(); });
    // The ladder above sees only skills that have rows. These pairs reveal a skill without any
    // levels, and an enemy's skill at a level that isn't there.
    std::set<std::pair<int, int>> levels;
    for (auto* row : tables.Rows<BattleSkillLevels>()) levels.insert({row->BattleSkillId(), row->Level()});
    Each<BattleSkills>("battle_skill_levels needs its first level", [&](auto& row) { return levels.count({row.Id(), 1}); });
    Each<Enemies>("battle_skill_levels needs the levels of its skills", [&](auto& row) {
      // An enemy uses its skills at fixed levels, so the exact pair must exist: skill 12 at level
      // 3 needs the row (12, 3). A skill id of 0 means no skill, and its level is ignored.
      const std::pair<int, int> skills[] = {{row.BattleSpSkillId(), row.BattleSpSkillLevel()},
                                            {row.BattleSkillId1(), row.BattleSkillLevel1()},
                                            {row.BattleSkillId2(), row.BattleSkillLevel2()}};
      return std::all_of(std::begin(skills), std::end(skills),
                         [&](auto& skill) { return !skill.first || levels.count(skill); });
    });
    Each<Enemies>("both motion lists must be named", [](auto& row) {
      return !GetString(row.MotionListName()).empty() && !GetString(row.HardMotionListName()).empty();
    });

    std::set<std::tuple<int, bool, bool>> logs;  // category, is negative, is a rate
    // Any nonzero PlusMinus counts as negative, but only an IsRate of exactly 1 as a rate. The
    // lookups below must convert their values in the same way, or equal rows wouldn't match.
    for (auto* row : tables.Rows<ParameterEffectLogs>())
      logs.insert({row->EffectCategory(), row->PlusMinus() != 0, row->IsRate() == 1});
    const std::string needsLog = "parameter_effect_logs needs a row for its effect";
    Each<StillConditionEffectParameters>(needsLog, [&](auto& row) {
      return logs.count({row.EffectCategory(), row.PlusMinus() != 0, row.IsRate() == 1});
    });
    Each<BattleSkillLevels>(needsLog, [&](auto& row) {
      // A level without an effect time needs no log, whatever its other columns hold.
      if (!row.EffectTime()) return true;
      using Effect = MasterConst::BuffEffectCategory;
      const std::pair<int, int> effects[] = {{Effect::Hp, row.EffectHp()},
                                             {Effect::Attack, row.EffectAttack()},
                                             {Effect::Defense, row.EffectDefense()},
                                             {Effect::CriticalProbability, row.EffectCritical()},
                                             {Effect::GuardProbability, row.EffectGuard()}};
      // An effect in use needs both signs as a rate, whatever the sign of its own value. An attack
      // effect of 20 looks for (Attack, false, true) and (Attack, true, true); a value of 0 needs
      // neither.
      for (auto [category, value] : effects)
        if (value && !(logs.count({category, false, true}) && logs.count({category, true, true}))) return false;
      // A freeze needs just one row, negative and not a rate.
      return !row.IsEffectFreeze() || logs.count({Effect::Freeze, true, false});
    });
  }

  void Stills_() {
    Each<StillCommons>("the id must be the rarity", [](auto& row) { return row.Id() == row.Rarity(); });
    std::set<int> rarities;
    for (auto* row : tables.Rows<Stills>()) rarities.insert(row->Rarity());
    Ladder<StillLevels>(
        1, [](auto& row) { return row.Rarity(); }, [](auto& row) { return row.Level(); },
        [](auto& row) { return row.NextLevelExp(); });
    // Any row of the rarity is enough, because the ladder above already requires that the first
    // one has level 1.
    Each<StillCommons>("still_levels needs its first level", [&](auto& common) {
      return Any(tables.Rows<StillLevels>(), [&](auto* row) { return row->Rarity() == common.Rarity(); });
    });
    std::set<std::pair<int, int>> values;
    for (auto* row : tables.Rows<StillEffectInitialValues>()) values.insert({row->StillEffectId(), row->Rarity()});
    // The path goes from the still's effect type to all groups with that type, and from each of
    // their effects to an initial value for the still's rarity. One missing value fails the still.
    Each<Stills>("its effects need rows in still_effect_groups and still_effect_initial_values", [&](auto& still) {
      // Distinguishes a type without groups from one whose effects are complete. Otherwise a still
      // whose type matches no group would pass.
      bool found = false;
      for (auto* effect : tables.Rows<StillEffectGroups>()) {
        if (effect->EffectType() != still.EffectType()) continue;
        found = true;
        if (!values.count({effect->StillEffectId(), still.Rarity()})) return false;
      }
      return found;
    });
    Each<StillConditionEffects>("it needs a parameter", [&](auto& effect) {
      return Any(tables.Rows<StillConditionEffectParameters>(),
                 [&](auto* row) { return row->StillConditionEffectId() == effect.Id(); });
    });
    Each<StillSetEffects>("the hand must be 1 to 7", [](auto& row) { return row.Hand() >= 1 && row.Hand() <= 7; });
    // Only flushes can fail. One with HandRank 3 is reported if five of a kind with the same type
    // has 5, as every hand that would fit it gets the higher one. With the ranks exchanged, both
    // are used.
    Each<StillSetEffects>("this flush is never used: five of a kind with the same type ranks higher", [&](auto& flush) {
      return flush.Hand() != AppConst::StillSetEffectHands::Flush || !Any(tables.Rows<StillSetEffects>(), [&](auto* row) {
        return row->Hand() == AppConst::StillSetEffectHands::FiveCard && row->Type() == flush.Type() && row->HandRank() > flush.HandRank();
      });
    });
    using Boost = AppConst::BoostStillEffectCategory;
    OneRowPer<BoostStillEffects>({Boost::Atk, Boost::Hp, Boost::PvpPoint, Boost::Exp}, "category",
                                 [](auto& row) { return row.Category(); });
  }

  void Items_() {
    using Category = AppConst::ItemCategory;
    static const std::set<int> useful = {
        Category::SelectBox, Category::RandomBox, Category::ActionPointRecovery, Category::ActionPointRecoveryRate};
    // Taken from the items themselves, so a category needs its row as soon as one item uses it,
    // and not before.
    std::set<int> categories;
    for (auto* row : tables.Rows<Items>()) categories.insert(row->Category());
    OneRowPer<ItemCategories>(categories, "category", [](auto& row) { return row.Category(); });
    Each<Items>("only boxes and action points can be used",
                [](auto& row) { return !row.IsUse() || useful.count(row.Category()); });
    // Items that aren't boxes pass at once, so their group id may hold anything. A box finds its
    // contents by BoxItemGroupId, not by its own id.
    Each<Items>("the box needs rows in box_items", [&](auto& item) {
      return (item.Category() != Category::SelectBox && item.Category() != Category::RandomBox) ||
             Any(tables.Rows<BoxItems>(), [&](auto* row) { return row->GroupId() == item.BoxItemGroupId(); });
    });
    Each<Items>("fragments need a character in compose_to_reference_id",
                [&](auto& row) {
                  // The other categories don't use the rule. The pointer from Find serves as the
                  // answer: null means that no such character exists.
                  return row.Category() != Category::CharacterFragment || tables.Find<Characters>(row.ComposeToReferenceId());
                });
  }

  void Missions_() {
    Each<MissionLists>("it needs a reward", [&](auto& list) {
      return Any(tables.Rows<MissionRewards>(), [&](auto* row) { return row->MissionListId() == list.Id(); });
    });
    Each<MissionLists>("the scene_number must be that of a screen", [](auto& row) { return HasScreen(row.SceneNumber()); });
    using Tab = AppConst::MissionListCategory;
    OneRowPer<MissionCategoryRewards>({Tab::Beginner, Tab::Daily, Tab::Weekly}, "category", [](auto& row) { return row.Category(); });

    Each<Missions>("the server can't count this kind of mission", [](auto& row) { return TableFor(row.SubCategory()).has_value(); });
    Each<MissionLists>("value_1 must be an id from the table that its mission refers to", [&](auto& row) {
      const auto* mission = tables.Find<Missions>(row.MissionId());
      // For a CurrencyCount mission, Value1 must be an id in currencies. Kinds without a table
      // pass here, because the rule above already reports those that can't be counted.
      const std::string table = TableFor(mission ? mission->SubCategory() : 0).value_or("");
      return table.empty() || Exists(table, row.Value1());
    });
  }

  void Quests() {
    // Looks at the first row only, and reports an empty table as well. The size must be tested
    // first, since there is no row to read otherwise.
    if (!tables.Rows<QuestEpisodes>().size() || (*tables.Rows<QuestEpisodes>().begin())->UnlockQuestEpisodeId())
      Report("quest_episodes", 1, "the first episode must be open from the start");
    // An episode of any type other than these two fails as well, so a new type needs its own
    // branch here.
    Each<QuestEpisodes>("a battle needs a stage, a time limit and three missions, a scenario its story", [](auto& row) {
      if (row.Type() == AppConst::EpisodeType::Scenario) return row.ScenarioId() != 0;
      return row.Type() == AppConst::EpisodeType::Battle && !GetString(row.StageName()).empty() && row.ClearLimitTime() > 0 &&
             row.QuestMissionId1() && row.QuestMissionId2() && row.QuestMissionId3();
    });
    // The start of 101 lets the first row demand 100. Both rates must fall with each row: (80,
    // 50), (40, 30), (0, 0) passes, but (80, 50), (80, 30) fails at the second row.
    int hp = 101, time = 101, last = 1;
    Each<QuestClearRanks>("ranks must go from the strictest to the loosest", [&](auto& row) {
      const bool holds = row.RestHpRate() < hp && row.RestTimeRate() < time;
      // Stored even if the row fails, so each row is compared with its direct neighbour. After the
      // loop, the variables describe the last row.
      hp = row.RestHpRate(), time = row.RestTimeRate(), last = row.Id();
      return holds;
    });
    // Without a final row of 0 and 0, a poor result would match no rank. An empty table leaves 101
    // in both and is reported too.
    if (hp || time) Report("quest_clear_ranks", last, "the last rank must have no requirements");
    // The gallery groups scenarios by certain digits of their ids.
    const auto hasDigits = [&](const std::string& skip, const std::string& take) {
      return [last = Constant(skip) + Constant(take)](auto& row) { return std::to_string(row.Id()).size() >= size_t(last); };
    };
    const std::string tooShort = "the id has too few digits for its group";
    Each<AdvStories>(tooShort, hasDigits("ADV_GROUP_KEY_SKIP_STORY", "ADV_GROUP_KEY_TAKE_STORY"));
    Each<AdvStories>(tooShort, hasDigits("ADV_STORY_CHAPTER_START_INDEX", "ADV_STORY_CHAPTER_LENGHT"));
    Each<AdvEvents>(tooShort, hasDigits("ADV_GROUP_KEY_SKIP_EVENT", "ADV_GROUP_KEY_TAKE_EVENT"));
    using Number = AppConst::MissionNumber;
    static const std::set<int> numbers = {Number::FirstClearMission, Number::NormalMission1, Number::NormalMission2, Number::NormalMission3,
                                          Number::CompleteMission};
    Each<QuestMissionRewards>("the mission must be 0 to 3 or 99", [](auto& row) { return numbers.count(row.MissionNumber()); });
    Each<DailyQuestMissionRewards>("the mission must be 0 to 3 or 99",
                                   [](auto& row) { return numbers.count(row.MissionNumber()); });
    // The category decides which sub-categories are valid: Monday to Sunday for DayOfWeek, Exp or
    // Coin for Daily. Any other category fails.
    Each<DailyQuestSchedules>("the sub-category must be the weekday, 1 to 7, or 8 and 9 for every day", [](auto& row) {
      using Day = AppConst::DailyQuestSubCategory;
      const bool isOfWeekday = row.SubCategory() >= Day::Monday && row.SubCategory() <= Day::Sunday;
      return row.Category() == AppConst::DailyQuestCategory::DayOfWeek ? isOfWeekday
             : row.Category() == AppConst::DailyQuestCategory::Daily   ? row.SubCategory() == Day::Exp || row.SubCategory() == Day::Coin
                                                                       : false;
    });
    OneRowPer<DailyQuestCosts>({0}, "retry count", [](auto& row) { return row.RetryCount(); });
    constexpr int skillStock = 104;  // stage item that the tutorial battle places
    OneRowPer<StageItems>({skillStock}, "id", [](auto& row) { return row.Id(); });
    Each<Tutorials>("the tutorial can't resume at its return_tutorial_id", [](auto& row) {
      using Step = MasterConst::TutorialId;
      const int step = row.ReturnTutorialId();
      // The ranges depend on the order of the enum. A step inserted between their ends is accepted
      // without a change here, so check that the tutorial can resume there.
      return step == Step::StartBattle || (step >= Step::FinishBattleTutorial1 && step <= Step::FinishBattleTutorial7) ||
             (step >= Step::StartDownload && step <= Step::SkipFromBattleTutorial7) || step == Step::StartGacha ||
             step == Step::StartDeckEdit;
    });
  }

  void Versus() {
    Each<PvpRanks>("the id must be the rank", [](auto& row) { return row.Id() == row.Rank(); });
    Ladder<PvpRanks>(
        1, [](auto&) { return 0; }, [](auto& row) { return row.Rank(); }, [](auto& row) { return row.NextRankPoint(); });
    // Written directly to the list, since there is no row or id that Report could name.
    if (!tables.Rows<PvpTickets>().size()) broken.push_back("pvp_tickets: it needs a row");
  }

  void Vip() {
    // Levels start at 0 but ids at 1, so level 0 has the id 1.
    Each<VipLevels>("the id must be the level + 1", [](auto& row) { return row.Id() == row.Level() + 1; });
    std::set<int> levels;
    for (int level = Constant("VIP_LEVEL_MIN"); level <= Constant("VIP_LEVEL_MAX"); level++) levels.insert(level);
    OneRowPer<VipLevels>(levels, "level", [](auto& row) { return row.Level(); });
    // Starts at 0, unlike the other ladders. It finds gaps between rows, while the rule above
    // makes sure that the levels reach from the minimum to the maximum.
    Ladder<VipLevels>(
        0, [](auto&) { return 0; }, [](auto& row) { return row.Level(); }, [](auto& row) { return row.NextLevelCrystal(); });
    // For the two shop effects, the reference is part of the key: at level 3, rows for the
    // references 10 and 11 may coexist. For other types it's replaced by 0, so the second of these
    // rows is reported.
    std::set<std::tuple<int, int, int>> seen;
    Each<VipLevelEffects>("a level can have only one row for each effect", [&](auto& row) {
      using Effect = AppConst::VipEffectType;
      const bool isOfShop = row.Type() == Effect::VipShopItemBuyCountUp || row.Type() == Effect::ShopItemBuyCountUp;
      return seen.insert({row.Type(), row.VipLevel(), isOfShop ? row.ReferenceId() : 0}).second;
    });
    Each<VipLevelEffects>("vip_effect_types needs its type", [&](auto& effect) {
      return Any(tables.Rows<VipEffectTypes>(), [&](auto* row) { return row->Type() == effect.Type(); });
    });
  }

  void Housing() {
    Each<VuvoExtends>("the id must be the extension", [](auto& row) { return row.Id() == row.Extension(); });
    // The rule above accepts an empty table and any number of extensions. This one demands that 1,
    // 2 and 3 exist once each.
    OneRowPer<VuvoExtends>({1, 2, 3}, "extension", [](auto& row) { return row.Extension(); });
    Ladder<VuvoLevels>();
    Each<Interiors>("the category must be 1 to 12", [](auto& row) { return row.Category() >= 1 && row.Category() <= 12; });
    Each<Interiors>("the effect must be 0 to 5, and each step take at least one piece", [](auto& row) {
      return row.InteriorEffectCategory() >= 0 && row.InteriorEffectCategory() <= 5 && row.InteriorEffectActiveCount() >= 1;
    });
  }

  void Media() {
    // A required movie may be in either table, so both are merged before the search.
    std::set<std::string> movies;
    for (auto* row : tables.Rows<MovieFiles>()) movies.insert(GetString(row->MovieName()));
    for (auto* row : tables.Rows<LocalMovieFiles>()) movies.insert(GetString(row->MovieName()));
    for (const std::string name : {"gacha_start", "download", "battle_portal"})
      if (!movies.count(name)) broken.push_back("movie_files: it needs " + name);
    constexpr int healing = 1045;
    OneRowPer<SeCues>({healing}, "id", [](auto& row) { return row.Id(); });
    // Generic, so that one test serves three row types that each have a FileName. The comparison
    // is case-sensitive.
    const auto ships = [](auto& row) { return GetString(row.FileName()).starts_with("internal"); };
    Each<LocalBgmCues>("names of shipped files must start with \"internal\"", ships);
    Each<LocalSeCues>("names of shipped files must start with \"internal\"", ships);
    Each<LocalMovieFiles>("names of shipped files must start with \"internal\"", ships);
  }

  void Messages() {
    Each<NgWords>("an empty word would ban every text", [](auto& row) { return !GetString(row.Word()).empty(); });
    // Shared by both tables, so a key must be unique across them. As the local texts go first, a
    // key that is in both is reported for its row in texts.
    std::set<std::string> keys;
    Each<LocalTexts>("duplicate key",
                     [&](auto& row) { return keys.insert(GetString(row.Name())).second; });
    Each<Texts>("duplicate key", [&](auto& row) { return keys.insert(GetString(row.Name())).second; });
    const std::string noFormat = "invalid placeholder in braces";
    Each<LocalTexts>(noFormat, [](auto& row) { return IsFormat(row.Ja()); });
    Each<Texts>(noFormat, [](auto& row) { return IsFormat(row.Ja()); });
    Each<Missions>(noFormat, [](auto& row) { return IsFormat(row.Content()); });
    Each<VipEffectTypes>(noFormat, [](auto& row) { return IsFormat(row.Description()); });
    Each<ParameterEffectLogs>(noFormat, [](auto& row) { return IsFormat(row.Text()); });
    // These descriptions name columns in braces instead of numbering arguments, so IsFormat
    // doesn't suit them. Known names are removed first, and any brace that remains is an error:
    // "{power}" disappears, while "{powr}" stays and is reported. A new placeholder must be added
    // to the pattern.
    Each<BattleSkills>(noFormat, [](auto& row) {
      static const std::regex column(R"(\{(cool_time|power|effect_(time|hp|attack|defense|critical|guard|agility))\})");
      return std::regex_replace(GetString(row.Description()), column, "").find_first_of("{}") == std::string::npos;
    });

    // As with the gallery gauges, tips with a limited period don't count, so at least one is left
    // at any time.
    if (!Any(tables.Rows<Tips>(), [](auto* row) { return row->StartAt() == 0 && row->EndAt() == INT_MAX; }))
      broken.push_back("tips: one must be valid at all times");

    static const std::set<std::string> sizes = {"Small", "Medium", "Large"};
    static const std::set<std::string> actions = {"ReturnTitle",     "ReturnHome",   "CloseDialog",
                                                  "ReturnPrevState", "ReturnAdvent", "RetryConnect"};
    // Both columns must match a listed name exactly, including capitals, and an empty value fails.
    // Support for a new size or action must be added to these sets as well.
    const auto fits = [](auto& row) {
      return sizes.count(GetString(row.DialogSize())) && actions.count(GetString(row.ActionType()));
    };
    Each<ApiErrorMessages>("unknown dialog_size or action_type", fits);
    Each<LocalApiErrorMessages>("unknown dialog_size or action_type", fits);
  }

  const Tables& tables;
  // Ids by table name, filled by Exists when a table is first needed.
  std::map<std::string, std::set<int>> known;
};

}  // namespace

// Reads the tables without changing them. The messages are copied out before the Check is
// destroyed, so the result stays valid on its own.
std::vector<std::string> FindBrokenRows(const Tables& tables) {
  Check check(tables);
  check.Everything();
  return check.broken;
}
