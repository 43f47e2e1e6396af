#pragma once
#include "common/typed_id.h"
#include "engine/base/math.h"
#include "engine/base/named_enum.h"
#include "net/records.h"

// What the house calls its things, its places and its people.
namespace Velnor::Vuvo2 {

namespace Models = Server::Models;

// Where a thing belongs. The numbers of all these kinds are those of tables and server.
NAMED_ENUM(SubCategory, All, Floor, Wall, Ceiling, Outdoors, Character, Theme)
std::string KeyOf(SubCategory category);                                 // of its name, on a tab
inline bool IsExterior(SubCategory category) { return category == SubCategory::Theme; }  // it changes the look of the whole room

NAMED_ENUM(InteriorCategory, None, Rug, FloorA, FloorB, Ornament, WallA, WallB, Ceiling, Outdoors, GroundTheme, WallTheme, WallPaper,
           Character)
SubCategory SubCategoryOf(InteriorCategory category);

// What a thing does for the strength of all characters.
NAMED_ENUM(InteriorEffectCategory, NoEffect, HP, Attack, Defense, Critical, Guard)
struct EffectParam {
  InteriorEffectCategory Category{};
  int Value = 0;
};

// The surface of a cell, and of what is put there.
NAMED_ENUM(DetectorCategory, Floor, Ceiling, WallLeft, WallRight, Outdoor, Space)

// Which way something looks. On walls, RightDown hangs on the left one, LeftDown on the right one.
NAMED_ENUM(Direction, RightDown = 1, LeftDown, LeftUp, RightUp)
namespace DirectionExtensions {
inline constexpr Direction Default = Direction::RightDown;
Direction FromID(int id);
inline bool IsRight(Direction direction) { return direction == Direction::RightDown || direction == Direction::RightUp; }
inline bool IsTurned(Direction direction) {  // width is length
  return direction == Direction::LeftDown || direction == Direction::RightUp;
}
Direction RotateRight(Direction direction);
}  // namespace DirectionExtensions

// A cell. On the floor x and z count from 1; x = 0 and z = 0 are the walls, y is the row of a wall, and its last one the ceiling.
struct CellAddress {
  int x = 0, y = 0, z = 0;
  bool operator==(const CellAddress&) const = default;
  std::string ToText() const;  // "3,0,5", as the server keeps it
  static CellAddress Parse(const std::string& text);
};

struct Size {
  int X = 1, Z = 1;
  bool operator==(const Size&) const = default;
  Size Turned(Direction direction) const { return DirectionExtensions::IsTurned(direction) ? Size{Z, X} : *this; }
};

struct InteriorCoordinate {
  CellAddress Cell;
  Vuvo2::Direction Direction = DirectionExtensions::Default;
};

using PersonId = TypedId<struct PersonKind, std::int32_t>;
using UserInteriorId = TypedId<struct UserInteriorKind, std::int64_t>;

// A thing or a person, and where the server has it in a room. Several pieces of one thing differ only in the setting.
struct PlaceID {
  std::optional<UserCharacterId> characterId;
  std::optional<UserInteriorId> interiorId;
  int64_t SettingId = 0;     // 0: nowhere yet
  Vuvo2::PersonId PersonId;  // of the one kind
  int MasterId = 0;          // of the other
  bool IsPlaced = false, IsDuplicated = false;  // IsDuplicated: the same person lives here already

  bool IsCharacter() const { return characterId.has_value(); }
  bool IsInterior() const { return interiorId.has_value(); }
  bool IsNewPlace() const { return SettingId == 0; }
  bool operator==(const PlaceID& other) const {
    return characterId == other.characterId && interiorId == other.interiorId && SettingId == other.SettingId;
  }
};

// Something in the room: what the grid keeps, and what the room view shows.
struct OrnamentArgument {
  PlaceID ID;
  InteriorCategory Category{};
  std::string PrefabName;  // its layout in resources/Vuvo/Interior, or who it is
  InteriorCoordinate Coordinate;
  Vuvo2::Size Size;
  int Height = 1;

  SubCategory ArrangementCategory() const { return SubCategoryOf(Category); }
  bool IsFlat() const { return Category == InteriorCategory::Rug; }
};
using InteriorUnit = OrnamentArgument;

// Where it shall stand.
struct MoveToResult {
  PlaceID ID;
  CellAddress Cell;
  Vuvo2::Direction Direction = DirectionExtensions::Default;
};

// What friendship brings at one of its levels.
struct RewardItem {
  int Level = 0;
  Models::CommonItem Item;  // without a category: nothing
  bool Acquired = false;
  bool HasReward() const { return Item.CategoryId != 0; }
};
struct PersonLevel {
  int Level = 0, Exp = 0, GainGold = 0, FriendlyBonusRate = 0;
  bool IsLimit = false;
  RewardItem Reward;
  int expBase = 0, expLimit = 0;  // where the level begins, and where the next one does
  float ExpRate() const { return Exp >= expLimit ? 1 : static_cast<float>(Exp - expBase) / static_cast<float>(expLimit - expBase); }
  bool IsExpLimit() const { return Exp >= expLimit; }
};

// The rooms that the player has furnished.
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
