#pragma once
#include <string_view>

#include "core/IntVector2.h"
#include "engine/math/Random.h"

// Both sequences of numbers that floors are made with.
class Chances {
public:
    static Chances Now();
    explicit Chances(int seed) : m_common(seed), m_run(RandomGenerator(~seed)) {}
    void Use() const;

private:
    Chances(RandomGenerator common, std::optional<RandomGenerator> run) : m_common(common), m_run(run) {}

    RandomGenerator m_common;
    std::optional<RandomGenerator> m_run;
};

// Whose chance it is in a session: each side's own, or that of both.
enum class ChanceOnline { Own, Shared };

// While it lives, chance is that of one place or one part of the floor. So the floor of a seed is always the same,
// whatever was drawn before, and on both sides of a session. Nobody else notices it.
class ChanceOfPlace {
public:
    explicit ChanceOfPlace(IntVector2 cell);
    explicit ChanceOfPlace(std::string_view part, ChanceOnline online = ChanceOnline::Own);
    ~ChanceOfPlace() { m_before.Use(); }

    ChanceOfPlace(const ChanceOfPlace&) = delete;
    ChanceOfPlace& operator=(const ChanceOfPlace&) = delete;

private:
    Chances m_before = Chances::Now();
};

// The same for work that goes on for many frames, in which others draw. Those who play go on with its numbers.
Routine WithChanceOf(std::string part, Routine work);
