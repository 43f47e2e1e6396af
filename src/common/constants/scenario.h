/*
 * Numbers for the category and series of scenarios and for emote icons.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::MasterConst {

// The number 2 is unused, so don't treat these as consecutive.
CONSTANTS(ScenarioCategory, Story = 1, Event = 3)
CONSTANTS(ScenarioSeries, Season1 = 1, Season2 = 2, Movie = 3)
CONSTANTS(EmoteIcon, Angry = 0, Annoy = 1, Discourage = 2, Fine = 3, Panick = 4, Surprise = 5, Sweat = 6)

}  // namespace Server::Const::MasterConst
