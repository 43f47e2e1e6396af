#pragma once
#include "datastore/data_store.h"

namespace Velnor::Model {

// Settings and dates for opening the news automatically on the home screen.
class NewsHideTodayDataStore final : public DataStoreBase {
 public:
  NewsHideTodayDataStore();

  Held<bool> IsHideToday{this};
  Held<DateTime> HideDate{this};  // date of the player's last choice
  bool OpenStartUpOnce = false;

  void SetIsHideToday(bool isHide);
  static void SaveReadDate(DateTime dateTime);
  static std::optional<DateTime> LoadReadDate();

 private:
  void Initialize() override;
};

}  // namespace Velnor::Model
