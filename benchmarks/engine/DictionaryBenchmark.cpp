/*
 * Puts Dictionary and std::unordered_map through the same work: replacing entries, finding long
 * names and walking over all entries. The first two are templates over the map, for which the
 * Remove overloads even out the different names of the call. Both kinds of map get the same keys
 * in the same order.
 */
#include "engine/core/Dictionary.h"

#include "../Allocations.h"

namespace {
template <class Map>
void Remove(Map& map, const typename Map::key_type& key) {
    map.erase(key);
}
// The more specialised template, so it is the one chosen for a Dictionary.
template <class K, class V>
void Remove(Dictionary<K, V>& map, const K& key) {
    map.Remove(key);
}

int KeyOf(int number) { return number * 7919; }

// Finds, adds and removes among 1000 entries, whose number stays the same.
template <class Map>
void ChangeEntries(benchmark::State& state) {
    Map map;
    int next = 0;
    auto step = [&] {
        map[KeyOf(next)] = next;
        // Removes the entry added 1000 steps ago. In the first 1000 steps the key is negative and
        // not there, so the map fills up to 1000 entries and then stays at that number.
        Remove(map, KeyOf(next - 1000));
        ++next;
    };
    while (next < 10000) step();
    Allocations allocations(state);
    for (auto _ : state) step();
}
BENCHMARK(ChangeEntries<Dictionary<int, int>>);
BENCHMARK(ChangeEntries<std::unordered_map<int, int>>);

const std::vector<std::string>& Names() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> made;
        // The names differ only after 23 equal characters, so a comparison has to read that far.
        for (int i = 0; i < 1000; ++i) made.push_back("Play_OBJ_a_longer_name_" + std::to_string(i));
        return made;
    }();
    return names;
}

template <class Map>
void FindNames(benchmark::State& state) {
    Map map;
    for (const std::string& name : Names()) map[name] = 1;
    size_t next = 0;
    // 37 and 1000 have no common factor, so the index jumps through all 1000 names before one
    // returns: 0, 37, 74 and so on, with 999 followed by 36.
    for (auto _ : state) benchmark::DoNotOptimize(map[Names()[next++ * 37 % 1000]]);
}
BENCHMARK(FindNames<Dictionary<std::string, int>>);
BENCHMARK(FindNames<std::unordered_map<std::string, int>>);

void WalkDictionary(benchmark::State& state) {
    Dictionary<int, int> map;
    for (int i = 0; i < 1000; ++i) map[KeyOf(i)] = i;
    for (auto _ : state) {
        for (auto [key, value] : map) value += key;
    }
}
BENCHMARK(WalkDictionary);

void WalkStandardMap(benchmark::State& state) {
    std::unordered_map<int, int> map;
    for (int i = 0; i < 1000; ++i) map[KeyOf(i)] = i;
    for (auto _ : state) {
        for (auto& [key, value] : map) value += key;
    }
}
BENCHMARK(WalkStandardMap);
}  // namespace
