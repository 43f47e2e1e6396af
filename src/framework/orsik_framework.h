#pragma once
#include <deque>
#include <string>
#include <vector>

#include "framework/singleton.h"

namespace Orsik {

// Where the game server is and what it shares with us. The values belong to the deployment, not to the program.
struct ServerProfile {
  std::string BaseUri, HashSecret, CryptoCommonKey;
  bool RequestEncryption = true;
  int TimeoutSeconds = 10;
  std::string FirstUri{};  // where it was, when it has sent us on to BaseUri
};

struct FrameworkSettings {
  std::vector<std::string> LocalMasters;  // the master tables that are shipped
  ServerProfile CurrentProfile;

  static FrameworkSettings& Object();
};

// Measures the frames in each half second.
class FrameRate : public Engine::Component {
 public:
  float Current() const { return current; }
  void SetFrameRate(int frameRate);
  void OnStart() override;
  void OnFrame() override;

 private:
  int defaultFrameRate = 60, frameCount = 0;
  double prevTime = 0;
  float current = 0;
};

// The framework's own object. It comes to life after the first scene has been loaded, and stays.
class OrsikFramework : public Singleton<OrsikFramework> {
 public:
  static void Init();
  static constexpr const char* PlatformId = "2";               // the desktop build calls itself Android everywhere

  Engine::Ref<Orsik::FrameRate> FrameRate;
  float GetCurrentFps() const { return FrameRate ? FrameRate->Current() : 0; }
  void OnCreate() override;
  void OnStart() override;

 private:
  void CheckAudioListeners();
};

// Keeps the last lines of the log, and passes each on to whoever kept it before.
class LogHandler {
 public:
  static constexpr std::size_t KeepLogLimit = 100;
  LogHandler();
  const std::deque<std::string>& Logs() const { return *logs; }

 private:
  std::shared_ptr<std::deque<std::string>> logs = std::make_shared<std::deque<std::string>>();  // the log may outlive this
};

}  // namespace Orsik
