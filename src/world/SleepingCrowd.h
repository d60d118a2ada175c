#pragma once
#include "engine/Core.h"
#include "engine/math/Rect.h"

class Material;
class spkSprite;
class spkSpriteAnimator;

// Machines in rows, all round the open part of their room. Only those in view exist; they turn their heads after the
// player, and go out one by one when they are switched off. The animations of each kind are its prefix and the affix of
// the sextant in which it stands, seen from the player, with "_off" between them for the last one that it plays.
class SleepingCrowd : public Component {
public:
    std::vector<std::string> validPrefixes;
    std::vector<std::string> directionalAffixes;
    Ref<GameObject> RobotPrefab;  // one of them, of which the others are copies
    Ref<spkSprite> Throne;        // nobody stands in front of it
    float Margin = 0;             // between the walls and the open part, where they stand

    bool RobotsOff = false;

    // Of so many in the front rows, who are in view and the nearest to that point.
    std::vector<Vector2> FacesNear(Vector2 point, int count) const;

    // Whether nobody of it stands there.
    bool LeavesOpen(Vector2 place) const;

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    struct Sleeper {
        Vector2 place;
        bool isOff = false;
        Ref<spkSpriteAnimator> body;  // while it is in view
    };
    using Group = std::vector<Sleeper>;

    void DistributePoints();
    void MakeFadeMaterials();
    std::vector<Vector2> ThinnedOut(std::vector<Vector2> points) const;
    std::string ClipOf(const Sleeper& sleeper, size_t group) const;
    void Appear(Sleeper& sleeper, size_t group);
    void Disappear(Sleeper& sleeper);
    void TurnHead(Sleeper& sleeper, size_t group) const;
    void Darken(const Sleeper& sleeper) const;

    std::vector<Group> m_groups;  // by their prefix
    std::vector<Ref<spkSpriteAnimator>> m_unusedRobots;
    std::vector<Ref<Material>> m_fadeMaterials;  // from light to dark
    Vector2 m_innerRectMin, m_innerRectMax;      // the open part
    Rect m_excludedRect;
    Vector2 m_centerPoint;  // at which they look
};
