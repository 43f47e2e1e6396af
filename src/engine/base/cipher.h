#pragma once
#include <string>
#include <string_view>

// Bytes are held in strings. What was damaged or belongs to another key raises a CipherError.
namespace Engine {

// AES-128 in CBC mode with PKCS#7 padding; key and vector have 16 bytes each.
std::string Encrypt(std::string_view bytes, std::string_view key, std::string_view vector);
std::string Decrypt(std::string_view bytes, std::string_view key, std::string_view vector);

std::string DeriveKey(std::string_view passPhrase, std::string_view salt, int rounds, int length);  // PBKDF2, HMAC-SHA1
std::string Sha256(std::string_view bytes);                                                         // 64 lower-case hex digits
std::string RandomBytes(int count);                                                                 // nobody can foresee them
std::string NewGuid();                                                                              // 36 characters, lower case

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // a FormatError when it is none

std::string Deflate(std::string_view bytes);  // raw, without any header
std::string Inflate(std::string_view bytes);

}  // namespace Engine
