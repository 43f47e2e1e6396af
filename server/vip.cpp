#include "answers.h"

void AnswerVip(GameServer&) {}
