#pragma once
#include "common/constants.h"

namespace Velnor::Model {

// A number for each of the five battle parameters.
struct ParameterMap {
  using Parameter = Server::Const::AppConst::BaseParameters;
  int Hp = 0, Attack = 0, Defense = 0, Critical = 0, Guard = 0;

  // nullptr: it is none of the five.
  int* Find(int parameter) {
    static constexpr int ParameterMap::*all[] = {&ParameterMap::Hp, &ParameterMap::Attack, &ParameterMap::Defense,
                                                 &ParameterMap::Critical, &ParameterMap::Guard};
    return parameter >= Parameter::Hp && parameter <= Parameter::Guard ? &(this->*all[parameter - Parameter::Hp]) : nullptr;
  }
  int& operator[](Parameter parameter) { return *Find(parameter); }
  int operator[](Parameter parameter) const { return *const_cast<ParameterMap*>(this)->Find(parameter); }

  bool operator==(const ParameterMap&) const = default;
  ParameterMap operator+(const ParameterMap& b) const {
    return {Hp + b.Hp, Attack + b.Attack, Defense + b.Defense, Critical + b.Critical, Guard + b.Guard};
  }
  int Sum() const { return Hp + Attack + Defense + Critical + Guard; }
};

inline constexpr ParameterMap::Parameter BaseParameters[] = {
    ParameterMap::Parameter::Hp, ParameterMap::Parameter::Attack, ParameterMap::Parameter::Defense,
    ParameterMap::Parameter::Critical, ParameterMap::Parameter::Guard};

}  // namespace Velnor::Model
