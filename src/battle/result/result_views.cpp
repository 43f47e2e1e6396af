/*
 * Computes the clear rank and implements the animated parts of the result screen: rank, missions,
 * character experience and reward boxes. Each part is first filled with data, which leaves it in
 * its starting state. Play then animates it to the end, while Settle jumps there and may interrupt
 * a Play that is under way. Both forms share small helpers such as ShowValues, SetCleared and
 * ShowBox, so they reach the same picture.
 */
#include "battle/result/result_views.h"

#include "common/text_manager.h"
#include "datastore/character_masters.h"
#include "datastore/player_levels.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "media/sound_define.h"
#include "media/sound_manager.h"
#include "ui/icon_loader.h"
#include "ui/ui_direction.h"

namespace Velnor::Battle {

static constexpr float countTime = 0.6f;  // seconds
static constexpr const char* rankNames[] = {"sss", "ss", "s", "a", "b", "c"};

// A whole of 0 gives a share of 0, which avoids a division by zero for a quest without a time
// limit.
static float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

MasterConst::BattleResultRank CalculateClearRank(int hp, int maxHp, float limit, float left) {
  using Row = MasterData::QuestClearRankT;
  // Takes the first row whose percentage is reached, so the rows must run from the best rank to
  // the worst. If none is reached, the rank of the last row stands; an empty table gives 1.
  const auto rankOf = [](float share, auto needed) {
    int last = 1;
    for (auto& row : MasterDataManager::Get<MasterData::QuestClearRanks>())
      if (last = row.Rank; share * 100 >= static_cast<float>(row.*needed)) break;
    return last;
  };
  const int both =
      rankOf(Share(static_cast<float>(hp), static_cast<float>(maxHp)), &Row::RestHpRate) + rankOf(Share(left, limit), &Row::RestTimeRate);
  // Table ranks start at 1 and the result at 0. Integer division rounds towards the better rank: 1
  // and 2 give 3 / 2 - 1 = 0, while 3 and 6 give 9 / 2 - 1 = 3.
  return static_cast<MasterConst::BattleResultRank>(both / 2 - 1);
}

// ---------------------------------------------------------------- rank

void ResultWinClearRankView::Initialize(const ResultWinSceneArguments& arguments, int limitTime) {
  // Clamped so that the share of HP stays between 0 and 1.
  hp = std::clamp(arguments.CharactersTotalHp, 0, arguments.CharactersTotalMaxHp);
  time = std::max(0.0f, arguments.ClearTime);
  // Used as an index into rankNames and the clips in Play, so it must stay between 0 and 5.
  rank = static_cast<int>(CalculateClearRank(hp, arguments.CharactersTotalMaxHp, static_cast<float>(limitTime), time));
  LoadIcon(std::string("kit/rank_") + rankNames[rank]).Forget();
  stamp->object->SetActive(false);
  ShowValues(0);
  ShowGauge(0);
}

// Loaded ahead; shown after the numbers have been counted up.
Task<> ResultWinClearRankView::LoadIcon(std::string name) {
  rankIcon->sprite = co_await Sprite::Load(std::move(name));
  rankIcon->SetNativeSize();
}

void ResultWinClearRankView::ShowValues(float share) {
  hpText->text = TextManager::Format("COMMON_SET_COMMA", ToInt(static_cast<float>(hp) * share));
  clearTimerText->text = TextManager::Format("COMMON_TIME_MINUTES_SECONDS", TimeSpan::FromSeconds(std::floor(time * share)));
}

// The gauge has a mark for each rank except the lowest.
void ResultWinClearRankView::ShowGauge(float amount) {
  rankGauge->amount = amount;
  // With five marks, rank 1 has a target of (5 - 1) / 5 = 0.8, and 0.8 * 5 = 4 lights four of
  // them. The 0.001 keeps a mark from staying dark through float rounding.
  for (std::size_t i = 0; i < rankMarks.size(); ++i)
    rankMarks[i]->SetActive(amount * static_cast<float>(rankMarks.size()) >= static_cast<float>(i + 1) - 0.001f);
}

void ResultWinClearRankView::ShowRank() { stamp->object->SetActive(true); }

Task<> ResultWinClearRankView::Play() {
  PlaySE(SEType::SePvpRoulette);
  co_await Tween(this, countTime, [this](float share) {
    ShowValues(share);
    ShowGauge(Target() * share);
  });
  ShowRank();
  // Indexed by rank, where 0 is the best; the ranks from 2 on share one clip.
  static constexpr const char* clips[] = {"rank_SSS", "rank_SS", "rank", "rank", "rank", "rank"};
  co_await stamp->Play(clips[rank]);
  co_await Delay(1);
}

// Leaves out the stamp's clip and its sounds.
void ResultWinClearRankView::Settle() {
  ShowValues(1);
  ShowGauge(Target());
  ShowRank();
}

void ResultWinClearRankView::OnClipEvent(const std::string& name, int) {
  PlaySE(name == "glow" ? SEType::SeAny05 : SEType::SeOkStrong);
}

// ---------------------------------------------------------------- missions

void QuestMissionObjectView::SetCleared(bool isClear) {
  starOn->SetActive(isClear);
  edge->SetActive(false);
  descriptionText->color.a = isClear ? 1 : 0.6f;
}
void QuestMissionObjectView::SetReward(const CommonItem& reward) {
  rewardText->text =
      reward.ItemCount > 0 ? TextManager::Format("COMMON_CROSS", RewardUtility::MakeDispItemName(reward), reward.ItemCount) : "";
}
// The final state is set before the clip starts, so the star is already lit if the clip is cut
// short.
Task<> QuestMissionObjectView::PlayClearAnimation() {
  CancelClearAnimation();
  co_await timeline->Play("MissionStar");
}
void QuestMissionObjectView::CancelClearAnimation() {
  SetCleared(true);
  // Must follow SetCleared, which hides the edge.
  edge->SetActive(true);
}

// Compares the two states by mission number and fills the rows from the top. Missions 1 to 3 get a
// row in any case, others only if newly completed; once the rows run out, further missions are
// left out. A mission that is absent from the later state doesn't count as new.
void ResultWinClearMissionsView::SetMissions(const Quest& before, const Quest& now) {
  newMissions.clear();
  std::size_t row = 0;
  for (auto& mission : before.Missions) {
    const auto known = std::ranges::find(now.Missions, mission.Number, &Quest::Mission::Number);
    const bool isNew = !mission.IsClear && known != now.Missions.end() && known->IsClear;
    const bool isStar = mission.Number >= 1 && mission.Number <= 3;
    if ((!isStar && !isNew) || row >= missions.size()) continue;  // first victory, all stars: only when newly completed
    // Keyed by row, not by number, because skipped missions make the two differ.
    if (isNew) newMissions[row] = mission.Number;
    missions[row]->object->SetActive(true);
    missions[row]->SetDescription(isStar ? mission.Description
                                         : Text(mission.Number ? "QUEST_MISSION_COMPLETE" : "MISSION_CLEAR_FIRST_TIME"));
    missions[row]->SetReward(mission.IsClear ? CommonItem() : mission.Reward);  // no reward for missions completed earlier
    // Uses the state before the battle, so a newly completed mission starts unlit and Play lights
    // its star.
    missions[row++]->SetCleared(mission.IsClear);
  }
  for (; row < missions.size(); ++row) missions[row]->object->SetActive(false);
  object->SetActive(false);  // shown after the rank
}

Task<> ResultWinClearMissionsView::Play() {
  object->SetActive(true);
  co_await UIDirection::PlayBelow(object);
  // Iterates over a copy, because the loop suspends and SetMissions may change the member
  // meanwhile.
  for (const auto& [row, number] : std::map(newMissions)) {
    co_await missions[row]->PlayClearAnimation();
    PlaySE(number >= 3 ? SEType::SeGchFixedL : SEType::SeGchFixedM);
  }
  co_await Delay(0.5f);
}
void ResultWinClearMissionsView::Settle() {
  object->SetActive(true);
  for (const auto& [row, _] : newMissions) missions[row]->CancelClearAnimation();
}

// ---------------------------------------------------------------- experience

void ResultWinExpCharacterIconView::SetCharacterData(const Model::Character::CharacterData& before,
                                                     const Model::Character::CharacterData& now) {
  const std::string rarity = std::to_string(before.Rarity);
  back->sprite = Sprite::Find("kit/slab_back_" + rarity);
  frame->sprite = Sprite::Find("kit/slab_" + rarity);
  imageLoad = IconLoader::Load(ImageKind::CharacterSlab, before.Image, *face);
  // The callback turns a level and the filled part of its gauge into text. It captures plain
  // values, so it doesn't depend on the lifetime of the parameters.
  Set(LevelProgress::OfCharacter(before, now), false, [rarity = before.Rarity, last = now.MaxLevel()](int level, float part) {
    if (level >= last) return std::string();  // maximum level
    using namespace CharacterLevelsExtensions;
    const int begin = GetCurrentLevelExp(rarity, level), end = GetNextLevelExp(rarity, level);
    // Adds the filled part to the level's starting value: from 1000 to 1500, a part of 0.5 gives
    // 1250 of 1500.
    return TextManager::Format("COMMON_SET_COMMA_FRACTION", begin + ToInt(std::nearbyint(part * static_cast<float>(end - begin))), end);
  });
}

void ResultWinExpView::SetCharacterData(const std::vector<Model::Character::CharacterData>& before,
                                        const std::vector<Model::Character::CharacterData>& now) {
  for (std::size_t i = 0; i < expCharacterIconViews.size(); ++i) {
    // Entries are paired by position, so both lists must have the same order. Icons without a pair
    // are hidden, and Play and Settle pass over them.
    const bool isThere = i < before.size() && i < now.size();
    expCharacterIconViews[i]->object->SetActive(isThere);
    if (isThere) expCharacterIconViews[i]->SetCharacterData(before[i], now[i]);
  }
}

Task<> ResultWinExpView::Play() {
  std::vector<Task<>> gauges;
  for (auto& member : expCharacterIconViews)
    if (member->object->IsActive()) gauges.push_back(member->Play());
  co_await AllOf(std::move(gauges));
}
void ResultWinExpView::Settle() {
  for (auto& member : expCharacterIconViews)
    if (member->object->IsActive()) member->Settle();
}

// ---------------------------------------------------------------- reward boxes

void ResultDropItemIconView::Show(const CommonItem& data) {
  // Reset before the lookup: if RarityOf throws, the box stays normal instead of keeping the
  // rarity of an earlier item.
  isRare = false;
  itemText->text = TextManager::Format("COMMON_COUNT", data.ItemCount);
  LogExceptions([&] {  // an item missing in the master data gets a normal box
    isRare = RewardUtility::RarityOf(data) > 3;
    item->Refresh({.Category = AppConst::Category(data.CategoryId), .ReferenceId = data.ReferenceId, .IsShowBackground = false,
                   .IsShowRarity = false});
  });
  ShowBox(false);
}

void ResultDropItemIconView::ShowBox(bool isOpen) {
  static constexpr const char* boxes[2][2] = {{"kit/drop_box", "kit/drop_box_open"}, {"kit/drop_box_rare", "kit/drop_box_rare_open"}};
  // The flags serve as indexes: a rare, closed box is boxes[1][0].
  box->sprite = Sprite::Find(boxes[isRare][isOpen]);
  item->object->SetActive(isOpen);
  itemText->object->SetActive(isOpen);
  rarityEffect->SetActive(isOpen && isRare);  // not before the box is open
}

Task<> ResultDropItemIconView::Play() {
  ShowBox(false);
  // The box is still closed here; an event of this clip opens it through OnClipEvent.
  co_await Motion().Play("DropItemOpen");
}
void ResultDropItemIconView::Settle() {
  // Stops the opening clip first, as the box may be settled in the middle of it.
  Motion().Stop();
  Motion().Play("DropItemOpened").Forget();
  ShowBox(true);
}
void ResultDropItemIconView::OnClipEvent(const std::string& name, int) {
  if (name == "land") return PlaySE(SEType::SeCmEvtRelease);
  // Any event other than "land" opens the box. Settle may have opened it already, and repeating
  // ShowBox changes nothing.
  ShowBox(true);
}

}  // namespace Velnor::Battle
