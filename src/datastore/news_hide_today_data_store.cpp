/*
 * Remembers whether the news are hidden for today and when they were last read. Initialize()
 * restores the setting, and SetIsHideToday() writes each value if it has changed.
 */
#include "datastore/news_hide_today_data_store.h"

#include "common/storage_key.h"
#include "framework/files/save_utility.h"

namespace Velnor::Model {

NewsHideTodayDataStore::NewsHideTodayDataStore() = default;

void NewsHideTodayDataStore::Initialize() {
  IsHideToday.Set(SaveUtility::LoadOrDefault<bool>(StorageKey::IsHideTodayNewsDataKey));
  HideDate.Set(SaveUtility::LoadOrDefault<DateTime>(StorageKey::HideNewsDateDataKey));
}

void NewsHideTodayDataStore::SetIsHideToday(bool isHide) {
  if (isHide != *IsHideToday) {
    IsHideToday.Set(isHide);
    SaveUtility::Save(StorageKey::IsHideTodayNewsDataKey, isHide);
  }
  // Checked apart from the flag, since making the same choice on a later day must still move the
  // date.
  if (*HideDate != DateTime::Today()) {
    HideDate.Set(DateTime::Today());
    SaveUtility::Save(StorageKey::HideNewsDateDataKey, *HideDate);
  }
}

void NewsHideTodayDataStore::SaveReadDate(DateTime dateTime) {
  // Drops the time, so that reads on the same day give the same value.
  SaveUtility::Save(StorageKey::NewsDateDataKeyKey, dateTime.Date());
}
std::optional<DateTime> NewsHideTodayDataStore::LoadReadDate() {
  return SaveUtility::TryLoad<DateTime>(StorageKey::NewsDateDataKeyKey);
}

}  // namespace Velnor::Model
