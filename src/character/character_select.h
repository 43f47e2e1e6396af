#pragma once
#include <any>

#include "character/character_kind.h"
#include "common/scene_number.h"
#include "ui/velnor_button.h"

namespace Velnor {

// All that growth screens and the still board are told.
struct CharacterArguments {
  UserCharacterId id;
  UserSkillId skill;
};

// For whom one is picked: the screen that goes on with the one.
struct CharacterSelectArguments {
  SceneName next;
};

// What can be done with one character, each on a screen of its own.
struct CharacterTask {
  SceneName next;
  const char *description, *list;  // the key of what a player is asked; the name that order and filter are remembered under
  std::vector<CharacterRefusal> refusals;  // who can't have it done

  const CharacterRefusal* WhyNot(const CharacterData& character) const;  // or none
  bool IsReady(const CharacterData& character) const;                    // all that it takes is there: a badge says so
};
const CharacterTask& CharacterTaskFor(SceneName next);

// Goes there, or says that it isn't open yet.
void GoTo(SceneName next, std::any arguments);
// Where master data and the server send a player: a mission, an offer. Growth asks first for whom.
void ChangeSceneDefault(Server::Const::MasterConst::SceneNumber sceneNumber);

}  // namespace Velnor
