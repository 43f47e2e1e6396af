/*
 * Compares the still count bonus that the model computes, written as one line of text, with the
 * expected one. The master tables are loaded once, while each case replaces the owned stills and
 * the received boxes, so no case depends on the one before it. The model reads both from the data
 * stores and takes only the type as an argument.
 */
#include "gallery/count_bonus.h"

#include "common/constants/gallery.h"
#include "datastore/data_store_test.h"
#include "datastore/gallery_data_stores.h"
#include "masterdata/tables/roster.h"

using Gallery::GalleryCountBonusDataStore;
using Gallery::GalleryStillDataStore;
using CountType = AppConst::GalleryCountType;

// 45 stills, a gauge for 20 and boxes at 10, 20, 30 and 45 stills. Expected: the gauge, then each visible box as threshold:state.
using CountBonusTest = DataStoreTest;
TEST_F(CountBonusTest, GaugeMovesOnWhenItsBoxesAreReceived) {
  std::vector<StillT> stills;
  for (int id = 1; id <= 45; ++id) stills.push_back({.Id = id, .SeasonId = 1});
  LoadRows<Stills>(stills);
  // The first gauge ended long ago, so its maximum of 5 must not be used. In the same way the box
  // at 15 has another type and must never be shown.
  LoadRows<GalleryCountGauges>({{.Id = 1, .Type = 2, .MaxGauge = 5, .EndAt = 1},
                                {.Id = 2, .Type = 2, .MaxGauge = 20, .EndAt = 2147483647}});
  LoadRows<GalleryCountBonuses>({{.Id = 1, .Type = 2, .Value = 10}, {.Id = 2, .Type = 2, .Value = 20}, {.Id = 3, .Type = 2, .Value = 30},
                                 {.Id = 4, .Type = 2, .Value = 45}, {.Id = 5, .Type = 1, .Value = 15}});
  // States are 0 for a box out of reach, 1 for one that can be received and 2 for a received one.
  // With 25 stills the first section is full at 20/20 and stays until both its boxes are received,
  // then the rest counts in the next one: 25 - 20 = 5. The last section is moved back to end at
  // the highest box, 45 - 20 = 25, so 32 stills give 7 and the box at 30 is still visible.
  const struct {
    int owned;
    std::vector<int> received;
    std::string shown;
  } cases[] = {
      {7, {}, "7/20 10:0 20:0"},
      {25, {}, "20/20 10:1 20:1"},
      {25, {2}, "20/20 10:1 20:2"},  // the lower box isn't opened yet, so the section stays
      {25, {2, 1}, "5/20 30:0"},
      {32, {1, 2, 3}, "7/20 30:2 45:0"},  // the last section: 25 to 45
      {45, {1, 2, 3, 4}, "20/20 30:2 45:2"},
  };
  for (auto& one : cases) {
    std::vector<Server::Models::UserStillGallery> owned;
    for (int id = 1; id <= one.owned; ++id) owned.push_back({.Id = id, .StillId = id});
    GetDataStore<GalleryStillDataStore>().Set(owned);
    std::vector<Server::Models::UserGalleryCountBonus> received;
    for (int id : one.received) received.push_back({.Id = id, .GalleryCountBonusId = id});
    GetDataStore<GalleryCountBonusDataStore>().Set(received);

    const auto data = GalleryCountBonusModel::GetCountBonusDataByBonusType(CountType::Still);
    std::string shown = std::to_string(data.MinValue) + "/" + std::to_string(data.MaxValue);
    for (auto& box : data.ItemDataList) shown += " " + std::to_string(box.AchieveNum) + ":" + std::to_string(box.BonusState);
    EXPECT_EQ(shown, one.shown);
  }
}
