#pragma once
#include <iosfwd>

// How far something is that first waits, then acts once, and then is done. In a condition only Ready is true, and only
// Unready is false: !t isn't the opposite of t.
struct Tribool {
    int value = 0;

    constexpr Tribool() = default;
    explicit constexpr Tribool(int value) : value(value) {}
    static constexpr Tribool Unready() { return Tribool(0); }
    static constexpr Tribool Ready() { return Tribool(1); }
    static constexpr Tribool Complete() { return Tribool(2); }

    explicit constexpr operator bool() const { return value == 1; }
    constexpr bool operator!() const { return value == 0; }
    constexpr bool operator==(const Tribool&) const = default;
    // The next step; Complete is the last.
    constexpr Tribool& operator++() {
        value = value < 2 ? value + 1 : 2;
        return *this;
    }
    std::string ToString() const;
};
