#!/usr/bin/env bash
# Checks that each folder of src/ in this list includes headers only from itself and the folders before it. Screens aren't checked.
rooms="engine framework masterdata common net datastore media ui dialog calls core item unit"
cd "$(dirname "$0")/../src"
for room in $rooms; do
  allowed+="${allowed:+|}$room"
  grep -rnE '^#include "[a-z_]+/' "$room" | grep -vE "#include \"($allowed)/" && failed=1
done
exit "${failed:-0}"
