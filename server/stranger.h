#pragma once
#include <algorithm>
#include <random>

#include "player.h"

// Changes replies into what another server might say that knows the protocol, and not this client: what may be missing is, only what
// a call has changed is told, records come in another order, and some things are newer than the client's tables. Each call is answered in
// its own manner, and in another one for each seed.
class Stranger {
 public:
  explicit Stranger(uint32_t seed) : seed(seed) {}

  // `before` is the player before a call that changes something; none for a call that asks for all there is.
  template <class Reply>
  void Change(std::string_view path, Reply& reply, Player* before) {
    lots.seed(static_cast<uint32_t>(std::hash<std::string_view>()(path)) + seed);
    reply.EachMember([&](auto&... members) { (ChangeMember(members, before, sizeof...(members) == 1), ...); });
    if constexpr (requires { reply.MonthlyPaymentLimit; })
      if (Turn()) reply.MonthlyPaymentLimit.reset();
  }
  std::string LeaveOut(std::string json);  // some of what is null

 private:
  bool Turn() { return lots() % 2; }

  // What hasn't changed is missing, and for some calls the account too; but no reply says nothing.
  template <class R>
  void ChangeMember(Orsik::Network::Record<R>& record, Player* before, bool isAll) {
    if (!before || isAll || !record) return;
    const auto* known = FindMember<Orsik::Network::Record<R>>(*before);
    if (!known) return;
    const bool isSame = Orsik::Network::ToJson(*known) == Orsik::Network::ToJson(record);
    if (isSame || (std::is_same_v<R, Server::Models::User> && Turn())) record = {};
  }
  template <class R>
  void ChangeMember(Orsik::Network::List<R>& list, Player* before, bool isAll) {
    if constexpr (std::is_same_v<R, Server::Models::UserDeck>)
      if (before && !isAll && Orsik::Network::ToJson(before->Holdings->UserDecks) == Orsik::Network::ToJson(list)) list.clear();
    if constexpr (Orsik::Network::WireRecord<R>) {
      for (R& one : list) Rename(one);
      if constexpr (!isInOrder<R>) std::ranges::shuffle(list, lots);
    }
    if (list.empty() && Turn()) list = {};
  }
  void ChangeMember(auto&, Player*, bool) {}

  // The same things have always the same new ids.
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

  // The player has chosen their order, or they are shown as they come.
  template <class R>
  static constexpr bool isInOrder =
      std::is_same_v<R, Server::Models::UserDeliveryItem> || std::is_same_v<R, Server::Models::PurchaseHistoryObject> ||
      std::is_same_v<R, Server::Models::ConsumeCurrencyHistoryObject> || std::is_same_v<R, Server::Models::UserGachaHistory>;

  uint32_t seed;
  std::mt19937 lots;
};
