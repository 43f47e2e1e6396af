#pragma once
#include <cstdint>

#include "common/velnor.h"

namespace Velnor::Development {

// Stands in every object that is a mock-up, and tells when one has got into a scene of the game.
class MockPrefabChecker : public VorbexBase {
 public:
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, MockPrefabChecker);
};

// In KiB, of this process and of the machine.
struct NativeMemoryInfo {
  static int64_t GetUseMemorySize();
  static int64_t GetFreeMemorySize();
};

// Writes into the log which pictures are shown, and where they lie on their pages.
struct OutputUIInfo {
  static void Output();
};

}  // namespace Velnor::Development
