#pragma once
#include <string>

// Services that a phone has and this device hasn't: each call is told in the log, and goes nowhere.
namespace Velnor {

// Counts from where players come, and what they do.
namespace AttributionManager {
struct Event {
  std::string Name, TransactionId{}, Currency{};
  double Revenue = 0;
};
void start();
void trackEvent(const Event& event);
}  // namespace AttributionManager

// Sends word of crashes.
namespace CrashReportManager {
void SetUserId(const std::string& publicUserId);  // whose they are; empty: nobody's yet
}

// Messages that reach the player while the game is closed.
namespace PushMessagingManager {
void InitPushMessaging();  // once; subscribes as the player has chosen in the settings
bool IsInitialized();
const std::string& DeviceToken();  // empty until the service has given one
void Subscribe();
void Unsubscribe();
}  // namespace PushMessagingManager

}  // namespace Velnor
