#pragma once
#include "calls/network_model_base.h"
#include "common/text_manager.h"
#include "ui/grid/data_list.h"
#include "ui/overlay_text.h"

namespace Velnor {

// What is asked of the server for units of every kind. Screens read the result from the stores.
template <class Data>
class UnitNetworkModel : public NetworkModelBase {
 public:
  using Id = decltype(IdOf(std::declval<const Data&>()));
  using Ids = std::vector<Id>;

  // Whether it has happened; the player has been told why not. Nothing to do it for: nothing is sent.
  virtual Task<bool> RequestToggleLocked(Ids ids) = 0;
  virtual Task<bool> RequestToggleFavorite(Ids ids) = 0;
  virtual Task<bool> Sell(Ids ids, int gold) = 0;
  virtual Task<bool> RequestInventoryExpansion() = 0;  // by the next places of the box

  // Why one can't be chosen. A lock can be opened on the spot.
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
