#pragma once
#include <string>
#include <string_view>

// Encryption, hashes, Base64 and compression. Binary data is passed in strings. Damaged data or a wrong key throws CipherError.
namespace Engine {

// AES-128-CBC with PKCS#7 padding. `key` and `vector` (the IV) are 16 bytes each.
std::string Encrypt(std::string_view bytes, std::string_view key, std::string_view vector);
std::string Decrypt(std::string_view bytes, std::string_view key, std::string_view vector);

std::string DeriveKey(std::string_view passPhrase, std::string_view salt, int rounds, int length);  // PBKDF2, HMAC-SHA1
std::string Sha256(std::string_view bytes);                                                         // 64 lower-case hex digits
std::string RandomBytes(int count);                                                                 // cryptographically secure
std::string NewGuid();                                                                              // random (version 4), in lower case

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // throws FormatError if invalid

std::string Deflate(std::string_view bytes);  // raw, without zlib or gzip header
std::string Inflate(std::string_view bytes);

}  // namespace Engine
