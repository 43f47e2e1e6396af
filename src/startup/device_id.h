#pragma once
#include <string>

// Id of this installation for the account service.
namespace Brimwold::Owner {

std::string GetGuid();    // created on first use; 36 characters, upper case
std::string ResetGuid();  // replaces it with a new one

}  // namespace Brimwold::Owner
