#pragma once
#include "core/IntVector2.h"
#include "core/OrvikRandom.h"
#include "engine/Core.h"

class ParticleSystem;

// Small jobs that come up everywhere. Chance comes from Random, which peers may draw from differently, unless a name
// says "Generation".
namespace OrvikUtility {
// --- Chance ---

template <class List>
auto& RandomElement(List& list) {
    return list[Random::Range(0, static_cast<int>(list.size()))];
}

// Leaves lists of up to two as they are, and never swaps the first two: floors are built from just these draws.
template <class List, class Draw>
void ShuffleBy(List& list, Draw draw) {
    for (int i = static_cast<int>(list.size()) - 1; i > 1; --i) std::swap(list[i], list[draw(0, i)]);
}
template <class List>
List& GenerationShuffle(List& list) {
    ShuffleBy(list, [](int min, int max) { return OrvikRandom::GenerationRandomRange(min, max); });
    return list;
}
template <class List>
List& Shuffle(List& list) {
    ShuffleBy(list, [](int min, int max) { return Random::Range(min, max); });
    return list;
}
// With a stream of its own, so that it disturbs no other draws.
template <class List>
List& SafeShuffle(List& list) {
    RandomGenerator generator = RandomGenerator::FromClock();
    ShuffleBy(list, [&](int min, int max) { return generator.Next(min, max); });
    return list;
}
// Every element leaves its place. A negative length reaches to the end.
template <class List>
void RandomizeList(List& list, int startIndex = 0, int length = -1) {
    int end = length < 0 ? static_cast<int>(list.size()) : startIndex + length;
    for (int i = startIndex; i < end - 1; ++i) std::swap(list[i], list[Random::Range(i + 1, end)]);
}

bool RandomBool();
int RandomSign();
float RandomAngle();
Vector2 RandomVector2(Vector2 min, Vector2 max);
// Keeps the padding from each side; a negative padding leaves only a band of that width along one side.
Vector2 RandomVector2(Vector2 min, Vector2 max, Vector2 padding);
// A number near the last one, and not the last one itself when that is excluded.
int SequentialRandomRange(int min, int max, int lastValue, std::optional<int> maxDistFromLast = {},
                          bool excludeLastValue = false);

// --- Lists ---

template <class T>
std::vector<T> AppendArray(std::vector<T> oldArray, T newElement) {
    oldArray.push_back(std::move(newElement));
    return oldArray;
}
// Not above the old size.
std::vector<Vector2> ResizeArray(std::vector<Vector2> a, int size);
// func(a, b) of the elements in step, ending with the shorter list.
template <class A, class B, class Func>
auto Zip(const A& seqA, const B& seqB, Func func) {
    std::vector<decltype(func(*seqA.begin(), *seqB.begin()))> results;
    for (auto a = seqA.begin(), b = seqB.begin(); a != seqA.end() && b != seqB.end(); ++a, ++b)
        results.push_back(func(*a, *b));
    return results;
}
// Keeps what both sizes hold; the rest is new.
template <class T>
std::vector<std::vector<T>> MultidimensionalArrayResize(std::vector<std::vector<T>> source, int newWidth,
                                                        int newHeight) {
    source.resize(newWidth);
    for (std::vector<T>& column : source) column.resize(newHeight);
    return source;
}
// The size to which a buffer grows.
int SmartListResizer(int currentSize, int desiredSize, int minGrowingSize = 100, int forceMultipleOf = 0);
// The indices at which a path of cells turns.
std::vector<int> GetPathCorners(const std::vector<IntVector2>& path);

// --- Texts and numbers ---

// "2, 5-7" is 2, 5, 6, 7; what can't be read is passed over.
std::vector<int> ParsePageNums(std::string_view str);
void SplitNumericSuffix(std::string_view str, std::string& baseStr, std::string& suffixStr);
// Counts the digits at the end, reading them as decimal and writing them as hexadecimal. Never below 0.
std::string IncrementString(std::string_view str);
std::string DecrementString(std::string_view str);
// Counting from 1; -1 when there are fewer.
int GetNthIndexOf(std::string_view s, char t, int n);
int GCD(int a, int b);

// --- Colours ---

char GetHex(int d);
std::string ColorToHex(Color col);
std::string ColorToHexWithAlpha(Color col);
Color GetRainbowColor(int index);
// Once through the rainbow as t goes from 0 to 1.
Color GetRainzevOrap(float t);

// --- Axes, grids and lines ---

// The unit vector of the larger component; of equal ones y is the major and x the minor.
Vector2 GetMajorAxis(Vector2 vector);
IntVector2 GetMajorAxis(IntVector2 vector);
IntVector2 GetIntMajorAxis(Vector2 vector);
Vector2 GetMinorAxis(Vector2 vector);
IntVector2 GetMinorAxis(IntVector2 vector);
IntVector2 GetIntMinorAxis(Vector2 vector);
Vector2 GetPerp(Vector2 v);
bool GreaterThanAlongMajorAxis(Vector2 lhs, Vector2 rhs, Vector2 axis);
// To the nearest pixel, or to other parts of a unit.
Vector2 QuantizeVector(Vector2 vec, float unitsPerUnit = 16);
Vector3 QuantizeVector(Vector3 vec, float unitsPerUnit = 16);
// On the endless line through a and b.
Vector2 GetClosestPoint(Vector2 a, Vector2 b, Vector2 p);
bool LineIntersectsLine(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, Vector2& intersection);
// The hit that is nearest to l1.
bool LineIntersectsAABB(Vector2 l1, Vector2 l2, Vector2 bOrigin, Vector2 bSize, Vector2& intersection);

// --- The engine ---

void EnableEmission(ParticleSystem* ps, bool enabled);
float GetEmissionRate(const ParticleSystem* ps);
void SetEmissionRate(ParticleSystem* ps, float emissionRate);
bool isLoadingLevel();
}  // namespace OrvikUtility
