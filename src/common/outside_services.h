#pragma once
#include <string>

// Stubs for services that only phones have. Each call is logged and does nothing else.
namespace Velnor {

// Marketing statistics: which campaigns players come from, and what they do in the game.
namespace AttributionManager {
struct Event {
  std::string Name, TransactionId{}, Currency{};
  double Revenue = 0;
};
void start();
void trackEvent(const Event& event);
}  // namespace AttributionManager

// Crash reports.
namespace CrashReportManager {
void SetUserId(const std::string& publicUserId);  // empty: not known yet
}

// Push notifications.
namespace PushMessagingManager {
void InitPushMessaging();  // called once; subscribes unless the player has disabled it in the settings
bool IsInitialized();
const std::string& DeviceToken();  // empty until the service has assigned one
void Subscribe();
void Unsubscribe();
}  // namespace PushMessagingManager

}  // namespace Velnor
