/*
 * Plays out the death of a wall boss and leaves its body standing in the room. On the pre-death
 * event the cells on either side of a gap are taken and the place of the reward pedestal is set. A
 * routine on the game manager then runs the eyes, the death clip and the oil one after the other.
 * The oil is started by an event in an animation clip, which counts only while m_isDying is set.
 * FallSilent comes last and turns the boss into remains.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/Remains.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/BecomeSolid.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/OccupiedCells.h"

// The dead wall stays where it is, with a way through its middle.
class ZezizIduvDeathController : public OrvikBehaviour {
public:
    Ref<GameObject> deathEyes;
    Ref<GameObject> deathOil;

    void WhenStarted() override {
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&ZezizIduvDeathController::OnBossDeath>(this);
        spriteAnimator()->AnimationEventTriggered.Add<&ZezizIduvDeathController::AnimationEventTriggered>(this);
    }

private:
    void OnBossDeath(Vector2) {
        BlockCells();
        const IntVector2 middle = ToIntVector2(specRigidbody()->UnitCenter(), VectorConversions::Round);
        aiActor()->parentRoom->OverrideBossPedestalLocation = middle + IntVector2(-1, 7);
        GameManager::Instance()->StartRoutine(OnDeathAnimationCR(this));
    }

    // For good, also when something else in the room gives way.
    void BlockCells() const {
        const PixelCollider& shape = *specRigidbody()->HitboxPixelCollider();
        const IntVector2 first = ToIntVector2(shape.UnitBottomLeft() - Vector2(0, 1), VectorConversions::Floor);
        const IntVector2 last = ToIntVector2(shape.UnitTopRight(), VectorConversions::Ceil);
        // Leaves a gap of two columns. A hitbox from (10, 20) to (30, 24) gives first (10, 19),
        // last (30, 24), middle 20 and height 6, so the left block takes columns 10 to 18 and the
        // right one 21 to 30.
        const int middle = (first.x + last.x) / 2, height = last.y - first.y + 1;
        RoomHandler* room = aiActor()->parentRoom;
        New<OccupiedCells>(first, IntVector2(middle - 1 - first.x, height), room);
        New<OccupiedCells>(IntVector2(middle + 1, first.y), IntVector2(last.x - middle, height), room);
    }

    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (m_isDying && clip->GetFrame(frame).eventInfo == "oil") Show(deathOil);
    }

    static void Show(GameObject* part) {
        part->SetActive(true);
        auto* animator = part->GetComponent<spkSpriteAnimator>();
        animator->Play(animator->DefaultClip());
    }
    // A part that was never activated counts as finished, so a death clip without an oil event
    // does not hold up the routine.
    static bool IsShown(GameObject* part) {
        const auto* animator = part->GetComponent<spkSpriteAnimator>();
        return part->IsActive() && animator->IsPlaying(animator->DefaultClip());
    }

    // The game manager's, since the actor ends with it.
    static FreeRoutine OnDeathAnimationCR(Ref<ZezizIduvDeathController> self) {
        // Must be set before the death clip starts, or its oil event would be ignored.
        self->m_isDying = true;
        AIAnimator* animator = self->aiAnimator();
        animator->EndAnimation();
        Show(self->deathEyes);
        while (self && IsShown(self->deathEyes)) co_await NextFrame();
        // The loop also ends when the controller is gone, so self has to be checked again before
        // it is used.
        if (!self) co_return;
        self->deathEyes->SetActive(false);
        animator->PlayUntilCancelled("death");
        while (self && animator->IsPlaying("death")) co_await NextFrame();
        while (self && IsShown(self->deathOil)) co_await NextFrame();
        if (!self) co_return;
        self->deathOil->SetActive(false);
        self->FallSilent();
    }

    void FallSilent() {
        constexpr float kBehindAll = -1.5f;
        SoundLastBlast(*this);
        sprite()->HeightOffGround = kBehindAll;
        sprite()->UpdateZDepth();
        aiActor()->StealthDeath = true;
        healthHaver()->persistsOnDeath = true;
        // Flips each collider instead of switching it off, so those that were disabled until now
        // come on. A second call would undo this.
        for (PixelCollider* shape : specRigidbody()->PixelColliders) shape->Enabled = !shape->Enabled;
        BecomeSolid(specRigidbody());
        EndBoss(*healthHaver(), [self = Ref(this)] { BecomeRemains(*self); });
        m_isDying = false;
    }

    bool m_isDying = false;
};
CLASS(ZezizIduvDeathController, OrvikBehaviour, deathEyes, deathOil);
