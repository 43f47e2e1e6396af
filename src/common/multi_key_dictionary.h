#pragma once
#include "engine/base/dictionary.h"

namespace Velnor {

// Dictionary with two keys: ranks[team][person]. Accessing a missing first key adds it, with an empty inner dictionary.
template <class Key1, class Key2, class T>
struct MultiKeyDictionary : Engine::Dictionary<Key1, Engine::Dictionary<Key2, T>> {
  bool ContainsKey(const Key1& key1, const Key2& key2) const {
    const auto* inner = this->Find(key1);
    return inner && inner->contains(key2);
  }
};

}  // namespace Velnor
