/*
 * Checks that overlays for loading share one view, block the way back while they are held, and
 * pick a tip that is valid now. Each Create method returns a handle, and the view goes when the
 * last handle is disposed.
 */
#include "core/loading_manager.h"

#include "core/header_history.h"
#include "engine/core/event_log_test.h"
#include "engine/scene/scenes.h"
#include "masterdata/rows.h"
#include "masterdata/tables/texts.h"
#include "ui/camera_setter.h"

using namespace Velnor;

TEST(LoadingManager, CoversTheScreenUntilAllOverlaysAreDisposed) {
  layerNames = LayerNames();
  const auto isShown = [](const char* name) {
    // Disposed views are only marked at first, so they are destroyed here before the search.
    Destroyable::DestroyMarked();
    return bool(Scenes::Persistent().Find(name));
  };
  auto first = LoadingManager::CreateConnectingTypeView();
  auto second = LoadingManager::CreateConnectingNoMessageTypeView();
  EXPECT_FALSE(isShown("LoadingConnectingNoMessageView")) << "shares the existing overlay";
  first.Dispose();
  first.Dispose();
  // One handle is left, since the double disposal above counts once.
  EXPECT_TRUE(isShown("LoadingConnectingView"));
  EXPECT_TRUE(HeaderHistory::Instance()->isReturnBlock());
  second.Dispose();
  EXPECT_FALSE(isShown("LoadingConnectingView"));
  EXPECT_FALSE(HeaderHistory::Instance()->isReturnBlock());

  first = LoadingManager::CreateConnectingNoMessageTypeView();
  EXPECT_TRUE(isShown("LoadingConnectingNoMessageView"));
  first.Dispose();

  constexpr int always = std::numeric_limits<int>::max();
  // Only the second row is valid now: the first ended at 1, and the third starts just before the
  // largest int.
  LoadRows<MasterData::Tips>({{.Id = 1, .Title = "old", .EndAt = 1},
                              {.Id = 2, .Title = "now", .EndAt = always},
                              {.Id = 3, .Title = "later", .StartAt = always - 1, .EndAt = always}});
  {
    const auto tips = LoadingManager::CreateTipsTypeView();
    // Unlike the connecting views, a second tips view is refused while one exists.
    EXPECT_THROW(LoadingManager::CreateTipsTypeView().Dispose(), InvalidOperation);
    EXPECT_EQ(Scenes::Active().Find("LoadingTipsView")->Find("title")->Get<Label>()->text, "now");
  }
  LoadingManager::CreateTipsTypeView().Dispose();
  Scenes::End();
}
