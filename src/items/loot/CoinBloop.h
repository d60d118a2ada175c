#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// Shows what a player just got above the player's head. The player has one, of which each showing is a copy: newer ones
// push the older ones up. Its parent holds it.
class CoinBloop : public OrvikBehaviour {
public:
    float bloopWait = 0.7f;

    void DoBloop(spkBaseSprite* targetSprite, const std::string& overrideSprite, Color tintColor, bool addOutline);

    void WhenStarted() override;
    void EachFrame() override;

private:
    bool IsCopy() const { return m_bloopIndex >= 0; }
    Transform* Holder() const { return transform()->Parent(); }
    bool IsReloadBarShown() const;
    void DoBloopInternal(spkBaseSprite* targetSprite, const std::string& overrideSprite, Color tintColor,
                         bool addOutline);
    Routine Bloop();

    static inline int bloopCounter = 0;

    int m_bloopIndex = -1;
    int m_cachedBloopCounter = -1;  // the last one that it has seen
    Vector3 m_cachedLocalPosition;
    Vector3 m_cachedParentLocalPosition;
    float m_elapsed = 0;
    float m_stepHeight = 0;
    Ref<PlayerController> m_player;
};
