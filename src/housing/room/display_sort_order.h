#pragma once
#include "housing/info.h"
#include "engine/core/object.h"

namespace Velnor::Vuvo2 {

// Sorts the objects of a room by depth: sets their z, which is larger for objects further back. `cells`: the cells that the object covers,
// or just two opposite corners.
class VuvoDisplaySortOrder {
 public:
  // Sorting orders by kind: room, placement grid, flat furniture, other objects, ceiling furniture, placement grid of the ceiling.
  static constexpr int Theme = 0, Grid = 3, Flat = 4, Default = 5, Ceiling = 6, CeilingGrid = 10;
  static int SortingOrder(InteriorCategory category);

  void Add(const PlaceID& id, Engine::Object& object, const std::vector<CellAddress>& cells, bool isCeiling = false);
  void Update(const PlaceID& id, const std::vector<CellAddress>& cells);  // after it has moved
  void Remove(const PlaceID& id);

  void Sort();  // called every frame; does nothing without a change

 private:
  struct Entry {
    PlaceID id;
    Engine::Ref<Engine::Object> object;
    bool isCeiling = false;
    int minX = 0, maxX = 0, minZ = 0, maxZ = 0;
    void Cover(const std::vector<CellAddress>& cells);
    bool IsBehind(const Entry& other) const;
  };
  void Sort(bool ofCeiling);

  std::vector<Entry> entries;
  bool hasChanged = false;
};

}  // namespace Velnor::Vuvo2
