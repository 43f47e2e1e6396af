#pragma once
#include <string>
#include <string_view>

// Encrypts a text into a valid file name, always the same one, and back.
namespace Orsik::EncryptUtility {

std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view text);

}  // namespace Orsik::EncryptUtility
