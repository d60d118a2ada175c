/*
 * Tells what kind of attack a behaviour is and lets a boss be heard before it. KindOf looks the
 * class and its bases up in a table and otherwise asks the members of a composite; Sound plays the
 * matching event on the boss, at a pitch that PitchOf takes from the size of its hitbox.
 */
#include "ai/AttackSign.h"

#include "actors/AIActor.h"
#include "ai/CompositeAttackBehavior.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

namespace {
// With all classes that derive from them. Whoever isn't here fires.
const std::map<std::string_view, AttackKind> kKinds = {
    {"BossFinalBulletVazerSlamBehavior", AttackKind::Blow},
    {"BossStatuesStompBehavior", AttackKind::Blow},
    {"DorezAzuvuvUzavaArmosBehavior", AttackKind::Blow},
    {"RazerUvevOdaMoveBehavior", AttackKind::Blow},
    {"ZivuvezIvovMelee", AttackKind::Blow},
    {"BossFinalBulletVirereMoveBehavior", AttackKind::Rush},
    {"DashBehavior", AttackKind::Rush},
    {"DorezAzuvuvUzavaRollBehavior", AttackKind::Rush},
    {"RushBehavior", AttackKind::Rush},
    {"SinkingBehavior", AttackKind::Rush},
    {"TeleportBehavior", AttackKind::Rush},
    {"ZivuvezIvovLeapBehavior", AttackKind::Rush},
    {"BuffEnemiesBehavior", AttackKind::Call},
    {"ImageSummoningBehavior", AttackKind::Call},
    {"SpawnReinforcementsBehavior", AttackKind::Call},
    {"SummonEnemyBehavior", AttackKind::Call},
    {"ZozeZediraShellGameBehavior", AttackKind::Call},
};

// In semitones: the larger it is, the lower.
float PitchOf(const AIActor& boss) {
    constexpr float kMiddle = 3.3f, kLowest = -2, kHighest = 2.5f;  // units, semitones
    const SpeculativeRigidbody* body = boss.specRigidbody();
    const PixelCollider* shape = body ? body->HitboxPixelCollider() : nullptr;
    // An empty shape has no usable logarithm, so it leaves the pitch unchanged.
    if (!shape || shape->UnitWidth() <= 0 || shape->UnitHeight() <= 0) return 0;
    const float size = std::sqrt(shape->UnitWidth() * shape->UnitHeight());
    // Twelve semitones for each doubling, held within narrow bounds: 3 by 3 units gives about
    // +1.7, while 6.6 by 6.6 would give -12 and ends at -2.
    return Mathf::Clamp(-12 * Mathf::Log2(size / kMiddle), kLowest, kHighest);
}
}  // namespace

AttackKind AttackSign::KindOf(const AttackBehaviorBase& attack) {
    // Begins with the attack's own class, so the entry nearest to it wins over one for a base
    // further up.
    for (const ClassInfo* type = &attack.GetClass(); type; type = type->base)
        if (auto found = kKinds.find(type->name); found != kKinds.end()) return found->second;
    const auto* several = As<CompositeAttackBehavior>(&attack);
    for (int i = 0; several && i < several->Count(); ++i) {
        const AttackBehaviorBase* member = several->GetAttackBehavior(i);
        // An empty slot counts as a volley and the search goes on. Members may be composites
        // themselves, hence the recursion.
        const AttackKind kind = member ? KindOf(*member) : AttackKind::Volley;
        if (kind != AttackKind::Volley) return kind;
    }
    return AttackKind::Volley;
}

void AttackSign::Sound(const AIActor& boss, AttackKind kind) {
    GameObject* object = boss.gameObject();
    // Set before the event is posted, so that it begins at this pitch.
    AudioEmitter::Of(*object).Pitch = PitchOf(boss);
    Audio::Post("Stop_BOSS_shots_01", object);  // which would cover it
    Audio::Post(Format("Play_BOSS_tell_{0}_01", ToText(kind)), object);
}
