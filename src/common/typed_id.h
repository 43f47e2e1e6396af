/*
 * Wraps a number in a type of its own for each kind of id, with comparison, hashing, saving and
 * parsing. The kinds are structs that are declared only as tags and never defined, so they cost
 * nothing at run time. Master ids hold 32 bits and ids of possessions 64, and Parse applies the
 * range of the type in question.
 */
#pragma once
#include <charconv>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

#include "engine/base/error.h"

namespace Velnor {

// Type-safe id: an id of one kind can't be passed where another kind is expected.
template <class Kind, class Number>
struct TypedId {
  Number Value = 0;

  // A default id has the value 0.
  constexpr TypedId() = default;
  // `explicit` keeps plain numbers from turning into ids unnoticed.
  constexpr explicit TypedId(Number value) : Value(value) {}
  // Defaulting this also provides ==, which hashed containers need besides the hash.
  constexpr auto operator<=>(const TypedId&) const = default;

  std::string ToString() const { return std::to_string(Value); }
  // Returns a reference to Value, so the same tuple can serve for reading and writing. It must not
  // outlive the id.
  auto SavedFields() { return std::tie(Value); }

  // Accepts digits with an optional sign, and spaces around them.
  static TypedId Parse(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r\n"), last = text.find_last_not_of(" \t\r\n");
    // Blank text leaves `digits` empty, which from_chars rejects, so it ends in a FormatError.
    std::string_view digits = first == text.npos ? "" : text.substr(first, last + 1 - first);
    // from_chars accepts "-" but not "+", so "+5" is passed on as "5". "+-5" keeps its plus and is
    // refused, as it would otherwise be read as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    TypedId id;
    const auto [end, failure] = std::from_chars(digits.data(), digits.data() + digits.size(), id.Value);
    // For a 32-bit id, 2147483648 ends here.
    if (failure == std::errc::result_out_of_range)
      throw Engine::OverflowError("The number is too large for an id: " + std::string(text));
    // from_chars stops at the first character that doesn't fit, so "12a" is caught only by
    // comparing `end`.
    if (failure != std::errc() || end != digits.data() + digits.size())
      throw Engine::FormatError("An id is a whole number, not \"" + std::string(text) + "\"");
    return id;
  }
  // An empty result means failure, while "0" gives an id with the value 0.
  static std::optional<TypedId> TryParse(std::string_view text) {
    try {
      return Parse(text);
    } catch (const std::runtime_error&) {
      return {};
    }
  }
};

// Ids of rows in the master tables.
using MasterBgmCueId = TypedId<struct BgmCueKind, std::int32_t>;
using MasterCharacterId = TypedId<struct CharacterKind, std::int32_t>;
using MasterDailyQuestId = TypedId<struct DailyQuestKind, std::int32_t>;
using MasterDailyQuestScheduleId = TypedId<struct DailyQuestScheduleKind, std::int32_t>;
using MasterItemId = TypedId<struct ItemKind, std::int32_t>;
using MasterQuestMissionId = TypedId<struct QuestMissionKind, std::int32_t>;
using MasterSeCueId = TypedId<struct SeCueKind, std::int32_t>;
using MasterShopId = TypedId<struct ShopKind, std::int32_t>;
using MasterShopItemDetailGroupId = TypedId<struct ShopItemDetailGroupKind, std::int32_t>;
using MasterShopItemId = TypedId<struct ShopItemKind, std::int32_t>;
using MasterStillId = TypedId<struct StillKind, std::int32_t>;

// Ids of the player's possessions.
using UserCharacterId = TypedId<struct UserCharacterKind, std::int64_t>;
using UserItemId = TypedId<struct UserItemKind, std::int64_t>;
using UserSkillId = TypedId<struct UserSkillKind, std::int64_t>;
using UserStillId = TypedId<struct UserStillKind, std::int64_t>;

}  // namespace Velnor

template <class Kind, class Number>
struct std::hash<Velnor::TypedId<Kind, Number>> {
  std::size_t operator()(Velnor::TypedId<Kind, Number> id) const { return std::hash<Number>()(id.Value); }
};
