#pragma once
#include "engine/base/named_enum.h"

namespace Engine {

NAMED_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InQuint, OutQuint,
           InOutQuint, InSine, OutSine, InOutSine, OutCirc, InBack, OutBack, InOutBack)

float Apply(Ease ease, float t);  // maps 0 to 0 and 1 to 1; in between, some go beyond that range

}  // namespace Engine
