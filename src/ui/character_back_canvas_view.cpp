#include "ui/character_back_canvas_view.h"  // makes it known to layouts
