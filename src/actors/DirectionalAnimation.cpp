/*
 * Picks the clip, mirroring and drawn angle for a facing from fixed tables of angle ranges, one
 * table for each DirectionType. An angle is brought into 0 to 360 and becomes the number of a
 * direction, through FindDirection or, for SixteenWayTemp, through TurnByEighths; GetInfo then
 * turns that number into a clip. AnimNames, Flipped and the tables all share this number as their
 * index. Choices are kept between calls, so an answer can depend on earlier facings as well as on
 * the present one.
 */
#include "actors/DirectionalAnimation.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"

CLASS(DirectionalAnimation, Object, Type, Prefix, AnimNames, Flipped);

namespace {

struct Direction {
    std::string suffix;
    float minAngle;  // both ends belong to it
    float maxAngle;
    // Runs from -157.5 to 180, so it is negative below the horizontal, where most ranges count on
    // past 180.
    float artAngle;
    // The number, in the same table, of the direction across the vertical axis. North and south
    // have none, as they lie on it.
    std::optional<int> mirrorIndex;
};

using Directions = std::vector<Direction>;

// The order is clockwise from north in steps of 22.5 degrees. TurnByEighths relies on it: eighth n
// is entry 2n, and the odd entries lie between.
Directions SixteenDirections(float minAngleOfEast) {
    return {{"north", 78.75f, 101.25f, 90, {}},       {"north_northeast", 56.25f, 78.75f, 67.5f, 15},
            {"northeast", 33.75f, 56.25f, 45, 14},    {"east_northeast", 11.25f, 33.75f, 22.5f, 13},
            {"east", minAngleOfEast, 11.25f, 0, 12},  {"east_southeast", 326.25f, 348.75f, -22.5f, 11},
            {"southeast", 303.75f, 326.25f, -45, 10}, {"south_southeast", 281.25f, 303.75f, -67.5f, 9},
            {"south", 258.75f, 281.25f, -90, {}},     {"south_southwest", 236.25f, 258.75f, -112.5f, 7},
            {"southwest", 213.75f, 236.25f, -135, 6}, {"west_southwest", 191.25f, 213.75f, -157.5f, 5},
            {"west", 168.75f, 191.25f, 180, 4},       {"west_northwest", 146.25f, 168.75f, 157.5f, 3},
            {"northwest", 123.75f, 146.25f, 135, 2},  {"north_northwest", 101.25f, 123.75f, 112.5f, 1}};
}

// By DirectionType.
const std::array<Directions, 11> kDirections = {{
    {},
    {{"", 0, 360, -90, {}}},
    {{"right", -90, 90, 0, 1}, {"left", 90, 270, 180, 0}},
    {{"back", 0, 180, 90, {}}, {"front", 180, 360, -90, {}}},
    {{"back_right", 25, 90, 45, 3},
     {"front_right", -90, 25, -45, 2},
     {"front_left", 155, 270, -135, 1},
     {"back_left", 90, 155, 135, 0}},
    {{"back", 60, 120, 90, {}},
     {"back_right", 25, 60, 45, 5},
     {"front_right", -60, 25, -45, 4},
     {"front", 240, 300, -90, {}},
     {"front_left", 155, 240, -135, 2},
     {"back_left", 120, 155, 135, 1}},
    {{"back", 67.5f, 112.5f, 90, {}},
     {"back_right", 22.5f, 67.5f, 45, 7},
     {"right", -22.5f, 22.5f, 0, 6},
     {"front_right", 292.5f, 337.5f, -45, 5},
     {"front", 247.5f, 292.5f, -90, {}},
     {"front_left", 202.5f, 247.5f, -135, 3},
     {"left", 157.5f, 202.5f, 180, 2},
     {"back_left", 112.5f, 157.5f, 135, 1}},
    SixteenDirections(-11.25f),
    SixteenDirections(348.75f),
    {{"north", 45, 135, 90, {}}, {"east", -45, 45, 0, 3}, {"south", 225, 315, -90, {}}, {"west", 135, 225, 180, 1}},
    {{"north", 67.5f, 112.5f, 90, {}},
     {"northeast", 22.5f, 67.5f, 45, 7},
     {"east", -22.5f, 22.5f, 0, 6},
     {"southeast", 292.5f, 337.5f, -45, 5},
     {"south", 247.5f, 292.5f, -90, {}},
     {"southwest", 202.5f, 247.5f, -135, 3},
     {"west", 157.5f, 202.5f, 180, 2},
     {"northwest", 112.5f, 157.5f, 135, 1}},
}};

// The enum's value is the index, so the tables must stay in the order of DirectionType.
const Directions& DirectionsOf(DirectionalAnimation::DirectionType type) { return kDirections[static_cast<int>(type)]; }

// The angle is 0 to 360. A range that begins below 0 goes on below 360.
bool IsWithin(const Direction& direction, float angle, float buffer = 0) {
    // The second half serves ranges that cross zero. East from -45 to 45 also holds 320, because
    // 320 is at least -45 + 360 = 315.
    return (angle >= direction.minAngle - buffer && angle <= direction.maxAngle + buffer) ||
           (direction.minAngle < 0 && angle >= direction.minAngle + 360 - buffer);
}

}  // namespace

// The index isn't checked, so it must be from 0 to GetNumAnimations() - 1.
float DirectionalAnimation::GetArtAngle(int index) const { return DirectionsOf(Type)[index].artAngle; }

int DirectionalAnimation::GetNumAnimations(DirectionType type) { return static_cast<int>(DirectionsOf(type).size()); }

const std::string& DirectionalAnimation::GetSuffix(DirectionType type, int index) {
    return DirectionsOf(type)[index].suffix;
}

std::optional<int> DirectionalAnimation::GetMirrorIndex(DirectionType type, int index) {
    return DirectionsOf(type)[index].mirrorIndex;
}

const DirectionalAnimationInfo* DirectionalAnimation::GetInfo(float angleDegrees, bool frameUpdate) {
    if (std::isnan(angleDegrees)) {
        Log::Warning("Warning: NaN Animation Angle!");
        angleDegrees = 0;
    }
    float angle = OrvikMathCollege::ClampAngle360(angleDegrees);
    // The int result selects the overload that takes a direction's number, not an angle.
    if (Type == DirectionType::SixteenWayTemp) return GetInfo(TurnByEighths(angle, frameUpdate));

    // Type may have changed to one with fewer directions since the last choice, and the old number
    // would then run past the table.
    if (m_lastAnimIndex >= GetNumAnimations()) m_lastAnimIndex = -1;
    // The last direction is tried first, with its range widened by the buffer. In FourWayCardinal
    // north begins at 45, so a facing that turns from north to 43 stays north down to 42.5, though
    // east already holds 43.
    if (m_lastAnimIndex >= 0 && IsWithin(DirectionsOf(Type)[m_lastAnimIndex], angle, c_AngleBuffer))
        return GetInfo(m_lastAnimIndex);
    int index = FindDirection(angle);
    // Happens for type None, whose table is empty, or when every direction is marked Unused.
    if (index < 0) return nullptr;
    if (frameUpdate) m_lastAnimIndex = index;
    return GetInfo(index);
}

const DirectionalAnimationInfo* DirectionalAnimation::GetInfo(Vector2 direction, bool frameUpdate) {
    return GetInfo(ToAngle(direction), frameUpdate);
}

const DirectionalAnimationInfo* DirectionalAnimation::GetInfo(int index) {
    // A single drawing uses the prefix itself as its clip and ignores AnimNames and Flipped.
    if (Type == DirectionType::Single && index == 0) {
        m_info = {Prefix, false, GetArtAngle(0)};
        return &m_info;
    }
    if (index >= GetNumAnimations()) return nullptr;
    if (index >= std::ssize(Flipped)) Log::Error("shit");
    // Has to be read before the index changes, since it belongs to the direction that was asked
    // for.
    FlipType flip = FlipOf(index);
    // From here on, name and art angle are those of the mirrored direction. In FourWayCardinal
    // west is 3 and its mirror index 1, so a Mirror there gives the east clip, flipped, with art
    // angle 0. A direction without a mirror index keeps its own clip, flipped.
    if (flip == FlipType::Mirror) index = GetMirrorIndex(Type, index).value_or(index);
    m_info.name = GetName(index);
    m_info.flipped = flip == FlipType::Mirror || flip == FlipType::Flip;
    m_info.artAngle = GetArtAngle(index);
    return &m_info;
}

const std::string& DirectionalAnimation::GetName(int index) {
    if (index >= std::ssize(AnimNames)) AnimNames.resize(GetNumAnimations());
    // The default name is stored in AnimNames, so a later change of Prefix doesn't reach names
    // that were already asked for.
    if (AnimNames[index].empty()) AnimNames[index] = GetDefaultName(Prefix, Type, index);
    return AnimNames[index];
}

// With the suffix "east", "walk_{0}_gun" becomes "walk_east_gun", and "walk" without a placeholder
// becomes "walk_east".
std::string DirectionalAnimation::GetDefaultName(const std::string& prefix, DirectionType type, int index) {
    constexpr std::string_view kPlaceholder = "{0}";
    if (type == DirectionType::Single) return prefix;
    std::string name = prefix;
    size_t place = name.find(kPlaceholder);
    if (place == std::string::npos) return prefix + "_" + GetSuffix(type, index);
    // The search goes on behind the inserted suffix, so inserted text is never searched again.
    for (; place != std::string::npos; place = name.find(kPlaceholder, place + GetSuffix(type, index).size()))
        name.replace(place, kPlaceholder.size(), GetSuffix(type, index));
    return name;
}

DirectionalAnimation::FlipType DirectionalAnimation::FlipOf(int index) const {
    return index < std::ssize(Flipped) ? Flipped[index] : FlipType::None;
}

// Directions beyond the end of Flipped count as used, since FlipOf gives None for them.
bool DirectionalAnimation::IsUsed(int index) const {
    return Type == DirectionType::Single || FlipOf(index) != FlipType::Unused;
}

// The first one whose range holds the angle, else the one whose range ends nearest to it. -1 when none is used.
int DirectionalAnimation::FindDirection(float angle) const {
    const Directions& directions = DirectionsOf(Type);
    // Neighbouring ranges share their ends, so on a boundary the table's order decides: 90 in
    // TwoWayHorizontal is right, not left.
    for (int i = 0; i < std::ssize(directions); ++i)
        if (IsUsed(i) && IsWithin(directions[i], angle)) return i;

    int nearest = -1;
    float leastDistance = std::numeric_limits<float>::max();
    for (int i = 0; i < std::ssize(directions); ++i) {
        // Reached when the range that holds the angle is unused. Without north in FourWayCardinal,
        // 100 is 55 from the end of east and 35 from the start of west, so west is taken. The
        // earlier entry wins a tie.
        float distance = std::min(OrvikMathCollege::AbsAngleBetween(angle, directions[i].minAngle),
                                  OrvikMathCollege::AbsAngleBetween(angle, directions[i].maxAngle));
        if (!IsUsed(i) || distance >= leastDistance) continue;
        nearest = i;
        leastDistance = distance;
    }
    return nearest;
}

// The facing is followed in eighths; from one to the next, the direction between them shows for a moment.
int DirectionalAnimation::TurnByEighths(float angle, bool frameUpdate) {
    constexpr int kCount = 16;
    constexpr float kMoment = 0.1f;
    // Further questions within a frame must not shorten the moment, so time only counts on the
    // frame update.
    if (frameUpdate) m_tempCooldown -= OrvikTime::DeltaTime();
    int index = m_tempIndex;
    if (m_tempCooldown <= 0) {
        // Turns the angle into clockwise eighths from north, each centred on its direction: 90
        // gives 22.5 / 45, which is 0, and 0 gives 112.5 / 45, which is 2, or entry 4, east.
        int eighth = static_cast<int>(OrvikMathCollege::ClampAngle360(90 - angle + 22.5f) / 45);
        int previous = std::exchange(m_previousEighthIndex, eighth);
        // Steps wrap round at 8: 1 is the next eighth clockwise, 7 the next anticlockwise. Without
        // a previous eighth there is no turn.
        int step = previous < 0 ? 0 : (eighth - previous + kCount / 2) % (kCount / 2);
        index = 2 * eighth;
        // Only a turn to a neighbour shows the direction between. From east (2) to northeast (1)
        // the step is 7 and the index (4 + 15) % 16 = 3, east_northeast. Until the cooldown ends
        // that index stays; then the step is 0 and entry 2 shows. Wider turns go straight to the
        // new eighth.
        if (step == 1 || step == kCount / 2 - 1) {
            index = (2 * previous + (step == 1 ? 1 : kCount - 1)) % kCount;
            m_tempCooldown = kMoment;
            m_tempIndex = index;
        }
    }
    // An unused direction gives way to its anticlockwise neighbour, which isn't checked in turn; 0
    // wraps to 15.
    return IsUsed(index) ? index : (index + kCount - 1) % kCount;
}

void DirectionalAnimation::SetSideNames(const std::string& right, const std::string& left) {
    if (AnimNames.size() < 2) AnimNames.resize(2);
    AnimNames[0] = right;
    AnimNames[1] = left;
}
