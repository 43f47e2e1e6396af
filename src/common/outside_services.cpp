/*
 * Writes log lines in place of calls to attribution, crash report and push services. A little
 * state lasts between calls: the focus subscription, the last user id and the initialization flag.
 * InitPushMessaging sets its flag, reads the saved notification setting and then takes the same
 * Subscribe or Unsubscribe path that is open to other callers.
 */
#include "common/outside_services.h"

#include "common/storage_key.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "framework/files/save_utility.h"

namespace Velnor {

using Engine::Format;
using Engine::LogInfo;

void AttributionManager::start() {
  // The object is deliberately never deleted, so no destructor runs for it while the program
  // exits.
  static auto& focus = *new Engine::Subscription;
  // Skip(1) drops the first value, so only later changes of the focus are logged as resume or
  // pause.
  focus = Engine::Input::hasWindowFocus.Skip(1).Subscribe([](bool hasFocus) {
    LogInfo(hasFocus ? "attribution: resume" : "attribution: pause");
  });
  LogInfo("attribution: start");
}
void AttributionManager::trackEvent(const Event& event) {
  LogInfo(Format("attribution: {0} price={1}, code={2}, transactionId={3}", event.Name, event.Revenue, event.Currency,
                 event.TransactionId));
}

// Calls with "", "A1", "A1" and "" log the default message, then the id A1, then nothing twice,
// since neither a repeated nor an empty id replaces a known one.
void CrashReportManager::SetUserId(const std::string& publicUserId) {
  static std::string& current = *new std::string;
  if (publicUserId.empty() && current.empty())
    return LogInfo("[Velnor CrashReportManager] ユーザデータが見つからなかったのでデフォルトのUserIDを使用します");
  if (publicUserId.empty() || publicUserId == current) return;  // keeps the last known id
  current = publicUserId;
  LogInfo("[Velnor CrashReportManager] UserID[" + current + "]を使用します");
}

static bool isInitialized = false;
void PushMessagingManager::InitPushMessaging() {
  if (isInitialized) return Engine::LogWarning("push messages: already initialized");
  isInitialized = true;
  LogInfo("push messages: ask for permission");
  // The default `true` subscribes players who have no saved setting yet.
  if (VelnorSaveUtility::LoadOrDefault(StorageKey::AdminNotificationSettingKey, true)) Subscribe();
  else Unsubscribe();
}
bool PushMessagingManager::IsInitialized() { return isInitialized; }
const std::string& PushMessagingManager::DeviceToken() {
  static const std::string& none = *new std::string;
  return none;
}

static constexpr const char* topics[] = {"NEWS", "Android"};
void PushMessagingManager::Subscribe() {
  for (auto topic : topics) LogInfo(std::string("push messages: subscribe ") + topic);
}
void PushMessagingManager::Unsubscribe() {
  for (auto topic : topics) LogInfo(std::string("push messages: unsubscribe ") + topic);
}

}  // namespace Velnor
