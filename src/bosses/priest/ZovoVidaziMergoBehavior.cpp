/*
 * Runs two attacks whose shots come from points chosen by MergoPoints. The long one is a state
 * machine: ContinuousUpdate waits for an animation or for m_timer, then moves to the next state
 * and calls the step that belongs to it. Vanishing, darkness, firing, light and return follow in
 * this order, and EndContinuousUpdate restores the boss wherever the attack stopped. The short one
 * fires from the walls within a single call. The steps begin with TellPeer, so that the other peer
 * runs them too.
 */
#include "bosses/priest/ZovoVidaziMergoBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/BulletSourceKiller.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/priest/MergoPoints.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "run/GameManager.h"

CLASS(ZovoVidaziMergoBehavior, LongAttack, shootBulletScript, wallBulletScript, darknessFadeTime, fireTime,
      fireMainMidTime, fireMainDist, fireMainDistVariance, fireWallMidTime, teleportOutAnim, teleportInAnim);

namespace {
// None may be too near, and none dead.
bool MayShootFrom(Vector2 place) {
    constexpr float kNear = 8;
    // A gap in the list of players counts like a dead one and forbids the shot.
    return std::ranges::all_of(GameManager::Instance()->AllPlayers(), [&](const PlayerController* player) {
        return player && player->healthHaver()->IsAlive() &&
               Vector2::Distance(player->CenterPosition(), place) >= kNear;
    });
}
}  // namespace

void ZovoVidaziMergoBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    // One timer serves Fading, Firing and Unfading in turn. It runs down here, and
    // ContinuousUpdate just reads it and sets it anew.
    DecrementTimer(m_timer);
}

void ZovoVidaziMergoBehavior::BeginAttack() { UseSkill(); }

ContinuousBehaviorResult ZovoVidaziMergoBehavior::ContinuousUpdate() {
    BasicAttackBehavior::ContinuousUpdate();
    switch (m_state) {
        case State::Idle: break;
        case State::OutAnim:
            // Called before the check, so the shadow follows the clip in each frame of this state.
            UseSkill26();
            if (m_aiAnimator->IsPlaying(teleportOutAnim)) break;
            m_state = State::Fading;
            // This step also sets m_timer, which Fading waits for. Unfading gets its time from the
            // state machine instead, as UseSkill3 doesn't set it.
            UseSkill2();
            break;
        case State::Fading:
            if (m_timer > 0) break;
            m_state = State::Firing;
            m_timer = fireTime;
            // Both shot timers start full, so with the default values the first wall shot comes
            // after about 0.5 seconds and the first one from the room after 0.8.
            m_mainShotTimer = fireMainMidTime;
            m_wallShotTimer = fireWallMidTime;
            break;
        case State::Firing:
            if (m_timer > 0) {
                UpdateShots();
                break;
            }
            m_state = State::Unfading;
            m_timer = darknessFadeTime;
            UseSkill3();
            break;
        case State::Unfading:
            if (m_timer > 0) break;
            m_state = State::InAnim;
            UseSkill4();
            break;
        case State::InAnim:
            UseSkill5();
            if (m_aiAnimator->IsPlaying(teleportInAnim)) break;
            UseSkill6();
            return ContinuousBehaviorResult::Finished;
    }
    return ContinuousBehaviorResult::Continue;
}

void ZovoVidaziMergoBehavior::UpdateShots() {
    m_mainShotTimer -= m_deltaTime;
    if (m_mainShotTimer < 0) {
        ShootBulletScript();
        // Adding keeps the overshoot: a timer at -0.02 becomes 0.78 and not 0.8, so the rhythm
        // doesn't drift with the frame rate. A frame fires at most one shot of each kind.
        m_mainShotTimer += fireMainMidTime;
    }
    m_wallShotTimer -= m_deltaTime;
    if (m_wallShotTimer < 0) {
        ShootWallBulletScript();
        m_wallShotTimer += fireWallMidTime;
    }
}

void ZovoVidaziMergoBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_aiAnimator->EndAnimationIf(teleportInAnim);
    m_aiAnimator->EndAnimationIf(teleportOutAnim);
    // The attack can end in any state, so everything that the steps may have changed is put back
    // here. After a full run UseSkill3, UseSkill4 and UseSkill6 have done it already, so these
    // calls must bear being repeated.
    m_aiActor->ToggleRenderers(true);
    Appear();
    BringLight();
    m_state = State::Idle;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void ZovoVidaziMergoBehavior::OnActorPreDeath() {
    // In these two states the room is dark and nothing has begun to light it. Before them it isn't
    // dark yet, and from Unfading on UseSkill3 has already brought the light.
    if (m_state == State::Fading || m_state == State::Firing) BringLight();
    BasicAttackBehavior::OnActorPreDeath();
}

void ZovoVidaziMergoBehavior::BringLight() const {
    m_aiActor->parentRoom->EndTerrifyingDarkRoom(1, 0.1f, 1, "Play_ENM_lighten_world_01");
}

void ZovoVidaziMergoBehavior::Appear() {
    // Undoes what UseSkill took away: shader, outline, shadow and body. It also runs for a black
    // phantom, whose shader was not changed.
    m_blendShader.Restore(*m_aiActor);
    SpriteOutlineManager::ToggleOutlineRenderers(m_aiActor->sprite(), true);
    m_shadow.SetAlpha(1);
    m_aiActor->specRigidbody()->SetEnabled(true);
}

// --- Steps ---

void ZovoVidaziMergoBehavior::UseSkill() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill>();
    // The shadow is looked up before UseSkill26 and the later steps set its alpha.
    m_shadow.Find(*m_aiActor);
    m_state = State::OutAnim;
    if (!m_aiActor->IsBlackPhantom()) m_blendShader.Apply(*m_aiActor);
    SpriteOutlineManager::ToggleOutlineRenderers(m_aiActor->sprite(), false);
    m_aiAnimator->PlayUntilCancelled(teleportOutAnim);
    // Without a body he can't be touched while he is gone. Appear switches it on again.
    m_aiActor->specRigidbody()->SetEnabled(false);
    m_aiActor->ClearPath();
    m_aiActor->knockbackDoer()->SetImmobile(true, "CrosshairBehavior");
}

void ZovoVidaziMergoBehavior::UseSkill26() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill26>();
    // The shadow fades against the clip: a quarter of the way through, its alpha is 0.75.
    m_shadow.SetAlpha(1 - m_aiAnimator->CurrentClipProgress());
}

void ZovoVidaziMergoBehavior::UseSkill2() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill2>();
    m_aiActor->ToggleRenderers(false);
    // The last frame of the clip needn't have reached full progress, so the rest of the shadow is
    // removed here.
    m_shadow.SetAlpha(0);
    m_timer = darknessFadeTime;
    m_aiActor->parentRoom->BecomeTerrifyingDarkRoom(1, 0.1f, 1, "Play_ENM_darken_world_01");
}

void ZovoVidaziMergoBehavior::ShootBulletScript() {
    TellPeer<&ZovoVidaziMergoBehavior::ShootBulletScript>();
    const std::optional<Vector2> place =
        MergoPoints::OnCircle(*m_aiActor->parentRoom, fireMainDist, fireMainDistVariance);
    // Checked before a source is looked for, so a circle full of walls costs this shot and creates
    // nothing.
    if (!place) return;
    // Takes the first source whose script has ended, so the list grows just as long as the most
    // scripts that ran at one time.
    auto idle = std::ranges::find_if(m_shootBulletSources,
                                     [](const BulletScriptSource* source) { return source && source->IsEnded(); });
    // Inserting may move the vector's storage, so the iterator has to be taken from the result.
    if (idle == m_shootBulletSources.end())
        idle = m_shootBulletSources.insert(idle, MergoPoints::CreateSource("Mergo shoot point"));
    MergoPoints::Shoot(**idle, *place, 0, m_aiActor->bulletBank(), shootBulletScript);
}

void ZovoVidaziMergoBehavior::ShootWallBulletScript() {
    TellPeer<&ZovoVidaziMergoBehavior::ShootWallBulletScript>();
    const auto [place, direction] = MergoPoints::BehindWall(*m_aiActor->parentRoom);
    // A place too near a player is dropped, not drawn again, so the next wall shot waits for its
    // usual time.
    if (!MayShootFrom(place)) return;
    // One source is made on first need and moved to a new wall for later shots.
    if (!m_wallBulletSource) m_wallBulletSource = MergoPoints::CreateSource("Mergo wall shoot point");
    MergoPoints::Shoot(*m_wallBulletSource, place, direction, m_aiActor->bulletBank(), wallBulletScript);
}

void ZovoVidaziMergoBehavior::UseSkill3() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill3>();
    BringLight();
}

void ZovoVidaziMergoBehavior::UseSkill4() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill4>();
    // The picture returns first. The body stays off until UseSkill6, so he can't be touched during
    // the clip.
    m_aiActor->ToggleRenderers(true);
    m_aiAnimator->PlayUntilFinished(teleportInAnim);
}

void ZovoVidaziMergoBehavior::UseSkill5() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill5>();
    m_shadow.SetAlpha(m_aiAnimator->CurrentClipProgress());
}

void ZovoVidaziMergoBehavior::UseSkill6() {
    TellPeer<&ZovoVidaziMergoBehavior::UseSkill6>();
    Appear();
}

// He stays where he is, and lets the walls shoot.
class ZovoVidaziSimpleMergoBehavior : public BasicAttackBehavior {
public:
    BulletScriptSelector wallBulletScript;
    int numShots = 2;

    BehaviorResult Update() override {
        const BehaviorResult result = BasicAttackBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady()) return result;
        UseSkill();
        // The attack is over already, so the cooldown starts here. The result stays Continue, and
        // no continuous phase follows.
        UpdateCooldowns();
        return result;
    }

    // The other peer repeats it by its name.
    void UseSkill() {
        TellPeer<&ZovoVidaziSimpleMergoBehavior::UseSkill>();
        // numShots is the number of tries: with 2 tries and a player near one of the places, one
        // shot is fired.
        for (int i = 0; i < numShots; ++i) {
            const auto [place, direction] = MergoPoints::BehindWall(*m_aiActor->parentRoom);
            if (!MayShootFrom(place)) continue;
            BulletScriptSource* source = MergoPoints::CreateSource("Mergo wall shoot point");
            // These sources are not kept here to be used again, unlike those of the long attack,
            // so each gets this component.
            source->gameObject()->AddComponent<BulletSourceKiller>();
            MergoPoints::Shoot(*source, place, direction, m_aiActor->bulletBank(), wallBulletScript);
        }
    }
};
CLASS(ZovoVidaziSimpleMergoBehavior, BasicAttackBehavior, wallBulletScript, numShots);
