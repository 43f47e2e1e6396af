/*
 * Reads the packed tables and their key from a folder, then decrypts and unpacks them.
 */
#include "master.h"

#include "engine/base/files.h"
#include "framework/files/crypto_file.h"

// Members are initialized in the order of the class, so `bytes` must stay declared after the two
// it is made from.
Master::Master(const std::filesystem::path& folder)
    : archive(Engine::ReadFile(folder / "master_data")),
      key(Engine::ReadFile(folder / "master_data.key")),
      bytes(MasterData::UnpackArchive(Orsik::DecryptFile(archive, key))) {}
