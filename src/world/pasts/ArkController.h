#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

class ClockhairController;
class OrvikInput;
class QVGentleBob;
class RoomHandler;
class spkSprite;

// The chest at the end of an ordinary run. Its gun can undo the past: whoever opens it steers a clock onto one of the
// players, or onto the crack that leads deeper, and the shot decides where everybody goes.
//
// Each concern has its own source file: ArkController_Opening.cpp, ..._Clockhair.cpp and ..._Shot.cpp.
class ArkController : public OrvikBehaviour, public UsualInteractable {
public:
    Ref<spkSpriteAnimator> LidAnimator;
    Ref<spkSpriteAnimator> ChestAnimator;
    Ref<spkSpriteAnimator> PoofAnimator;
    Ref<spkSprite> LightSpriteBeam;
    Ref<spkSprite> HellCrackSprite;  // optional
    Ref<Transform> GunSpawnPoint;
    Ref<GameObject> GunPrefab;      // rises from the chest; its child "GunThatCanUndoThePast" is the picture
    Ref<GameObject> HeldGunPrefab;  // with a child "PrimaryHand"
    std::vector<Ref<Transform>> ParallaxTransforms;
    std::vector<float> ParallaxFractions;  // of each of them

    // While the players are made ready for the past.
    static inline bool IsResettingPlayers = false;

    // In a session the host decides who opens it, and the other peer hears what the shot has decided.
    void TryOpenChest(bool isHostPlayer);
    void OpenChestSuc(bool isHostPlayerOpenChest);
    void CoopPastSetting(bool enterCoopPast);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    struct Aiming;

    Routine SetUp();
    void DoInteract(PlayerController* interactor);
    void GatherOnlinePlayers(PlayerController* interactor);
    void GatherLocalPlayers(PlayerController* interactor) const;
    Vector2 ChestCenter() const;

    Routine Open(Ref<PlayerController> interactor);
    Routine HandleLightSprite();
    Routine HandleGun(Ref<PlayerController> interactor);
    void GiveGun(PlayerController* interactor);

    Routine HandleClockhair(Ref<PlayerController> interactor);
    Routine FlyIn(Ref<PlayerController> interactor, Ref<ClockhairController> clockhair, OrvikInput* input);
    // Ends with the shot, or when there is nobody left to fire it.
    Routine Aim(Ref<PlayerController> interactor, Ref<ClockhairController> clockhair, OrvikInput* input,
                Aiming& aiming);
    void FindTarget(const ClockhairController& clockhair, Aiming& aiming) const;
    void Charge(OrvikInput* input, ClockhairController& clockhair, Aiming& aiming);
    bool IsLeftAlone(const PlayerController* interactor);
    void UpdateCameraPositionDuringClockhair(Vector2 target) const;
    bool CheckPlayerTarget(const PlayerController* player, Vector2 clockhair) const;
    bool CheckHellTarget(Vector2 clockhair) const;
    void PointGunAtClockhair(PlayerController* interactor, Vector2 clockhair);
    void HandleHeldGunSpriteFlip(bool isFlipped) const;

    Routine Fire(Ref<PlayerController> interactor, Ref<ClockhairController> clockhair, Ref<PlayerController> shotPlayer,
                 bool isHellShot);
    void LetGoOfGun(PlayerController* interactor);
    Routine DecideTogether(const PlayerController* shotPlayer);
    static void GoWhereShotLeads(const PlayerController* shotPlayer, bool isHellShot);
    static bool CharacterStoryComplete();
    static void ResetPlayers(bool isZoruvezadePast);
    static void OpenDezavazoviv();

    Ref<RoomHandler> m_parentRoom;
    std::vector<Vector3> ParallaxStartingPositions;
    std::vector<Ref<QVGentleBob>> Bobbers;  // null for those that have none
    Ref<Transform> m_heldPastGun;
    bool m_hasBeenInteracted = false;
    bool m_isLocalPointing = false;
    Ref<PlayerController> cachedInteractor;
    bool stopCoopPast = false;         // it ends with the book
    bool stopHandleClockhair = false;  // the other peer has decided
};
