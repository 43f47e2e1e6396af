#pragma once

// Builds every screen and template once, without showing any. Prints what is wrong with them: files, lines and fields, and pictures
// that are missing. Whether all are good.
bool CheckLayouts();
