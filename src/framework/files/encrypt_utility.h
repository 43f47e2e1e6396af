#pragma once
#include <string>
#include <string_view>

// Turns a text into one that can be the name of a file, always the same, and back.
namespace Orsik::EncryptUtility {

std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view text);

}  // namespace Orsik::EncryptUtility
