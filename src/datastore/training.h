#pragma once
#include "common/constants/characters.h"

// Costs and results of training characters, stills and skills. Shared by client and server.
namespace Velnor::Training {

using namespace Server::Const;

float ExpOfItem(int itemId, MasterConst::Attribute target);  // more if it matches the character's attribute
int ExpOfCharacter(int rarity);
int GetNeedExpLevelMax(int rarity, int limitBreakNum, int exp);  // experience missing for the maximum level; 0 or less: none
int GetGold(int gained, int needed, float costRate);             // experience beyond `needed` is free

int ExpOfStill(int stillId, int targetStillId);  // more if both are the same still
int GetNeedStillExpLevelMax(int rarity, int exp);
int GetStillGold(int gained, int needed, float costRate);

// The same for skills.
int GetNeedSkillExpLevelMax(int battleSkillId, int exp);
int GetSkillGold(int gained, int needed, float costRate);

}  // namespace Velnor::Training
