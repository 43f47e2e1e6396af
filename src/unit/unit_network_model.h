#pragma once
#include "calls/network_model_base.h"
#include "common/text_manager.h"
#include "ui/grid/data_list.h"
#include "ui/overlay_text.h"

namespace Velnor {

// Requests that exist for all kinds of units. Screens read the results from the data stores.
template <class Data>
class UnitNetworkModel : public NetworkModelBase {
 public:
  using Id = decltype(IdOf(std::declval<const Data&>()));
  using Ids = std::vector<Id>;

  // Return whether the request succeeded. Errors have already been shown to the player. Without ids, nothing is sent; returns false.
  virtual Task<bool> RequestToggleLocked(Ids ids) = 0;
  virtual Task<bool> RequestToggleFavorite(Ids ids) = 0;
  virtual Task<bool> Sell(Ids ids, int gold) = 0;
  virtual Task<bool> RequestInventoryExpansion() = 0;  // buys more slots; number and price are constants of the game

  // Explains why a unit can't be selected. If it is locked, offers to unlock it.
  void Explain(const Refusal<Data>& refusal, Id id) {
    if (refusal.unlock) Unlock(this, refusal.unlock(), id).Forget();
    else OverLayText::Show(Text(refusal.UnselectableMessage));
  }

  void Initialize() override { isInitialized = true; }

 protected:
  static Models::List<int64_t> Numbers(const auto& ids) {
    Models::List<int64_t> numbers;
    for (auto id : ids) numbers.push_back(id.Value);
    return numbers;
  }
  template <class Request, class Response>
  Task<bool> Toggle(Ids ids, Server::Endpoint<Request, Response> call) {
    if (ids.empty()) co_return false;
    const auto reply = co_await CallApi(Request{Numbers(ids)}, call);
    if (reply) UpdateHoldings(*reply.Data);
    co_return bool(reply);
  }

 private:
  static Task<> Unlock(Ref<UnitNetworkModel> self, Task<bool> answer, Id id) {
    if (co_await std::move(answer)) co_await self->RequestToggleLocked({id});
  }
};

}  // namespace Velnor
