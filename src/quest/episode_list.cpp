/*
 * Lays out quests as a street of shops and animates it. Show() fills one item per row, from right
 * to left, picks the next quest to play and puts the walker at its shop. Enter() fades the shops
 * in and plays the opening of a newly unlocked quest; after that, Show() plays it by itself when
 * the next quest changes. Presses leave as quest ids through the subjects connected in MakeItem().
 */
#include "quest/episode_list.h"

#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"

namespace Velnor {

using State = Server::Const::AppConst::EpisodeState;

static constexpr float step = 306, start = 24, walkerPlace = 42;  // layout units; walkerPlace: door of a shop, from its left edge

// Searches the decks in order and does not look at which one is selected. If the first deck has no
// known member, the first one found in a later deck is taken.
static std::string LeaderOfDeck() {
  for (auto& deck : Model::GetDataStore<Model::UserDeckDataStore>().List)
    for (const int64_t id : {deck.UserCharacterId1, deck.UserCharacterId2, deck.UserCharacterId3, deck.UserCharacterId4})
      if (const auto* leader = Model::GetDataStore<Model::Character::CharacterDataStore>().Characters->Find(UserCharacterId(id)))
        return (*leader)->AvatarName;
  return "";
}

EpisodeRow MakeRow(int id, const Quest& quest) {
  EpisodeRow row{.Id = id,
                 .No = quest.No,
                 .Name = quest.Name,
                 .Number = quest.ChapterNo ? TextManager::Format("COMMON_HYPHEN", quest.ChapterNo, quest.No) : std::to_string(quest.No),
                 .State = quest.State,
                 .Power = quest.TotalPower,
                 .Stamina = quest.ActionPoint,
                 .Drops = quest.Drops};
  for (auto& mission : quest.Missions)
    if (mission.Number >= 1 && mission.Number <= 3) row.Stars[mission.Number - 1] = mission.IsClear;
  return row;
}

void EpisodeViewItem::Show(const EpisodeRow& next, bool isNext) {
  row = next;
  // Relies on the order of EpisodeState: states from Cleared upwards count as done.
  const bool isDone = row.State >= State::Cleared, isScenario = !row.Power;
  object->name = std::to_string(row.Id);
  SetOpen(isNext);
  number->text = row.Number;
  number->color = isNext ? nextColor : otherColor;
  title->text = row.Name;
  newBadge->SetActive(row.State <= State::Unlocked && !row.IsMasked);
  clearTag->SetActive(row.State == State::Cleared);
  completeTag->SetActive(row.State == State::Complete);

  battleRoot->SetActive(!isScenario);
  storyRoot->SetActive(isScenario);
  received->SetActive(isDone);
  for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(row.Stars[i]);
  powerCount->text = TextManager::Format("COMMON_SET_COMMA", row.Power);
  useAbilityCount->text = std::to_string(row.Stamina);

  lockImage->SetActive(row.IsMasked);
  releaseCondition->object->SetActive(row.IsMasked);
  releaseCondition->text = row.Note;
  for (std::size_t i = 0; i < rewardIcons.size(); ++i) {
    const bool isShown = i < row.Drops.size();
    rewardIcons[i]->object->SetActive(isShown);
    if (isShown) rewardIcons[i]->Refresh(row.Drops[i], false);
  }
  Button().SetGrayout(row.IsMasked);
  // Has to follow SetGrayout(), whose tint it takes back for this label.
  releaseCondition->tint = Color();  // stays legible: no gray tint
}

// Sets a final state without animation. It stops running tweens and resets alpha and scale, so it
// also tidies up after a Shut() or Open() that was canceled halfway.
void EpisodeViewItem::SetOpen(bool isOpen) {
  shutter.Kill();
  light.Kill();
  open->object->SetActive(isOpen);
  open->alpha = 1;
  shut->SetActive(!isOpen);
  shut->transform.scale.y = 1;
}

Task<> EpisodeViewItem::Shut() {
  shut->SetActive(true);
  // The shutter grows from height 0 to 1 over the open shop, which SetOpen() hides only when it is
  // fully covered.
  shut->transform.scale.y = 0;
  shutter = Scale(shut, Vec3(1, 1, 1), 0.2f, Ease::InQuad);
  co_await shutter;
  SetOpen(false);
}

Task<> EpisodeViewItem::Open() {
  open->object->SetActive(true);
  open->alpha = 0;
  // Shutter and light end together, as 0.1 + 0.1 + 0.1 makes 0.3, so waiting for the light is
  // enough. The shop must be shut beforehand, or there is no shutter to raise.
  shutter = Scale(shut, Vec3(1, 0, 1), 0.3f);
  light = Sequence(this).Append(Fade(open, 1, 0.1f)).Append(Fade(open, 0.4f, 0.1f)).Append(Fade(open, 1, 0.1f));
  co_await light;
  SetOpen(true);
}

EpisodeViewItem& EpisodeList::MakeItem() {
  Object& made = Copy(*rowPrefab);
  made.SetActive(true);
  const Ref<EpisodeViewItem> item = made.Get<EpisodeViewItem>();
  // The row is read at the press, because Show() reuses items for other quests.
  item->Button().OnClick().Subscribe([this, item] {
    (item->Shown().IsMasked ? clickMask : click).Send(item->Shown().Id);
  }).AddTo(*this);
  item->detailsButton->OnClick().Subscribe([this, item] { clickDetails.Send(item->Shown().Id); }).AddTo(*this);
  items.push_back(item);
  return *item;
}

void EpisodeList::Show(const std::vector<EpisodeRow>& rows, bool isPlayedAgain) {
  // Comes first, because a running animation holds items, which are about to get other rows.
  unlocking = {};
  noContent->SetActive(rows.empty());
  rowPrefab->SetActive(false);
  const int count = static_cast<int>(rows.size());
  // Rows are sorted newest first, so this finds the newest quest that is open and not yet cleared.
  auto first = std::ranges::find_if(rows, [](auto& row) { return !row.IsMasked && row.State < State::Cleared; });
  if (first == rows.end() && isPlayedAgain) first = std::ranges::find(rows, false, &EpisodeRow::IsMasked);
  // 0 stands for no next quest. The old value is kept to notice below that another quest has
  // become the next one.
  const int before = std::exchange(next, first == rows.end() ? 0 : first->Id);
  for (int i = 0; i < count; ++i) {
    EpisodeViewItem& item = i < static_cast<int>(items.size()) ? *items[i] : MakeItem();
    item.object->SetActive(true);
    // Row 0 is the rightmost. With 3 rows, they are placed at 24 + 306 * 2 = 636, then 330, then
    // 24.
    item.object->transform.position.x = start + step * static_cast<float>(count - 1 - i);
    item.Show(rows[i], rows[i].Id == next);
  }
  // Surplus items are hidden and kept, so a longer list can use them again.
  for (std::size_t i = count; i < items.size(); ++i) items[i]->object->SetActive(false);
  dark->transform.position.x = start + step * static_cast<float>(count);
  const auto scroll = object->Get<ScrollArea>();
  scroll->content->transform.size.x = start + step * static_cast<float>(count) + 104;
  walker->Show(next ? LeaderOfDeck() : "");
  if (next) {
    Object& shop = *items[first - rows.begin()]->object;
    shop.SetIndex(walker->object->Index() - 1);  // in front of its neighbors, which its lantern overlaps
    walker->object->transform.position.x = shop.transform.position.x + walkerPlace;
  }
  // Scrolls only if the newest quest is another one than before, so a mere refresh keeps the
  // player's position.
  if (!rows.empty() && std::exchange(newest, rows[0].Id) != rows[0].Id) ScrollToNewest();
  // Before Enter() nothing is animated here; the screen passes the unlocked quest to Enter()
  // instead.
  if (hasEntered && next && before != next) unlocking = PlayUnlock(next);
}

Task<> EpisodeList::Enter(int opened) {
  hasEntered = true;
  // The walker comes in either way, since PlayUnlock() starts its walk itself.
  if (opened && opened == next) unlocking = PlayUnlock(opened);
  else walking = walker->WalkIn(step);
  Tween last;
  for (std::size_t i = 0; i < items.size(); ++i) {
    if (!items[i]->object->IsActive()) continue;
    const Ref<CanvasGroup> group = items[i]->object->Get<CanvasGroup>();
    group->alpha = 0;
    // Each shop starts 0.03 after its neighbor, so item 4 waits 0.12. The last active item ends
    // last, and waiting for it covers the others.
    last = Fade(group, 1, 0.18f).SetDelay(0.03f * static_cast<float>(i));
  }
  co_await NextFrame();  // now the map has its final size
  ScrollToNewest();
  if (last.IsPlaying()) co_await last;
}

// Scrolls to the right end, but keeps the next quest visible: harder quests to its right may still be locked.
void EpisodeList::ScrollToNewest() {
  const auto scroll = object->Get<ScrollArea>();
  const float overflow = scroll->Overflow().x;
  const auto shop = std::ranges::find_if(items, [this](auto& item) { return next && item->Shown().Id == next; });
  // With an overflow of 600 and the shop at 330, place is 330 - 24 = 306 and the position 0.51.
  // Without overflow, the division is skipped.
  const float place = shop == items.end() ? overflow : std::min(overflow, (*shop)->object->transform.position.x - start);
  scroll->SetPosition({overflow > 0 ? place / overflow : 1, 1});
}

// Animation for a newly unlocked quest: the previous shop closes, the walker leaves it, and the new shop opens.
Task<> EpisodeList::PlayUnlock(int opened) {
  const auto item = std::ranges::find_if(items, [=](auto& one) { return one->Shown().Id == opened; });
  if (item == items.end()) co_return;
  const Ref<EpisodeViewItem> shop = *item;
  // The following item is the older quest to the left. A hidden surplus item there does not count
  // as a neighbor.
  const bool isFirst = item + 1 == items.end() || !(*(item + 1))->object->IsActive();
  const Ref<EpisodeViewItem> before = isFirst ? Ref<EpisodeViewItem>() : *(item + 1);
  // Show() has already set the final state. This goes back to the one before, so that the change
  // can be played.
  shop->SetOpen(false);
  if (before) before->SetOpen(true);
  walking = walker->WalkIn(step);
  if (before) co_await before->Shut();
  co_await Delay(0.6f);
  co_await shop->Open();
}

}  // namespace Velnor
