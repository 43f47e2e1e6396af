#pragma once
#include <string>
#include <string_view>

namespace Orsik {

// Format of every encrypted file: 16 bytes salt for the key derivation, 16 bytes IV, then the ciphertext of 16 zero bytes and the content.
// The default pass phrase is the setting container_pass_phrase. DecryptFile() throws a CipherError if the file is truncated or the padding
// is wrong, as with most wrong pass phrases. Other damage isn't detected.
std::string EncryptFile(std::string_view content, std::string_view passPhrase = {});
std::string DecryptFile(std::string_view file, std::string_view passPhrase = {});

}  // namespace Orsik
