/*
 * Adds the victory pose to the overview of a character and shows it when strengthening brings a
 * level-up. SetData() has to run first, because it derives the name of that image and starts
 * loading it before the animation needs it.
 */
#pragma once
#include "datastore/character_data.h"
#include "ui/facts.h"
#include "unit/status_overview.h"

namespace Velnor {

class CharacterStatusOverviewView : public StatusOverview<CharacterDataSender, Model::Character::CharacterData> {
 public:
  LAYOUT_OF(StatusOverview, CharacterStatusOverviewView);

  void SetData(const Model::Character::CharacterData& data) {
    StatusOverview::SetData(data);
    victoryImage = IconLoader::InPose(data.Image, "victory");
    imageLoad = IconLoader::Preload(ImageKind::CharacterCardImage, victoryImage);
  }
  Task<> PlayStrengthenAnimation(bool isLevelUp) {
    if (isLevelUp) target->Show({.Image = victoryImage});  // until the next SetData()
    return StatusOverview::PlayStrengthenAnimation(isLevelUp);
  }

 private:
  std::string victoryImage;
  Subscription imageLoad;  // keeps the image loaded, also for GrowthPlayView
};

}  // namespace Velnor
