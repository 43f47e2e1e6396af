/*
 * Builds an opponent's room just to be looked at: the reply's fields are copied into an ordinary
 * house response, so the ordinary housing class and room view can draw it.
 */
#include "housing/pvp_room.h"

#include "engine/scene/template.h"
#include "housing/room/housing_view.h"

namespace Velnor::Vuvo2 {

std::string VuvoViewLoader::Load(const Server::Models::SavePvpResponse& reply, Engine::Object& root) {
  const Ref<Object> shown = Instantiate("Prefabs/Vuvo/VuvoHousingView", &root);
  if (!shown) return "";
  Server::Models::GetUserAgitsResponse house;
  house.UserVuvo = reply.OpponentUserVuvo;
  house.UserVuvoLayouts = reply.OpponentUserVuvoLayouts;
  house.UserInteriors = reply.OpponentUserInteriors;
  house.UserInteriorSettings = reply.OpponentUserInteriorSettings;
  VuvoHousing housing(house);

  const auto view = shown->Get<VuvoView>();
  // The housing is a local variable, so this pointer is valid only until Load returns.
  view->Renewal({&housing, {}});
  view->DisableTapCharacter();
  view->Camera().ChangeSize(housing.Extension);
  view->Camera().Disable();
  return housing.Name;
}

}  // namespace Velnor::Vuvo2
