#pragma once
#include <set>

#include "engine/core/Object.h"
#include "playtest/PlaytestSight.h"

class Gun;
class PlaytestPad;
class Projectile;

// Measures how well a gun hits: somebody stands or walks at some distance on each side of the hero, in his crosshair.
class PlaytestRange : public Object {
public:
    // With the mouse, or with a pad, whose aim is assisted.
    explicit PlaytestRange(bool hasMouse) : m_hasMouse(hasMouse) {}

    // One frame. False when all has been measured.
    bool Shoot(const PlaytestSight& sight, PlaytestPad& pad);

private:
    struct Stand {
        bool walks = false;
        int distance = 0, side = 0;
    };

    void BeginStand(const PlaytestSight& sight, AIActor& target);
    // To and fro across the line of fire.
    void Stroll(const PlaytestSight& sight, AIActor& target) const;
    void Aim(const PlaytestSight& sight, const AIActor& target, PlaytestPad& pad) const;
    void Pull(PlaytestPad& pad, bool isPulled) const;
    bool AreShotsOver() const;
    void EndStand();
    void HandleShot(Projectile* shot);
    void HandleHit(Projectile* shot, SpeculativeRigidbody* target, bool isFatal);
    void HandleSlash(float health, float maxHealth);

    bool m_hasMouse;
    Ref<Gun> m_gun;
    Stand m_stand;
    int m_frame = 0;                                        // of the stand
    int m_shots = 0, m_lastShot = 0;                        // the number, and the frame of the last one
    std::vector<std::pair<Ref<Projectile>, int>> m_flying;  // with the number of its shot; some fire several at once
    std::set<int> m_hits;
    std::string m_row;
};
