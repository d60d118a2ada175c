#include "playtest/PlaytestDuel.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/SequentialAttackBehaviorGroup.h"
#include "bosses/tank/VareDezudadMiniTurretController.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/beams/BeamController.h"
#include "combat/modifiers/HungryProjectileModifier.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/SkyRocket.h"
#include "engine/audio/AudioRecord.h"
#include "items/active/BlackHoleDoer.h"
#include "items/active/SilencerInstance.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"

CLASS(PlaytestDuel, Object);

// Frames as they last at full speed: who is slowed down with everybody else doesn't rest.
static int Now() { return static_cast<int>(std::lround(Time::GameTime() * 60)); }

PlaytestDuel::PlaytestDuel() : m_start(Now()), m_lastUpdate(Time::GameTime()), m_busyUntil(m_start) {
    m_restEnd = m_start;
    StaticReferenceManager::ProjectileAdded.Add<&PlaytestDuel::HandleProjectile>(this);
}

void PlaytestDuel::HandleProjectile(Projectile* shot) {
    const Vector2 place = shot->transform()->Position();
    if (!IsFromTurret(place)) m_newShots.push_back({shot, Now(), place});
}

// Turrets fire all the time, whatever he does himself.
bool PlaytestDuel::IsFromTurret(Vector2 place) const {
    constexpr float kMuzzle = 0.1f;
    return std::ranges::any_of(m_fighters, [&](const Fighter& fighter) {
        if (!fighter.mind) return false;
        const auto turrets = fighter.mind->gameObject()->GetComponentsInChildren<VareDezudadMiniTurretController>();
        return std::ranges::any_of(turrets, [&](const VareDezudadMiniTurretController* turret) {
            return Vector2::Distance(turret->ShootPoint->transform()->Position(), place) < kMuzzle;
        });
    });
}

static bool IsHostile(const Projectile& shot) {
    return shot.gameObject()->IsActive() && shot.collidesWithPlayer && !Is<PlayerController>(shot.Owner());
}

static bool IsHeard(std::string_view name) {
    return std::ranges::any_of(AudioRecord::LastFrame(),
                               [&](const PostedSound& sound) { return sound.event.find(name) != std::string::npos; });
}

template <class Modifier>
static bool IsInTheAir() {
    return std::ranges::any_of(StaticReferenceManager::AllProjectiles(), [](const auto& shot) {
        return shot && shot->gameObject()->IsActive() && shot->gameObject()->template GetComponent<Modifier>();
    });
}

// Some shots of players eat all that they meet, and what a black hole has pulled at hurts nobody from the start.
static bool AreBulletsTaken(bool areFewer) {
    return (areFewer && IsInTheAir<HungryProjectileModifier>()) || IsInTheAir<BlackHoleDoer>();
}

void PlaytestDuel::Update(const PlaytestSight& sight) {
    for (const AIActor* enemy : sight.enemies) {
        if (!enemy->healthHaver()->IsBoss()) continue;
        Join(enemy->gameObject()->GetComponentInParent<BehaviorSpeculator>());  // of a company that has one mind
        for (BehaviorSpeculator* mind : enemy->gameObject()->GetComponentsInChildren<BehaviorSpeculator>()) Join(mind);
    }
    for (Fighter& fighter : m_fighters) Watch(fighter);
    ExcuseRest();
    LookForThreats(sight);
    const int bullets = CountBullets();
    if (AreBulletsTaken(!m_bullets.empty() && bullets < m_bullets.back())) m_lastClearance = Now();
    m_bullets.push_back(bullets);
    // What he does to those that he has fired, or called, belongs to the attack.
    constexpr int kMany = 3;
    const bool hasHelp = sight.enemies.size() > m_fighters.size();
    const bool isAttacking = std::ranges::any_of(m_fighters, [](const Fighter& fighter) { return fighter.running; });
    if (((bullets >= kMany || hasHelp) && isAttacking) || IsHeard("_roar_")) NoteRest(Now());
}

// Between 0 and 1, as players let him.
static float FreedomOf(const BehaviorSpeculator& mind) {
    const AIActor* actor = mind.aiActor();
    const float freeze = actor ? std::clamp(actor->FreezeAmount / 100, 0.0f, 1.0f) : 0;
    return std::min(mind.LocalTimeScale(), 1.0f) * (1 - freeze);
}

// Whom players slow down, or whose pattern they have just cleared away, doesn't rest by his own will.
void PlaytestDuel::ExcuseRest() {
    const float now = Time::GameTime(), passed = now - std::exchange(m_lastUpdate, now);
    float slowest = 1;
    for (const Fighter& fighter : m_fighters)
        if (fighter.mind) slowest = std::min(slowest, FreedomOf(*fighter.mind));
    m_slowness += passed * 60 * (1 - slowest);
    const int whole = static_cast<int>(m_slowness);
    m_slowness -= static_cast<float>(whole);
    m_busyUntil += whole;
    if (IsHeard("silenceblank") || FindFirst<SilencerInstance>()) m_lastClearance = Now();  // some are silent
}

void PlaytestDuel::Join(BehaviorSpeculator* mind) {
    if (mind && std::ranges::none_of(m_fighters, [&](const Fighter& fighter) { return fighter.mind == mind; }))
        m_fighters.push_back({.mind = mind});
}

// Of several, the one that was chosen.
static const AttackBehaviorBase* Chosen(const AttackBehaviorBase* attack) {
    const auto* group = As<AttackBehaviorGroup>(attack);
    return group && group->CurrentBehavior() ? Chosen(group->CurrentBehavior()) : attack;
}

// The same attack may be fiercer later.
static std::string NameOf(const AttackBehaviorBase& attack) {
    if (!attack.groupNickname.empty()) return attack.groupNickname;
    const std::string pattern = attack.AdditionalContrastParameter();
    return pattern.empty() ? std::string(attack.GetClass().name) : pattern;
}

// Leaps move him in place of his animator.
static bool ShowsSign(const BehaviorSpeculator& mind) {
    return std::ranges::any_of(mind.gameObject()->GetComponentsInChildren<AIAnimator>(),
                               [](const AIAnimator* part) { return !part->IsEnabled() || !part->IsIdle(); });
}

// The star that comes before attacks, or what moves visibly with a sound of its own.
static bool HearsSign() {
    static constexpr std::string_view kSigns[] = {"_tell_", "snake_open", "statue_jump", "Gull_Lift", "gull_descend"};
    return std::ranges::any_of(kSigns, IsHeard);
}

void PlaytestDuel::Watch(Fighter& fighter) {
    constexpr int kLongestSign = 120;
    const AttackBehaviorBase* running = fighter.mind ? fighter.mind->ActiveContinuousAttackBehavior() : nullptr;
    if (running) running = Chosen(running);
    const int now = Now();
    if (running != std::exchange(fighter.running, running) && running) {
        if (fighter.attack) CloseAttack(fighter);
        fighter.attack = Attack{.name = NameOf(*running), .begin = now};
        m_lastAttack = fighter.attack->name;
    }
    if (!running || fighter.attack->threat) return;
    Attack& attack = *fighter.attack;
    if (!attack.sound && HearsSign()) attack.sound = now;
    if (!attack.sign && (attack.sound || ShowsSign(*fighter.mind))) attack.sign = now;
    if (attack.sign && now - attack.sign < kLongestSign) NoteRest(now);
}

void PlaytestDuel::CloseAttack(Fighter& fighter) {
    Attack attack = *std::exchange(fighter.attack, std::nullopt);
    if (!attack.threat) attack.threat = attack.rush;
    ++m_count;
    fighter.repeats = fighter.last == attack.name ? fighter.repeats + 1 : 1;
    fighter.last = attack.name;
    if (fighter.repeats > m_mostRepeats) {
        m_mostRepeats = fighter.repeats;
        m_mostRepeated = attack.name;
    }
    auto before = [&](int frame) { return attack.threat && frame ? std::max(attack.threat - frame, 0) : 0; };
    m_attacks[attack.name].push_back(attack.threat ? Format("{0}/{1}", before(attack.sign), before(attack.sound))
                                                   : "-");
}

// Leaps need no velocity; who comes out elsewhere hasn't rushed there.
float PlaytestDuel::SpeedOf(const AIActor& boss) {
    constexpr float kJump = 1;
    const Vector2 place = boss.transform()->Position();
    auto [last, isNew] = m_places.try_emplace(&boss, place);
    const float way = Vector2::Distance(std::exchange(last->second, place), place);
    return way < kJump ? way / std::max(Time::DeltaTime(), 0.001f) : 0;
}

// What players swallow or clear away was fired all the same; what ends in the wall in which it began was not.
static bool WasFired(const Projectile& shot, Vector2 place) {
    return !Is<PlayerController>(shot.Owner()) && !Orvik::BulletScript::Bullet::IsPointInTile(place);
}

// Light patterns don't tell their shots where they come from.
static const BulletScriptSource* LightPattern() {
    const auto& sources = StaticReferenceManager::AllBulletScriptSources;
    const auto found = std::ranges::find_if(sources, [](const BulletScriptSource* source) {
        return source && Is<Orvik::BulletScript::ScriptLite>(source->RootBullet.Get());
    });
    return found == sources.end() ? nullptr : found->Get();
}

// When the pattern began whose shot this is, or nothing for one that another shot has fired.
static std::optional<int> OriginOf(const Projectile& shot, int birth) {
    const auto* mover = shot.gameObject()->GetComponent<BulletScriptBehavior>();
    if (!mover || !mover->bullet) return birth;
    const Transform* muzzle = mover->bullet->RootTransform;
    const BulletScriptSource* source =
        muzzle ? muzzle->gameObject()->GetComponent<BulletScriptSource>() : LightPattern();
    if (!muzzle && !source) return std::nullopt;
    return source && source->RootBullet ? birth - source->RootBullet->Tick : birth;
}

// Shots that end at once frighten nobody.
void PlaytestDuel::LookForThreats(const PlaytestSight& sight) {
    constexpr int kLife = 6;
    constexpr float kRush = 8;
    const int now = Now();
    std::erase_if(m_newShots, [&](Shot& shot) {
        if (!shot.projectile) return true;
        if (now == shot.birth) shot.origin = OriginOf(*shot.projectile, now);
        if (!shot.projectile->gameObject()->IsActive() && WasFired(*shot.projectile, shot.place)) NoteRest(shot.birth);
        if (now - shot.birth < kLife) return false;
        if (IsHostile(*shot.projectile)) NoteThreat(shot.birth, &shot);
        return true;
    });
    std::map<const Object*, int> dangers;
    auto note = [&](const Object* danger) {
        const auto known = m_dangerBirths.find(danger);
        NoteThreat(dangers[danger] = known == m_dangerBirths.end() ? now : known->second);
        NoteRest(now);
    };
    for (const BeamController* beam : m_dangers.All<BeamController>())
        if (beam && beam->gameObject()->IsActive() && beam->HitsPlayers && !Is<PlayerController>(beam->Owner.Get()))
            note(beam);
    for (const SkyRocket* rocket : m_dangers.All<SkyRocket>())
        if (rocket && rocket->gameObject()->IsActive()) note(rocket);
    m_dangerBirths = std::move(dangers);
    for (const AIActor* enemy : sight.enemies)
        if (enemy->healthHaver()->IsBoss() && SpeedOf(*enemy) > kRush) NoteRush(*enemy);
}

// Some are as large as their room.
static float DistanceTo(const BehaviorSpeculator& mind, Vector2 place) {
    const SpeculativeRigidbody* body = mind.specRigidbody();
    if (!body) return 0;
    const Vector2 low = body->UnitBottomLeft(), high = body->UnitTopRight();
    return Vector2::Distance(place, {std::clamp(place.x, low.x, high.x), std::clamp(place.y, low.y, high.y)});
}

// The pattern of one attack may go on in the next one, and its shots may burst into others long after it.
static bool BelongsTo(const BehaviorSpeculator& mind, int begin, const Projectile& shot, Vector2 place, int origin) {
    constexpr float kReach = 5;
    constexpr int kSlack = 2;
    return origin + kSlack >= begin && (shot.Owner() == mind.aiActor() || DistanceTo(mind, place) < kReach);
}

void PlaytestDuel::NoteThreat(int frame, const Shot* shot) {
    for (Fighter& fighter : m_fighters) {
        if (!fighter.mind || !fighter.attack || fighter.attack->threat || frame < fighter.attack->begin) continue;
        if (!shot || (shot->origin &&
                      BelongsTo(*fighter.mind, fighter.attack->begin, *shot->projectile, shot->place, *shot->origin)))
            fighter.attack->threat = frame;
    }
    NoteRest(frame);
}

// Only that of an attack which fires nothing is the threat itself.
void PlaytestDuel::NoteRush(const AIActor& boss) {
    for (Fighter& fighter : m_fighters)
        if (fighter.attack && !fighter.attack->rush && fighter.mind == boss.behaviorSpeculator())
            fighter.attack->rush = Now();
    NoteRest(Now());
}

// He has done something in this frame.
void PlaytestDuel::NoteRest(int until) {
    constexpr int kBlankTime = 60;
    const bool isExcused = m_lastClearance && *m_lastClearance + kBlankTime >= m_busyUntil;
    if (!isExcused && m_count > 0 && until - m_busyUntil > m_longestRest) {  // before the first one players look around
        m_longestRest = until - m_busyUntil;
        m_restEnd = until;
        m_beforeRest = m_lastAttack;
    }
    m_busyUntil = std::max(m_busyUntil, until);
}

int PlaytestDuel::CountBullets() const {
    const CameraController& camera = *GameManager::Instance()->MainCameraController();
    return static_cast<int>(std::ranges::count_if(StaticReferenceManager::AllProjectiles(), [&](const auto& shot) {
        return shot && IsHostile(*shot) && camera.PointIsVisible(shot->transform()->Position());
    }));
}

void PlaytestDuel::Close(const std::string& boss) {
    StaticReferenceManager::ProjectileAdded.Remove<&PlaytestDuel::HandleProjectile>(this);
    for (Fighter& fighter : m_fighters)
        if (fighter.attack) CloseAttack(fighter);
    if (m_bullets.empty()) return;
    const size_t middle = m_bullets.size() / 2;
    std::ranges::nth_element(m_bullets, m_bullets.begin() + std::ptrdiff_t(middle));
    Log::Message(
        "Playtest: duel with {0}: {1} attacks in {2} frames, longest rest {3} after {8} until {4}, {5} bullets, {6} "
        "times {7}",
        boss, m_count, Now() - m_start, m_longestRest, m_restEnd - m_start, m_bullets[middle], m_mostRepeats,
        m_mostRepeated, m_beforeRest);
    for (const auto& [name, signs] : m_attacks) {
        std::string text;
        for (const std::string& sign : signs) text += " " + sign;
        Log::Message("Playtest: duel, {0} announced{1}", name, text);
    }
}
