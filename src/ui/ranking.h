#pragma once
#include "net/records.h"
#include "ui/velnor_button.h"

// Rankings of events and PvP.
namespace Velnor {

using namespace Orsik;

// Rank: a medal for the first three, a number for all others.
class RankingIconImageAndText : public VorbexBase {
 public:
  Ref<Image> rankingImage;
  Ref<Label> rankingText;
  std::vector<std::shared_ptr<const Sprite>> medals;
  LAYOUT(RankingIconImageAndText, rankingImage, rankingText, medals);
  void SetRanking(int rank);                  // 0: not ranked yet
  void SetRanking(int minRank, int maxRank);  // range of ranks with the same reward; maxRank 0: open-ended

 private:
  void Show(const std::string& text);
};

struct RankingScrollItemData {
  int UserId = 0;        // 0: not a player
  int NpcRankingId = 0;  // of an NPC: id of its ranking record
  int Rank = 0;
  std::string Nickname;
  int ProfileIconCategory = 0, ProfileIconReferenceId = 0, Level = 0, TotalPower = 0;
  std::string Score;  // formatted event points or PvP wins

  RankingScrollItemData() = default;
  explicit RankingScrollItemData(const Server::Models::EventRankingObject& record);
  explicit RankingScrollItemData(const Server::Models::PvpRanking& record);
};

class RankingScrollItemView : public TypedViewBase<RankingScrollItemData> {
 public:
  Ref<Image> profileIcon;
  Ref<RankingIconImageAndText> ranking;
  Ref<Label> nameText, levelText, totalPowerText, totalScoreText;
  Ref<Object> frame;  // highlights the player's own row
  LAYOUT_OF(ViewBase, RankingScrollItemView, profileIcon, ranking, nameText, levelText, totalPowerText, totalScoreText, frame);
  using TypedViewBase::Refresh;
  void Refresh(const RankingScrollItemData& data) override;
  const RankingScrollItemData& Shown() const { return shown; }

 private:
  RankingScrollItemData shown;
  Subscription imageLoad;
};
using EventRankingScrollItemData = RankingScrollItemData;
using EventRankingScrollItemView = RankingScrollItemView;

}  // namespace Velnor
