/*
 * Keeps the id of this device in the preferences, compressed, encrypted and as Base64 text. A
 * missing or unreadable id leads to a new one, which is stored before it is returned.
 */
#include "startup/device_id.h"

#include <algorithm>

#include "engine/base/cipher.h"
#include "engine/base/log.h"
#include "engine/base/preferences.h"
#include "engine/base/settings.h"

namespace Brimwold {

using namespace Engine;

constexpr const char* GuidKey = "BrUVhGMVlYSnBkWA";

namespace Encryptor {

static std::string Encode(std::string_view text) {
  // Decode() undoes these steps in reverse order. Change both together, or stored ids can't be
  // read any more.
  return ToBase64(Encrypt(Deflate(text), Settings::Get("device_id_key"), Settings::Get("device_id_iv")));
}
static std::string Decode(std::string_view cipher) {
  return Inflate(Decrypt(FromBase64(cipher), Settings::Get("device_id_key"), Settings::Get("device_id_iv")));
}

}  // namespace Encryptor

static std::string ToUpper(std::string guid) {
  std::ranges::transform(guid, guid.begin(), [](unsigned char one) { return std::toupper(one); });
  return guid;
}

std::string Owner::GetGuid() {
  if (Preferences::Has(GuidKey)) {
    try {
      return ToUpper(Encryptor::Decode(Preferences::Get(GuidKey)));
    } catch (const std::runtime_error&) {
      LogError("The id of this device can't be read; it gets a new one.");
    }
  }
  return ResetGuid();
}

std::string Owner::ResetGuid() {
  const std::string guid = NewGuid();
  Preferences::Set(GuidKey, Encryptor::Encode(guid));
  Preferences::Save();
  // The stored id keeps its original case; both ways out of GetGuid() convert it, so the first
  // call and later ones agree.
  return ToUpper(guid);
}

}  // namespace Brimwold
