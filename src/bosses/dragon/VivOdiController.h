#pragma once
#include "core/OrvikBehaviour.h"

class AdditionalOrvikLight;
class EmbersController;
class Material;
class VivOdiHeadController;
struct IntVector2;

// The dragon: its body keeps the parts together, fills the room with the wind of its wings, and changes when its health
// runs low.
class VivOdiController : public OrvikBehaviour {
public:
    static constexpr const char* kHeartHidden = "heart hidden";  // why nothing hurts it

    bool isAdvanced = false;  // the golden one
    Ref<VivOdiHeadController> head;
    Ref<GameObject> neck;
    Ref<GameObject> wings;
    Ref<GameObject> headShootPoint;
    Ref<GameObject> leftArm;
    Ref<GameObject> rightArm;
    float NearDeathTriggerHealth = 150;
    Ref<GameObject> skyRocket;
    Ref<GameObject> skyBoulder;
    Ref<AIActor> AdvancedVivOdiPrefab;
    float SpotlightRadius = 3;
    Ref<GameObject> SpotlightSprite;
    Ref<Material> SpotlightMaterial;
    Ref<Material> PitCausticsMaterial;

    std::optional<float> OverrideTargetX;  // for the head, from the middle of the body
    bool IsNearDeath = false;
    bool IsTransitioning = false;
    bool HasConvertedBaby = false;  // the players' baby dragon has turned against them

    // The light that searches for the players in the dark.
    bool SpotlightEnabled = false;
    Vector2 SpotlightPos;
    Vector2 SpotlightVelocity;
    float SpotlightSpeed = 0;
    float SpotlightSmoothTime = 0;
    float SpotlightShrink = 0;

    bool HasDoneIntro() const { return m_hasDoneIntro; }
    void SetHasDoneIntro(bool value);

    void ModifyCamera(bool value);
    void RestrictMotion(bool value);
    void BlockPitTiles(bool value);
    // True when the golden dragon comes in place of this one.
    bool MaybeConvertToGold();
    void HandleDarkRoomEffects(bool enabling, float duration);

    // Where the head is while a picture of the whole dragon stands in for its parts.
    Vector2 HeadPlaceOfDummy() const;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void ClipAtPit() const;

    // Each frame.
    void TurnHead();
    void FlapWings();
    void HandleFlaps();
    void CheckForBaby();

    // Phases.
    Routine ConvertToNearDeath();
    Routine ConvertToGold();
    void ShowHud(bool value);
    void KillKnives() const;
    void HideBehindDummy();
    AIActor* SpawnGoldDragon() const;
    void BeginGoldFight(AIActor* goldDragon) const;
    void OnPreDeath(Vector2 finalDirection) { RestrictMotion(false); }

    // The room.
    void PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                  bool& validLocation);
    void UpdateSpotlight();
    void MakeSpotlight();
    Routine HandleDarkRoomEffectsCR(bool enabling, float duration);
    void DarkenCaustics(float part) const;

    bool m_hasDoneIntro = false;
    Ref<spkSpriteAnimator> m_transitionDummy;

    Ref<spkSpriteAnimator> m_wingsAnimator;
    bool m_isHudHidden = false;
    bool m_isFlapping = false;
    float m_elapsedFlap = 0;  // the strength of the wind, from 0 to 1
    Ref<EmbersController> m_embers;

    float m_babyCheckTimer = 0;

    bool m_isMotionRestricted = false;
    int m_minPlayerY = 0, m_maxPlayerY = 0;  // pixels

    Ref<AdditionalOrvikLight> m_spotlight;
    Ref<GameObject> m_spotlightSprite;
    float m_elapsedSpotlight = 0;
};
