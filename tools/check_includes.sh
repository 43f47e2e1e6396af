#!/usr/bin/env bash
# Checks that each folder of src/ in this list includes headers only from itself and the folders before it. Screens aren't checked.
folders="engine framework masterdata common net datastore media ui dialog calls core item unit"
cd "$(dirname "$0")/../src"
for folder in $folders; do
  allowed+="${allowed:+|}$folder"
  grep -rnE '^#include "[a-z_]+/' "$folder" | grep -vE "#include \"($allowed)/" && failed=1
done
exit "${failed:-0}"
