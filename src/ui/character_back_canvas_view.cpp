#include "ui/character_back_canvas_view.h"  // registers it for layouts
