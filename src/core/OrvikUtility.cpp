/*
 * Offers small helpers that don't depend on each other's results: random picks, list sizes, text
 * parsing, colours and particle settings. The random ones draw from Random and not from the stream
 * of OrvikRandom, so they don't advance a run's sequence. The text functions share ParseInt, which
 * reports failure as an empty optional, and their callers then skip the part or return the text
 * unchanged.
 */
#include "core/OrvikUtility.h"

#include <charconv>

#include "core/OrvikMathCollege.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextParts.h"

namespace OrvikUtility {

bool RandomBool() { return Random::Value() >= 0.5f; }
int RandomSign() { return Random::Value() > 0.5f ? 1 : -1; }
float RandomAngle() { return Random::Range(0.0f, 360.0f); }

Vector2 RandomVector2(Vector2 min, Vector2 max) {
    float x = Random::Range(min.x, max.x);
    return {x, Random::Range(min.y, max.y)};
}

// Positive padding keeps away from the edges, negative padding keeps to a strip along one of them.
// From 0 to 10, a padding of 2 draws from 2 to 8, and -2 from 0 to 2 or from 8 to 10.
static float RandomCoordinate(float min, float max, float padding) {
    if (padding >= 0) return Random::Range(min + padding, max - padding);
    if (RandomBool()) return Random::Range(min, min - padding);
    return Random::Range(max + padding, max);
}

Vector2 RandomVector2(Vector2 min, Vector2 max, Vector2 padding) {
    if (padding.x < 0 && padding.y < 0) {
        // With strips on both axes only the four corners could be hit. Turning one padding
        // positive lets that axis run between the corners, so the point lands along one of the
        // sides.
        float& freed = RandomBool() ? padding.x : padding.y;
        freed = -freed;
    }
    float x = RandomCoordinate(min.x, max.x, padding.x);
    return {x, RandomCoordinate(min.y, max.y, padding.y)};
}

int SequentialRandomRange(int min, int max, int lastValue, std::optional<int> maxDistFromLast, bool excludeLastValue) {
    if (maxDistFromLast) {
        min = std::max(min, lastValue - *maxDistFromLast);
        // The upper end is exclusive, hence the 1: with a last value of 4 and a distance of 2, 0
        // to 10 shrinks to 2 to 7, which yields 2 to 6.
        max = std::min(max, lastValue + *maxDistFromLast + 1);
    }
    if (!excludeLastValue) return Random::Range(min, max);
    // Draws from one number fewer and steps over the last value: 2, 3, 4, 5 become 2, 3, 5, 6 when
    // it is 4. This needs lastValue to lie within the range.
    int value = Random::Range(min, max - 1);
    return value >= lastValue ? value + 1 : value;
}

std::vector<Vector2> ResizeArray(std::vector<Vector2> a, int size) {
    a.resize(size);
    return a;
}

// An empty list gets just what is desired, a small one the minimum, and others at least double.
// From 8, a desired 10 gives 16 and a desired 20 gives 28, which a forced multiple of 16 rounds up
// to 32.
int SmartListResizer(int currentSize, int desiredSize, int minGrowingSize, int forceMultipleOf) {
    int size = desiredSize;
    if (currentSize != 0) {
        if (currentSize < minGrowingSize && desiredSize < minGrowingSize)
            size = minGrowingSize;
        else
            size = 2 * currentSize > desiredSize ? 2 * currentSize : currentSize + desiredSize;
    }
    if (forceMultipleOf > 0) size = (size + forceMultipleOf - 1) / forceMultipleOf * forceMultipleOf;
    return size;
}

// Gives the indices at which the step changes, without the two ends: (0, 0), (1, 0), (2, 0), (2,
// 1) gives 2. Paths of fewer than three points have none.
std::vector<int> GetPathCorners(const std::vector<IntVector2>& path) {
    std::vector<int> corners;
    for (int i = 1; i + 1 < static_cast<int>(path.size()); ++i)
        if (path[i] - path[i - 1] != path[i + 1] - path[i]) corners.push_back(i);
    return corners;
}

static std::optional<int> ParseInt(std::string_view text) {
    text = Trim(text);
    int number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be the number: "12a" stops early and fails, as do an empty text and one
    // too large for an int.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// "1, 3-5" gives 1, 3, 4, 5. Order and duplicates stay as written, a falling range such as "5-3"
// adds nothing, and parts that can't be read are skipped.
std::vector<int> ParsePageNums(std::string_view str) {
    std::vector<int> pages;
    while (!str.empty()) {
        std::string_view part = Trim(str.substr(0, str.find(',')));
        str = str.find(',') == std::string_view::npos ? "" : str.substr(str.find(',') + 1);
        // Tried before looking for a dash, so that "-3" is a negative number and not a range
        // without a start.
        if (std::optional<int> page = ParseInt(part)) {
            pages.push_back(*page);
            continue;
        }
        size_t dash = part.find('-');
        if (dash == std::string_view::npos) continue;
        std::string_view rest = part.substr(dash + 1);
        std::optional<int> first = ParseInt(part.substr(0, dash)), last = ParseInt(rest.substr(0, rest.find('-')));
        if (!first || !last) continue;
        for (int page = *first; page <= *last; ++page) pages.push_back(page);
    }
    return pages;
}

void SplitNumericSuffix(std::string_view str, std::string& baseStr, std::string& suffixStr) {
    size_t suffix = str.find_last_not_of("0123456789") + 1;  // 0 when there are only digits
    // Written before the suffix is read, so str must not be a view of baseStr.
    baseStr = str.substr(0, suffix);
    suffixStr = str.substr(suffix);
}

static std::string CountSuffix(std::string_view str, int step) {
    std::string base, suffix;
    SplitNumericSuffix(str, base, suffix);
    std::optional<int> number = ParseInt(suffix);
    // A text without digits at its end, or with too many for an int, comes back unchanged.
    // Counting down stops at 0.
    return number ? Format("{0}{1:0{2}X}", base, std::max(*number + step, 0), suffix.size()) : std::string(str);
}

std::string IncrementString(std::string_view str) { return CountSuffix(str, 1); }
std::string DecrementString(std::string_view str) { return CountSuffix(str, -1); }

// Counts from 1: the second b of "abcabc" is at 4. An n of 0 finds nothing.
int GetNthIndexOf(std::string_view s, char t, int n) {
    for (size_t i = 0; i < s.size(); ++i)
        if (s[i] == t && --n == 0) return static_cast<int>(i);
    return -1;
}

int GCD(int a, int b) { return OrvikMathCollege::GreatestCommonDivisor(a, b); }

char GetHex(int d) { return "0123456789ABCDEF"[std::clamp(d, 0, 15)]; }

static std::string ChannelToHex(float channel) {
    float value = channel * 255;
    // Rounding the low digit can reach 16, which GetHex holds at F: 0.5 gives 127.5, with digits 7
    // and 15.5, and so "7F".
    return {GetHex(Mathf::FloorToInt(value / 16)), GetHex(Mathf::RoundToInt(std::fmod(value, 16.0f)))};
}

std::string ColorToHex(Color col) { return ChannelToHex(col.r) + ChannelToHex(col.g) + ChannelToHex(col.b); }
std::string ColorToHexWithAlpha(Color col) { return ColorToHex(col) + ChannelToHex(col.a); }

Color GetRainbowColor(int index) {
    static constexpr Color colors[] = {Color::Red(),  {1, 0.5f, 0},     Color::Yellow(), Color::Green(),
                                       Color::Blue(), Color::Magenta(), {0.5f, 0, 1},    Color::Gray()};
    return index >= 0 && index < 8 ? colors[index] : Color::White();
}

Color GetRainzevOrap(float t) {
    // Ends on the colour it starts with, so the cycle closes without a jump. A t of 0.75 is place
    // 4.5, halfway from stop 4 to stop 6.
    static constexpr int stops[] = {0, 1, 2, 3, 4, 6, 0};
    float place = std::fmod(t, 1.0f) * 6;
    // A negative t would otherwise index before the first stop.
    int segment = std::clamp(static_cast<int>(place), 0, 5);
    return Color::Lerp(GetRainbowColor(stops[segment]), GetRainbowColor(stops[segment + 1]), std::fmod(place, 1.0f));
}

// Leaves the emission rate alone, so switching back on goes on at the former rate.
void EnableEmission(ParticleSystem* ps, bool enabled) { ps->emits = enabled; }
float GetEmissionRate(const ParticleSystem* ps) { return ps->emissionRate; }
void SetEmissionRate(ParticleSystem* ps, float emissionRate) { ps->emissionRate = emissionRate; }
bool isLoadingLevel() { return Scenes::IsLoading(); }

}  // namespace OrvikUtility
