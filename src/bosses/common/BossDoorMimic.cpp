/*
 * Plays the entrance of a boss that waits in a doorway, and closes that doorway with bars for the
 * fight. PlayerWalkedIn records the door, the player and the boss's own place; DoIntro then puts
 * the boss into the door, turns it, lets it vanish, pans the camera and has it appear at its
 * place. EndIntro stops this wherever it is, sets the final state and spawns the bars. They are
 * unsealed by the death controller when the boss dies, or when the intro component is destroyed.
 * Without a door the intro is finished at once and nothing is moved.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/ChangingLooks.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// A boss that stands in the door of its own room. It turns to whoever came in, and goes to its place; in the fight
// bars shut the doorway.
class BossDoorMimicIntroDoer : public SpecificIntroDoer {
public:
    // Null until EndIntro has spawned the bars, and also if that failed.
    DungeonDoorSubsidiaryBlocker* PhantomDoorBlocker() const { return m_phantomDoorBlocker; }

    void PlayerWalkedIn(PlayerController* player, Animators& animators) override {
        // The first player to walk in counts. A later call would otherwise replace the player and
        // the starting position.
        if (m_bossDoor) return;
        m_bossDoor = FindDoor(*player);
        if (!m_bossDoor) return;
        for (auto* animator : m_bossDoor->gameObject()->GetComponentsInChildren<spkSpriteAnimator>())
            if (animator->Name() == "Eye Fire") animators.emplace_back(animator);
        m_enteringPlayer = player;
        // Recorded before DoIntro moves the boss, since EndIntro puts it back here.
        m_bossStartingPosition = transform()->Position();
        m_cachedHeightOffGround = sprite()->HeightOffGround;
    }

    std::optional<Vector2> OverrideIntroPosition() override {
        return m_bossDoor ? std::optional<Vector2>(m_bossDoor->transform()->Position()) : std::nullopt;
    }

    void StartIntro(Animators& animators) override {
        // Takes in the animators of inactive children as well, but leaves out the boss's own.
        for (auto* animator : gameObject()->GetComponentsInChildren<spkSpriteAnimator>(true))
            if (animator != spriteAnimator()) animators.emplace_back(animator);
        if (m_bossDoor)
            StartRoutine(DoIntro());
        else
            m_finished = true;
    }

    bool IsIntroFinished() override { return m_finished; }

    void EndIntro() override {
        constexpr float kUp = 90;
        StopAllRoutines();
        // Without a door DoIntro never ran, so there is nothing to restore and no doorway to bar.
        if (!m_bossDoor) return;
        ToggleSeal(false);
        PlaceAt(m_bossStartingPosition);
        m_shadow.Find(*aiActor());
        m_shadow.SetAlpha(1);
        renderer()->SetEnabled(true);
        aiAnimator()->LockFacingDirection = false;
        aiAnimator()->SetFacingDirection(kUp);
        aiAnimator()->EndAnimation();
        SetHeight(m_cachedHeightOffGround);
        SpawnDoorBlocker();
    }

    void WhenDestroyed() override {
        // Without a GameManager the doorway is left as it is, but the base class is still called.
        if (GameManager::HasInstance()) {
            if (m_phantomDoorBlocker) m_phantomDoorBlocker->Unseal();
            // Brings back the seal that StandInDoor and EndIntro have hidden.
            if (m_bossDoor) ToggleSeal(true);
        }
        SpecificIntroDoer::WhenDestroyed();
    }

private:
    // The nearest one.
    static DungeonDoorController* FindDoor(const PlayerController& player) {
        DungeonDoorController* nearest = nullptr;
        float nearestDistance = INFINITY;
        for (DungeonDoorController* door : FindAll<DungeonDoorController>()) {
            if (!door->Name().starts_with("TombrelBossDoor")) continue;
            const auto* body = door->gameObject()->GetComponentInChildren<SpeculativeRigidbody>();
            // A door without a rigidbody is measured from its transform instead.
            Vector2 center = body ? body->UnitCenter() : Vector2(door->transform()->Position());
            float distance = Vector2::Distance(center, player.specRigidbody()->UnitCenter());
            // At equal distance the door found first is kept.
            if (distance >= nearestDistance) continue;
            nearest = door;
            nearestDistance = distance;
        }
        return nearest;
    }

    // The first seal animator stands for the whole seal. With none, StandInDoor leaves the boss
    // where it is.
    spkSpriteAnimator* Seal() const {
        return m_bossDoor->sealAnimators.empty() ? nullptr : m_bossDoor->sealAnimators[0].Get();
    }
    void ToggleSeal(bool value) const {
        if (!Seal()) return;
        for (auto* part : Seal()->gameObject()->GetComponentsInChildren<Renderer>(true)) part->SetEnabled(value);
    }

    void PlaceAt(Vector3 position) {
        transform()->SetPosition(position);
        specRigidbody()->Reinitialize();
    }
    void SetHeight(float height) {
        sprite()->HeightOffGround = height;
        sprite()->UpdateZDepth();
    }
    void Face(float degrees) {
        aiAnimator()->SetFacingDirection(degrees);
        // Steps the animation by hand with a fixed time step, so the new facing shows without
        // waiting for the regular update.
        aiAnimator()->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME);
    }

    struct Turn {
        float from = 0, to = 0;
    };
    // From the way out to the player.
    Turn ChooseTurn() {
        constexpr float kMargin = 0.5f, kAdditionalHeight = 2;
        // Measured from the boss's own place in the room, so this has to run before StandInDoor
        // moves it.
        Vector2 way = m_enteringPlayer->specRigidbody()->UnitCenter() - specRigidbody()->UnitCenter();
        // Tested first, so a player at (3, -1) from the boss counts as coming from below: the boss
        // starts looking down, at 270, and ends looking up, at 90.
        if (way.y < -kMargin) return {270, 90};
        if (std::abs(way.x) <= kMargin) {
            Log::Error("UNSUPPORTED BOSS DOOR MIMIC ENTER DIRECTION!");
            // Both angles are 0, so the turn takes no time and the intro goes on.
            return {};
        }
        // Added for the side doors alone; EndIntro sets the recorded height again.
        SetHeight(sprite()->HeightOffGround + kAdditionalHeight);
        // For a player at (4, 0) the boss turns from 360, to the right, to 180, to the left.
        return way.x > 0 ? Turn{360, 180} : Turn{180, 360};
    }

    Routine DoIntro() {
        constexpr float kTurnTime = 2, kPanTime = 2, kDown = -90;
        specRigidbody()->Initialize();
        // The center of the body at its own place, taken before StandInDoor moves the boss. The
        // camera and the boss both end up here.
        const Vector2 goal = specRigidbody()->UnitCenter();
        const Turn turn = ChooseTurn();
        StandInDoor();
        m_shadow.Find(*aiActor());
        m_shadow.SetAlpha(0);
        aiAnimator()->LockFacingDirection = true;
        Face(turn.from);
        co_await TimeInvariantWait(1);

        // A full circle would take 2 seconds, so each half turn from ChooseTurn takes 1.
        const float duration = std::abs(turn.to - turn.from) / 360 * kTurnTime;
        co_await During(duration, InvariantTime, [&](float part) { Face(Mathf::Lerp(turn.from, turn.to, part)); });
        co_await TimeInvariantWait(1);
        aiAnimator()->PlayUntilCancelled("teleport_out");
        while (IsStillPlaying("teleport_out")) co_await NextFrame();

        renderer()->SetEnabled(false);
        specRigidbody()->Reinitialize();
        // The way from the transform to the center of the body. It is subtracted below so that the
        // center lands on the goal: with goal (20, 10) and offset (1, 1.5) the transform goes to
        // (19, 8.5).
        const Vector2 offset = specRigidbody()->UnitCenter() - Vector2(transform()->Position());
        Ref<CameraController> camera = GameManager::Instance()->MainCameraController();
        const Vector2 cameraStart = camera->transform()->Position();
        co_await During(kPanTime, InvariantTime, [&](float part) {
            // SmoothStep lets the camera start and stop gently; halfway through the time it is
            // halfway there.
            camera->OverridePosition = Vector2::Lerp(cameraStart, goal, Mathf::SmoothStep(0, 1, part));
        });

        PlaceAt(goal - offset);
        renderer()->SetEnabled(true);
        aiAnimator()->PlayUntilCancelled("teleport_in");
        Face(kDown);
        while (IsStillPlaying("teleport_in")) {
            // The shadow fades in along with the clip, and is set to full after the loop because
            // the last frame seen may fall short of 1.
            m_shadow.SetAlpha(aiAnimator()->CurrentClipProgress());
            co_await NextFrame();
        }
        m_shadow.SetAlpha(1);
        aiAnimator()->PlayUntilCancelled("intro");
        // The "intro" clip gets 2 seconds and is then ended, whatever its length.
        co_await TimeInvariantWait(2);
        aiAnimator()->EndAnimation();
        Face(kDown);
        m_finished = true;
    }

    bool IsStillPlaying(const std::string& animation) const {
        // The progress is checked too, because an animation played until cancelled may still count
        // as playing after its clip has run through.
        return aiAnimator()->IsPlaying(animation) && aiAnimator()->CurrentClipProgress() < 1;
    }

    void StandInDoor() {
        if (!Seal()) return;
        Vector3 door = Seal()->transform()->Position();
        // Puts the bottom left corner of the body on the seal's position. With the seal at (10,
        // 20) and an offset of (-1, 0.5) the transform goes to (11, 19.5).
        Vector2 offset = specRigidbody()->UnitBottomLeft() - Vector2(transform()->Position());
        PlaceAt({door.x - offset.x, door.y - offset.y, door.z});
        ToggleSeal(false);
    }

    void SpawnDoorBlocker() {
        DungeonPlaceable* bars = GameManager::Instance()->Dungeon()->phantomBlockerDoorObjects;
        // Bars that are already there are kept, so a second EndIntro doesn't spawn another set.
        if (!bars || m_phantomDoorBlocker) return;
        // The cell is fixed and doesn't follow m_bossDoor, so it has to be changed along with the
        // layout of the room.
        GameObject* object =
            bars->InstantiateObjectDirectional(aiActor()->parentRoom, {22, -5}, DungeonDataDirection::NORTH);
        m_phantomDoorBlocker = object ? object->GetComponent<DungeonDoorSubsidiaryBlocker>() : nullptr;
        if (m_phantomDoorBlocker) m_phantomDoorBlocker->Seal();
    }

    Ref<DungeonDoorSubsidiaryBlocker> m_phantomDoorBlocker;  // for the fight
    bool m_finished = false;
    Ref<PlayerController> m_enteringPlayer;
    Ref<DungeonDoorController> m_bossDoor;  // in which it stands at first
    Vector2 m_bossStartingPosition;
    float m_cachedHeightOffGround = 0;
    ActorShadow m_shadow;
};
CLASS(BossDoorMimicIntroDoer, SpecificIntroDoer);

// Opens the doorway when it is dead.
class BossDoorMimicDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override { healthHaver()->OnPreDeath.Add<&BossDoorMimicDeathController::OnBossDeath>(this); }

private:
    void OnBossDeath(Vector2) {
        // Looked up at death and not at the start, since the bars don't exist before the intro has
        // ended.
        const auto* intro = GetComponent<BossDoorMimicIntroDoer>();
        if (intro && intro->PhantomDoorBlocker()) intro->PhantomDoorBlocker()->Unseal();
    }
};
CLASS(BossDoorMimicDeathController, OrvikBehaviour);
