#include <iostream>

#include "engine/base/settings.h"
#include "tables.h"

// pack_tables [ROOT]: checks the tables of the checkout ROOT and packs them into ROOT/build/content. If there are errors, only prints them.
int main(int count, char** arguments) try {
  const std::filesystem::path root = count > 1 ? arguments[1] : ".", out = root / "build/content";
  Engine::Settings::Load(root / "settings.local");
  Tables tables(root / "src/masterdata/schema");
  tables.ReadFolder(root / "content/tables");
  AddComputedRows(tables);

  bool isValid = true;
  for (auto& problems : {FindBrokenRows(tables), FindMissingImages(tables, root / "content/images"),
                         FindMissingKeys(tables, root / "src"), FindMissingKeys(tables, root / "content"),
                         FindBrokenActions(tables, root / "content"), FindBrokenScenes(tables, root / "content")})
    for (const std::string& problem : problems) std::cerr << problem << '\n', isValid = false;
  if (isValid) Pack(tables, out);
  return !isValid;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
