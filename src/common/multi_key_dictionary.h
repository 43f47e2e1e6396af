#pragma once
#include "engine/base/dictionary.h"

namespace Velnor {

// Values by two keys: ranks[team][person]. Reading a first key that is missing adds it, without values.
template <class Key1, class Key2, class T>
struct MultiKeyDictionary : Engine::Dictionary<Key1, Engine::Dictionary<Key2, T>> {
  bool ContainsKey(const Key1& key1, const Key2& key2) const {
    const auto* inner = this->Find(key1);
    return inner && inner->contains(key2);
  }
};

}  // namespace Velnor
