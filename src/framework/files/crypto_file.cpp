/*
 * Encrypts and decrypts file contents in memory, with a key derived from the pass phrase and the
 * file's own salt.
 */
#include "framework/files/crypto_file.h"

#include "engine/base/cipher.h"
#include "engine/base/error.h"
#include "engine/base/settings.h"

namespace Orsik {

constexpr size_t SaltLength = 16, IvLength = 16, HeaderSize = SaltLength + IvLength, BlockSize = 16;

static std::string Key(std::string_view passPhrase, std::string_view salt) {
  return Engine::DeriveKey(passPhrase.empty() ? Engine::Settings::Get("container_pass_phrase") : passPhrase, salt, 1000, 16);
}

std::string EncryptFile(std::string_view content, std::string_view passPhrase) {
  // Salt and IV are drawn anew on each call, so saving equal contents gives different files.
  const std::string header = Engine::RandomBytes(HeaderSize), key = Key(passPhrase, header.substr(0, SaltLength));
  return header + Engine::Encrypt(std::string(BlockSize, '\0').append(content), key, header.substr(SaltLength));
}

std::string DecryptFile(std::string_view file, std::string_view passPhrase) {
  // Even empty content takes 64 bytes: 32 for the header, 16 for the zero block and 16 for the
  // padding.
  if (file.size() < HeaderSize + 2 * BlockSize) throw Engine::CipherError("The encrypted file is too short.");
  const std::string key = Key(passPhrase, file.substr(0, SaltLength));
  return Engine::Decrypt(file.substr(HeaderSize), key, file.substr(SaltLength, IvLength)).erase(0, BlockSize);
}

}  // namespace Orsik
