/*
 * Encrypts the UTF-16 form of a text with a fixed key and IV from the settings and writes the
 * result as escaped Base64; Decrypt() takes the same steps backwards.
 */
#include "framework/files/encrypt_utility.h"

#include <cstring>
#include <filesystem>

#include "engine/base/cipher.h"
#include "engine/base/format.h"
#include "engine/base/settings.h"

namespace Orsik::EncryptUtility {
namespace {

using Engine::Settings::Get;

// A slash would split the name into folders. Base64 has no percent sign and no escape contains one
// of the three signs, so the order of the replacements doesn't matter in either direction.
constexpr std::pair<std::string_view, std::string_view> escapes[] = {{"+", "%2B"}, {"/", "%2F"}, {"=", "%3D"}};

}  // namespace

std::string Encrypt(std::string_view text) {
  const std::u16string wide = std::filesystem::path(text).u16string();  // UTF-8 to UTF-16
  const std::string_view bytes(reinterpret_cast<const char*>(wide.data()), 2 * wide.size());
  std::string name = Engine::ToBase64(Engine::Encrypt(bytes, Get("save_name_key"), Get("save_name_iv")));
  for (auto& [sign, escape] : escapes) name = Engine::ReplaceAll(std::move(name), sign, escape);
  return name;
}

std::string Decrypt(std::string_view text) {
  std::string name(text);
  for (auto& [sign, escape] : escapes) name = Engine::ReplaceAll(std::move(name), escape, sign);
  const std::string bytes = Engine::Decrypt(Engine::FromBase64(name), Get("save_name_key"), Get("save_name_iv"));
  std::u16string wide(bytes.size() / 2, u'\0');
  std::memcpy(wide.data(), bytes.data(), 2 * wide.size());
  return std::filesystem::path(wide).string();
}

}  // namespace Orsik::EncryptUtility
