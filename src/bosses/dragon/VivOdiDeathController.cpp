/*
 * Plays the dragon's death once, from the last blow to the falling bones. OnBossDeath starts a
 * coroutine on the game manager, which swaps the body for a cracking dummy, drives the cracks to a
 * glare, whitens the screen and then ends the boss. On a client, the host's bridge event may
 * arrive before that coroutine is through; SyncCreateBridge then supplies the bones and the
 * bridge. The flag haveCreateBridge is shared by both ways.
 */
#include "bosses/dragon/VivOdiDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/dragon/VivOdiController.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/ServerBaseNbe.h"
#include "net/SharedEvent.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/VivOdiRoomPlaceable.h"

CLASS(VivOdiDeathController, VivOdiDeath, skullDebris, isRunDieAni, haveCreateBridge);

void VivOdiDeathController::WhenCreated() {
    VivOdiDeath::WhenCreated();
    m_deathDummy = transform()->Find("DeathDummy")->gameObject()->GetComponent<spkSpriteAnimator>();
}

void VivOdiDeathController::OnBossDeath(Vector2) {
    // The exchange hands back the old value, so a second call leaves before another coroutine or
    // thunderclap starts.
    if (std::exchange(isRunDieAni, true)) return;
    behaviorSpeculator()->SetEnabled(false);
    // The fixture is looked up now, while the dragon can still be asked for it.
    GameManager::Instance()->StartRoutine(LeadOn(OnDeathExplosionsCR(this), Fixture()));
    Audio::Post("Play_BOSS_vivodi_thunder_01", gameObject());
}

// The game manager's, so that it outlasts the dragon.
FreeRoutine VivOdiDeathController::OnDeathExplosionsCR(Ref<VivOdiDeathController> self) {
    constexpr float kGlow = 250, kGlare = 50000;
    self->Begin();
    AIAnimator* animator = self->aiAnimator();
    animator->PlayUntilCancelled("heart_burst");
    // Only a single player's game waits for the burst to play out; in multiplayer the animation is
    // cut short below. After this and later waits self is tested again, since the dragon may have
    // gone meanwhile.
    if (!GameNetPortal::IsMultiplayerMode())
        while (self && animator->IsPlaying("heart_burst")) co_await NextFrame();
    if (!self) co_return;
    animator->EndAnimationIf("heart_burst");
    animator->PlayVfx("heart_burst");
    FadeFromWhite(0.75f);
    co_await Seconds(0.3f);
    if (!self) co_return;

    self->aiActor()->ToggleRenderers(false);
    self->aiActor()->isDeathHide = true;
    self->m_deathDummy->gameObject()->SetActive(true);
    self->m_deathDummy->renderer()->SetEnabled(true);
    self->m_vivodiController->IsTransitioning = true;
    self->m_deathDummy->Play("die");
    HeldSound::Begin(self, "Play_ENV_quake_loop_01");
    // Not awaited: the glow rises beside the three seconds' wait below and ends at kGlow, where
    // the next ramp begins, so the brightness doesn't jump.
    self->StartRoutine(self->LerpCrackEmission(1, kGlow, 3));
    co_await Seconds(3);
    if (!self) co_return;

    self->StartRoutine(self->LerpCrackColor(Color::White(), 3));
    // The dummy vanishes after 1.5 + 0.75 = 2.25 of these 3 seconds. By then part is 0.75, squared
    // 0.5625, so the glare has reached about 28,200 of its 50,000.
    self->StartRoutine(self->LerpCrackEmission(kGlow, kGlare, 3));
    co_await Seconds(1.5f);
    FadeToWhite(0.5f);
    co_await Seconds(0.75f);
    if (!self) co_return;

    Audio::Post("Stop_ENV_quake_loop_01", self->gameObject());
    SoundLastBlast(*self);
    self->m_deathDummy->gameObject()->SetActive(false);
    self->m_vivodiController->ModifyCamera(false);
    self->m_vivodiController->BlockPitTiles(false);
    co_await Seconds(0.75f);
    if (!self) co_return;

    self->m_vivodiController->IsTransitioning = false;
    self->SpawnAllBones();
    // Set once the bones are out, so that a late SyncCreateBridge doesn't drop them again.
    if (self->Fixture()) self->haveCreateBridge = true;
    self->CompleteDeath();
}

// Whatever goes wrong there, the players get their controls back.
void VivOdiDeathController::CompleteDeath() {
    try {
        EndBoss(*healthHaver(), [dragon = Ref(healthHaver())] {
            dragon->ManualDestroy();
            Log::Message("[枪龙]销毁本体");
        });
    } catch (const std::exception& error) {
        Log::Error("{0}", error.what());
    }
}

Routine VivOdiDeathController::LerpCrackEmission(float startVal, float targetVal, float duration) {
    Material* material = m_deathDummy->renderer()->OwnMaterial();
    // Squaring makes a slow start: from 1 to 250, half the time gives a quarter of the way, 63.25.
    // Capturing by reference works because this routine waits for Over, which keeps its locals
    // alive.
    co_await Over(duration, InvariantTime, [&](float part) {
        material->SetFloat("_CrackAmount", Mathf::Lerp(startVal, targetVal, part * part));
    });
}

Routine VivOdiDeathController::LerpCrackColor(Color targetVal, float duration) {
    Material* material = m_deathDummy->renderer()->OwnMaterial();
    const Color startVal = material->GetColor("_CrackBaseColor");
    co_await Over(duration, InvariantTime, [&](float part) {
        material->SetColor("_CrackBaseColor", Color::Lerp(startVal, targetVal, part * part));
    });
}

void VivOdiDeathController::SpawnAllBones() const {
    SpawnBonePile();
    SpawnBones(skullDebris, 1, {8, 6}, {-22, -23});
}

static const SharedEvent<ServerBaseNbe> s_bridge({0, 2292124326}, EventPath::FromHost, [](ServerBaseNbe*) {
    // The host ignores its own event, and a client whose dragon is already gone has nothing to
    // catch up with.
    auto* death = Network::IsHost() ? nullptr : FindFirst<VivOdiDeathController>(true);
    if (death) death->SyncCreateBridge();
});

void VivOdiDeathController::SyncCreateBridge() {
    if (std::exchange(haveCreateBridge, true)) return;
    Log::Message("[龙枪]同步桥的生成");
    if (!aiActor()) return;
    SpawnAllBones();
    VivOdiRoomPlaceable* fixture = Fixture();
    if (!fixture) return;
    fixture->VivOdiKilled = true;
    fixture->ExtendDeathBridge();
}
