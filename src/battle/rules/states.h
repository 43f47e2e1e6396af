/*
 * Tests of a State against fixed groups, evaluable at compile time. The groups nest:
 * IsMovingOrWait() is part of IsMovable(), which is part of IsAttackable(), so a state added to an
 * inner group also changes each predicate built on it.
 */
#pragma once
#include <initializer_list>

#include "battle/kinds.h"

// Predicates: what a fighter can do in a state. Chase jump: the jump after an enemy that a launch attack has thrown into the air.
namespace Velnor::Battle::StateExtension {

constexpr bool IsOneOf(State state, std::initializer_list<State> group) {
  for (State one : group)
    if (one == state) return true;
  return false;
}

using enum State;
constexpr bool IsMovingOrWait(State state) { return IsOneOf(state, {Wait, MoveTarget, MovePosition}); }
// None counts as movable, but not as moving or waiting.
constexpr bool IsMovable(State state) { return state == None || IsMovingOrWait(state); }
constexpr bool IsAttackable(State state) { return IsMovable(state) || IsOneOf(state, {Attack, LaunchAttack}); }
constexpr bool IsLaunchAttackable(State state) { return IsAttackable(state); }
constexpr bool IsAerialAttackable(State state) { return IsOneOf(state, {AerialAttack, Jump}); }
// Unlike IsAttackable(), this leaves out LaunchAttack and accepts the two aerial states.
constexpr bool IsFlickable(State state) { return IsMovable(state) || IsOneOf(state, {Attack, AerialAttack, Jump}); }
constexpr bool IsCanChasejump(State state) { return IsAttackable(state); }
constexpr bool IsCancelChasejump(State state) {
  return IsOneOf(state, {MoveTarget, MovePosition, Attack, Damage, Dead, Dodge});
}
// True means that skills are blocked. Dead and Dodge aren't in this group.
constexpr bool IsCanNotUseSkillState(State state) { return IsOneOf(state, {Damage, Wake, Hold, Release, Throw, Guard}); }
constexpr bool IsNextWaveState(State state) { return IsOneOf(state, {None, Wait, MovePosition}); }
constexpr bool IsTribeFinish(State state) { return IsAttackable(state) || IsOneOf(state, {Dodge, Guard}); }
constexpr bool IsCharacterChange(State state) { return IsAttackable(state) || state == Guard; }

}  // namespace Velnor::Battle::StateExtension
