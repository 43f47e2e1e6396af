#pragma once
#include <cstdint>

// Numbers that the client shares with the server and the master tables: types, states, ids and limits. Their values and spelling are fixed.
// Those that all modules need are here, the others by subject in common/constants/.

// Defines an enumeration with a scope of its own, whose values still convert to numbers: AppConst::Category::Item.
#define CONSTANTS(Kind, ...)             \
  struct Kind##Values {                  \
    enum Kind : int32_t { __VA_ARGS__ }; \
  };                                     \
  using Kind = Kind##Values::Kind;

namespace Server::Const::AppConst {

constexpr int32_t Empty = 0, On = 1, Off = 0;
constexpr int32_t IosPlatformId = 1, AndroidPlatformId = 2, OtherPlatformId = 100;
constexpr int32_t IsNewNew = 1, IsNewNotNew = 0;

// kinds of rewards, prices and materials; together with a reference id, e.g. the id of an item, they identify one
CONSTANTS(Category, Currency = 1, Item = 2, Character = 3, Still = 4, Interior = 5)
// Cash is real money
CONSTANTS(CurrencyId, Gold = 1, FreeCrystal = 2, Crystal = 3, Ruby = 4, EventPoint = 10, PvpPoint = 11, Cash = 99)
CONSTANTS(MaterialType, Character = 1, Item = 2, Still = 3)
CONSTANTS(DayOfWeek, None = 0, Monday = 1, Tuesday = 2, Wednesday = 3, Thursday = 4, Friday = 5, Saturday = 6, Sunday = 7)

}  // namespace Server::Const::AppConst

namespace Server::Const::ServerConst {

constexpr int32_t InvalidId = 0;

}  // namespace Server::Const::ServerConst
