#pragma once
#include "core/velnor.h"
#include "framework/singleton.h"

namespace Velnor {

// Starts the mixer, once for the whole run: MediaMiddlewareManager::Instance().
class MediaMiddlewareManager : public Singleton<MediaMiddlewareManager> {
 public:
  void OnCreate() override;
  bool IsInitialized() const { return isInitialized; }

 private:
  bool isInitialized = false;
};

}  // namespace Velnor
