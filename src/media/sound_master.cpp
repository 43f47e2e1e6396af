/*
 * Keeps the sound tables in maps for lookup by id or name; setting a table replaces its id map,
 * while both tables share the name map.
 */
#include "media/sound_master.h"

namespace Velnor {

static void Replace(std::map<int, SoundData>& table, std::map<std::string, SoundData>& byName,
                    const std::vector<SoundData>& rows) {
  table.clear();
  for (const SoundData& row : rows) {
    table[row.Id] = row;
    // The later row or call wins a name, so downloaded entries take precedence if they are set
    // after the shipped ones. Clearing byName here would also lose the other table's names.
    byName[row.Name] = row;
  }
}
void SoundMaster::SetLocalMaster(const std::vector<SoundData>& rows) { Replace(local, byName, rows); }
void SoundMaster::SetRemoteMaster(const std::vector<SoundData>& rows) { Replace(remote, byName, rows); }

static const SoundData* Find(const auto& table, const auto& key) {
  const auto found = table.find(key);
  return found == table.end() ? nullptr : &found->second;
}
const SoundData* SoundMaster::TryGetData(int id) const {
  const SoundData* shipped = Find(local, id);
  return shipped ? shipped : Find(remote, id);
}
const SoundData* SoundMaster::TryGetData(const std::string& name) const { return Find(byName, name); }

}  // namespace Velnor
