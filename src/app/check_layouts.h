#pragma once

// Builds all screens and templates without showing them, and prints their errors: invalid fields, missing images. Returns whether there
// were none.
bool CheckLayouts();
