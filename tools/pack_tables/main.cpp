#include <flatbuffers/util.h>

#include <iostream>

#include "tables.h"

int main(int count, char** arguments) try {
  const std::filesystem::path root = count > 1 ? arguments[1] : ".", out = root / "build/content";
  Tables tables(root / "src/masterdata/schema");
  tables.ReadFolder(root / "content/tables");
  AddComputedRows(tables);

  std::vector<std::string> problems = FindBrokenRows(tables), missing = FindMissingKeys(tables, root / "src");
  problems.insert(problems.end(), missing.begin(), missing.end());
  for (const std::string& problem : problems) std::cerr << problem << '\n';
  return !problems.empty();
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
