#pragma once
#include "common/disposable_wrapper.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/text/label.h"

namespace Velnor {

// Loading screen with one of the game's tips, for long operations.
class LoadingTipsView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, LoadingTipsView, title, image, message);
  void SetTips(const std::string& title, const std::string& message, const std::string& imagePath);  // imagePath: downloaded, may be empty

 private:
  Ref<Label> title, message;
  Ref<Image> image;
  Subscription imageDisposable;
};

using LoadingTips = DisposableWrapper<Ref<LoadingTipsView>>;

// Overlays that cover the screen as long as the result exists.
//   const auto overlay = LoadingManager::CreateConnectingTypeView();
namespace LoadingManager {

// Overlays for server calls, with and without a message. Concurrent calls share the first overlay. Back navigation is blocked.
Subscription CreateConnectingTypeView();
Subscription CreateConnectingNoMessageTypeView();

// Loading screen with a random tip. Throws if one is already shown.
LoadingTips CreateTipsTypeView();

}  // namespace LoadingManager
}  // namespace Velnor
