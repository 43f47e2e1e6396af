#pragma once
#include "common/velnor.h"

// The movies and sounds that lie on the server. This build brings all that it plays, so it only asks whether there are others.
namespace Velnor::MediaResourceManager {

Task<> CheckUpdateResources();    // which set of them is the current one
bool IsNecessaryToDownload();     // another one than on this device
Task<bool> PrepareForDownload();  // finds out what there is; false: the list can't be had
Task<> DeleteCache();

}  // namespace Velnor::MediaResourceManager
