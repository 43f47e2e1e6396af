#include "engine/base/cipher.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/settings.h"
#include "framework/files/crypto_file.h"
#include "masterdata/archive.h"
#include "tables.h"

using namespace Engine;

// Keeps a file that already has this content, since encryption would write different bytes each time.
static void Write(const std::filesystem::path& file, const std::string& content, const std::string& passPhrase = {}) {
  try {
    if (exists(file) && Orsik::DecryptFile(ReadFile(file), passPhrase) == content) return;
  } catch (const CipherError&) {  // encrypted with other settings
  }
  WriteFile(file, Orsik::EncryptFile(content, passPhrase));
}

void Pack(const Tables& tables, const std::filesystem::path& folder) {
  std::map<std::string, std::string> downloaded;
  for (const std::string& name : tables.Names()) {
    if (name.starts_with("local_"))
      Write(folder / "MasterData" / name, tables.Bytes(name));
    else
      downloaded[name] = tables.Bytes(name);
  }
  // Each archive has its own key, so a client notices an outdated archive when decryption fails, and downloads the new one.
  const std::string archive = MasterData::PackArchive(downloaded);
  const std::string key = Sha256(archive + Settings::Get("container_pass_phrase")).substr(0, 32);
  Write(folder / "server/master_data", archive, key);
  WriteFile(folder / "server/master_data.key", key);
}
