#include "ui/character_back_canvas_view.h"  // compiled here to register the class for layouts
