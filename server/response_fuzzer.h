#pragma once
#include <algorithm>
#include <random>

#include "player.h"

// Response fuzzer for tests: varies responses in ways that the protocol allows. It omits optional and unchanged data, shuffles lists,
// and replaces some ids by ones that are missing from the client's master tables. The endpoint and the seed determine the changes.
class ResponseFuzzer {
 public:
  explicit ResponseFuzzer(uint32_t seed) : seed(seed) {}

  // `before`: the player's data before the request; null if the request only reads data, since such a response has to be complete.
  template <class Reply>
  void Change(std::string_view path, Reply& reply, Player* before) {
    generator.seed(static_cast<uint32_t>(std::hash<std::string_view>()(path)) + seed);
    reply.EachMember([&](auto&... members) { (ChangeMember(members, before, sizeof...(members) == 1), ...); });
    if constexpr (requires { reply.MonthlyPaymentLimit; })
      if (Turn()) reply.MonthlyPaymentLimit.reset();
  }
  std::string LeaveOut(std::string json);  // removes some of the members that are null

 private:
  bool Turn() { return generator() % 2; }  // coin flip

  // Removes a record that the request hasn't changed, and for some endpoints a changed `User` too, but never the only member.
  template <class R>
  void ChangeMember(Orsik::Network::Record<R>& record, Player* before, bool isOnlyMember) {
    if (!before || isOnlyMember || !record) return;
    const auto* known = FindMember<Orsik::Network::Record<R>>(*before);
    if (!known) return;
    const bool isSame = Orsik::Network::ToJson(*known) == Orsik::Network::ToJson(record);
    if (isSame || (std::is_same_v<R, Server::Models::User> && Turn())) record = {};
  }
  template <class R>
  void ChangeMember(Orsik::Network::List<R>& list, Player* before, bool isOnlyMember) {
    if constexpr (std::is_same_v<R, Server::Models::UserDeck>)
      if (before && !isOnlyMember && Orsik::Network::ToJson(before->Holdings->UserDecks) == Orsik::Network::ToJson(list)) list.clear();
    if constexpr (Orsik::Network::WireRecord<R>) {
      for (R& one : list) Rename(one);
      if constexpr (!isInOrder<R>) std::ranges::shuffle(list, generator);
    }
    if (list.empty() && Turn()) list = {};
  }
  void ChangeMember(auto&, Player*, bool) {}

  // Replaces some ids by unknown ones. An id is replaced either in all responses or in none.
  void Rename(auto& one) {
    if constexpr (requires { one.CharacterId; }) RenameId(one.CharacterId);
    if constexpr (requires { one.StillId; }) RenameId(one.StillId);
    if constexpr (requires { one.ItemId; }) RenameId(one.ItemId);
    if constexpr (requires { one.InteriorId; }) RenameId(one.InteriorId);
    if constexpr (requires { one.CategoryId; one.ReferenceId; })
      if (one.CategoryId != Server::Const::AppConst::Category::Currency) RenameId(one.ReferenceId);
    if constexpr (requires { one.ProfileIconReferenceId; }) RenameId(one.ProfileIconReferenceId);
  }
  void RenameId(int32_t& id);

  // Lists that are never shuffled, since the client relies on their order.
  template <class R>
  static constexpr bool isInOrder =
      std::is_same_v<R, Server::Models::UserDeliveryItem> || std::is_same_v<R, Server::Models::PurchaseHistoryObject> ||
      std::is_same_v<R, Server::Models::ConsumeCurrencyHistoryObject> || std::is_same_v<R, Server::Models::UserGachaHistory>;

  uint32_t seed;
  std::mt19937 generator;
};
