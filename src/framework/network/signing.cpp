/*
 * Hashes a message together with a secret, and encrypts its body under a fresh random vector that
 * travels in front of the ciphertext, so that decryption needs nothing but the text and the key.
 */
#include "framework/network/signing.h"

#include "engine/base/cipher.h"
#include "engine/base/error.h"

namespace Orsik::Network {

constexpr std::size_t keyLength = 16, vectorLength = 16;

static std::string_view CipherKey(std::string_view key) {
  if (key.size() < keyLength) throw Engine::OutOfRange("The key of the body encryption has fewer than 16 characters.");
  return key.substr(0, keyLength);
}

std::string Sign(std::string_view path, std::string_view body, std::string_view sessionId, std::string_view secret) {
  std::string signedText(path);
  signedText += ' ';
  // Empty parts leave no separator behind: path "/a", no body, session "s" and secret "k" give "/a
  // s k".
  for (const std::string_view part : {body, sessionId}) {
    if (!part.empty()) (signedText += part) += ' ';
  }
  return Engine::Sha256(signedText += secret);
}

// Format: Base64(IV + Base64(ciphertext)).
std::string EncryptBody(std::string_view json, std::string_view key) {
  const std::string vector = Engine::RandomBytes(vectorLength);
  return Engine::ToBase64(vector + Engine::ToBase64(Engine::Encrypt(json, CipherKey(key), vector)));
}

std::string DecryptBody(std::string_view text, std::string_view key) {
  const std::string bytes = Engine::FromBase64(text);
  // A text of exactly 16 bytes passes and yields an empty ciphertext.
  if (bytes.size() < vectorLength) throw Engine::CipherError("An encrypted body is cut off.");
  const std::string_view vector = std::string_view(bytes).substr(0, vectorLength);
  return Engine::Decrypt(Engine::FromBase64(std::string_view(bytes).substr(vectorLength)), CipherKey(key), vector);
}

}  // namespace Orsik::Network
