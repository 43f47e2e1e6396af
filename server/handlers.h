#pragma once
#include "engine/base/random.h"
#include "game_server.h"
#include "net/endpoints/item.h"
#include "net/result_codes.h"

// Request handlers of the local server, one file for each area of the game:
//   server.On(Quest::QuestStartQuestPost, [](Player& player, const auto& request) { ... return StartQuestResponse{...}; });
// A handler without a Player parameter can be called before the login. If a handler throws Refused, the players' data stays unchanged.

struct Refused {
  int code;
};
inline void Require(bool isRight, int code) {
  if (!isRight) throw Refused{code};
}

// Refuses text that is empty, too long, or contains banned words or characters. `limit`: key of the game constant with the maximum length.
void RequireText(const std::string& text, const char* limit, bool hasBlanks);

// Return a function that adds the current advent quests or events to the data of the home screen. The function of FindEvents also
// ends the player's previous event if a new one has started.
std::function<void(Server::Models::GetHomeInfoResponse&)> FindAdventQuests(const GameServer& server);
std::function<void(Player&, Server::Models::GetHomeInfoResponse&)> FindEvents(const GameServer& server);
// The same for the list of quests that drop an item.
std::function<void(Player&, Server::Models::GetItemPlaceResponse&)> FindAdventPlaces(const GameServer& server);
std::function<void(Player&, Server::Models::GetItemPlaceResponse&)> FindEventPlaces(const GameServer& server);
// FindGachas: the gachas open to a player. FindExchanges: whether a player's event points suffice for an item in the shops of these events.
std::function<Orsik::Network::List<Server::Models::Gacha>(const Player&)> FindGachas(const GameServer& server);
std::function<bool(Player&, const Orsik::Network::List<Server::Models::EventQuestSchedule>& events)> FindExchanges(
    const GameServer& server);

bool CanClaimPvpReward(const Player& player);  // the daily one
// Returns a function that adds a player's PvP record to his profile.
std::function<void(const Player&, Server::Models::GetUserProfileResponse&)> FindPvpProfile(GameServer& server);

int FindBattlePower(const Player& player);  // of the strongest PvP team

// Update the progress of missions and gallery bonuses. `path`: endpoint of the request that has just been handled.
void CountMissions(Player& player, std::string_view path);
void CountGalleryBonuses(Player& player);

void RegisterAdventQuestHandlers(GameServer& server);
void RegisterCharacterHandlers(GameServer& server);
void RegisterDailyQuestHandlers(GameServer& server);
void RegisterEventQuestHandlers(GameServer& server);
void RegisterGachaHandlers(GameServer& server);
void RegisterGalleryHandlers(GameServer& server);
void RegisterHomeHandlers(GameServer& server);
void RegisterHousingHandlers(GameServer& server);
void RegisterItemHandlers(GameServer& server);
void RegisterMissionHandlers(GameServer& server);
void RegisterPresentHandlers(GameServer& server);
void RegisterProfileHandlers(GameServer& server);
void RegisterPvpHandlers(GameServer& server);
void RegisterQuestHandlers(GameServer& server);
void RegisterShopHandlers(GameServer& server);
void RegisterStillHandlers(GameServer& server);
void RegisterVipHandlers(GameServer& server);

void KeepLast(auto& history, std::ptrdiff_t most) {
  history.erase(history.begin(), history.end() - std::min(std::ssize(history), most));
}

// Weighted random choice. Returns the end if all weights are 0.
auto DrawByWeight(const auto& all, auto weight) {
  int total = 0;
  for (auto& one : all) total += std::invoke(weight, one);
  int lot = Engine::Random::Range(0, total);
  return std::ranges::find_if(all, [&](auto& one) { return (lot -= std::invoke(weight, one)) < 0; });
}

// A missing start or end means no limit.
inline bool IsOpen(std::optional<Engine::DateTime> start, std::optional<Engine::DateTime> end) {
  const auto now = Engine::DateTime::Now();
  return (!start || *start <= now) && (!end || now < *end);
}
bool IsOpen(const auto& row) { return IsOpen(row.StartAt, row.EndAt); }
template <class Row>
Orsik::Network::List<Row> FindOpen(Orsik::Network::List<Row> rows) {
  std::erase_if(rows, [](auto& row) { return !IsOpen(row); });
  return rows;
}

// Repeats limited-time content every 14 days, by moving the dates of its rows. Rows without a start or an end stay as they are.
template <class Row>
Orsik::Network::List<Row> MoveDates(Orsik::Network::List<Row> rows) {
  constexpr int64_t fortnight = 14 * Engine::TimeSpan::perDay;
  for (auto& row : rows) {
    const std::optional<Engine::DateTime> start = row.StartAt, end = row.EndAt;
    if (!start || !end) continue;
    const Engine::TimeSpan shift{(Engine::DateTime::Now() - *start).ticks / fortnight * fortnight};
    row.StartAt = *start + shift;
    row.EndAt = *end + shift;
    if constexpr (requires { row.DisplayStartAt; }) {
      row.DisplayStartAt = row.DisplayStartAt + shift;
      row.DisplayEndAt = row.DisplayEndAt + shift;
    }
  }
  return rows;
}

template <class T>
void AddChanged(Orsik::Network::List<T>& reply, const Orsik::Network::List<T>& before, const Orsik::Network::List<T>& now) {
  std::map<int64_t, const T*> known;
  for (auto& one : before) known[one.Id] = &one;
  for (auto& one : now) {
    const auto same = known.find(one.Id);
    if (same == known.end() || Orsik::Network::ToJson(*same->second) != Orsik::Network::ToJson(one)) reply.push_back(one);
  }
}
// Called for each member of a response. If the handler has left it empty, these functions fill it with the player's data of the same type:
// a list with the records that the request has changed, a single record with its current value.
template <class T>
void FillIn(Orsik::Network::List<T>& reply, Player& before, Player& now) {
  if constexpr (requires(T one) { one.Id; })
    if (const auto* things = FindMember<Orsik::Network::List<T>>(now); things && reply.empty())
      AddChanged(reply, *FindMember<Orsik::Network::List<T>>(before), *things);
}
inline void FillIn(Orsik::Network::List<Server::Models::UserMissionList>& reply, Player& before, Player& now) {
  if (reply.empty()) AddChanged(reply, before.ListMissions(), now.ListMissions());
}
// The client replaces all its decks with this list, so the list is always complete.
inline void FillIn(Orsik::Network::List<Server::Models::UserDeck>& reply, Player&, Player& now) { reply = now.Holdings->UserDecks; }
template <class R>
void FillIn(Orsik::Network::Record<R>& reply, Player&, Player& now) {
  if (reply) return;
  if (const auto* record = FindMember<Orsik::Network::Record<R>>(now)) reply = *record;
}
// Only the handler knows which presents belong in its response.
inline void FillIn(Orsik::Network::List<Server::Models::UserDeliveryItem>&, Player&, Player&) {}
void FillIn(auto&, Player&, Player&) {}

// Sends an empty list as [] instead of null, which the client takes for missing data.
template <class T>
void SendList(Orsik::Network::List<T>& list) {
  if (list.IsNull()) list = std::vector<T>();
}
void SendList(auto&) {}

template <class Request, class Response>
void GameServer::On(const Server::Endpoint<Request, Response>& endpoint, auto handler) {
  using namespace Orsik::Network;
  constexpr bool isOfPlayer = std::invocable<decltype(handler), Player&, const Request&> ||
                              (!WireRecord<Request> && !std::invocable<decltype(handler)>);
  handlers[endpoint.path] = {isOfPlayer, [this, handler, path = std::string_view(endpoint.path)](
                                             std::string_view json, Player* player, Player* before) {
    Response reply;
    if constexpr (WireRecord<Request>) {
      const Record<Request> request = FromJson<Request>(json);
      if constexpr (isOfPlayer) reply = handler(*player, *request);
      else reply = handler(*request);
    } else {
      if constexpr (isOfPlayer) reply = handler(*player);
      else reply = handler();
    }
    if (isOfPlayer) CountMissions(*player, path);
    reply.EachMember([&](auto&... members) {
      if (isOfPlayer) (FillIn(members, *before, *player), ...);
      (SendList(members), ...);
    });
    if (!responseFuzzer) return ToJson(reply);
    responseFuzzer->Change(path, reply, path.find("/get_") == path.npos ? before : nullptr);
    return responseFuzzer->LeaveOut(ToJson(reply));
  }};
}
