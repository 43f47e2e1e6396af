#pragma once
#include <compare>
#include <string>
#include <utility>
#include <vector>

namespace Velnor {

// Base of enumerations whose values are objects with data and functions of their own:
//
//   class Direction : public Enumeration<Direction> {
//    public:
//     static const Direction Left, Right;
//    private:
//     using Enumeration::Enumeration;
//   };
//   const Direction Direction::Left{0, "Left"}, Direction::Right{1, "Right"};
template <class Kind>
class Enumeration {
 public:
  const int ID;
  const std::string Name;

  Enumeration(const Enumeration&) = delete;
  friend bool operator==(const Kind& one, const Kind& other) { return one.ID == other.ID; }
  friend std::strong_ordering operator<=>(const Kind& one, const Kind& other) { return one.ID <=> other.ID; }

  static const std::vector<const Kind*>& GetAll() { return All(); }  // in order of definition

 protected:
  Enumeration(int id, std::string name) : ID(id), Name(std::move(name)) { All().push_back(static_cast<const Kind*>(this)); }

 private:
  static std::vector<const Kind*>& All() {
    static auto& all = *new std::vector<const Kind*>;
    return all;
  }
};

}  // namespace Velnor
