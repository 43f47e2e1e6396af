#include "answers.h"
#include "net/endpoints/still.h"

using namespace Server::Models;

void AnswerGallery(GameServer& server) {
  server.On(Server::Gallery::GalleryGetUserGalleriesPost, [](Player& player) {
    return GetUserGalleriesResponse{.UserCharacterGalleries = player.CharacterGallery,
                                    .UserStillGalleries = player.Holdings->UserStillGalleries,
                                    .UserGalleryBonuses = player.Holdings->UserGalleryBonuses,
                                    .UserGalleryCountBonuses = player.GalleryCountBonuses};
  });
}
