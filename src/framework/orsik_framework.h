#pragma once
#include <deque>
#include <string>
#include <vector>

#include "framework/singleton.h"

namespace Orsik {

// Connection settings of the game server, including shared secrets. They come from the deployment, not from the source code.
struct ServerProfile {
  std::string BaseUri, HashSecret, CryptoCommonKey;
  bool RequestEncryption = true;
  int TimeoutSeconds = 10;
  std::string FirstUri{};  // original address; empty unless the server has redirected us to BaseUri
};

struct FrameworkSettings {
  std::vector<std::string> LocalMasters;  // names of the master tables that ship with the client
  ServerProfile CurrentProfile;

  static FrameworkSettings& Object();
};

// Sets the target frame rate, and measures the actual one every half second.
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

// Root object of the framework. Created by main(), and survives all scene changes.
class OrsikFramework : public Singleton<OrsikFramework> {
 public:
  static void Init();
  static constexpr const char* PlatformId = "2";               // Android: the desktop build identifies as that

  Engine::Ref<Orsik::FrameRate> FrameRate;
  float GetCurrentFps() const { return FrameRate ? FrameRate->Current() : 0; }
  void OnCreate() override;
  void OnStart() override;

 private:
  void CheckAudioListeners();
};

// Keeps the most recent log lines, except exceptions, and forwards every line to the previous handler.
class LogHandler {
 public:
  static constexpr std::size_t KeepLogLimit = 100;
  LogHandler();
  const std::deque<std::string>& Logs() const { return *logs; }

 private:
  std::shared_ptr<std::deque<std::string>> logs = std::make_shared<std::deque<std::string>>();  // the installed handler may outlive this
};

}  // namespace Orsik
