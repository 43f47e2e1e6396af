#pragma once
#include <string>
#include <string_view>

// What the client and the server agree on, so that each can tell that the other sent a message.
namespace Orsik::Network {

// `path` is the address without its host, `body` what travels.
std::string Sign(std::string_view path, std::string_view body, std::string_view sessionId, std::string_view secret);

// Only the first 16 characters of a key count, and a shorter one is an OutOfRange error.
std::string EncryptBody(std::string_view json, std::string_view key);
std::string DecryptBody(std::string_view text, std::string_view key);

}  // namespace Orsik::Network
