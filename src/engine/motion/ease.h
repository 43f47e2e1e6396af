#pragma once
#include "engine/base/named_enum.h"

namespace Engine {

NAMED_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InQuint, OutQuint,
           InOutQuint, InSine, OutSine, InOutSine, OutCirc, InBack, OutBack, InOutBack)

float Apply(Ease ease, float t);  // 0 gives 0 and 1 gives 1

}  // namespace Engine
