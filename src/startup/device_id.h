#pragma once
#include <string>

// How the account service tells this installation from all others.
namespace Brimwold::Owner {

std::string GetGuid();    // made on first use; 36 characters, upper case, as every request sends it
std::string ResetGuid();  // forgets it, and makes another

}  // namespace Brimwold::Owner
