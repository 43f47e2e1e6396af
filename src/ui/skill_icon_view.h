#pragma once
#include "ui/icon_loader.h"

namespace Velnor {

// Icon of a skill.
class SkillIconView : public Image {
 public:
  LAYOUT_OF(Image, SkillIconView);
  void SetIcon(const std::string& imageName) { imageLoad = IconLoader::LoadBattleSkillIcon(imageName, *this); }

 private:
  Subscription imageLoad;
};

}  // namespace Velnor
