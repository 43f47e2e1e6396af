#pragma once
#include <map>
#include <string>

namespace Orsik::MasterDataManager {

// Separate set of master tables. While a `Reading` exists, its thread reads these instead of the client's. The local server needs that: it
// shares the client's rules and, in tests, its process.
class ThreadTables {
 public:
  explicit ThreadTables(const std::map<std::string, std::string>& bytes);  // by file key

  class Reading {
   public:
    explicit Reading(const ThreadTables& tables);
    ~Reading();
    Reading(const Reading&) = delete;
  };

 private:
  friend const std::string* FindBytes(const char* table);
  friend int ReleaseCount();
  std::map<std::string, const std::string*> tables;
  int release;  // negative, unlike the client's
};

}  // namespace Orsik::MasterDataManager
