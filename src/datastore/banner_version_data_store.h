#pragma once
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

// Current version of each banner image, so that outdated copies aren't shown.
class BannerVersionDataStore final : public DataStoreBase {
 public:
  BannerVersionDataStore();

  void Apply(std::vector<BannerVersion> list) { versions = std::move(list); }
  std::optional<int> TryGetVersion(std::string_view url) const {
    const auto found = std::ranges::find(versions, url, &BannerVersion::Url);
    return found == versions.end() ? std::nullopt : std::optional(found->Version);
  }

 private:
  std::vector<BannerVersion> versions;
};

}  // namespace Velnor::Model
