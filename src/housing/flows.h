#pragma once
#include "housing/view.h"

// What the house's menu opens: a window, what it asks, the call, and the way back to the room. Whoever opens one waits for its end.
// It says whether anything was decided; the menu comes back when nothing was.
namespace Velnor::Vuvo2 {

// What the place window ends with: residents to move in or out, or one thing to be placed by hand.
struct PlaceChoice {
  std::vector<PlaceInterior> Characters;
  std::optional<PlaceInterior> Interior;
  bool IsDecided = false;  // even when nobody moves
};
Task<PlaceChoice> ShowVuvoPlaceDialog(Ref<VuvoModel> model);

Task<bool> ShowVuvoBuildDialog(Ref<VuvoModel> model);
Task<bool> ShowVuvoRestoreDialog(Ref<VuvoModel> model);  // stores whole kinds of things
Task<bool> ShowVuvoChangeDialog(Ref<VuvoModel> model);   // to another room
Task<bool> ShowVuvoEffectDialog(Ref<VuvoModel> model);
Task<bool> ShowVuvoExtendDialog(Ref<VuvoModel> model);
Task<bool> ShowVuvoSelectPersonDialog(Ref<VuvoModel> model);
Task<bool> OpenRenameDialog(Ref<VuvoModel> model);

}  // namespace Velnor::Vuvo2
