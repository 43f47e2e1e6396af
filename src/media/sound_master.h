#pragma once
#include <map>
#include <string>
#include <vector>

namespace Velnor {

// Music or effect, with its cue and cue sheet.
struct SoundData {
  int Id;
  std::string Name, FileName, CueName;
  bool IsStream = true;
};

// Table of all music, or of all effects. Contains shipped and downloaded entries.
class SoundMaster {
 public:
  void SetLocalMaster(const std::vector<SoundData>& rows);
  void SetRemoteMaster(const std::vector<SoundData>& rows);

  const SoundData* TryGetData(int id) const;                   // shipped entries take precedence
  const SoundData* TryGetData(const std::string& name) const;  // downloaded entries take precedence

 private:
  std::map<int, SoundData> local, remote;
  std::map<std::string, SoundData> byName;
};
using BgmMaster = SoundMaster;
using SeMaster = SoundMaster;

}  // namespace Velnor
