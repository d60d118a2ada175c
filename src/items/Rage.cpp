/*
 * Runs a timed damage boost on a player, with a tint and a face overhead. Begin sets the time left
 * and starts Run only if none is going; Run counts that time down frame by frame and ends the
 * boost. They share m_secondsLeft, which is both clock and running flag.
 */
#include "items/Rage.h"

#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "items/TemporaryStat.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"

CLASS(Rage, Object);

void RageFace::Show(PlayerController* player, GameObject* face) {
    constexpr Vector3 kAboveHead(0, 1.375f, 0);
    if (face && !m_face) m_face = player->PlayEffectOnActor(face, kAboveHead, true, true);
}

void RageFace::PlayOut() {
    // Run calls this on each frame once the face's time is over, so later calls have to do
    // nothing. Clearing m_face also lets Show put up a new one.
    if (!m_face) return;
    m_face->GetComponent<spkSpriteAnimator>()->PlayAndDestroyObject("rage_face_vfx_out");
    m_face = nullptr;
}

void Rage::Tint(PlayerController* player, Color color, float secondsLeft) {
    // The seconds left are the blend factor: at 0.5 an alpha of 0.8 becomes 0.4. The full tint
    // before the last second rests on Lerp limiting the factor to 1.
    color.a = Mathf::Lerp(0, color.a, secondsLeft);
    player->baseFlatColorOverride = color;
}

void Rage::Begin(PlayerController* player, float durationFactor) {
    // Has to be read before the next line overwrites it, or a first rage would look like a renewal
    // and Run would not start.
    bool isRaged = m_secondsLeft > 0;
    // Replaces the time left and does not add to it: with 2 seconds left and a factor of 1, it
    // becomes 5.
    m_secondsLeft = Duration * durationFactor;
    if (isRaged)
        m_face.Show(player, OverheadVFX);
    else
        player->StartRoutine(Run(this, player));
}

// Both Refs are taken by value, so the coroutine keeps its own copies across the waits.
FreeRoutine Rage::Run(Ref<Rage> rage, Ref<PlayerController> player) {
    constexpr float kFaceTime = 1;
    rage->m_face.Show(player, rage->OverheadVFX);
    TemporaryStat strength(player,
                           StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE,
                                                rage->DamageMultiplier));
    while (rage->m_secondsLeft > 0) {
        Tint(player, rage->FlatColor, rage->m_secondsLeft);
        // Measured against Duration without the factor: at 5 seconds the face leaves below 4 left,
        // so a factor of 2 shows it for about 6 seconds.
        if (rage->m_secondsLeft < rage->Duration - kFaceTime) rage->m_face.PlayOut();
        co_await NextFrame();
        rage->m_secondsLeft -= OrvikTime::DeltaTime();
    }
    rage->m_face.PlayOut();
    strength.End();
}
