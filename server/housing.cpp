#include "answers.h"

using namespace Server::Models;

void AnswerHousing(GameServer& server) {
  server.On(Server::Vuvo::VuvoGetUserAgitsPost, [](Player& player) {
    GetUserAgitsResponse house = *player.House;
    house.UserInteriors = player.Holdings->UserInteriors;
    house.UserPersons = player.Holdings->UserPersons;
    return house;
  });
}
