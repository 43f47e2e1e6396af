#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/error.h"
#include "engine/base/log.h"

// Typed access to master tables. The tables are defined in generated headers: #include "masterdata/tables/characters.h".
namespace MasterData {

// Pointer to a row of a master table, or null; dereferencing null throws. Rows are never freed.
template <class List>
class Row {
 public:
  using Type = typename decltype(List::NativeTableType::List)::value_type::element_type;

  Row(const Type* row = nullptr) : row(row) {}
  explicit operator bool() const { return row; }
  const Type* operator->() const { return &**this; }
  const Type& operator*() const {
    if (row) return *row;
    throw Engine::InvalidOperation(std::string(List::GetFullyQualifiedName()) + " has no such row.");
  }

 private:
  const Type* row;
};

// Master table: a range of rows, sorted by id.
template <class List>
class Table {
 public:
  using Type = typename Row<List>::Type;

  Table() = default;
  explicit Table(const List& list) {
    if (!list.List()) return;
    rows.resize(list.List()->size());
    for (size_t i = 0; i < rows.size(); ++i) list.List()->Get(i)->UnPackTo(&rows[i]);
  }

  auto begin() const { return rows.begin(); }
  auto end() const { return rows.end(); }
  int ListLength() const { return static_cast<int>(rows.size()); }

  Row<List> ListByKey(int id) const {
    const auto found = std::ranges::lower_bound(rows, id, {}, &Type::Id);
    return found != rows.end() && found->Id == id ? &*found : nullptr;
  }
  // For display only: if the row is missing, logs an error and returns an empty one, without name and image.
  const Type& FindOrEmpty(int id) const {
    static const Type unknown{};
    if (const auto row = ListByKey(id)) return *row;
    Engine::LogErrorOnce(std::string(List::GetFullyQualifiedName()) + " has no row " + std::to_string(id));
    return unknown;
  }
  // Search by column: Get<Characters>().FindAll(&CharacterT::PersonId, personId)
  template <class Column>
  Row<List> FindFirst(Column Type::*column, std::type_identity_t<Column> value) const {
    const auto found = std::ranges::find(rows, value, column);
    return found == rows.end() ? nullptr : &*found;
  }
  template <class Column>
  std::vector<const Type*> FindAll(Column Type::*column, std::type_identity_t<Column> value) const {
    std::vector<const Type*> found;
    for (auto& row : rows)
      if (row.*column == value) found.push_back(&row);
    return found;
  }

 private:
  std::vector<Type> rows;
};

}  // namespace MasterData
