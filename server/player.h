#pragma once
#include "master.h"
#include "net/endpoints/account.h"
#include "net/endpoints/vuvo.h"

namespace MasterData { struct CharacterT; struct StillT; }

// Lets the player take the account to another device, once.
struct Inheritance {
  Orsik::Network::String Code, PasswordHash, OldDevice;
  WIRE(Code, PasswordHash, OldDevice)
};

// A player and all that he owns, in the records that the client gets.
struct Player {
  Orsik::Network::String Uuid;
  Orsik::Network::Record<Server::Models::LoginResponse> Holdings;
  Orsik::Network::Record<Server::Models::GetUserAgitsResponse> Room;
  int64_t LastId{};
  Orsik::Network::Record<::Inheritance> Inheritance{};
  WIRE(Uuid, Holdings, Room, LastId, Inheritance)

  static Player New(int id, const std::string& nickname, const Master& master);
  void Grant(const Master& master, int category, int referenceId, int count);
  Server::Models::User& User() { return *Holdings->User; }

 private:
  void AddCharacter(const MasterData::CharacterT& row);
  void AddStill(const Master& master, const MasterData::StillT& row);
};
