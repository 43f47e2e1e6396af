/*
 * Numbers the overall state of the tutorial and the steps within it. Names that share a number,
 * such as FinishBattle and StartDownload = 130, are equal when compared and can't both be cases of
 * one switch. The skip steps, 131 to 139, lie between StartDownload and FinishDownload = 150.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

CONSTANTS(TutorialState, Initial = 0, Running = 1, Completed = 2)

}  // namespace Server::Const::AppConst

namespace Server::Const::MasterConst {

// The end of one step is the start of the next.
CONSTANTS(TutorialId, FinishInputName = 110, StartBattle = 110, FinishBattleTutorial1 = 121, FinishBattleTutorial2 = 122,
          FinishBattleTutorial3 = 123, FinishBattleTutorial4 = 124, FinishBattleTutorial5 = 125, FinishBattleTutorial6 = 126,
          FinishBattleTutorial7 = 127, FinishBattle = 130, StartDownload = 130, SkipFromInputName = 131,
          SkipFromBattleTutorialStart = 132, SkipFromBattleTutorial1 = 133, SkipFromBattleTutorial2 = 134,
          SkipFromBattleTutorial3 = 135, SkipFromBattleTutorial4 = 136, SkipFromBattleTutorial5 = 137,
          SkipFromBattleTutorial6 = 138, SkipFromBattleTutorial7 = 139, FinishDownload = 150, StartGacha = 150,
          FinishGacha = 160, StartDeckEdit = 160, FinishDeckEdit = 170)

}  // namespace Server::Const::MasterConst
