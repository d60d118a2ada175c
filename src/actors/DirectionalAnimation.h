#pragma once
#include "engine/Core.h"

// For how many directions an animation is drawn.
ENUM(DirectionalAnimationDirectionType, None = 0, Single = 1, TwoWayHorizontal = 2, TwoWayVertical = 3, FourWay = 4,
     SixWay = 5, EightWay = 6, SixteenWay = 7, SixteenWayTemp = 8, FourWayCardinal = 9, EightWayOrdinal = 10);
// Whether a direction shows its own clip as drawn or mirrored, that of the direction opposite it mirrored, or is never
// chosen.
ENUM(DirectionalAnimationFlipType, None = 0, Flip = 1, Unused = 2, Mirror = 3);

// What to show for a facing.
struct DirectionalAnimationInfo {
    std::string name;  // of the clip
    bool flipped = false;
    float artAngle = 0;  // the facing that is drawn
};

// One animation that is drawn for several directions. It stays with a direction a little beyond its range, so that a
// facing on the boundary doesn't flicker. Angles are degrees.
class DirectionalAnimation : public Object {
public:
    using DirectionType = DirectionalAnimationDirectionType;
    using FlipType = DirectionalAnimationFlipType;
    using Info = DirectionalAnimationInfo;

    static constexpr float c_AngleBuffer = 2.5f;

    DirectionType Type = DirectionType::None;
    std::string Prefix;
    std::vector<std::string> AnimNames;  // by direction; empty ones come from the prefix
    std::vector<FlipType> Flipped;

    // The clips of the first two directions, which are right and left for those who only look to the sides.
    void SetSideNames(const std::string& right, const std::string& left);

    bool HasAnimation() const { return Type != DirectionType::None; }
    // Good until the next question. Null when there is no animation. With frameUpdate the choice is remembered: once a
    // frame, for the animation that is shown.
    const Info* GetInfo(float angleDegrees, bool frameUpdate = false);
    const Info* GetInfo(Vector2 direction, bool frameUpdate = false);
    // Of a direction by its number.
    const Info* GetInfo(int index);
    const std::string& GetName(int index);
    float GetArtAngle(int index) const;
    int GetNumAnimations() const { return GetNumAnimations(Type); }

    static int GetNumAnimations(DirectionType type);
    static const std::string& GetSuffix(DirectionType type, int index);
    static std::optional<int> GetMirrorIndex(DirectionType type, int index);
    static std::string GetDefaultName(const std::string& prefix, DirectionType type, int index);

private:
    FlipType FlipOf(int index) const;
    bool IsUsed(int index) const;
    int FindDirection(float angle) const;
    int TurnByEighths(float angle, bool frameUpdate);

    Info m_info;
    int m_lastAnimIndex = -1;  // -1 is none
    // Of SixteenWayTemp.
    int m_previousEighthIndex = -1;
    float m_tempCooldown = 0;
    int m_tempIndex = 0;
};
