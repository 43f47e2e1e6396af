#pragma once
#include "datastore/data_store.h"

namespace Velnor::Model {

// Settings and dates for opening the news automatically on the home screen.
class NewsHideTodayDataStore final : public DataStoreBase {
 public:
  NewsHideTodayDataStore();

  Held<bool> IsHideToday{this};   // the player doesn't want to see the news again on HideDate
  Held<DateTime> HideDate{this};  // date on which IsHideToday was last set
  bool OpenStartUpOnce = false;   // the news have been shown since the game started

  void SetIsHideToday(bool isHide);
  static void SaveReadDate(DateTime dateTime);  // day on which the player last closed the news
  static std::optional<DateTime> LoadReadDate();

 private:
  void Initialize() override;
};

}  // namespace Velnor::Model
