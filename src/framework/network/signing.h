#pragma once
#include <string>
#include <string_view>

// Signature and encryption of messages between client and server.
namespace Orsik::Network {

// `path`: path of the URL, without host and query; `body`: as transmitted, after encryption.
std::string Sign(std::string_view path, std::string_view body, std::string_view sessionId, std::string_view secret);

// They use the first 16 characters of the key, and throw OutOfRange if it is shorter.
std::string EncryptBody(std::string_view json, std::string_view key);
std::string DecryptBody(std::string_view text, std::string_view key);

}  // namespace Orsik::Network
