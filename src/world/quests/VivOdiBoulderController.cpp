/*
 * Keeps a stone timer running on the players who stand in a circle on the ground, and shrinks the
 * circle when its time is over. WhenStarted subscribes the two trigger handlers, which keep the
 * list of players inside, and EachFrame renews the timer for those in the list.
 */
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/scene/Routines.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/effects/GroundCircle.h"

// A circle that one of the dragon's boulders leaves. Guns turn to stone in it.
class VivOdiBoulderController : public OrvikBehaviour {
public:
    float LifeTime = 1;
    Ref<spkSprite> CircleSprite;

    void WhenStarted() override {
        specRigidbody()->OnEnterTrigger.Add<&VivOdiBoulderController::HandleTriggerEntered>(this);
        specRigidbody()->OnExitTrigger.Add<&VivOdiBoulderController::HandleTriggerExited>(this);
        if (CircleSprite) GroundCircle::TellItsMiddle(*CircleSprite);
    }

    void EachFrame() override {
        m_lifeTime += OrvikTime::DeltaTime();
        if (LifeTime <= m_lifeTime) {
            // Starting again from 0 keeps the next frame from starting a second Shrink: with a
            // LifeTime of 1, another whole second would have to pass.
            m_lifeTime = 0;
            // Without a sprite for the circle, this object's own transform is shrunk.
            const Component* circle = CircleSprite ? static_cast<const Component*>(CircleSprite.Get()) : this;
            Routines::Start(GameManager::Instance()->Dungeon(),
                            GroundCircle::Shrink(circle->transform(), gameObject()));
        }
        // Players are cursed while the circle shrinks too. One who was destroyed inside leaves a
        // null entry.
        for (const Ref<PlayerController>& player : m_cursedPlayers)
            if (player) DoCurse(*player);
    }

private:
    static void DoCurse(PlayerController& player) {
        constexpr float kStoneTime = 0.3f;
        // The larger value wins, so 0.1 is raised to 0.3 but a longer timer of 1 isn't cut short.
        if (!player.IsGhost) player.CurrentStoneGunTimer = std::max(player.CurrentStoneGunTimer, kStoneTime);
    }

    void HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
        auto* player = As<PlayerController>(body->gameActor());
        // The room is compared so that a circle doesn't reach someone beyond a wall. This is
        // tested on entering only.
        if (player && GetAbsoluteRoom(body->UnitCenter()) == GetAbsoluteRoom(specRigidbody()->UnitCenter()))
            m_cursedPlayers.emplace_back(player);
    }
    void HandleTriggerExited(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
        auto* player = body ? As<PlayerController>(body->gameActor()) : nullptr;
        // Removes every entry of the player, even if entering added more than one.
        if (player) std::erase(m_cursedPlayers, player);
    }

    float m_lifeTime = 0;
    std::vector<Ref<PlayerController>> m_cursedPlayers;  // who stand in it
};
CLASS(VivOdiBoulderController, OrvikBehaviour, LifeTime, CircleSprite);
