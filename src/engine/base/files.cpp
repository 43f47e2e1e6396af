/*
 * Reads whole files into strings and replaces files by writing a sibling with "~" appended, then
 * renaming it over the target. Failures end in Fail(), which builds its exception from errno, so
 * no other call may change errno before it.
 */
#include "engine/base/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>

#include "engine/base/error.h"

namespace Engine {

namespace fs = std::filesystem;

fs::path dataFolder = "build/data";

namespace {

// Owning file descriptor.
struct File {
  // Negative if open() failed, which callers check before use.
  int number;
  File(const fs::path& path, int flags) : number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
  ~File() {
    if (number >= 0) close(number);
  }
};

[[noreturn]] void Fail(const char* what, const fs::path& file) {
  throw fs::filesystem_error(what, file, std::error_code(errno, std::generic_category()));
}

}  // namespace

std::string ReadFile(const fs::path& path) {
  File file(path, O_RDONLY);
  if (file.number < 0) Fail("can't open", path);
  std::string bytes;
  for (size_t length = 0;;) {
    // Leaves room behind the bytes read so far, so that a count of 0 means the end of the file and
    // not a full buffer.
    bytes.resize(std::max<size_t>(length + 4096, file_size(path) + 1));
    const ssize_t count = read(file.number, bytes.data() + length, bytes.size() - length);
    if (count < 0) Fail("can't read", path);
    length += count;
    if (count == 0) {
      bytes.resize(length);
      return bytes;
    }
  }
}

void WriteFile(const fs::path& path, std::string_view bytes) {
  if (path.has_parent_path()) create_directories(path.parent_path());
  const fs::path unfinished = path.string() + "~";
  File file(unfinished, O_WRONLY | O_CREAT | O_TRUNC);
  if (file.number < 0) Fail("can't create", unfinished);
  const auto fail = [&] {
    // unlink() can overwrite errno.
    const int reason = errno;
    unlink(unfinished.c_str());  // don't leave a partial file on a full disk
    errno = reason;
    Fail("can't write", path);
  };
  while (!bytes.empty()) {
    const ssize_t count = write(file.number, bytes.data(), bytes.size());
    if (count < 0) fail();
    bytes.remove_prefix(count);
  }
  // The bytes must reach the disk before the rename makes them visible under the final name. If
  // fsync() fails, the rename is not tried.
  if (fsync(file.number) || std::rename(unfinished.c_str(), path.c_str())) fail();
}

void DeleteFolder(const fs::path& folder) { remove_all(folder); }

fs::path Below(const fs::path& folder, std::string_view name) {
  const fs::path path = fs::path(name).lexically_normal();
  // Normalizing first exposes hidden climbs: "a/../../b" becomes "../b" and is refused, while
  // "a/../b" becomes "b" and passes.
  if (path.empty() || path.is_absolute() || *path.begin() == ".." || path == "." || name.find('\0') != name.npos)
    throw ContentError("The name \"" + std::string(name) + "\" leaves its folder.");
  return folder / path;
}

}  // namespace Engine
