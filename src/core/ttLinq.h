#pragma once

// Lists made from lists. Every result is built whole at once; the source stays as it is.
namespace ttLinq {
template <class List>
using ElementOf = typename List::value_type;

template <class List, class Seed, class Func>
Seed ttAggregate(const List& source, Seed seed, Func func) {
    for (const auto& element : source) seed = func(std::move(seed), element);
    return seed;
}
template <class List, class Seed, class Func, class Selector>
auto ttAggregate(const List& source, Seed seed, Func func, Selector resultSelector) {
    return resultSelector(ttAggregate(source, std::move(seed), func));
}
// Starts from the element type's default value, not from the first element.
template <class List, class Func>
ElementOf<List> ttAggregate(const List& source, Func func) {
    return ttAggregate(source, ElementOf<List>{}, func);
}

// Throws when the source is empty.
template <class List>
const ElementOf<List>& ttLast(const List& source) {
    return source.at(source.size() - 1);
}

template <class List, class Selector>
auto ttSelect(const List& source, Selector selector) {
    std::vector<std::decay_t<decltype(selector(source[0]))>> selected;
    selected.reserve(source.size());
    for (const auto& element : source) selected.push_back(selector(element));
    return selected;
}

// Adds in the type that func returns.
template <class List, class Func>
auto ttSum(const List& source, Func func) {
    decltype(func(source[0])) sum = 0;
    for (const auto& element : source) sum += func(element);
    return sum;
}

template <class List, class Func>
std::vector<ElementOf<List>> ttWhere(const List& source, Func func) {
    std::vector<ElementOf<List>> found;
    for (const auto& element : source)
        if (func(element)) found.push_back(element);
    return found;
}

// Elements with equal keys keep their order; a key that is no number comes first.
template <class List, class Selector>
std::vector<ElementOf<List>> ttOrderBy(const List& source, Selector keySelector) {
    auto keys = ttSelect(source, keySelector);
    std::vector<size_t> order(keys.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    std::ranges::stable_sort(
        order, [&](size_t a, size_t b) { return keys[a] < keys[b] || (keys[a] != keys[a] && keys[b] == keys[b]); });
    return ttSelect(order, [&](size_t index) { return source[index]; });
}

// The same list turned round, so that elements with equal keys change their order.
template <class List, class Selector>
std::vector<ElementOf<List>> ttOrderByDescending(const List& source, Selector keySelector) {
    auto ordered = ttOrderBy(source, keySelector);
    std::ranges::reverse(ordered);
    return ordered;
}

// Orders those elements that the first key leaves equal.
template <class List, class FirstSelector, class Selector>
std::vector<ElementOf<List>> ttThenBy(const List& source, FirstSelector firstKeySelector, Selector keySelector) {
    return ttOrderBy(ttOrderBy(source, keySelector), firstKeySelector);
}
}  // namespace ttLinq
using namespace ttLinq;
