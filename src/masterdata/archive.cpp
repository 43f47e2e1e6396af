/*
 * Packs named tables into a zip archive in memory and unpacks them again. Zip holds the library's
 * handles: its constructor opens an archive over the bytes, Check() turns a failed call into a
 * ContentError, and Close() writes the archive and reads back the result. Unpacking doesn't call
 * Close(), so there the destructor discards the handle.
 */
#include "masterdata/archive.h"

#include <zip.h>

#include <cctype>
#include <memory>

#include "engine/base/error.h"

namespace MasterData {
namespace {

constexpr uint64_t maxTotalSize = 256 << 20;  // bytes, for all tables together

// Zip archive in memory.
class Zip {
 public:
  // The bytes aren't copied, so they must outlive this object. A successful open takes over one
  // reference to the source, hence the extra one. After a failed open the source still belongs to
  // the caller, and the destructor doesn't run when the constructor throws.
  Zip(std::string_view bytes, int flags) {
    zip_error_t error;
    zip_error_init(&error);
    source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    archive = zip_open_from_source(source, flags, &error);
    if (archive) {
      zip_source_keep(source);  // Close() reads its bytes after closing the archive
    } else {
      zip_source_free(source);
      throw Engine::ContentError(std::string("The archive is damaged: ") + zip_error_strerror(&error));
    }
  }
  ~Zip() {
    if (archive) zip_discard(archive);
    zip_source_free(source);
  }

  void Check(bool isSuccess) const {
    if (!isSuccess) throw Engine::ContentError(std::string("The archive is damaged: ") + zip_strerror(archive));
  }

  std::string Close() {
    Check(zip_close(archive) == 0);
    // zip_close() has freed the handle; null keeps the destructor from discarding it again. If
    // closing fails, the handle stays valid for the message and the destructor.
    archive = nullptr;
    zip_stat_t whole;
    zip_source_stat(source, &whole);
    std::string bytes(whole.size, '\0');
    zip_source_open(source);
    zip_source_read(source, bytes.data(), bytes.size());
    zip_source_close(source);
    return bytes;
  }

  zip_source_t* source;
  zip_t* archive;
};

}  // namespace

std::string FileKey(std::string_view listType) {
  std::string key;
  for (char letter : listType.substr(listType.rfind('.') + 1)) {
    if (std::isupper(letter) && !key.empty()) key += '_';
    key += static_cast<char>(std::tolower(letter));
  }
  return key;
}

std::string PackArchive(const std::map<std::string, std::string>& tables) {
  Zip zip({}, ZIP_TRUNCATE);
  // The archive only refers to the tables' bytes until Close() writes it, so they must stay
  // unchanged until then. The map's sorted order makes the order of entries repeatable.
  for (auto& [name, table] : tables) {
    const auto source = zip_source_buffer(zip.archive, table.data(), table.size(), 0);
    const zip_int64_t entry = zip_file_add(zip.archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
    zip.Check(entry >= 0 && zip_file_set_dostime(zip.archive, entry, 0, 0x21, 0) == 0);  // fixed date (1980-01-01), for equal bytes
  }
  return zip.Close();
}

std::map<std::string, std::string> UnpackArchive(std::string_view bytes) {
  const Zip zip(bytes, ZIP_RDONLY);
  std::map<std::string, std::string> tables;
  uint64_t total = 0;
  for (zip_int64_t i = 0; i < zip_get_num_entries(zip.archive, 0); ++i) {
    zip_stat_t entry;
    zip.Check(zip_stat_index(zip.archive, i, 0, &entry) == 0);
    const std::string path = entry.name, name = path.substr(path.rfind('/') + 1);
    // Folder entries end in a slash, which leaves no name.
    if (name.empty()) continue;
    // Subtracting can't wrap, since total never exceeds the limit, whereas adding a huge claimed
    // size could. After 200 MiB, an entry of 60 MiB is refused because only 56 remain, before
    // memory is allocated for it.
    if (entry.size > maxTotalSize - total) throw Engine::ContentError("The archive is implausibly large.");
    total += entry.size;

    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(zip.archive, i, 0), zip_fclose);
    zip.Check(file != nullptr);
    std::string table(entry.size, '\0');
    char end;  // the library checks the checksum only when reading past the end
    if (zip_fread(file.get(), table.data(), table.size()) != static_cast<zip_int64_t>(table.size()) ||
        zip_fread(file.get(), &end, 1) != 0)
      throw Engine::ContentError("The archive's table " + name + " is damaged.");
    tables[name] = std::move(table);
  }
  return tables;
}

}  // namespace MasterData
