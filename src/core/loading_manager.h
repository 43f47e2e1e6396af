#pragma once
#include "common/disposable_wrapper.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/text/label.h"

namespace Velnor {

// A picture of the street with one of the tips, while something long goes on.
class LoadingTipsView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, LoadingTipsView, title, image, message);
  void SetTips(const std::string& title, const std::string& message, const std::string& imagePath);  // of the server's pictures

 private:
  Ref<Label> title, message;
  Ref<Image> image;
  Subscription imageDisposable;
};

using LoadingTips = DisposableWrapper<Ref<LoadingTipsView>>;

// Covers the screen for as long as the result is held.
//   const auto overlay = LoadingManager::CreateConnectingTypeView();
namespace LoadingManager {

// While somebody waits for the server. All who wait share one overlay, that of the first; nobody can leave the screen meanwhile.
Subscription CreateConnectingTypeView();
Subscription CreateConnectingNoMessageTypeView();

// With one of the tips of these days; only one at a time.
LoadingTips CreateTipsTypeView();

}  // namespace LoadingManager
}  // namespace Velnor
