#pragma once
#include "housing/view.h"

// Dialogs of the housing screen. Each opens its window, sends the requests and updates the room. Result: true to continue in
// the room, false to return to the menu or room from which the dialog was opened.
namespace Velnor::Vuvo2 {

// Result of the place dialog: characters to move in or out, or one item to place by hand.
struct PlaceChoice {
  std::vector<PlaceInterior> Characters;
  std::optional<PlaceInterior> Interior;
  bool IsDecided = false;  // false: closed without a choice; can be true with no characters to move
};
Task<PlaceChoice> ShowVuvoPlaceDialog(Ref<VuvoModel> model);

Task<bool> ShowVuvoBuildDialog(Ref<VuvoModel> model);    // builds furniture
Task<bool> ShowVuvoRestoreDialog(Ref<VuvoModel> model);  // puts all furniture or residents of chosen categories into storage
Task<bool> ShowVuvoChangeDialog(Ref<VuvoModel> model);   // switches to another room
Task<bool> ShowVuvoEffectDialog(Ref<VuvoModel> model);   // shows the stat bonuses of the furniture
Task<bool> ShowVuvoExtendDialog(Ref<VuvoModel> model);   // enlarges the house
Task<bool> ShowVuvoSelectPersonDialog(Ref<VuvoModel> model);  // gifts for characters
Task<bool> OpenRenameDialog(Ref<VuvoModel> model);

}  // namespace Velnor::Vuvo2
