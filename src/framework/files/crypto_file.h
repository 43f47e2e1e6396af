#pragma once
#include <string>
#include <string_view>

namespace Orsik {

// The form of every encrypted file: 16 random bytes that the key is derived with, 16 that the cipher starts from, then the
// cipher text of 16 zero bytes and the content. Without a pass phrase the one of the settings serves. A file that is cut,
// damaged or of another pass phrase raises a CipherError.
std::string EncryptFile(std::string_view content, std::string_view passPhrase = {});
std::string DecryptFile(std::string_view file, std::string_view passPhrase = {});

}  // namespace Orsik
