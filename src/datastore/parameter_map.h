#pragma once
#include "common/constants/characters.h"
#include "engine/base/math.h"

namespace Velnor::Model {

// Saturating arithmetic: values from the server may be too large for an int.
inline int Add(int a, int b) { return Engine::ToInt(static_cast<double>(a) + b); }
inline int Subtract(int a, int b) { return Engine::ToInt(static_cast<double>(a) - b); }
inline int Multiply(int a, int b) { return Engine::ToInt(static_cast<double>(a) * b); }

// One value for each of the five battle parameters.
struct ParameterMap {
  using Parameter = Server::Const::AppConst::BaseParameters;
  int Hp = 0, Attack = 0, Defense = 0, Critical = 0, Guard = 0;

  // Returns nullptr unless it is one of the five.
  int* Find(int parameter) {
    static constexpr int ParameterMap::*all[] = {&ParameterMap::Hp, &ParameterMap::Attack, &ParameterMap::Defense,
                                                 &ParameterMap::Critical, &ParameterMap::Guard};
    return parameter >= Parameter::Hp && parameter <= Parameter::Guard ? &(this->*all[parameter - Parameter::Hp]) : nullptr;
  }
  int& operator[](Parameter parameter) { return *Find(parameter); }
  int operator[](Parameter parameter) const { return *const_cast<ParameterMap*>(this)->Find(parameter); }

  bool operator==(const ParameterMap&) const = default;
  ParameterMap operator+(const ParameterMap& b) const {
    return {Add(Hp, b.Hp), Add(Attack, b.Attack), Add(Defense, b.Defense), Add(Critical, b.Critical), Add(Guard, b.Guard)};
  }
  int Sum() const { return Add(Add(Add(Add(Hp, Attack), Defense), Critical), Guard); }
};

inline constexpr ParameterMap::Parameter BaseParameters[] = {
    ParameterMap::Parameter::Hp, ParameterMap::Parameter::Attack, ParameterMap::Parameter::Defense,
    ParameterMap::Parameter::Critical, ParameterMap::Parameter::Guard};

}  // namespace Velnor::Model
