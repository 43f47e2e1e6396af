#include "answers.h"

void AnswerPvp(GameServer&) {}
