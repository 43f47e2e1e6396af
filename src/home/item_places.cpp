/*
 * Finds the places where an item can be obtained and turns each into a row that opens the matching
 * screen or explains why it is locked. ItemPlacesView gets its rows from FindItemPlaces, and each
 * row then works out its title and lock state through FindPlaceQuest or FindShop. What differs
 * between categories is mostly in the kinds table. FindItemPlaces drops places without an entry
 * there, which lets the code behind the buttons dereference KindOf unchecked.
 */
#include "home/item_places.h"

#include "common/constants/items.h"
#include "common/constants/quests.h"
#include "common/date_time_utility.h"
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/item_get_place_data_store.h"
#include "datastore/shop_data_store.h"
#include "framework/infinite_scroll_view.h"
#include "home/routes.h"
#include "media/sound_manager.h"
#include "quest/quest.h"
#include "ui/overlay_text.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Server::Models::ItemPlace;
using Kind = AppConst::ItemPlaceCategories;
using Number = MasterConst::SceneNumber;

// Properties that all places of a category share.
struct PlaceKind {
  int category;
  AppConst::QuestType quest;  // unused for shops and PvP
  Number screen;              // opened with the place's id; None: opens the list that contains the quest
  const char* locked;         // text key of the message for locked places
};
// Advent and event quests have no screen here because GoTo opens their list by schedule and
// difficulty, which it takes from FindPlaceQuest.
static constexpr PlaceKind kinds[] = {
    {Kind::Quest, AppConst::QuestType::QuestStory, Number::StoryQuestEpisode, "ITEM_LIST_NOT_TRANSITION_QUEST"},
    {Kind::DailyQuest, AppConst::QuestType::DailyQuestStory, Number::DailyDifficulty, "ITEM_LIST_NOT_TRANSITION_DAILY_QUEST"},
    {Kind::AdventQuest, AppConst::QuestType::AdventQuestStory, Number::None, "ITEM_LIST_NOT_TRANSITION_ADVENT_QUEST"},
    {Kind::EventQuest, AppConst::QuestType::EventQuestStory, Number::None, "ITEM_LIST_NOT_TRANSITION_EVENT_QUEST"},
    {Kind::Pvp, {}, Number::PvpTop, "ITEM_LIST_NOT_TRANSITION_PVP"},
    {Kind::Shop, {}, Number::Shop, "ITEM_LIST_NOT_TRANSITION_SHOP"}};

static const PlaceKind* KindOf(const ItemPlace& place) {
  const auto found = std::ranges::find(kinds, place.FunctionCategory, &PlaceKind::category);
  return found == std::end(kinds) ? nullptr : found;
}
// Relies on the numeric order of the categories: the quest categories must not exceed EventQuest,
// and PvP and shops must lie above it.
static bool IsQuest(const ItemPlace& place) { return place.FunctionCategory <= Kind::EventQuest; }

// The store keeps ownership, so use the pointer at once and don't hold it across an update of the
// shops. Null means that the shop isn't in the player's list.
static const Model::IShopData* FindShop(int id) {
  for (auto& shop : *GetDataStore<Model::ShopDataStore>().Shops)
    if (shop->Id == id) return shop.get();
  return nullptr;
}

// Returns true if the daily quest can only be played on another weekday.
static bool IsOfOtherDay(int dailyQuestId) {
  const auto& store = GetDataStore<Model::DailyQuestDataStore>();
  // Both lookups are dereferenced directly, so the quest and its schedule must be in the store.
  // The weekday comes from the server's time, not from the device.
  const auto* quest = store.Quests->Find(MasterDailyQuestId(dailyQuestId));
  const auto* schedule = store.Schedules->Find(MasterDailyQuestScheduleId((*quest)->DailyQuestScheduleId));
  return (*schedule)->IsOfOtherDay(DateTimeUtility::GetDayOfWeek(Model::ServerNow()));
}

// The defaults stand for a quest that wasn't found: callers use value_or(PlaceQuest()) and get
// empty texts and a closed state.
struct PlaceQuest {
  std::string Where, No, Name;  // No: chapter and number, only in the story
  int ScheduleId = 0, Difficulty = 0;
  bool IsOpen = false;
};

// Events and advents are looked up in the response that listed the places, since the data stores of their screens may contain others.
static std::optional<PlaceQuest> FindPlaceQuest(const ItemPlace& place) {
  const auto& sent = GetDataStore<Model::Item::ItemGetPlaceDataStore>();
  const int id = place.FunctionReferenceId;
  // The schedule must be running and the quest unlocked. If the player has a record, its state
  // decides; otherwise the quest is open only if no other quest unlocks it. Without a record,
  // unlockedBy 0 means open and 12 means closed.
  const auto isOpen = [](const auto& schedule, const auto* own, int unlockedBy) {
    return DateTimeUtility::WithinPeriod(schedule.StartAt, Model::ServerNow(), schedule.EndAt) &&
           (own ? own->State > AppConst::EpisodeState::Hide : !unlockedBy);
  };
  if (place.FunctionCategory == Kind::EventQuest) {
    const auto* quest = sent.EventQuestEpisodeDict.Find(id);
    const auto* schedule = quest ? sent.EventQuestScheduleDict.Find(quest->EventQuestScheduleId) : nullptr;
    if (!schedule) return {};
    const auto* own = GetDataStore<Model::EventQuestDataStore>().UserEventQuestEpisodes->Find(id);
    // Where brings its own trailing space, so an empty one leaves no gap in the title.
    return PlaceQuest{schedule->Name + " ", "", quest->Name, schedule->Id, quest->Difficulty,
                      isOpen(*schedule, own, quest->UnlockEventQuestEpisodeId)};
  }
  if (place.FunctionCategory == Kind::AdventQuest) {
    const auto* quest = sent.AdventQuestDict.Find(id);
    const auto* schedule = quest ? sent.AdventQuestScheduleDict.Find(quest->AdventScheduleId) : nullptr;
    if (!schedule) return {};
    const auto* own = GetDataStore<Model::AdventQuestDataStore>().Quests->Find(id);
    return PlaceQuest{"", "", schedule->Name, schedule->Id, quest->Difficulty, isOpen(*schedule, own, quest->UnlockAdventQuestId)};
  }
  // Only story and daily quests get this far. KindOf must not be null here, which the filter in
  // FindItemPlaces ensures for its rows.
  const auto quest = FindQuest({.Type = KindOf(place)->quest, .QuestId = id});
  if (!quest) return {};
  const std::string where = quest->SeasonName.empty() ? "" : quest->SeasonName + " ";
  const std::string no = quest->ChapterNo ? TextManager::Format("COMMON_HYPHEN", quest->ChapterNo, quest->No) + " " : "";
  // The category is tested first because IsOfOtherDay looks the id up among the daily quests,
  // where the id of a story quest would be meaningless.
  const bool isClosed = quest->State == AppConst::EpisodeState::Hide || (place.FunctionCategory == Kind::DailyQuest && IsOfOtherDay(id));
  return PlaceQuest{where, no, quest->Name, 0, quest->Difficulty, !isClosed};
}

std::string TitleOfPlace(const ItemPlace& place) {
  if (place.FunctionCategory == Kind::Pvp) return Text("ITEM_LIST_CATEGORY_PVP");
  if (place.FunctionCategory == Kind::Shop) {
    const auto* shop = FindShop(place.FunctionReferenceId);
    return shop ? std::string(shop->Name) : Text("ITEM_LIST_CATEGORY_SHOP");
  }
  const auto quest = FindPlaceQuest(place).value_or(PlaceQuest());
  return TextManager::Format("ITEM_LIST_GET_PLACE_DESCRIPTION", "【" + quest.Where, quest.No, DifficultyName(quest.Difficulty) + "】\n",
                             quest.Name);
}

static bool IsOpen(const ItemPlace& place) {
  if (place.FunctionCategory == Kind::Shop) return FindShop(place.FunctionReferenceId);
  // PvP isn't a quest and so counts as open. A quest that can't be found counts as closed.
  return !IsQuest(place) || FindPlaceQuest(place).value_or(PlaceQuest()).IsOpen;
}

std::vector<ItemPlace> FindItemPlaces(int itemId) {
  // Two lists keep the store's order within each group: closed 1, open 2, closed 3, open 4 come
  // out as 2, 4, 1, 3.
  std::vector<ItemPlace> open, closed;
  for (auto& place : GetDataStore<Model::Item::ItemGetPlaceDataStore>().ItemPlaceList) {
    // A reference id of 0 excludes a place whatever its category.
    if (place.ItemId != itemId || !place.FunctionReferenceId || !KindOf(place)) continue;
    if (IsQuest(place) && !FindPlaceQuest(place)) continue;
    (IsOpen(place) ? open : closed).push_back(place);
  }
  open.insert(open.end(), closed.begin(), closed.end());
  return open;
}

static void GoTo(const ItemPlace& place) {
  const PlaceKind& kind = *KindOf(place);
  if (kind.screen != Number::None) return ChangeSceneFromNumber(kind.screen, place.FunctionReferenceId).Forget();
  // Looked up again at the click. If the quest can no longer be found, nothing happens.
  if (const auto quest = FindPlaceQuest(place))
    GoToList({.Type = kind.quest, .ScheduleId = quest->ScheduleId, .Difficulty = AppConst::Difficulty(quest->Difficulty)});
}

void ItemListScrollDetailItemView::OnStart() {
  TypedViewBase::OnStart();
  // The handlers read the place member when clicked, so a row that Refresh fills with another
  // place needs no new subscriptions.
  transitionButton->OnClick().Subscribe([this] { GoTo(place); }).AddTo(*this);
  lockButton->OnClick().Subscribe([this] {
    PlaySE(SEType::SeNg);
    OverLayText::Show(Text(KindOf(place)->locked));
  }).AddTo(*this);
}

void ItemListScrollDetailItemView::Refresh(const ItemPlace& next) {
  place = next;
  placeObtainTitle->text = TitleOfPlace(place);
  // Evaluated once per refresh: exactly one of the two buttons is active, and a schedule that ends
  // later doesn't switch them until the next refresh.
  const bool isOpen = IsOpen(place);
  transitionButton->object->SetActive(isOpen);
  lockButton->object->SetActive(!isOpen);
}

void ItemPlacesView::Refresh(const MasterItemId& item) {
  auto rows = FindItemPlaces(item.Value);
  // Must come before the next line, which moves the rows away.
  nothing->SetActive(rows.empty());
  object->Get<InfiniteScrollView>()->Refresh(std::move(rows));
}

}  // namespace Velnor
