/*
 * Keeps setting fire to the enemies within a radius until its lifespan is over, and shows that
 * radius with a ring. WhenStarted creates the ring and starts the timer, EachFrame applies the
 * aura, and both ways of ending pass through EndRing.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/ResourceCache.h"
#include "world/pasts/HeatIndicatorController.h"

// Sets fire to all enemies around, and goes after a while.
class TemporaryRadialIgniter : public Component {
public:
    float Radius = 5;
    float Lifespan = 5;
    Ref<GameActorFireEffect> igniteEffect;

    void WhenStarted() override {
        GameObject* ring = ResourceCache::Acquire("Global VFX/HeatIndicator");
        if (ring)
            m_radialIndicator = GameObject::Instantiate(ring, transform()->Position(), {}, transform())
                                    ->GetComponent<HeatIndicatorController>();
        StartRoutine(End());
    }
    void EachFrame() override { DoAura(); }
    void WhenDestroyed() override { EndRing(); }

protected:
    virtual void DoAura() {
        RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        if (!room) return;
        // Written each frame, so a change of Radius shows at once.
        if (m_radialIndicator) m_radialIndicator->CurrentRadius = Radius;
        room->ApplyActionToNearbyEnemies(transform()->Position(), Radius,
                                         [this](AIActor* enemy, float) { enemy->ApplyEffect(igniteEffect); });
    }

private:
    Routine End() {
        // Lifespan is read once, here; changing it later has no effect on a running timer.
        co_await Seconds(Lifespan);
        EndRing();
        gameObject()->Destroy();
    }
    // It fades on its own.
    void EndRing() {
        // Destroying the object calls this a second time through WhenDestroyed; the cleared
        // pointer makes that call do nothing.
        if (!m_radialIndicator) return;
        // As a child the ring would be destroyed together with the igniter, before it could fade.
        m_radialIndicator->gameObject()->transform()->SetParent(nullptr);
        m_radialIndicator->EndEffect();
        m_radialIndicator = nullptr;
    }
    Transform* transform() const { return gameObject()->transform(); }

    Ref<HeatIndicatorController> m_radialIndicator;
};
CLASS(TemporaryRadialIgniter, Component, Radius, Lifespan, igniteEffect);
