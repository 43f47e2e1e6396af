#pragma once
#include "housing/info.h"
#include "engine/core/object.h"

namespace Velnor::Vuvo2 {

// Puts what stands in the room into the order in which it is painted: what lies behind has the larger z. Only corners of the cells that a
// thing covers count, so two are enough.
class VuvoDisplaySortOrder {
 public:
  // By kind: the room, its grid, what lies flat, what stands, what hangs below the ceiling.
  static constexpr int Theme = 0, Grid = 3, Flat = 4, Default = 5, Ceiling = 6, CeilingGrid = 10;
  static int SortingOrder(InteriorCategory category);

  void Add(const PlaceID& id, Engine::Object& object, const std::vector<CellAddress>& cells, bool isCeiling = false);
  void Update(const PlaceID& id, const std::vector<CellAddress>& cells);  // it covers others now
  void Remove(const PlaceID& id);

  void Sort();  // once a frame: does nothing without a change

 private:
  struct Thing {
    PlaceID id;
    Engine::Ref<Engine::Object> object;
    bool isCeiling = false;
    int minX = 0, maxX = 0, minZ = 0, maxZ = 0;
    void Cover(const std::vector<CellAddress>& cells);
    bool IsBehind(const Thing& other) const;
  };
  void Sort(bool ofCeiling);

  std::vector<Thing> things;
  bool hasChanged = false;
};

}  // namespace Velnor::Vuvo2
