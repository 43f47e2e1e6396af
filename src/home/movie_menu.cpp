/*
 * Shows a list of movies and plays the one whose button is tapped. Entering the screen fills the
 * list, each button keeps the data of its movie, and a tap hands the file path to the presenter,
 * which covers the screen, pauses the music and restores both afterwards.
 */
#include "common/text_manager.h"
#include "core/presented_scene.h"
#include "framework/events.h"
#include "framework/infinite_scroll_view.h"
#include "media/sound_manager.h"
#include "ui/movie_player.h"
#include "ui/velnor_button.h"

namespace Velnor {

struct MovieData {
  std::string Name, FilePath;
};

class MoviePlayButton : public TypedViewBase<MovieData> {
 public:
  LAYOUT_OF(ViewBase, MoviePlayButton, buttonText);
  void OnStart() override;
  void Refresh(const MovieData& movie) override {
    // Kept for the click handler, which reads it at the time of the tap. A button refreshed with
    // another movie therefore plays that one.
    data = movie;
    buttonText->text = movie.Name;
  }

 private:
  Ref<Label> buttonText;
  MovieData data;
};

class MovieMenuPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, MovieMenuPresenter, buttons, moviePlayer, background);

  // Plays a movie on a black screen, with the music paused. Does nothing if the movie is unavailable.
  Task<> PlayMovie(std::string path) {
    // Comes before the background and the music are touched, so a movie that can't be prepared
    // leaves nothing to undo.
    if (!co_await moviePlayer->Prepare(std::move(path))) co_return;
    background->SetActive(true);
    SoundManager::Instance()->BGM->Pause();
    // Undoes both changes when the coroutine ends, even by an exception. It captures the
    // background itself instead of the presenter, and tests it because the object may be gone by
    // then.
    const Subscription end([background = background] {
      SoundManager::Instance()->BGM->Resume();
      if (background) background->SetActive(false);
    });
    co_await moviePlayer->PlayStart();
  }

  Task<> Enter() override {
    buttons->Refresh(std::vector<MovieData>{{Text("MOVIE_OPENING"), "Movie/internal_opening"},
                                            {Text("MOVIE_BATTLE_PORTAL"), "Movie/internal_battle_portal"},
                                            {Text("MOVIE_GACHA_START"), "Movie/internal_gacha_start"},
                                            {Text("MOVIE_DOWNLOAD"), "Movie/internal_download"}});
    co_return;
  }

 private:
  Ref<InfiniteScrollView> buttons;
  Ref<MoviePlayer> moviePlayer;
  Ref<Object> background;
};

void MoviePlayButton::OnStart() {
  TypedViewBase::OnStart();
  object->Get<VelnorButton>()->OnClick().Subscribe([this] {
    Events::GetReference<MovieMenuPresenter>()->PlayMovie(data.FilePath).Forget();
  }).AddTo(*this);
}

// List of the game's movies. No other screen leads here; it opens with --scene Movie
class MovieScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, MovieScene);
};

}  // namespace Velnor
