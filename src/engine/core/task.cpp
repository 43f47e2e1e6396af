#include "engine/core/task.h"

#include <deque>

namespace Engine {

static auto& ready = *new std::deque<std::shared_ptr<Wait>>;

std::exception_ptr Flow::Failure() const {
  try {
    throw;
  } catch (const Cancelled&) {
    return nullptr;
  } catch (const Destroyed&) {
    return home && !home->life ? nullptr : std::current_exception();
  } catch (...) {
    return std::current_exception();
  }
}

void Wait::End(std::exception_ptr reason) {
  if (std::exchange(hasEnded, true)) return LogException(reason);
  if (reason) failure = reason;
  const bool isCall = std::exchange(flow, nullptr);  // who awaits a call goes on at once, as if its lines stood there
  if (!awaiter) return;
  if (isCall) ready.push_front(shared_from_this());
  else ready.push_back(shared_from_this());
}

void Wait::Resume() {
  if (awaiter) std::exchange(awaiter, {}).resume();
}

void Wait::Cancel() {
  if (flow) flow->isCancelled = true;
  if (flow && flow->waitsFor) flow->waitsFor->Cancel();
  if (!flow) Resume();
}

void Wait::ResumeReady() {
  while (!ready.empty()) {
    const auto next = std::move(ready.front());
    ready.pop_front();
    next->Resume();
  }
}

Task<> AllOf(std::vector<Task<>> tasks) {
  for (auto& task : tasks) co_await std::move(task);
}

}  // namespace Engine
