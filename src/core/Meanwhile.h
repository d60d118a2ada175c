#pragma once
#include <utility>

// A value for as long as this lives, however the block is left. Then the old one is back.
template <class T>
class Meanwhile {
public:
    Meanwhile(T& place, T value) : m_place(place), m_before(std::exchange(place, std::move(value))) {}
    Meanwhile(const Meanwhile&) = delete;
    ~Meanwhile() { m_place = std::move(m_before); }

private:
    T& m_place;
    T m_before;
};
