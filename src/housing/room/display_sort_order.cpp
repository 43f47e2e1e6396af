#include "housing/room/display_sort_order.h"

namespace Velnor::Vuvo2 {

int VuvoDisplaySortOrder::SortingOrder(InteriorCategory category) {
  const bool isFlat = category == InteriorCategory::Rug || category == InteriorCategory::WallA;
  switch (SubCategoryOf(category)) {
    case SubCategory::Theme: return Theme;
    case SubCategory::Ceiling: return Ceiling;
    default: return isFlat ? Flat : Default;
  }
}

void VuvoDisplaySortOrder::Entry::Cover(const std::vector<CellAddress>& cells) {
  if (cells.empty()) return;  // keep the previous position
  std::tie(minX, maxX) = std::pair(cells[0].x, cells[0].x);
  std::tie(minZ, maxZ) = std::pair(cells[0].z, cells[0].z);
  for (const CellAddress& cell : cells) {
    minX = std::min(minX, cell.x), maxX = std::max(maxX, cell.x);
    minZ = std::min(minZ, cell.z), maxZ = std::max(maxZ, cell.z);
  }
}

void VuvoDisplaySortOrder::Add(const PlaceID& id, Engine::Object& object, const std::vector<CellAddress>& cells, bool isCeiling) {
  entries.push_back({.id = id, .object = &object, .isCeiling = isCeiling});
  entries.back().Cover(cells);
  hasChanged = true;
}
void VuvoDisplaySortOrder::Update(const PlaceID& id, const std::vector<CellAddress>& cells) {
  const auto found = std::ranges::find(entries, id, &Entry::id);
  if (found == entries.end()) return;
  found->Cover(cells);
  hasChanged = true;
}
void VuvoDisplaySortOrder::Remove(const PlaceID& id) {
  const auto found = std::ranges::find(entries, id, &Entry::id);
  if (found != entries.end()) entries.erase(found);  // the order of the others doesn't change
}

// An object is behind another one if that is true along x or z, unless it is in front along the other axis: then they are side by side.
bool VuvoDisplaySortOrder::Entry::IsBehind(const Entry& other) const {
  const bool inX = maxX < other.minX, inZ = maxZ < other.minZ;
  return (inX && !(other.maxZ < minZ)) || (inZ && !(other.maxX < minX));
}

void VuvoDisplaySortOrder::Sort() {
  if (!std::exchange(hasChanged, false)) return;
  std::erase_if(entries, [](const Entry& one) { return !one.object; });
  Sort(false);
  Sort(true);
}

// Renders first the object that has the fewest remaining objects behind it. Of objects that share cells, the one
// that extends further to the front is rendered later.
void VuvoDisplaySortOrder::Sort(bool ofCeiling) {
  std::vector<Entry*> left;
  for (Entry& one : entries)
    if (one.isCeiling == ofCeiling) left.push_back(&one);
  std::ranges::sort(left, {}, [](const Entry* one) { return std::pair(one->maxX + one->maxZ, one); });
  std::vector<int> behind(left.size());  // number of objects behind each
  for (std::size_t i = 0; i < left.size(); ++i)
    for (const Entry* other : left) behind[i] += other->IsBehind(*left[i]);
  float depth = static_cast<float>(left.size()) - (ofCeiling ? 100 : 0);
  for (std::size_t count = left.size(); count > 0; --count) {
    std::size_t next = left.size();
    for (std::size_t i = 0; i < left.size(); ++i)
      if (left[i] && (next == left.size() || behind[i] < behind[next])) next = i;
    const Entry& one = *std::exchange(left[next], nullptr);
    one.object->transform.position.z = depth--;
    for (std::size_t i = 0; i < left.size(); ++i)
      if (left[i]) behind[i] -= one.IsBehind(*left[i]);
  }
}

}  // namespace Velnor::Vuvo2
