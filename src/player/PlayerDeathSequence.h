#pragma once
#include "engine/Core.h"

class ClockhairController;
class CompanionItem;
class PlayerController;
class spkBaseSprite;
class spkSpriteAnimator;

// How the last player dies, while the game stands still: a spotlight opens on the player, and a crosshair that is a
// clock flies in and fires. A companion who loves the player enough takes the shot.
class PlayerDeathSequence {
public:
    explicit PlayerDeathSequence(PlayerController* player);
    ~PlayerDeathSequence();  // also when it is broken off
    PlayerDeathSequence(const PlayerDeathSequence&) = delete;
    PlayerDeathSequence& operator=(const PlayerDeathSequence&) = delete;
    Routine Run();

    // Its end alone.
    static void DarkenPicture();
    static void EndRunOf(PlayerController* player);

private:
    void Begin();
    void Darken();
    void FindRescuer();
    void WearDeathLook();
    Routine MoveCamera();
    float FrameTimeUntilSkipped();
    Routine FlyIn();
    Routine SpinBack();
    Routine RunIn();
    Routine Fire();
    void EndRun();
    void SaveThePlayer();
    void GiveBackControl();
    void TellRevival();

    void Update(spkSpriteAnimator* animator) const;
    void UpdateClock(bool showsHands);
    std::array<spkSpriteAnimator*, 3> Hands() const;

    Ref<PlayerController> m_player;
    bool m_wasFalling = false;
    float m_seenFor = 0;
    bool m_wasSkipped = false;
    Ref<spkBaseSprite> m_spotlight;
    Ref<ClockhairController> m_clock;
    Ref<spkSpriteAnimator> m_clockAnimator;

    Ref<CompanionItem> m_rescuerItem;  // null when nobody helps
    Ref<spkSpriteAnimator> m_rescuer;
    std::string m_moveClip, m_saveClip;
};
