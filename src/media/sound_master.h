#pragma once
#include <map>
#include <string>
#include <vector>

namespace Velnor {

// Which cue of which sheet stands behind a music, an effect or a voice.
struct SoundData {
  int Id;
  std::string Name, FileName, CueName;
  bool IsStream = true;
};

// The music or the effects that the game can ask for. Some come with the game, others are downloaded and added to them.
class SoundMaster {
 public:
  void SetLocalMaster(const std::vector<SoundData>& rows);
  void SetRemoteMaster(const std::vector<SoundData>& rows);

  const SoundData* TryGetData(int id) const;                   // of one that is in both, what came with the game
  const SoundData* TryGetData(const std::string& name) const;  // of one that is in both, what was downloaded

 private:
  std::map<int, SoundData> local, remote;
  std::map<std::string, SoundData> byName;
};
using BgmMaster = SoundMaster;
using SeMaster = SoundMaster;

}  // namespace Velnor
