#pragma once
#include <list>
#include <unordered_map>
#include <utility>

#include "engine/base/error.h"

namespace Engine {

// Hash map that iterates in insertion order. Pointers to a value stay valid until its key is erased.
template <class Key, class T>
class Dictionary {
 public:
  using value_type = std::pair<const Key, T>;
  Dictionary() = default;
  Dictionary(Dictionary&& other) { *this = std::move(other); }
  Dictionary& operator=(Dictionary&& other) {
    entries.swap(other.entries);
    places.swap(other.places);
    return *this;
  }

  auto begin() { return entries.begin(); }
  auto end() { return entries.end(); }
  auto begin() const { return entries.begin(); }
  auto end() const { return entries.end(); }
  std::size_t size() const { return entries.size(); }
  bool empty() const { return entries.empty(); }
  bool contains(const Key& key) const { return places.contains(key); }

  // Returns nullptr if the key is missing.
  const T* Find(const Key& key) const {
    const auto found = places.find(key);
    return found == places.end() ? nullptr : &found->second->second;
  }
  T* Find(const Key& key) { return const_cast<T*>(std::as_const(*this).Find(key)); }
  const T& at(const Key& key) const {
    if (const T* known = Find(key)) return *known;
    throw KeyNotFound("The dictionary has no such key.");
  }

  // Adds a missing key at the end, with a default value.
  T& operator[](const Key& key) {
    if (T* known = Find(key)) return *known;
    entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::tuple());
    places.emplace(key, std::prev(entries.end()));
    return entries.back().second;
  }
  bool erase(const Key& key) {
    const auto found = places.find(key);
    if (found == places.end()) return false;
    entries.erase(found->second);
    places.erase(found);
    return true;
  }
  void clear() {
    places.clear();
    entries.clear();
  }

 private:
  std::list<value_type> entries;
  std::unordered_map<Key, typename std::list<value_type>::iterator> places;
};

}  // namespace Engine
