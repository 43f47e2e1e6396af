#pragma once
#include "datastore/data_store.h"

namespace Velnor::Model {

// Whether the home screen opens the news by itself.
class NewsHideTodayDataStore final : public DataStoreBase {
 public:
  NewsHideTodayDataStore();

  Held<bool> IsHideToday{this};
  Held<DateTime> HideDate{this};  // when the player chose that last
  bool OpenStartUpOnce = false;

  void SetIsHideToday(bool isHide);
  static void SaveReadDate(DateTime dateTime);
  static std::optional<DateTime> LoadReadDate();

 private:
  void Initialize() override;
};

}  // namespace Velnor::Model
