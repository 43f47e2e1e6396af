#pragma once
#include "common/velnor.h"
#include "engine/core/stream.h"
#include "framework/events.h"

namespace Velnor {

NAMED_ENUM(HeaderType, HasDisplayName, NoBack, NonInteractive)  // NoBack: home screen; NonInteractive: only displays values
NAMED_ENUM(HeaderTitleType, SmallImage, LargeImage, Text)

// Header bar, shared by all screens. Most of them only set its title, in their layout:  ConfigScene root header=HEADER_CONFIG
// Others access it by Events::GetReference<IHeader>().
struct IHeader {
  virtual ~IHeader() = default;
  virtual void Show(const std::string& title) = 0;  // usual setup: title, back and home button

  virtual void ShowHeader() = 0;
  virtual void HideHeader() = 0;
  virtual void SetType(HeaderType type) = 0;
  virtual void SetDisplayName(const std::string& name, HeaderTitleType type = HeaderTitleType::LargeImage) = 0;
  virtual void SetActiveButtonsBackAndHome(bool isOn) = 0;
  virtual void ShowCrystalPlusButton() = 0;
  virtual void HideCrystalPlusButton() = 0;
  virtual void ShowVipIcon() = 0;
  virtual void HideVipIcon() = 0;
  virtual void ShowVuvoRenameIcon() = 0;  // hidden by the next SetType()
  virtual Stream<> OnClickVuvoRenameButton() const = 0;
  virtual Stream<> OnClickMenuButton() const = 0;

  // Animations. The experience gauge rises from one total to another, level by level; crystals fly to their counter. ForcedComplete...()
  // skips to the end.
  virtual Task<> PlayUserExpGaugeUp(int from, int to) = 0;
  virtual void ForcedCompleteLevelUp() = 0;
  virtual Task<> PlayGetCrystal(int count, Vec3 startWorldPos) = 0;
  virtual void ForcedCompleteGetCrystal() = 0;
};

}  // namespace Velnor
