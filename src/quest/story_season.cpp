/*
 * Shows the unlocked seasons in a carousel, together with the chapters of the selected one. The
 * presenter refills both when the episode records change, and the index published by the carousel
 * drives the chapter list, the dots, the music and the remembered arguments. That index points
 * into the presenter's own seasons vector, so carousel and vector have to be filled together, as
 * SetSeasons does. Clicking a chapter opens its episode map or, if it is locked, shows a notice.
 */
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/quest_data_store.h"
#include "dialog/questions.h"
#include "framework/infinite_scroll_view.h"
#include "media/sound_manager.h"
#include "quest/quest.h"
#include "quest/season_scroll_view.h"
#include "quest/story.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"
#include "ui/page_dots.h"
#include "ui/velnor_button.h"

namespace Velnor {

using MasterData::QuestChapterT;

// The release condition doubles as the lock flag, so a locked chapter needs a text that isn't
// empty. Chapter points to a master table row and isn't owned.
struct ChapterRow {
  const QuestChapterT* Chapter = nullptr;
  std::string ReleaseCondition{};  // empty: open
};

// Chapter with its stars or, if locked, its unlock condition.
class ChapterViewItem : public TypedViewBase<ChapterRow> {
 public:
  Ref<Image> image;
  Ref<Label> episodeCount, episodeName, episodeStarCount, releaseCondition;
  Ref<Object> newFrame, newBadge, clearTag, completeTag, starRoot, mask;
  LAYOUT_OF(ViewBase, ChapterViewItem, image, episodeCount, episodeName, episodeStarCount, releaseCondition, newFrame, newBadge, clearTag,
            completeTag, starRoot, mask);

  // Sets every element for locked and open chapters alike, so that a view given another row keeps
  // nothing of the previous one.
  void Refresh(const ChapterRow& row) override {
    chapter = row.Chapter;
    const bool isLocked = !row.ReleaseCondition.empty();
    releaseCondition->text = row.ReleaseCondition;
    mask->SetActive(isLocked);
    starRoot->SetActive(!isLocked);
    // A locked chapter stays clickable in order to explain itself, hence the different sound.
    object->Get<VelnorButton>()->ClickSound()->seType = isLocked ? SEType::SeNg : SEType::SeOk;
    object->name = "chapter" + std::to_string(chapter->Id);
    imageLoad = BannerLoader::LoadBanner(chapter->Image, *image);
    episodeCount->text = Story::ChapterCaption(*chapter);
    episodeName->text = chapter->Name;
    episodeStarCount->text =
        TextManager::Format("COMMON_FRACTION", Story::GetStarCurrent(chapter->Id), Story::GetStarCount(chapter->Id));
    // NotCleared is the value without a badge, so a locked chapter switches off all four objects
    // below.
    const auto badge = isLocked ? Story::Badge::NotCleared : Story::GetBadgeViewType(*chapter);
    newFrame->SetActive(badge == Story::Badge::New);
    newBadge->SetActive(badge == Story::Badge::New);
    clearTag->SetActive(badge == Story::Badge::Clear);
    completeTag->SetActive(badge == Story::Badge::Complete);
  }
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnClick().Subscribe([this] {
      // Refresh activates the mask for locked rows only, which lets it serve as the lock state
      // here.
      if (mask->IsActive()) OverLayText::Show(Text("QUEST_CHAPTER_LOCK_ERROR"));
      else GameManager::ChangeScene(SceneName::StoryQuestEpisode, QuestOrigin{.ScheduleId = chapter->Id});
    }).AddTo(*this);
  }

 private:
  const QuestChapterT* chapter = nullptr;
  Subscription imageLoad;
};

class StoryQuestSeasonView : public ViewBase {
 public:
  Ref<SeasonScrollView> seasons;
  Ref<Orsik::InfiniteScrollView> chapters;
  Ref<VelnorButton> prevButton, nextButton;
  Ref<UIBannerDotListView> dots;
  Ref<Object> noContent;
  LAYOUT_OF(ViewBase, StoryQuestSeasonView, seasons, chapters, prevButton, nextButton, dots, noContent);

  // With fewer than two seasons there is nothing to page through, so dots and arrows are hidden. A
  // negative lit means no selection and leaves the lit dot alone.
  void SetDots(int count, int lit) {
    dots->object->SetActive(count > 1);
    dots->SetNum(count);
    if (lit >= 0) dots->SetOnIndex(lit);
    prevButton->object->SetActive(count > 1);
    nextButton->object->SetActive(count > 1);
  }
};

class StoryQuestSeasonPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, StoryQuestSeasonPresenter, view);

  // Shows the season that was just unlocked, or the one viewed last; by default the newest.
  Task<> Enter() override {
    const auto arguments = GameManager::GetArguments<SeasonArguments>().value_or(SeasonArguments());
    asksForReview = arguments.IsShowReviewDialog;
    const auto shown = std::ranges::find(seasons, arguments.SeasonId, &MasterData::QuestSeasonT::Id);
    // Needs seasons to be filled already. An id that isn't among the unlocked seasons selects the
    // last one; with no seasons at all the value becomes -1, which SelectCell ignores. The jump
    // isn't animated, as the screen is only just being entered.
    view->seasons->SelectCell(static_cast<int>(shown == seasons.end() ? seasons.size() - 1 : shown - seasons.begin()), false);
    // The subscriber to the index plays no music during a scene change, so entering has to start
    // it.
    PlayMusic();
    co_return;
  }
  Task<> OnEntered() override {
    // Awaited first, so that the tutorial and the review dialog don't overlap.
    co_await ShowFirstTutorial(MasterConst::SceneNumber::StoryQuestSeason);
    if (asksForReview && ReviewDialog::IsReviewShow()) co_await ReviewDialog::Show();
  }

 protected:
  void Initialize() override {
    view->prevButton->OnClick().Subscribe([this] { view->seasons->SelectPrevCell(); }).AddTo(*this);
    view->nextButton->OnClick().Subscribe([this] { view->seasons->SelectNextCell(); }).AddTo(*this);
    Model::GetDataStore<Model::QuestDataStore>().Episodes.Subscribe([this](auto&) { SetSeasons(); }).AddTo(*this);
    view->seasons->Index().Subscribe([this](int index) {
      // -1 means no selection and must not be used as an index into seasons.
      if (index < 0) return;
      SetChapters();
      if (!GameManager::IsChangingScene()) PlayMusic();
      GameManager::KeepArguments(SeasonArguments{.SeasonId = seasons[index]->Id});
    }).AddTo(*this);
  }

 private:
  void SetSeasons() {
    // Both vectors must have their new size before Show runs, because its callback accesses them
    // by index.
    seasons = Story::UnlockedSeasons();
    imageLoads.resize(seasons.size());
    view->seasons->Show(static_cast<int>(seasons.size()), [this](int index, Object& cell) {
      cell.Find("name")->Get<Label>()->text = seasons[index]->Name;
      imageLoads[index] =
          BannerLoader::LoadBanner(seasons[index]->QuestImage, *cell.Find("image")->Get<Image>());
    });
    // Show publishes an index only if the old one no longer fits. The explicit call brings changed
    // records into the list when the selection stays the same.
    SetChapters();
  }
  void SetChapters() {
    const int index = *view->seasons->Index();
    // Done before the check below, so that the dots and arrows are right even without a selection.
    view->SetDots(static_cast<int>(seasons.size()), index);
    if (index < 0) return;
    std::vector<ChapterRow> rows;
    for (auto* chapter : Story::UnlockedChapters(seasons[index]->Id)) rows.push_back({chapter});
    // Adds at most one locked chapter as an outlook. With chapters 1 to 3 open and 4 and 5 locked,
    // the rows are 1, 2, 3, 4 and appear as 4, 3, 2, 1.
    if (auto* next = Story::NextChapter(seasons[index]->Id)) rows.push_back({next, Story::ReleaseCondition(*next)});
    std::ranges::reverse(rows);  // the newest on top
    view->noContent->SetActive(rows.empty());
    view->chapters->Refresh(std::move(rows));
  }
  void PlayMusic() {
    if (const int index = *view->seasons->Index(); index >= 0)
      SoundManager::Instance()->BGM->Play(BGMType(seasons[index]->BgmCueId), 0.5f);
  }

  Ref<StoryQuestSeasonView> view;
  std::vector<const MasterData::QuestSeasonT*> seasons;
  // Runs parallel to seasons: one image load per poster.
  std::vector<Subscription> imageLoads;
  // Carried from Enter, where the arguments are read, to OnEntered, where the dialog can appear.
  bool asksForReview = false;
};

// The seasons of the story, and the chapters of each.
class StoryQuestSeasonScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StoryQuestSeasonScene);
};

}  // namespace Velnor
