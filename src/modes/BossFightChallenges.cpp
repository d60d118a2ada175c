/*
 * Makes three boss fights harder through one challenge modifier each. When a modifier starts, it
 * takes the player's current room and looks for the boss in it; what follows depends on that
 * search, so a missing boss leaves most of the work undone. One modifier then sets the boss's
 * speed each frame and alters its bullets, one reworks attack odds and answers changes of light,
 * and one spawns helpers in a routine spread over several frames.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Footprint.h"
#include "ai/SimultaneousAttackBehaviorGroup.h"
#include "bosses/dragon/VivOdiGunBehaviors.h"
#include "bosses/priest/ZovoVidaziMergoBehavior.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkTiledSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// Changes to the fights with particular bosses.

namespace {
RoomHandler* CurrentRoom() { return PlayerInAction()->CurrentRoom(); }

// Returns the last living match in the room's list, or null. An empty name fits any boss, since
// searching for it succeeds at position 0.
AIActor* FindBoss(const RoomHandler& room, std::string_view name = {}) {
    AIActor* boss = nullptr;
    for (const Ref<AIActor>& enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss() &&
            enemy->Name().find(name) != std::string::npos)
            boss = enemy;
    return boss;
}
}  // namespace

// The dragon hurries, most of all when it fires both pistols, and its breath comes back from the walls.
class VivodiRageChallengeModifier : public ChallengeModifier {
public:
    // Used while the first pistol's pattern name contains GlockRicochet. Other pistol pairs get
    // the value below, and anything else 1.25.
    float GlockRicochetTimescaleIncrease = 1.7f;
    float NormalGlockTimescaleIncrease = 1.5f;

    void WhenStarted() override { LookForBoss(); }
    void EachFrame() override {
        LookForBoss();
        if (m_boss) m_boss->LocalTimeScale = TimeScale();
    }

private:
    void LookForBoss() {
        RoomHandler* room = CurrentRoom();
        // Searches only when the room has changed. Without this, each frame would add the bullet
        // handler again.
        if (!room || room == oldRoom) return;
        oldRoom = room;
        m_boss = FindBoss(*room, "VivOdi");
        if (m_boss) m_boss->bulletBank()->OnBulletSpawned.Add<&VivodiRageChallengeModifier::HandleBullet>(this);
    }

    void HandleBullet(Orvik::BulletScript::Bullet* bullet, Projectile* projectile) {
        // The boss's other bullets pass through unchanged.
        if (bullet->BankName != "Breath") return;
        auto* bouncer = GetOrAddComponent<BounceProjModifier>(projectile->gameObject());
        bouncer->numberOfBounces = 1;
        bouncer->onlyBounceOffTiles = true;
        bouncer->removeBulletScriptControl = true;
    }

    // Needs a boss, which EachFrame checks first. Groups can hold groups, so the loop goes down to
    // the attack that is really running. Only a simultaneous group whose first attack yields a
    // pistol pattern gives more than the usual speed.
    float TimeScale() const {
        constexpr float kUsual = 1.25f;
        const AttackBehaviorBase* attack = m_boss->behaviorSpeculator()->ActiveContinuousAttackBehavior();
        while (const auto* group = As<AttackBehaviorGroup>(attack)) attack = group->CurrentBehavior();
        const auto* pair = As<SimultaneousAttackBehaviorGroup>(attack);
        const std::string* pattern =
            pair && pair->Count() > 0 ? FirstPistolPattern(pair->GetAttackBehavior(0)) : nullptr;
        if (!pattern) return kUsual;
        return pattern->find("GlockRicochet") != std::string::npos ? GlockRicochetTimescaleIncrease
                                                                   : NormalGlockTimescaleIncrease;
    }

    Ref<AIActor> m_boss;
    Ref<RoomHandler> oldRoom;
};
CLASS(VivodiRageChallengeModifier, ChallengeModifier, GlockRicochetTimescaleIncrease, NormalGlockTimescaleIncrease);

// The priest puts out the light whenever he can. With it come candles.
class ZovoVidaziChallengeModifier : public ChallengeModifier {
public:
    std::string CandleGuid;
    int NumCandles = 6;
    float MergoCooldown = 25;

    bool IsValid(RoomHandler*) const override { return !GameNetPortal::IsMultiplayerMode(); }

    void WhenStarted() override {
        m_room = CurrentRoom();
        m_boss = FindBoss(*m_room);
        if (m_boss && m_boss->behaviorSpeculator()) PreferDarkness(*m_boss->behaviorSpeculator());
        m_room->OnChangedTerrifyingDarkState.Add<&ZovoVidaziChallengeModifier::HandleDarkness>(this);
    }
    // Clears goop within 100 units of the player, so that none is left over from the fight. The
    // player may already be gone by then.
    void WhenDestroyed() override {
        constexpr float kRadius = 100;
        const PlayerController* player = PlayerInAction();
        if (player) DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(player->CenterPosition(), kRadius);
    }

private:
    // Looks for the darkness attack among the direct members of each attack group; one nested
    // deeper, or outside a group, isn't found.
    void PreferDarkness(const BehaviorSpeculator& attacker) const {
        constexpr float kNearlyAlways = 1000;
        for (const Ref<AttackBehaviorBase>& behavior : attacker.AttackBehaviors) {
            const auto* group = As<AttackBehaviorGroup>(behavior.Get());
            if (!group) continue;
            for (const Ref<AttackBehaviorGroup::AttackGroupItem>& item : group->AttackBehaviors) {
                auto* darkness = As<ZovoVidaziMergoBehavior>(item->Behavior.Get());
                if (!darkness) continue;
                item->Probability = kNearlyAlways;
                // Goes with the high probability, so that the favoured attack still has a pause
                // between uses.
                darkness->Cooldown = MergoCooldown;
            }
        }
    }

    void HandleDarkness(bool isDark) {
        // Nothing spawns on the change into darkness: candles come on the change out of it. They
        // also need the boss, because FindPlace measures from him.
        AIActor* candle = isDark || !m_boss ? nullptr : EnemyDatabase::GetOrLoadByGuid(CandleGuid);
        if (!candle) return;
        // Each candle looks for its own place, and one that finds none is left out, so fewer than
        // NumCandles may appear.
        for (int i = 0; i < NumCandles; i++)
            if (const std::optional<IntVector2> cell = FindPlace(*candle))
                AIActor::Spawn(candle, *cell, m_room, true, AIActor::AwakenAnimationType::Default, true);
    }

    // Picks a random free cell that fits the candle's size and terrain, lies at most 20 units from
    // the boss, and has no top wall over the footprint. Gives nothing if no cell qualifies.
    std::optional<IntVector2> FindPlace(const AIActor& candle) const {
        constexpr float kReach = 20;
        const IntVector2 size = Footprint::SizeOf(candle);
        const Vector2 center = m_boss->specRigidbody()->UnitCenter();
        return m_room->GetRandomAvailableCell(size, candle.PathableTiles, true, [&](IntVector2 cell) {
            return Vector2::Distance(cell.ToCenterVector2(), center) <= kReach && !Footprint::HasTopWall(cell, size);
        });
    }

    Ref<AIActor> m_boss;
    Ref<RoomHandler> m_room;
};
CLASS(ZovoVidaziChallengeModifier, ChallengeModifier, CandleGuid, NumCandles, MergoCooldown);

// Two marksmen ride on the cupboard. They can't be hurt, and die with it.
class ZezizIduvChallengeModifier : public ChallengeModifier {
public:
    std::string SniperGuyGuid;
    float SniperCooldown = 2.4f;

    void WhenStarted() override { StartRoutine(MountSnipers()); }

    // Their bodies and depths follow the boss.
    void EachFrameLate() override {
        for (const AIActor* sniper : {m_sniper1.Get(), m_sniper2.Get()}) {
            if (!sniper) continue;
            // The snipers are moved by their parent, not by their own movement, so their bodies
            // must be brought up to date here.
            sniper->specRigidbody()->Reinitialize();
            sniper->sprite()->UpdateZDepth();
        }
    }

private:
    static constexpr float kHeight = 12;  // in front of the cupboard from its feet to its top

    // Finds the boss first, then waits at least one frame, and longer while time stands still. The
    // boss is tested only after the waits, as he may be gone by then.
    Routine MountSnipers() {
        const Ref<RoomHandler> room = CurrentRoom();
        const Ref<AIActor> boss = FindBoss(*room);
        do co_await NextFrame();
        while (Time::TimeScale() == 0);
        co_await NextFrame();
        if (!boss) co_return;
        m_sniper1 = Mount(*boss, *room, "sniper1");
        m_sniper2 = Mount(*boss, *room, "sniper2");
        // Gives the new snipers a frame to set themselves up before their guns are touched.
        co_await NextFrame();
        for (const AIActor* sniper : {m_sniper1.Get(), m_sniper2.Get()})
            if (sniper) Equip(*sniper);
    }

    // Returns null if the seat, the enemy or the spawn is missing; the other sniper is still
    // mounted then. The enemy needs at least one attack behavior, since the first is read
    // outright.
    AIActor* Mount(const AIActor& boss, RoomHandler& room, std::string_view place) const {
        constexpr float kRange = 400;
        Transform* seat = boss.transform()->Find(place);
        AIActor* kind = EnemyDatabase::GetOrLoadByGuid(SniperGuyGuid);
        if (!seat || !kind) return nullptr;
        // Spawning takes a whole cell, so the sniper first appears only near the seat.
        AIActor* sniper = AIActor::Spawn(kind, ToIntVector2(seat->Position()), &room, false,
                                         AIActor::AwakenAnimationType::Default, true);
        if (!sniper) return nullptr;
        sniper->transform()->SetParent(seat);
        // Must follow SetParent, as the position is relative to the seat; zero puts the sniper
        // exactly on it. The body is renewed afterwards to match.
        sniper->transform()->SetLocalPosition({});
        sniper->specRigidbody()->Reinitialize();
        sniper->healthHaver()->PreventAllDamage = true;
        // Together with the zero speed, this keeps the sniper from leaving the seat by itself.
        sniper->knockbackDoer()->knockbackMultiplier = 0;
        sniper->MovementSpeed = 0;
        if (auto* attack = As<BasicAttackBehavior>(sniper->behaviorSpeculator()->AttackBehaviors.at(0).Get())) {
            // Far enough that distance hardly limits the attack.
            attack->Range = kRange;
            attack->Cooldown = SniperCooldown;
        }
        return sniper;
    }

    // Gun sight, laser and sprite share one height, so that they are drawn in front together. The
    // sniper may have no gun, or the gun no laser yet; the sprite is raised all the same.
    static void Equip(const AIActor& sniper) {
        constexpr float kLaserDistance = 90;
        if (Gun* gun = sniper.aiShooter()->CurrentGun()) {
            gun->CustomLaserSightDistance = kLaserDistance;
            gun->CustomLaserSightHeight = kHeight;
            if (spkTiledSprite* laser = gun->LaserSight()) laser->HeightOffGround = kHeight;
        }
        sniper.sprite()->HeightOffGround = kHeight;
        // The new height takes effect in the drawing order through this call, so it comes last.
        sniper.sprite()->UpdateZDepth();
    }

    // Null until mounted, and for good if mounting failed, so users test each one.
    Ref<AIActor> m_sniper1, m_sniper2;
};
CLASS(ZezizIduvChallengeModifier, ChallengeModifier, SniperGuyGuid, SniperCooldown);
