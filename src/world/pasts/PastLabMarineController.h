#pragma once
#include "view/ScreenShakeSettings.h"
#include "world/pasts/PastDirector.h"

class AIBulletBank;
class DungeonDoorController;
class SpeculativeRigidbody;
class TalkDoerLite;
class spkSpriteAnimator;

// Directs the marine's past: he is let out of his cell, finds his comrades at the gate of the laboratory, and fights
// what comes through it.
class PastLabMarineController : public PastDirector {
public:
    // The comrades. The red ones fire, the green ones take cover.
    Ref<spkSpriteAnimator> LeftRedMarine;
    Ref<spkSpriteAnimator> LeftGreenMarine;
    Ref<spkSpriteAnimator> RightRedMarine;
    Ref<spkSpriteAnimator> RightGreenMarine;
    Ref<Transform> LeftRedMarineShootPoint;
    Ref<Transform> RightRedMarineShootPoint;
    Ref<DungeonDoorController> AreaDoor;  // behind the player, once he fights
    Ref<DungeonDoorController> CellDoor;
    std::vector<Ref<Transform>> SpeakPoints;  // the first is where the comrades' lines stand
    Ref<TalkDoerLite> VictoryTalkDoer;
    std::vector<Ref<SpeculativeRigidbody>> BossCollisionExceptions;
    ScreenShakeSettings AmbientScreenShakeSettings;
    float MinTimeBetweenAmbientShakes = 3;
    float MaxTimeBetweenAmbientShakes = 5;
    Ref<spkSpriteAnimator> TerrorPortal;
    Ref<Transform> Exit;  // who gets there is reminded of why he stays

    void Engage();
    void OnBossKilled();
    void MakeSoldierTalkAmbient(const std::string& stringKey, float duration, bool isThoughtBubble);

    void WhenStarted() override { StartRoutine(Open()); }
    void EachFrame() override;

private:
    Routine Open();
    Routine HandleInitialRoomLockdown();
    Routine HandlePortal();
    Routine HandleDialogue(std::string stringKey);
    Routine HandleHide();
    Routine HandleShoot();
    Routine HandleBossKilled();
    void TakeCover();
    void FireBullet(Transform* shootPoint, Vector2 dirVec);
    void PlacePlayersForVictory() const;

    bool m_inCombat = false;
    bool m_occupied = false;
    int m_idleCounter = 0;
    Ref<AIBulletBank> m_bulletBank;
    bool m_hasRemarkedOnDoorway = false;
};
