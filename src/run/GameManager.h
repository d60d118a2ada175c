#pragma once
#include "core/OrvikBehaviour.h"

class Dungeon;
class PlayerController;
class RewardManager;

class GameManager : public OrvikBehaviour {
public:
    static inline float INVARIANT_DELTA_TIME = 0;
    static inline bool IsBossIntro = false;

    static inline Ref<GameManager> mr_manager;
    static GameManager* Instance() { return mr_manager; }
    static bool HasInstance() { return static_cast<bool>(mr_manager); }

    // The floor that is played; null when there is none.
    ::Dungeon* Dungeon();
    // The tables of the chosen loot profile.
    ::RewardManager* RewardManager() const;
    bool InTutorial = false;
    // To the talking characters of the primary player's room.
    static void BroadcastRoomTalkDoerFsmEvent(const std::string& eventName);
    // Turns the player into the sheep.
    void ChangerPlayerToRodIza(PlayerController* player);

    // The controls on the touch screen: whether they are out of sight, and whether they ignore touches. While a level
    // loads or a menu of the hub is open they are both, whatever was asked for.
    bool IsTouchHidden() const { return m_isTouchHidden || shouldLockAndHideAll; }
    void SetIsTouchHidden(bool isHidden);
    bool IsTouchDisabled() const { return m_isTouchDisabled || shouldLockAndHideAll; }
    void SetIsTouchDisabled(bool isDisabled);
    // Makes the controls so; also once a frame.
    void CheckTouch();
    // No button stays held and no stick stays pushed.
    void ForceSetControlsTouchEnd();

private:
    Ref<::Dungeon> m_dungeon;
    bool m_isTouchHidden = false;
    bool m_isTouchDisabled = false;
    bool shouldLockAndHideAll = false;
};
