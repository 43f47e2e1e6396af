#pragma once
#include "common/constants/characters.h"

// What it takes to train a character or a still, and what it gives. Client and server count alike.
namespace Velnor::Training {

using namespace Server::Const;

float ExpOfItem(int itemId, MasterConst::Attribute target);  // more, when it suits the character
int ExpOfCharacter(int rarity);
int GetNeedExpLevelMax(int rarity, int limitBreakNum, int exp);  // 0 or less: it is there
int GetGold(int gained, int needed, float costRate);             // what goes beyond the last level is free

int ExpOfStill(int stillId, int targetStillId);  // more, when both show the same
int GetNeedStillExpLevelMax(int rarity, int exp);
int GetStillGold(int gained, int needed, float costRate);

// The same for skills.
int GetNeedSkillExpLevelMax(int battleSkillId, int exp);
int GetSkillGold(int gained, int needed, float costRate);

}  // namespace Velnor::Training
