/*
 * Takes debris down a pit and sees that important pickups come back. FallIntoPit lets a piece in
 * once and picks one of three endings: an animated tumble, a splash in water, or a fade to black.
 * The last two first sink the piece behind the floor. Each ending calls MaybeRespawnIfImportant
 * before it destroys the object, because the respawn reads the pickup and its position from the
 * sinking piece.
 */
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardPedestal.h"
#include "items/pickups/CarriedPickup.h"
#include "items/pickups/CurrencyPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/DepthLookupManager.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "world/debris/DebrisFootprint.h"

// It would soon be gone from his hands.
static void LetNobodyTake(const Transform& sinking) {
    std::erase_if(RoomHandler::unassignedInteractableObjects, [&sinking](const auto& thing) {
        // Entries that aren't components give null here and stay in the list.
        const auto* component = dynamic_cast<const Component*>(thing.Get());
        return component && component->transform()->IsChildOf(&sinking);
    });
}

void DebrisObject::FallIntoPit(const Footprint& footprint) {
    if (isFalling) return;
    // Set before anything else, so that a second call returns at once and the pickup can't be
    // respawned twice.
    isFalling = true;
    LetNobodyTake(*transform());
    if (auto* carried = GetComponent<CarriedPickup>()) carried->IsBeingDestroyed = true;  // another one comes for it
    if (animatePitFall) return StartAnimatedPitFall(footprint);
    // Goes before the fade, which colours the same material that gets its pit shader here.
    SinkBehindFloor();

    const Dungeon* floor = CurrentFloor();
    if (floor->tileIndices.PitAtPositionIsWater(Center())) {
        StartRoutine(DieInSplash());
        return;
    }
    float fadeTime = GameManager::Instance()->IsFoyer() ? 2 : floor->IsEndTimes ? 5 : 0.25f;
    FadeToOverrideColor(Color::Black(), fadeTime, 0.5f);
    MaybeRespawnIfImportant();
    // Outlives the fade by a tenth of a second so that the colour can reach its end: with the
    // usual 0.25 the object goes after 0.35 seconds.
    gameObject()->Destroy(fadeTime + 0.1f);
}

void DebrisObject::SinkBehindFloor() {
    additionalHeightBoost = GameManager::PIT_DEPTH;
    if (spkBaseSprite* sinking = sprite()) {
        sinking->HeightOffGround = GameManager::PIT_DEPTH;
        sinking->SetUsesOverrideMaterial(true);
        sinking->SetIsPerpendicular(false);
        sinking->UpdateZDepth();
    }
    if (Renderer* shown = ShownRenderer()) {
        DepthLookupManager::AssignRendererToSortingLayer(shown, DepthLookupManager::TombrelSortingLayer::BACKGROUND);
        shown->sortingOrder = 0;
        if (Material* material = shown->OwnMaterial()) {
            material->queue = 2450;
            material->shader = ShaderCache::Acquire("Orvik/DebrisPitfallShader");
        }
    }
    SetLayerRecursively(gameObject(), Layers::BG_Critical);
}

// --- Animated ---

static Vector2 FindFallDirection(const std::array<PitFallPoint, 5>& points) {
    // The pairs show the layout: 1 and 4 are the left corners, 2 and 3 the right ones, 3 and 4 the
    // upper, 1 and 2 the lower. The first full pair wins, so with all four over the pit the piece
    // falls left. A single corner or two opposite ones give zero, and the caller goes by the
    // velocity instead.
    if (points[1].inPit && points[4].inPit) return Vector2::Left();
    if (points[2].inPit && points[3].inPit) return Vector2::Right();
    if (points[3].inPit && points[4].inPit) return Vector2::Up();
    if (points[1].inPit && points[2].inPit) return Vector2::Down();
    return {};
}

void DebrisObject::StartAnimatedPitFall(const Footprint& footprint) {
    Vector2 direction;
    // The corners count only when point 0 is over the pit as well.
    if (accurateDebris && footprint.points[0].inPit) direction = FindFallDirection(footprint.points);
    if (direction == Vector2::Zero()) direction = OrvikUtility::GetMajorAxis(XY(m_velocity));
    StartRoutine(FallAnimated(direction));
}

// Fast enough to clear the edge.
static float SpeedOverEdge(float speed, float least) {
    // Keeps the speed if it already goes the right way and is fast enough. With a least speed of
    // 2.5, 4 stays 4, while 1 and -4 both become 2.5.
    return Mathf::Sign(least) != Mathf::Sign(speed) || std::abs(least) > std::abs(speed) ? least : speed;
}

Routine DebrisObject::FallAnimated(Vector2 direction) {
    constexpr float kDuration = 0.5f;
    const Vector3 gravity(0, -10, 0);
    // InvariantUpdate returns while this is set, so the ordinary motion doesn't work against this
    // routine.
    isPitFalling = true;
    if (sprite()) {
        sprite()->HeightOffGround = GameManager::PIT_DEPTH;
        sprite()->UpdateZDepth();
    }
    SetLayerRecursively(gameObject(), Layers::BG_Critical);

    Transform* place = transform();
    // A fall to the side tips the piece by up to 135 degrees, clockwise to the right; a fall
    // straight up or down doesn't turn it.
    float turn = direction.x != 0 ? -135 * Mathf::Sign(direction.x) : 0;
    // 1.25 units within the duration of 0.5 seconds make a least speed of 2.5 along the direction
    // of the fall.
    Vector3 velocity(SpeedOverEdge(m_velocity.x, direction.x * 1.25f / kDuration),
                     SpeedOverEdge(m_velocity.y, direction.y * 1.25f / kDuration));
    // The sprite turns and shrinks about its centre.
    Vector3 center = Center(), offset = WithZ(place->Position() - center, 0);
    Quaternion startRotation = place->Rotation();
    for (float timer = 0; timer < kDuration;) {
        float dt = OrvikTime::DeltaTime(), progress = timer / kDuration;
        center += velocity * dt;
        Quaternion turned = Quaternion::AroundZ(turn * progress);
        // The offset from the centre turns and shrinks together with the sprite, otherwise the
        // sprite would swing around its origin. Halfway through a fall to the right it has turned
        // by -67.5 degrees and has half its size.
        place->SetPositionAndRotation(center + turned * offset * (1 - progress), turned * startRotation);
        place->SetLocalScale(Vector3::One() * (1 - progress));
        if (sprite()) sprite()->UpdateZDepth();
        co_await NextFrame();
        // Read again after the wait, since a new frame has begun with its own delta.
        timer += OrvikTime::DeltaTime();
        velocity += gravity * OrvikTime::DeltaTime();
    }
    if (pitFallSplash) CurrentFloor()->tileIndices.DoSplashAtPosition(place->Position());
    ForceDestroyAndMaybeRespawn();
}

// --- Into water ---

Routine DebrisObject::DieInSplash() {
    constexpr float kDuration = 0.2f;
    FadeToOverrideColor(Color::Black(), kDuration, 0.5f);
    // The replacement comes at once and doesn't wait for the splash.
    MaybeRespawnIfImportant();
    co_await Seconds(kDuration);
    // A corpse always splashes, other debris about one time in four.
    if (sprite() && (IsCorpse || Random::Value() < 0.25f))
        CurrentFloor()->tileIndices.DoSplashAtPosition(sprite()->WorldCenter());
    gameObject()->Destroy();
}

void DebrisObject::FadeToOverrideColor(Color targetColor, float duration, float startAlpha) {
    StartRoutine(FadeOverrideColor(targetColor, duration, startAlpha));
}

Routine DebrisObject::FadeOverrideColor(Color targetColor, float duration, float startAlpha) {
    static const ShaderProperty kOverrideColor = "_OverrideColor";
    Ref<Renderer> shown = ShownRenderer();
    Material* material = shown ? shown->OwnMaterial() : nullptr;
    // Without a renderer or material there is nothing to colour.
    if (!material) co_return;
    // The colour itself is there from the start and only its alpha moves: from 0.5 to 1 it stands
    // at 0.75 halfway.
    Color startColor = WithAlpha(targetColor, startAlpha);
    co_await Over(duration, [&](float part) {
        float t = Mathf::SmoothStep(0, 1, part);
        shown->OwnMaterial()->SetColor(kOverrideColor, Color::Lerp(startColor, targetColor, t));
    });
    // Makes the end exact, whatever part the last step was given.
    shown->OwnMaterial()->SetColor(kOverrideColor, targetColor);
}

// --- What must not be lost ---

bool DebrisObject::IsVitalPickup() const {
    if (!m_isPickupObject) return false;
    // Looks at this object alone, while the respawn below also searches the children.
    const auto* currency = GetComponent<CurrencyPickup>();
    return (currency && currency->IsMetaCurrency) || GetComponent<CarriedPickup>();
}

void DebrisObject::ForceDestroyAndMaybeRespawn() {
    MaybeRespawnIfImportant();
    gameObject()->Destroy();
}

void DebrisObject::MaybeRespawnIfImportant() {
    auto* pickup = m_isPickupObject ? gameObject()->GetComponentInChildren<PickupObject>() : nullptr;
    if (!pickup || !pickup->RespawnsIfPitfall) return;
    // The replacement is made from the database entry, because the piece in the pit is about to be
    // destroyed.
    PickupObject* original = PickupObjectDatabase::GetById(pickup->PickupObjectId);
    if (!original) return;
    GameObject* item = original->gameObject();

    RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    if (auto* currency = As<CurrencyPickup>(pickup)) {
        currency->ForceSetPickedUp();
        auto pedestals = room && currency->IsMetaCurrency ? room->GetComponentsInRoom<RewardPedestal>()
                                                          : std::vector<RewardPedestal*>();
        // Meta currency lands three units from the first pedestal in the room, in a random
        // direction. Without a pedestal it goes the way of other pickups.
        if (!pedestals.empty()) {
            Vector2 beside = pedestals[0]->specRigidbody()->UnitCenter() + Random::InsideUnitCircle().Normalized() * 3;
            LootEngine::SpawnItem(item, beside, {}, 0, true, true);
            return;
        }
    }
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    // Either one is enough to find a place; with neither, nothing is respawned.
    if (!player && !room) return;
    Vector2 place = player ? player->CenterPosition() : room->GetCenteredVisibleClearSpot(2, 2).ToVector2();
    // The last argument is false in one case: currency that goes to a player.
    LootEngine::SpawnItem(item, place, {}, 0, true, !Is<CurrencyPickup>(pickup) || !player);
}
