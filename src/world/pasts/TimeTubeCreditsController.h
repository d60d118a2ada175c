#pragma once
#include "engine/Core.h"

class Camera;
class Material;
class PlayerController;
class TunnelThatCanUndoThePast;
class spkSpriteAnimator;

// The end of a past: the world decays, the players fall through time, and the credits roll.
class TimeTubeCreditsController : public Object {
public:
    static inline bool IsTimeTubing = false;
    static inline Event<void()> OnBegun;  // the run is over for who shows it
    bool ForceNoTimefallForCoop = false;  // only the primary player falls

    // The decay begins at a point of the world. An animator may be given that vanishes after its last frame, and the
    // index of the player who was shot, or -1. Shattering quickly ends before the diorama of the past instead of the
    // panel.
    Routine HandleTimeTubeCredits(Vector2 decayCenter, bool skipCredits,
                                  Ref<spkSpriteAnimator> optionalAnimatorToDisable, int shotPlayerID,
                                  bool quickEndShatter = false);
    // What lies about and is in sight.
    void ClearDebris();
    // Gives the world its ordinary picture back.
    void CleanupDize();

    // Make what will be needed later.
    static void AcquireTunnelInstanceInAdvance();
    static void AcquirePastDioramaInAdvance();
    static inline Ref<GameObject> PreAcquiredTunnelInstance;
    static inline Ref<GameObject> PreAcquiredPastDiorama;
    static void ClearPerLevelData();

private:
    static void HideControls();
    static void ShowControls();
    void BeginDecay();
    void SetDecayRadius(Vector2 center, float radius);
    void OpenTunnel();
    void LetPlayersFall(int shotPlayerID);
    void UpdateDecay();

    Routine WaitForDecay();
    Routine RollCredits();
    Routine ShatterBeforePanel(bool skipCredits);
    Routine ShatterBeforeDiorama();

    static FreeRoutine HandleTimefallCorpse(Ref<TimeTubeCreditsController> tube, Ref<PlayerController> sourcePlayer,
                                            bool isShotPlayer);

    Ref<Material> m_decayMaterial;
    bool m_shouldTimefall = false;
    float m_timefallJitterMultiplier = 1;

    Vector2 m_decayCenter;
    float m_decayPower = 0;
    float m_elapsed = 0;
    bool m_isNebulaActive = false;
    Ref<spkSpriteAnimator> m_animatorToDisable;
    Ref<TunnelThatCanUndoThePast> m_tunnel;
    Ref<Camera> m_tunnelCamera;
};
