#pragma once
#include "common/typed_id.h"
#include "engine/base/math.h"
#include "engine/base/named_enum.h"
#include "net/records.h"

// Basic types of player housing: categories, cells, directions, ids.
namespace Velnor::Vuvo2 {

namespace Models = Server::Models;

// Groups of items, by the surface on which they are placed. All categories and directions have the values of the master tables and the
// server.
NAMED_ENUM(SubCategory, All, Floor, Wall, Ceiling, Outdoors, Character, Theme)
std::string KeyOf(SubCategory category);  // text key of its name
inline bool IsExterior(SubCategory category) { return category == SubCategory::Theme; }  // changes the look of the whole room

NAMED_ENUM(InteriorCategory, None, Rug, FloorA, FloorB, Ornament, WallA, WallB, Ceiling, Outdoors, GroundTheme, WallTheme, WallPaper,
           Character)
SubCategory SubCategoryOf(InteriorCategory category);

// Stat bonus that furniture gives to all characters.
NAMED_ENUM(InteriorEffectCategory, NoEffect, HP, Attack, Defense, Critical, Guard)
struct EffectParam {
  InteriorEffectCategory Category{};
  int Value = 0;
};

// Surface of a cell, and of the furniture on it. Space: free space above the floor or ground.
NAMED_ENUM(DetectorCategory, Floor, Ceiling, WallLeft, WallRight, Outdoor, Space)

// Direction in which an item faces on the screen. On the left wall everything faces RightDown, on the right wall LeftDown.
NAMED_ENUM(Direction, RightDown = 1, LeftDown, LeftUp, RightUp)
namespace DirectionExtensions {
inline constexpr Direction Default = Direction::RightDown;
Direction FromID(int id);
inline bool IsRight(Direction direction) { return direction == Direction::RightDown || direction == Direction::RightUp; }
inline bool IsTurned(Direction direction) {  // width and length are swapped
  return direction == Direction::LeftDown || direction == Direction::RightUp;
}
Direction RotateRight(Direction direction);
}  // namespace DirectionExtensions

// Cell of a room. On the floor, x and z start at 1 and y is 0. On walls x or z is 0, and y is the row. The ceiling is the last row.
struct CellAddress {
  int x = 0, y = 0, z = 0;
  bool operator==(const CellAddress&) const = default;
  std::string ToText() const;  // "3,0,5", the server's format
  static CellAddress Parse(const std::string& text);
};

struct Size {
  int X = 1, Z = 1;
  bool operator==(const Size&) const = default;
  Size Turned(Direction direction) const { return DirectionExtensions::IsTurned(direction) ? Size{Z, X} : *this; }
};

// Position and direction of an item in a room.
struct InteriorCoordinate {
  CellAddress Cell;
  Vuvo2::Direction Direction = DirectionExtensions::Default;
};

using PersonId = TypedId<struct PersonKind, std::int32_t>;
using UserInteriorId = TypedId<struct UserInteriorKind, std::int64_t>;

// Id of a piece of furniture or a character, with its placement in a room. Pieces of the same furniture differ only in SettingId.
struct PlaceID {
  std::optional<UserCharacterId> characterId;
  std::optional<UserInteriorId> interiorId;
  int64_t SettingId = 0;                        // id of the placement on the server; 0: not placed yet
  Vuvo2::PersonId PersonId;                     // characters only
  int MasterId = 0;                             // furniture only: its row in the master table
  bool IsPlaced = false;
  bool IsDuplicated = false;                    // the character or another variant of it is or was a resident

  bool IsCharacter() const { return characterId.has_value(); }
  bool IsInterior() const { return interiorId.has_value(); }
  bool IsNewPlace() const { return SettingId == 0; }
  bool operator==(const PlaceID& other) const {
    return characterId == other.characterId && interiorId == other.interiorId && SettingId == other.SettingId;
  }
};

// Furniture or a resident with its position in a room, as used by the grid and the views.
struct OrnamentArgument {
  PlaceID ID;
  InteriorCategory Category{};
  std::string PrefabName;  // furniture: its layout in resources/Vuvo/Interior; residents: their avatar
  InteriorCoordinate Coordinate;
  Vuvo2::Size Size;
  int Height = 1;

  SubCategory ArrangementCategory() const { return SubCategoryOf(Category); }
  bool IsFlat() const { return Category == InteriorCategory::Rug; }
};
using InteriorUnit = OrnamentArgument;

// Target position of an item.
struct MoveToResult {
  PlaceID ID;
  CellAddress Cell;
  Vuvo2::Direction Direction = DirectionExtensions::Default;
};

// Reward for reaching a friendship level.
struct RewardItem {
  int Level = 0;
  Models::CommonItem Item;  // CategoryId 0: no reward
  bool Acquired = false;
  bool HasReward() const { return Item.CategoryId != 0; }
};
// Friendship level of a character.
struct PersonLevel {
  int Level = 0, Exp = 0, GainGold = 0, FriendlyBonusRate = 0;
  bool IsLimit = false;
  RewardItem Reward;
  int expBase = 0, expLimit = 0;  // total experience at which this level and the next one begin
  float ExpRate() const { return Exp >= expLimit ? 1 : static_cast<float>(Exp - expBase) / static_cast<float>(expLimit - expBase); }
  bool IsExpLimit() const { return Exp >= expLimit; }
};

// The player's rooms, and which of them is shown.
struct VuvoHousingCatalog {
  struct Info {
    int ID = 0;
    std::string Name;
  };
  std::vector<Info> InfoList;
  int CurrentID = 0;
  std::string CurrentName() const;
};

}  // namespace Velnor::Vuvo2
