#include "datastore/news_hide_today_data_store.h"

#include "framework/files/save_utility.h"

namespace Velnor::Model {

constexpr const char *hideKey = "IsHideTodayNewsData", *hideDateKey = "HideNewsDateData", *readDateKey = "NewsDateDataKey";

void NewsHideTodayDataStore::Initialize() {
  IsHideToday.Set(SaveUtility::LoadOrDefault<bool>(hideKey));
  HideDate.Set(SaveUtility::LoadOrDefault(hideDateKey, DateTime::Today()));
}

void NewsHideTodayDataStore::SetIsHideToday(bool isHide) {
  if (isHide != *IsHideToday) {
    IsHideToday.Set(isHide);
    SaveUtility::Save(hideKey, isHide);
  }
  if (*HideDate != DateTime::Today()) {
    HideDate.Set(DateTime::Today());
    SaveUtility::Save(hideDateKey, *HideDate);
  }
}

void NewsHideTodayDataStore::SaveReadDate(DateTime dateTime) { SaveUtility::Save(readDateKey, dateTime.Date()); }
std::optional<DateTime> NewsHideTodayDataStore::LoadReadDate() { return SaveUtility::TryLoad<DateTime>(readDateKey); }

}  // namespace Velnor::Model
