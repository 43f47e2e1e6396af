#pragma once
#include <cstdint>

#include "common/velnor.h"

namespace Velnor::Development {

// Marks an object as a mock-up: logs a warning if it is created outside of a Mock... scene.
class MockPrefabChecker : public VorbexBase {
 public:
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, MockPrefabChecker);
};

// Memory in KiB: used by this process, and available on the machine.
struct NativeMemoryInfo {
  static int64_t GetUseMemorySize();
  static int64_t GetFreeMemorySize();
};

// Logs the sprites of all loaded scenes, with their texture coordinates.
struct OutputUIInfo {
  static void Output();
};

}  // namespace Velnor::Development
