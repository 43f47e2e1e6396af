#!/usr/bin/env bash
# Every folder of src/ may lean on those before it in this list; screens, which come last, only on each other's headers.
rooms="engine framework masterdata common net datastore media ui dialog calls core item unit"
cd "$(dirname "$0")/../src"
for room in $rooms; do
  allowed+="${allowed:+|}$room"
  grep -rnE '^#include "[a-z_]+/' "$room" | grep -vE "#include \"($allowed)/" && failed=1
done
exit "${failed:-0}"
