/*
 * Three components that don't depend on each other. The eye moves its pupil and rings towards the
 * closest player late in each frame; a player entering its room also starts a countdown on the
 * dungeon, after which he may be teleported to an active teleporter or to the entrance. The wafter
 * turns two phases into a velocity and adds that to its position. The water reads its room from
 * its parent and then hangs itself under that room.
 */
#include "actors/AIActor.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/elevators/TeleporterController.h"

// A ring of the giant eye.
struct CreepyEyeLayer {
    Ref<Transform> xform;
    Ref<spkSprite> sprite;  // that of the transform unless another is given
};
RECORD(CreepyEyeLayer, xform, sprite);

namespace {
// A giant eye that follows the player, and has him leave when he stays too long.
class CreepyEyeController : public Component {
public:
    float MaxPupilRadius = 2.5f;
    std::vector<CreepyEyeLayer> layers;
    Ref<Transform> poopil;
    Ref<spkSprite> baseSprite;

    void WhenStarted() override {
        // Missing sprites are filled in once, so that MoveLayers can use each layer's sprite
        // without looking for it.
        for (CreepyEyeLayer& layer : layers)
            if (!layer.sprite) layer.sprite = layer.xform->GetComponent<spkSprite>();
        m_parentRoom = GetAbsoluteRoom(transform()->Position());
        // Without a room nothing is subscribed: the eye still looks at players but sends no one
        // away.
        if (m_parentRoom) m_parentRoom->Entered.Add<&CreepyEyeController::HandlePlayerEntered>(this);
    }

    void EachFrameLate() override {
        constexpr float kFarthest = 7;  // from where on the pupil is at its rim
        const PlayerController* player =
            GameManager::Instance()->GetPlayerClosestToPoint(Vector2(transform()->Position()));
        if (!player) return;
        const Vector2 way = player->CenterPosition() - Vector2(transform()->Position());
        // A player 3.5 units away gives half of the radius, 1.25 with the default of 2.5. From 7
        // units on it stays at the full 2.5.
        const Vector2 look = way.Normalized() * MaxPupilRadius * Mathf::Clamp01(way.Magnitude() / kFarthest);
        poopil->SetLocalPosition(look);
        auto* pupil = poopil->GetComponent<spkSprite>();
        MoveLayers(look, pupil->GetBounds().extents.x);
        // The rings get 0.1, 0.2 and so on, so the pupil is above them unless there are ten or
        // more.
        pupil->HeightOffGround = 1;
        pupil->UpdateZDepth();
    }

private:
    static constexpr float c_TimeBeforeWarp = 15;

    // The narrower a ring, the more it moves with the pupil.
    void MoveLayers(Vector2 look, float pupilRadius) {
        const float eyeRadius = baseSprite->GetBounds().extents.x;
        // The same as eyeRadius / (eyeRadius - pupilRadius): radii of 4 and 1 give 4/3. The eye
        // has to be wider than the pupil.
        const float reach = 1 + pupilRadius / (eyeRadius - pupilRadius);
        // At least 1, so that a single layer divides 0 by 1 and not 0 by 0.
        const auto last = static_cast<float>(std::max<size_t>(layers.size(), 2) - 1);
        for (size_t i = 0; i < layers.size(); ++i) {
            const auto index = static_cast<float>(i);
            spkSprite* ring = layers[i].sprite;
            // Never negative, even for a ring wider than the eye, as the power of a negative
            // number with a broken exponent is not a number.
            const float depth = std::max(0.0f, 1 - ring->GetBounds().extents.x / eyeRadius);
            // The exponent falls from 1 for the first ring to 0.75 for the last. At a depth of 0.5
            // that is a share of 0.5 against about 0.59.
            const float share = Mathf::Pow(depth, 0.75f + 0.25f * (1 - index / last));
            layers[i].xform->SetLocalPosition(Quantize(look * share * reach, 0.0625f));
            ring->HeightOffGround = 0.1f + 0.1f * index;
            ring->UpdateZDepth();
        }
    }

    void HandlePlayerEntered(PlayerController*) {
        // Of the floor: he may leave earlier, and come back.
        if (!m_alreadyWarpingAutomatically) GameManager::Instance()->Dungeon()->StartRoutine(this, HandleAutowarpOut());
    }

    Routine HandleAutowarpOut() {
        // True only during the wait: entries in that time start no second countdown, and the next
        // one after it can.
        m_alreadyWarpingAutomatically = true;
        co_await Seconds(c_TimeBeforeWarp);
        m_alreadyWarpingAutomatically = false;
        PlayerController* player = GameManager::Instance()->BestActivePlayer();
        // Only the end of the wait counts. Who left and came back within the 15 seconds is sent
        // away all the same, timed from the first entry.
        if (!player || player->CurrentRoom() != m_parentRoom) co_return;
        const TeleporterController* teleporter = FindWayOut();
        if (!teleporter) {
            // Nowhere else is a way out of here.
            const RoomHandler* entrance = GameManager::Instance()->Dungeon()->data->Entrance;
            if (auto cell = entrance->GetNearestAvailableCell(entrance->GetCenterCell().ToVector2(), {2, 2}))
                player->TeleportToPoint(cell->ToCenterVector2(), true);
            co_return;
        }
        // Half the width of the player's sprite goes off to the left: with 0.5 and a centre at x =
        // 10 he is sent to x = 9.5.
        const float halfWidth = player->sprite()->GetBounds().extents.x;
        player->TeleportToPoint(teleporter->sprite()->WorldCenter() - Vector2(halfWidth, 0), true);
    }

    // The first listed room with active teleporters decides. Its parent object is searched before
    // the room itself, and null sends the caller to the entrance.
    static TeleporterController* FindWayOut() {
        if (!FloorMap::HasInstance()) return nullptr;
        for (const Ref<RoomHandler>& room : FloorMap::Instance()->roomsContainingTeleporters) {
            if (!room || !room->TeleportersActive()) continue;
            if (room->hierarchyParent)
                if (auto* found =
                        room->hierarchyParent->gameObject()->GetComponentInChildren<TeleporterController>(true))
                    return found;
            const auto others = room->GetComponentsInRoom<TeleporterController>();
            return others.empty() ? nullptr : others.front();
        }
        return nullptr;
    }

    Ref<RoomHandler> m_parentRoom;
    bool m_alreadyWarpingAutomatically = false;
};
CLASS(CreepyEyeController, Component, MaxPupilRadius, layers, poopil, baseSprite);

// Drifts to and fro, each at its own speed and neighbours in turn.
class DezireziWafter : public Component {
public:
    // Shared by all wafters and flipped by each that starts, so one begins at phase 0 and the next
    // at phase 1, half a cycle apart in x.
    static inline bool invert = false;

    void WhenStarted() override {
        // A full cycle is a phase of 2, so x takes about 4.6 to 8.6 seconds and y about 1.5 to
        // 2.9.
        xSpeed = Random::Range(0.7f, 1.3f) / 3;
        ySpeed = Random::Range(0.7f, 1.3f);
        m_elapsed_x = invert ? 1 : 0;
        invert = !invert;
    }

    void EachFrame() override {
        const float seconds = OrvikTime::DeltaTime();
        m_elapsed_x += seconds * xSpeed;
        m_elapsed_y += seconds * ySpeed;
        // It is the velocity that swings, up to 1/3 of a unit per second in x and 1/4 in y.
        m_currentVelocity = {Swing(m_elapsed_x) / 3, Swing(m_elapsed_y + 0.25f) / 4};
        transform()->SetPosition(transform()->Position() + ToVector3ZUp(m_currentVelocity * seconds));
    }

private:
    // From 1 to -1 and back.
    static float Swing(float phase) { return Mathf::SmoothStep(1, -1, Mathf::PingPong(phase, 1)); }

    Vector2 m_currentVelocity;
    float m_elapsed_x = 0, m_elapsed_y = 0;
    float xSpeed = 1, ySpeed = 1;
};
CLASS(DezireziWafter, Component);
WORLD_STATIC(DezireziWafter::invert);

// Water that a boss brings along, and that stays in the room without him.
class RivaraWaterHelper : public OrvikBehaviour {
public:
    void WhenStarted() override {
        // Read before SetParent below replaces the parent. The object must start as a child of one
        // with an AIActor.
        m_room = transform()->Parent()->GetComponent<AIActor>()->parentRoom;
        transform()->SetParent(m_room->hierarchyParent);
    }

private:
    Ref<RoomHandler> m_room;
};
CLASS(RivaraWaterHelper, OrvikBehaviour);
}  // namespace
