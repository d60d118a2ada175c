#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/UsualInteractable.h"
#include "world/breakables/BreakFrame.h"

class FlippableSubElement;
class GameActor;
class OccupiedCells;
class PixelCollider;
class PlayerController;
class RoomHandler;
class SlideSurface;
class spkSprite;
class spkSpriteAnimationClip;
struct CollisionData;

ENUM(FlippableCoverFlipStyle, ANY = 0, ONLY_FLIPS_UP_DOWN = 1, ONLY_FLIPS_LEFT_RIGHT = 2, NO_FLIPS = 3);

// A table. Standing, players slide over it; flipped, it is cover against bullets and can be pushed. Names of animations
// and sprites may hold "{0}" for the direction.
class FlippableCover : public OrvikBehaviour, public UsualInteractable, public IPlaceConfigurable {
public:
    using FlipStyle = FlippableCoverFlipStyle;

    FlipStyle flipStyle = FlipStyle::ANY;
    Ref<spkSprite> shadowSprite;
    float DamageReceivedOnSlide = 30;
    std::string unflippedBreakAnimation;
    std::string flipAnimation;
    std::string shadowFlipAnimation;
    std::string breakAnimation;
    std::vector<BreakFrame> prebreakFrames;  // flipped
    std::vector<BreakFrame> prebreakFramesUnflipped;
    bool BreaksOnBreakAnimation = false;
    std::vector<Ref<FlippableSubElement>> flipSubElements;
    Ref<GameObject> outlineNorth;
    Ref<GameObject> outlineEast;
    Ref<GameObject> outlineSouth;
    Ref<GameObject> outlineWest;
    bool UsesCustomHeightsOffGround = false;
    float CustomStartHeightOffGround = 0;
    float CustomNorthFlippedHeightOffGround = -1.5f;
    float CustomEastFlippedHeightOffGround = -1.5f;
    float CustomSouthFlippedHeightOffGround = -1.5f;
    float CustomWestFlippedHeightOffGround = -1.5f;
    bool DelayMoveable = false;  // it can be pushed only later
    float MoveableDelay = 1;
    float VibrationDelay = 0.25f;

    bool IsFlipped() const { return m_flipped; }
    DungeonDataDirection DirectionFlipped() const { return m_flipDirection; }
    bool IsGilded() const { return m_isGilded; }
    bool IsBroken() const;
    MajorBreakable* Breakable() const { return m_breakable; }
    void ForceSetFlipper(PlayerController* flipper);
    bool PreventPitFalls = false;
    // Nothing is left of one that flew away.
    void HandleFlightEnded(Projectile* flying);

    // Flipped, it is cover for players who are close behind it, and no wall for their own shots.
    bool IsShotOverBy(const GameActor* shooter) const;

    // Where it would fall if that body flipped it.
    DungeonDataDirection GetFlipDirection(SpeculativeRigidbody* flipperRigidbody) const;
    // In a session the host flips it for both, unless needSync is false.
    void Flip(SpeculativeRigidbody* flipperRigidbody);
    void Flip(DungeonDataDirection flipDirection, bool needSync = true);
    void Flip_Net(std::optional<int64_t> clientId, DungeonDataDirection flipDirection);

    // Where the partner has pushed it; it meets cells and pits there as if it had been pushed here.
    void MoveTo(Vector2 place);

    // Known to both peers.
    uint64_t NetObjectId = 0;
    std::string NetRoom;

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // With the direction's name in place of "{0}".
    static std::string GetAnimName(const std::string& name, DungeonDataDirection dir);
    RoomHandler* RoomHere() const;
    void LieFlat();
    void RemoveFromRoomHierarchy();
    void Deregister();
    void UpdateCells();

    // --- What players see before they flip it ---
    void ClearOutlines();
    void ToggleOutline(DungeonDataDirection dir);
    void UpdateOutline();
    void HandleParentRoomEntered(PlayerController* p);
    void Gild();
    void PayGilding();

    // --- Flipping ---
    Vector2 CornerOffset(const SpeculativeRigidbody* flipper) const;
    Vector2 SlideOver(PlayerController* player) const;
    bool Allows(DungeonDataDirection direction) const;
    void MakeWayForFlip();
    void MakeNoise();
    void CoverFlipper(PlayerController* player);
    void ForceBlank(float overrideRadius, float overrideTimeAtMaxRadius) const;
    void FlipWithoutAnimation();
    void PlayFlip();
    void TriggerSubElements();
    void MakePerpendicularOnFlipped();
    void BreakBreakablesFlippedUpon();
    Routine MakePerpendicularLater(float delay);
    Routine BreakBreakablesLater(float delay);
    Routine MakeMoveableLater();
    Routine VibrateLater(Ref<PlayerController> player) const;
    static Routine TriggerLater(Ref<FlippableSubElement> element, DungeonDataDirection direction,
                                Ref<FlippableCover> table);
    void HandleFlipped(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void FlipCompleted();

    // --- Damage and the end ---
    void Damaged(float damage);
    void UpdateMakeBreakableTimer();
    void HandleBroken() { DestroyCover(false, {}); }
    void DestroyCover(bool fellInPit, std::optional<IntVector2> pushDirection);
    void DestroyBrokenTable(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void LetShotsPass(SpeculativeRigidbody* body, PixelCollider* collider, SpeculativeRigidbody* other,
                      PixelCollider* otherCollider);
    void OnRigidbodyCollision(CollisionData* collision);
    void BreakInPassage(CollisionData* collision);
    void OnPostMovement(SpeculativeRigidbody* body, Vector2 unitOffset, IntVector2 pixelOffset);
    void CheckForPitDeath();
    Routine StartFallAnimation(IntVector2 dir);

    Ref<SlideSurface> m_slide;
    Ref<MajorBreakable> m_breakable;
    Ref<OccupiedCells> m_occupiedCells;
    bool m_flipped = false;
    DungeonDataDirection m_flipDirection = DungeonDataDirection::NORTH;
    Ref<PlayerController> m_flipperPlayer;
    bool m_hasRoomEnteredProcessed = false;
    bool m_isGilded = false;
    bool m_shouldDisplayOutline = false;
    Ref<PlayerController> m_lastInteractingPlayer;
    std::optional<DungeonDataDirection> m_lastOutlineDirection;
    float m_makeBreakableTimer = -1;  // seconds; it doesn't run below 0
};
