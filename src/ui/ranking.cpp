/*
 * Brings event and PvP ranking records into one row type and shows it. The constructors already
 * format the score, so the view needn't know which ranking a row is from. Refresh then fills the
 * row, and leaves the choice between medal, number and "not ranked" to RankingIconImageAndText.
 */
#include "ui/ranking.h"

#include "common/text_manager.h"
#include "datastore/user_data_store.h"
#include "ui/icon_loader.h"

namespace Velnor {

void RankingIconImageAndText::Show(const std::string& text) {
  rankingText->text = text;
  // Exactly one of text and image is visible; an empty text selects the image.
  rankingText->object->SetActive(!text.empty());
  rankingImage->object->SetActive(text.empty());
}

void RankingIconImageAndText::SetRanking(int rank) {
  if (rank < 0) throw InvalidOperation(Engine::Format("未知のcaseです。 case {0}", rank));
  // With three medals, ranks 1 to 3 use medals[0] to medals[2]; rank 4 gets a number, and 0 the
  // text for no rank.
  const bool isMedal = rank >= 1 && rank <= static_cast<int>(medals.size());
  if (isMedal) rankingImage->sprite = medals[rank - 1];
  Show(isMedal ? "" : rank ? TextManager::Format("COMMON_SET_COMMA", rank) : Text("PVP_USER_RANKING_NONE"));
}
void RankingIconImageAndText::SetRanking(int minRank, int maxRank) {
  Show(TextManager::Format("PVP_REWARD_RANGE_RANKING", minRank, maxRank >= 1 ? std::to_string(maxRank) : ""));
}

RankingScrollItemData::RankingScrollItemData(const Server::Models::EventRankingObject& record)
    : UserId(record.UserId), Rank(record.Rank), Nickname(record.Nickname), ProfileIconCategory(record.ProfileIconCategoryId),
      ProfileIconReferenceId(record.ProfileIconReferenceId), Level(record.UserLevel), TotalPower(record.BattlePower),
      Score(TextManager::Format("COMMON_POINT", record.TotalPoint)) {}
// NpcRankingId is computed from UserId, which must stay declared before it in the struct, since
// members are initialized in that order. A record without a user id thus keeps its own id instead.
RankingScrollItemData::RankingScrollItemData(const Server::Models::PvpRanking& record)
    : UserId(record.UserId.value_or(0)), NpcRankingId(UserId ? 0 : record.Id), Rank(record.Rank), Nickname(record.Nickname),
      ProfileIconCategory(record.ProfileIconCategoryId), ProfileIconReferenceId(record.ProfileIconReferenceId), Level(record.Level),
      TotalPower(record.BattlePower), Score(TextManager::Format("PVP_RANKING_WINS", record.TotalWin)) {}

void RankingScrollItemView::Refresh(const RankingScrollItemData& data) {
  TypedViewBase::Refresh(data);
  shown = data;
  ranking->SetRanking(data.Rank);
  nameText->text = data.Nickname;
  levelText->text = TextManager::Format("COMMON_RANK_VALUE", data.Level);
  totalPowerText->text = TextManager::Format("COMMON_SET_COMMA", data.TotalPower);
  totalScoreText->text = data.Score;
  // A row with neither id, such as an event record with user id 0, can't be tapped.
  object->Get<VelnorButton>()->SetInteractable(data.UserId || data.NpcRankingId);
  // The first test keeps NPC rows, whose UserId is 0, from being marked as the player's own.
  frame->SetActive(data.UserId && data.UserId == *Model::GetDataStore<Model::UserDataStore>().UserId);
  imageLoad = ProfileIconLoader::LoadProfileIcon(data.ProfileIconReferenceId, data.ProfileIconCategory, *profileIcon);
}

}  // namespace Velnor
