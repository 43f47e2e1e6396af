#pragma once
#include <map>
#include <string>

namespace Orsik::MasterDataManager {

// Tables beside those that the client has loaded. While a `Reading` lives, its thread gets them in place of the client's: the
// game's server reckons by the client's own rules, even where both run in one test.
class OwnTables {
 public:
  explicit OwnTables(const std::map<std::string, std::string>& bytes);  // by file key

  class Reading {
   public:
    explicit Reading(const OwnTables& tables);
    ~Reading();
    Reading(const Reading&) = delete;
  };

 private:
  friend const std::string* FindBytes(const char* table);
  friend int ReleaseCount();
  std::map<std::string, const std::string*> tables;
  int release;  // below 0, where the client's never are
};

}  // namespace Orsik::MasterDataManager
