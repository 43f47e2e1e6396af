#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

CONSTANTS(GalleryBonusCategory, CharacterGet = 1, RankUp = 2, LimitBreak = 3, Evolution = 4)
// characters that a gallery bonus strengthens
CONSTANTS(GalleryBonusEffectCategory, Team = 1, Person = 2)
CONSTANTS(GalleryCountType, Character = 1, Still = 2)
// Cleared: the bonus can be received
CONSTANTS(UserGalleryBonusState, None = 0, Cleared = 1, Received = 2)

}  // namespace Server::Const::AppConst
