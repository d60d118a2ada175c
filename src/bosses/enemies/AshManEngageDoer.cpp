/*
 * Decides at creation whether an enemy starts hidden in a statue, and runs that ambush as its
 * intro. StartIntro picks a random unbroken statue in the room and hands it to HideIn, which
 * switches the enemy off, waits for a delay or for the statue to break, then switches it back on.
 * IsFinished reports the end of the intro in each case: straight away when the roll fails, in
 * StartIntro when there is no statue, and after the burst otherwise.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/CustomDoers.h"
#include "ai/BehaviorSpeculator.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/MinorBreakable.h"

// Hides in one of the statues of its room, and bursts out of it.
class AshManEngageDoer : public CustomEngageDoer {
public:
    // From 0 to 1. A roll above it ends the intro at creation, and StartIntro then does nothing.
    float FromStatueChance = 0.5f;
    std::string BreakablePrefix = "Forge_Ash_Bullet";  // of the statues' names
    float MinSpawnDelay = 2;
    float MaxSpawnDelay = 6;

    bool IsFinished() const override { return m_isFinished; }

    void WhenCreated() override {
        if (Random::Value() > FromStatueChance) {
            m_isFinished = true;
            return;
        }
        aiActor()->HasDonePlayerEnterCheck = true;
    }

    void StartIntro() override {
        if (m_isFinished) return;
        std::vector<MinorBreakable*> statues = FindStatues();
        if (!statues.empty()) {
            StartRoutine(HideIn(OrvikUtility::RandomElement(statues)));
            return;
        }
        // With no statue to hide in, the enemy is shown and woken on the spot.
        m_isFinished = true;
        aiActor()->invisibleUntilAwaken = false;
        aiActor()->ToggleRenderers(true);
        Awake();
    }

private:
    // Broken statues and those of other rooms are left out, so the list may be empty.
    std::vector<MinorBreakable*> FindStatues() const {
        std::vector<MinorBreakable*> statues;
        for (MinorBreakable* breakable : StaticReferenceManager::AllMinorBreakables)
            if (breakable && !breakable->IsBroken() && breakable->Name().starts_with(BreakablePrefix) &&
                aiActor()->parentRoom->ContainsPosition(ToIntVector2(breakable->transform()->Position())))
                statues.push_back(breakable);
        return statues;
    }

    void Awake() {
        aiAnimator()->PlayDefaultAwakenedState();
        aiActor()->State = AIActor::ActorState::Normal;
    }

    // Actor, behaviour, physics body and renderers are switched together, so HideIn has to undo it
    // with the same call.
    void SetIsHidden(bool isHidden) {
        aiActor()->SetEnabled(!isHidden);
        behaviorSpeculator()->SetEnabled(!isHidden);
        specRigidbody()->SetEnabled(!isHidden);
        aiActor()->IsGone = isHidden;
        aiActor()->ToggleRenderers(!isHidden);
    }

    void ToggleGunAndHands(bool value) {
        if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(value, "AshManEngageDoer");
    }

    Routine HideIn(Ref<MinorBreakable> statue) {
        constexpr float kTimeWithoutHarm = 1;
        // Touching the enemy does no harm from here until a second after it bursts out; the old
        // value is kept for that moment.
        const float contactDamage = std::exchange(aiActor()->CollisionDamage, 0.0f);
        SetIsHidden(true);
        specRigidbody()->Initialize();
        // Lined up by the bottom centre, so that the enemy comes out standing where the statue
        // stands.
        specRigidbody()->AlignWithRigidbodyBottomCenter(statue->specRigidbody());
        co_await NextFrame();

        aiActor()->ToggleRenderers(false);
        ToggleGunAndHands(false);
        // Lets a statue broken by something else, such as a shot, cut the wait short.
        statue->OnBreak.Add<&AshManEngageDoer::OnBreak>(this);
        float delay = Random::Range(MinSpawnDelay, MaxSpawnDelay);
        // Ends at the delay or as soon as m_brokeEarly is set. The statue is then broken here only
        // if that hasn't happened yet.
        co_await During(delay, [&] { return !m_brokeEarly; });

        if (!m_brokeEarly && statue) statue->Break();
        SetIsHidden(false);
        ToggleGunAndHands(true);
        Awake();
        WaitNearPlayers();
        statue->OnBreak.Remove<&AshManEngageDoer::OnBreak>(this);
        // The intro is over before the harmless second is, so the routine runs on while the enemy
        // already acts.
        m_isFinished = true;
        co_await Seconds(kTimeWithoutHarm);
        aiActor()->CollisionDamage = contactDamage;
    }

    void OnBreak() { m_brokeEarly = true; }

    // Leaves them a moment to get away.
    void WaitNearPlayers() {
        // One player closer than 8 units is enough to put off the first attack by half a second;
        // with nobody near, it may attack at once.
        constexpr float kNear = 8, kWait = 0.5f;
        Vector2 center = specRigidbody()->UnitCenter();
        for (const PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player && (player->specRigidbody()->UnitCenter() - center).Magnitude() < kNear)
                return behaviorSpeculator()->SetAttackCooldown(kWait);
    }

    bool m_isFinished = false;
    bool m_brokeEarly = false;
};
CLASS(AshManEngageDoer, CustomEngageDoer, FromStatueChance, BreakablePrefix, MinSpawnDelay, MaxSpawnDelay);
