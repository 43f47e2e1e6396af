#pragma once
#include <string>
#include <string_view>

// Converts a text to an encrypted file name and back. The same text always gives the same name.
namespace Orsik::EncryptUtility {

std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view text);

}  // namespace Orsik::EncryptUtility
