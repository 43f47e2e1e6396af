/*
 * Shows the collected stills by season, and one still at a time on a detail screen. A click in the
 * grid passes the stills listed at that moment and the clicked index as scene arguments, so the
 * detail screen pages through just that selection. Both screens write their state back with
 * KeepArguments and read it in Show. The selected season and the current index each have one
 * setter that updates the field, the kept arguments and the views together.
 */
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "dialog/character_dialogs.h"
#include "dialog/detail_dialogs.h"
#include "gallery/count_bonus.h"
#include "gallery/image_pages.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "still/still_grid.h"
#include "ui/still_seasons.h"

namespace Velnor {

using Model::Gallery::GalleryStillDataStore;

// ---------------------------------------------------------------- still list

struct GalleryStillSelectArguments {
  int SeasonId = 0;  // most recently selected; 0: the first season
};
struct GalleryStillDetailArguments {
  std::vector<std::shared_ptr<const GalleryStillData>> IconDataCollection;  // pages of the detail screen
  int SelectIndex = 0;
};

class GalleryStillSelectPresenter : public GalleryPresenterBase {
 public:
  Ref<GalleryStillGridScrollView> stillGrid;
  Ref<InfiniteScrollView> seasonsScrollView;
  Ref<GalleryCountBonusView> countBonusView;
  LAYOUT_OF(GalleryPresenterBase, GalleryStillSelectPresenter, stillGrid, seasonsScrollView, countBonusView);

 protected:
  void Initialize() override {
    // Reads selectedSeason whenever it is asked, so a change of season needs no new filter, only
    // stills.Refresh().
    stills.isListed = [this](auto& still) { return still.SeasonId == selectedSeason; };
    stillGrid->Bind(stills);
    seasonsScrollView->OnClickItem<GalleryStillSelectSeasonScrollItemView>([this](auto& season) { SetSelectedSeason(season.id); });
    stillGrid->OnClick().Subscribe([this](auto& still) {
      const auto& shown = stills.DataList();
      // The position among the listed stills, not the whole collection: a click on the third one
      // shown gives 2.
      const int index = ToInt(std::ranges::find(shown, still) - shown.begin());
      GameManager::ChangeScene(SceneName::GalleryStillDetail, GalleryStillDetailArguments{shown, index});
    }).AddTo(*this);
  }
  void Show() override {
    countBonusView->ShowBoxes();
    stills.SetUnits(*Model::GetDataStore<GalleryStillDataStore>().GalleryStillDataDict);
    const auto seasons = GetSeasonDataList(selectedSeason);
    if (seasons.empty()) return;
    const int last = GameManager::GetArguments<GalleryStillSelectArguments>().value_or(GalleryStillSelectArguments()).SeasonId;
    // A kept id counts only while the list has it: with seasons 3 and 5, a kept 5 stays selected,
    // while 0 or 4 gives 3.
    const bool isKnown = std::ranges::count(seasons, last, &GalleryStillSelectSeasonScrollItemData::SeasonId);
    SetSelectedSeason(isKnown ? last : seasons[0].SeasonId);
    stillGrid->Enter();
  }

 private:
  // The field must change before stills.Refresh(), since isListed compares against it. The season
  // list is built again because the last one was made for the previous id.
  void SetSelectedSeason(int id) {
    selectedSeason = id;
    GameManager::KeepArguments(GalleryStillSelectArguments{id});
    seasonsScrollView->Refresh(GetSeasonDataList(id));
    stills.Refresh();
  }

  GalleryStillList stills{this, GalleryStillKind()};
  int selectedSeason = 0;
};

class GalleryStillSelectScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, GalleryStillSelectScene);
};

// ---------------------------------------------------------------- details of a still

class GalleryStillDetailPresenter : public GalleryPresenterBase {
 public:
  Ref<ImagePagesView> pages;
  Ref<StillParameterView> stillParameterView;
  Ref<VelnorButton> expansionButton;
  LAYOUT_OF(GalleryPresenterBase, GalleryStillDetailPresenter, pages, stillParameterView, expansionButton);

 protected:
  void Show() override {
    arguments = GameManager::GetArguments<GalleryStillDetailArguments>().value_or(GalleryStillDetailArguments());
    // Without arguments there is no still to index, so the player gets the list instead.
    if (arguments.IconDataCollection.empty()) return GameManager::ChangeScene(SceneName::GalleryStillSelect);
    std::vector<GalleryImage> images;
    for (auto& still : arguments.IconDataCollection) images.push_back({ImageKind::Still, still->ImagePath});
    pages->Show(std::move(images), arguments.SelectIndex);
    // Called directly because the pager reports nothing if it already stands at this index.
    ShowStill(arguments.SelectIndex);
  }
  void Initialize() override {
    pages->OnChangeIndex().Subscribe([this](int index) { ShowStill(index); }).AddTo(*this);
    expansionButton->OnClick().Subscribe([this] {
      ImageZoomDialog::Show(ImageKind::Still, arguments.IconDataCollection[arguments.SelectIndex]->ImagePath).Forget();
    }).AddTo(*this);
  }

 private:
  // The index must lie within IconDataCollection. Keeping it lets the screen reopen on the page
  // viewed last.
  void ShowStill(int index) {
    arguments.SelectIndex = index;
    GameManager::KeepArguments(arguments);
    stillParameterView->SetStill(MasterStillId(arguments.IconDataCollection[index]->Record->Id));
  }
  GalleryStillDetailArguments arguments;
};

class GalleryStillDetailScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, GalleryStillDetailScene);
};

}  // namespace Velnor
