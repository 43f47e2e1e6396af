/*
 * Plays movies in a small scene and checks their scale, pausing and download. A movie has to be
 * prepared before PlayStart, whose task runs until the film ends.
 */
#include "ui/movie_player.h"

#include "await.h"
#include "core/game_test.h"
#include "engine/base/files.h"
#include "media/media_resource_manager.h"

TEST_F(GameTest, MovieKeepsItsAspectRatioAndPausesWhileHidden) {
  Write("scenes/Film", "Camera camera layer=Scene-middle\n  + CameraSetter\nCanvas canvas camera=camera layer=Scene-middle\n"
                       "  Object screen size=1000,1000\n    + MoviePlayer\n");
  Scenes::LoadOnly("Film");
  Play(3);
  const auto player = Scenes::Active().GetInChildren<MoviePlayer>();

  EXPECT_FALSE(Await(player->Prepare("Movie/nowhere")));
  EXPECT_NE(TakeEvents(), "");
  ASSERT_TRUE(Await(player->Prepare("Movie/internal_opening")));  // 1280 by 720, 15 seconds
  const Task<> film = player->PlayStart();
  Play(1);
  // The screen is a square of 1000, so the width of 1280 decides the scale and the height follows.
  EXPECT_FLOAT_EQ(player->object->Find("film")->transform.scale.y, 1000 / 1280.0f);
  EXPECT_FALSE(Await(player->Prepare("Movie/internal_download"))) << "another movie is playing";

  player->object->SetActive(false);
  // This is longer than the whole film, so it would have ended had it not paused.
  Play(20);
  EXPECT_TRUE(film.IsRunning());
  player->object->SetActive(true);
  // One second was shown before hiding, so about 14 remain.
  Play(15);
  EXPECT_FALSE(film.IsRunning());
  EXPECT_FALSE(player->IsPlaying() || player->IsReady());
}

TEST_F(GameTest, MovieCanBeDownloaded) {
  GameManager::Instance()->Initialize();
  const auto media = MediaResourceManager::DownloadedResoucePath();
  WriteFile(media / "clips/rain_film.clip", "length 2\n");
  WriteFile(media / "resources/Movie/rain_film.layout", "CanvasGroup film\n  Image drops\n");
  const auto player = &Object::Create("screen", &Scenes::Active()).Add<MoviePlayer>();
  EXPECT_TRUE(Await(player->Prepare("Movie/rain_film")));
}
