/*
 * Keeps all texts in one map, filled from the local and the downloaded master tables and read by
 * key. Both loads write to the same map without clearing it, so the later one wins for keys in
 * both tables: LoadRemote has to follow LoadLocal for downloaded texts to take precedence.
 */
#include "common/text_manager.h"

#include <map>

#include "masterdata/master_data_manager.h"
#include "masterdata/tables/texts.h"

namespace Velnor::TextManager {
namespace {

// std::less<> allows lookups by string_view without creating a std::string.
std::map<std::string, std::string, std::less<>> texts;

template <class List>
void Load() {
  for (auto& row : Orsik::MasterDataManager::Get<List>()) {
    std::string text = row.Ja;
    // The tables store these characters in escaped form: the stored text a\cb is shown as a,b.
    for (auto [stored, shown] : {std::pair{"\\n", "\n"}, {"\\c", ","}, {"\\*", "*"}, {"\\dq", "\""}})
      text = Engine::ReplaceAll(std::move(text), stored, shown);
    texts[row.Name] = std::move(text);
  }
}

}  // namespace

void LoadLocal() { Load<MasterData::LocalTexts>(); }
void LoadRemote() { Load<MasterData::Texts>(); }

std::string GetString(std::string_view key) {
  const auto found = texts.find(key);
  return found == texts.end() ? "KeyNotFound[" + std::string(key) + "]" : found->second;
}

std::string GetColorText(Engine::Color color, std::string_view text) {
  // Rounds to the nearest of 256 steps: 0.5 becomes 127.5 + 0.5 = 128, written as "80". Alpha
  // isn't used.
  const auto digits = [](float part) { return Engine::ToText(Engine::FloorToInt(part * 255 + 0.5f), "X2"); };
  return Format("COMMON_COLOR_TEXT", digits(color.r) + digits(color.g) + digits(color.b), text);
}

// A missing key returns the "KeyNotFound" text without color.
std::string GetColorString(Engine::Color color, std::string_view key) {
  return texts.contains(key) ? GetColorText(color, GetString(key)) : GetString(key);
}

}  // namespace Velnor::TextManager
