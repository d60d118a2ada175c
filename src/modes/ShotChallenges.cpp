// Challenges that turn shots against the players.
#include "actors/AIBulletBank.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/TrailController.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "modes/ChallengeModifier.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "world/breakables/MinorBreakable.h"

// Players' shots come back from the walls.
class FriendlyFireChallengeModifier : public ChallengeModifier {
public:
    void WhenStarted() override {
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            player->PostProcessProjectile.Add<&FriendlyFireChallengeModifier::HandleShot>(this);
    }
    void WhenDestroyed() override {
        // On the way out of the game the manager may be gone already, and its players with it.
        if (!GameManager::HasInstance()) return;
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            player->PostProcessProjectile.Remove<&FriendlyFireChallengeModifier::HandleShot>(this);
    }

private:
    // Tells a plain visible shot by its sprite: one with a TrailController beside the sprite, or
    // with no enabled renderer, isn't touched.
    static bool IsBullet(const Projectile& projectile) {
        const auto* sprite = projectile.gameObject()->GetComponentInChildren<spkSprite>();
        const auto* renderer = projectile.gameObject()->GetComponentInChildren<Renderer>();
        return sprite && !sprite->GetComponent<TrailController>() && renderer && renderer->IsEnabled();
    }
    void HandleShot(Projectile* projectile, float) {
        if (!projectile || projectile->TreatedAsNonProjectileForChallenge || !IsBullet(*projectile)) return;
        auto* bouncer = projectile->GetComponent<BounceProjModifier>();
        // A shot that bounces anyway keeps its own settings; another gets a single bounce, off
        // tiles alone.
        if (!bouncer) {
            bouncer = projectile->gameObject()->AddComponent<BounceProjModifier>();
            bouncer->numberOfBounces = 1;
            bouncer->onlyBounceOffTiles = true;
        }
        bouncer->OnBounceContext.Add<&FriendlyFireChallengeModifier::HandleBounce>(this);
    }
    void HandleBounce(BounceProjModifier* bouncer, SpeculativeRigidbody* hitRigidbody) {
        constexpr float kMaxSpeed = 10;
        // Taken off at the first bounce, so that a shot with several is turned just once.
        bouncer->OnBounceContext.Remove<&FriendlyFireChallengeModifier::HandleBounce>(this);
        auto* shot = bouncer->GetComponent<Projectile>();
        if (hitRigidbody && hitRigidbody->minorBreakable()) {
            shot->DieInAir(false, true, true, false);
            return;
        }
        shot->MakeLookLikeEnemyBullet(false);
        // Both speeds are capped, not set: 23 becomes 10, while 7 stays 7.
        shot->baseData.speed = std::min(shot->baseData.speed, kMaxSpeed);
        shot->Speed = std::min(shot->Speed, kMaxSpeed);
        shot->allowSelfShooting = shot->collidesWithPlayer = true;
        // Comes after the flags, so that the mask can take them in.
        shot->UpdateCollisionMask();
        shot->ForcePlayerBlankable = true;
        SpeculativeRigidbody* shooter = shot->Shooter();
        if (!shooter) return;
        // While this exception holds, the shot passes its shooter whatever the flags say.
        shot->specRigidbody()->DeregisterSpecificCollisionException(shooter);
        shot->specRigidbody()->RegisterGhostCollisionException(shooter);
    }
};
CLASS(FriendlyFireChallengeModifier, ChallengeModifier);

// Pots fire back when they break.
class BreakableProjectileChallengeModifier : public ChallengeModifier {
public:
    bool AimAtPlayer = true;

    // Those of each room that is entered, since the challenge may last for the whole floor.
    void EachFrame() override {
        const PlayerController* player = PlayerInAction();
        RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        // Goes on just once per room. Without a room the exchange is not reached and m_room stays,
        // so leaving room A for none and coming back to A is no new entry.
        if (!room || room == std::exchange(m_room, room).Get()) return;
        for (MinorBreakable* breakable : StaticReferenceManager::AllMinorBreakables) {
            if (!breakable || breakable->IsBroken() || breakable->IgnoredForPotShotsModifier) continue;
            // Removed even from those elsewhere, so that pots of the room left behind fall silent
            // and one in a room entered twice isn't added twice.
            breakable->OnBreakContext.Remove<&BreakableProjectileChallengeModifier::HandleBreak>(this);
            if (IsHere(*breakable))
                breakable->OnBreakContext.Add<&BreakableProjectileChallengeModifier::HandleBreak>(this);
        }
    }

private:
    bool IsHere(const MinorBreakable& breakable) const {
        const IntVector2 cell = Vector2Extensions::ToIntVector2(breakable.CenterPoint());
        return GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(cell) == m_room.Get();
    }
    void HandleBreak(MinorBreakable* breakable) {
        constexpr float kPeace = 3;  // after players have come in
        GameManager* game = GameManager::Instance();
        const PlayerController* living = game->BestActivePlayer();
        // Measured in unscaled time like the moment of entry; at 2.9 nothing is fired, at 3 it is.
        if (!living || Time::UnscaledTime() - living->RealtimeEnteredCurrentRoom < kPeace) return;
        const Vector2 from = breakable->CenterPoint();
        Vector2 direction = Random::InsideUnitCircle();
        if (AimAtPlayer) {
            const PlayerController* player = game->GetActivePlayerClosestToPoint(from);
            // Within a distance of 1 there is no shot, as it would be on him at once.
            if (!player || Vector2::Distance(player->CenterPosition(), from) <= 1) return;
            // Its length doesn't matter, since just the angle is used below.
            direction = player->CenterPosition() - from;
        }
        // Needs an AIBulletBank on this same object, with an entry named default.
        GetComponent<AIBulletBank>()->CreateProjectileFromBank(from, Vector2Extensions::ToAngle(direction), "default");
    }

    // The room last entered; IsHere compares with it, so it has to be set before the pots are gone
    // through.
    Ref<RoomHandler> m_room;
};
CLASS(BreakableProjectileChallengeModifier, ChallengeModifier, AimAtPlayer);
