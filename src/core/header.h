#pragma once
#include "common/velnor.h"
#include "engine/core/stream.h"
#include "framework/events.h"

namespace Velnor {

NAMED_ENUM(HeaderType, HasDisplayName, NoBack, NonInteractive)  // NoBack: at home; NonInteractive: values only
NAMED_ENUM(HeaderTitleType, SmallImage, LargeImage, Text)

// The bar above all screens, which outlives them. Most say only its title, in their layout:  ConfigScene root header=HEADER_CONFIG
// Others find it with Events::GetReference<IHeader>().
struct IHeader {
  virtual ~IHeader() = default;
  virtual void Show(const std::string& title) = 0;  // as nearly every screen wants it: a title, the ways back and home

  virtual void ShowHeader() = 0;
  virtual void HideHeader() = 0;
  virtual void SetType(HeaderType type) = 0;
  virtual void SetDisplayName(const std::string& name, HeaderTitleType type = HeaderTitleType::LargeImage) = 0;
  virtual void SetActiveButtonsBackAndHome(bool isOn) = 0;
  virtual void ShowCrystalPlusButton() = 0;
  virtual void HideCrystalPlusButton() = 0;
  virtual void ShowVipIcon() = 0;
  virtual void HideVipIcon() = 0;
  virtual void ShowVuvoRenameIcon() = 0;  // until the next SetType
  virtual Stream<> OnClickVuvoRenameButton() const = 0;
  virtual Stream<> OnClickMenuButton() const = 0;

  // From one total of experience to another, through all levels between them; crystals that fly to their place.
  virtual Task<> PlayUserExpGaugeUp(int from, int to) = 0;
  virtual void ForcedCompleteLevelUp() = 0;
  virtual Task<> PlayGetCrystal(int count, Vec3 startWorldPos) = 0;
  virtual void ForcedCompleteGetCrystal() = 0;
};

}  // namespace Velnor
