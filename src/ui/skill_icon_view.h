#pragma once
#include "ui/icon_loader.h"

namespace Velnor {

// Icon of a skill.
class SkillIconView : public Image {
 public:
  LAYOUT_OF(Image, SkillIconView);
  void SetIcon(const std::string& imageName) { picture = IconLoader::LoadBattleSkillIcon(imageName, *this); }

 private:
  Subscription picture;
};

}  // namespace Velnor
