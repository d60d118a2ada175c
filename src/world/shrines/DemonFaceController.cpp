/*
 * Lets a face in a wall swallow players and drink water. HandleTrigger sends a player into
 * HandleEjection, which darkens him and then either warps him to the black market or spits him
 * out, while m_containedPlayers tells whether he is still in the mouth. Water from shots or beams
 * goes to HitWithWater, which starts ProvideDumbReward once. Both routines run on the floor and
 * not on the face, so after each wait they must test again whatever they hold.
 */
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomVisits.h"
#include "items/ItemState.h"
#include "items/loot/LootData.h"
#include "items/loot/LootEngine.h"
#include "items/loot/OwedItems.h"
#include "items/passive/YellowChamberItem.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/PlatformInterface.h"
#include "run/ResourceCache.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "world/carts/MineCartController.h"
#include "world/debris/DebrisObject.h"

// A face in a wall. Whoever walks into its mouth is brought to the black market when he is rich or cursed, else spat
// out. It gives something, once, to those who give it water.
class DemonFaceController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    // A second body beside the face's own: it stops shots, feels beams and carries the animation
    // of the bite.
    Ref<SpeculativeRigidbody> interiorRigidbody;
    LootData WaterRewardTable;
    int RequiredCurrency = 100;
    // The total curse is a whole number, so 0 falls short of this and 1 is already enough.
    float RequiredCurse = 0.01f;

    void ConfigureOnPlacement(RoomHandler* room) override {
        room->OptionalDoorTopDecorable = ResourceCache::Acquire("Global Prefabs/Purple_Lantern");
    }

    void WhenStarted() override {
        specRigidbody()->OnEnterTrigger.Add<&DemonFaceController::HandleTrigger>(this);
        specRigidbody()->OnExitTrigger.Add<&DemonFaceController::HandleTriggerExit>(this);
        interiorRigidbody->OnPreRigidbodyCollision.Add<&DemonFaceController::HandleRigidbodyCollision>(this);
        interiorRigidbody->OnHitByBeam.Add<&DemonFaceController::HandleBeam>(this);
    }

private:
    // The input override is set and cleared under this same key; if the two differed, the player
    // would stay without control.
    static constexpr const char* kReason = "demon face";
    static constexpr const char* kLooksReason = "face";

    // --- The mouth ---

    // Those of the floor go on when the face is gone, or its room asleep.
    static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }
    // Tests one flag among the damage types, so a shot that does other damage as well still counts
    // as water.
    static bool IsWater(const Projectile* projectile) {
        return projectile && HasFlag(projectile->damageTypes, CoreDamageTypes::Water);
    }

    void HandleTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
        if (auto* player = body->GetComponent<PlayerController>()) {
            if (player->IsRemotePlayer() || !PlaysOn(player)) return;  // he is swallowed where he plays
            m_containedPlayers.emplace_back(player);
            // Money or curse alone is enough. The money is only looked at, not taken.
            const bool isWelcome = player->carriedConsumables.Currency() >= RequiredCurrency ||
                                   RequiredCurse <= static_cast<float>(PlayerStats::GetTotalCurse());
            Floor().StartRoutine(HandleEjection(this, player, isWelcome));
        } else if (IsWater(body->projectile())) {
            HitWithWater();
        }
    }
    void HandleTriggerExit(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
        // Who gets out before the dark is over is no longer on the list, and so isn't spat out.
        if (body) std::erase(m_containedPlayers, body->GetComponent<PlayerController>());
    }
    void HandleRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* other, PixelCollider*) {
        if (!other->projectile()) return;
        other->projectile()->ForceDestruction();
        // The shot is already destroyed, so the physics is told to leave this collision out.
        // Bodies that aren't shots collide as usual.
        PhysicsEngine::SkipCollision = true;
    }
    void HandleBeam(BasicBeamController* beam) {
        if (IsWater(beam->projectile())) HitWithWater();
    }

    // --- Who walks in ---

    static void HideHands(PlayerController& player) {
        player.ToggleGunRenderers(false, kLooksReason);
        player.ToggleHandRenderers(false, kLooksReason);
    }

    // Takes input away first and gives it back through Release, on every path where the player
    // still exists. An unwelcome player is held for 1.5 seconds, or 3.25 with the yellow item,
    // whose bite adds 1.75 in front.
    static FreeRoutine HandleEjection(Ref<DemonFaceController> face, Ref<PlayerController> player, bool success) {
        constexpr float kBiteTime = 1.75f, kDarkTime = 1.5f, kWay = 1;
        player->SetInputOverride(kReason);
        player->ForceIdleFacePoint({0, 1});
        auto isYellow = [](const PassiveItem* item) { return Is<YellowChamberItem>(item); };
        if (std::ranges::any_of(player->passiveItems, isYellow)) {
            face->interiorRigidbody->spriteAnimator()->Play();
            co_await Seconds(kBiteTime);
        }
        if (!player) co_return;
        player->FlatColorOverridden = true;
        HideHands(*player);
        // Walks him one unit up, into the wall, from wherever he stands.
        player->ForceMoveInDirectionUntilThreshold({0, 1}, player->CenterPosition().y + kWay, 0, 2);
        const bool isRolling = player->IsRizovOriving();
        if (isRolling) player->ForceStopBrindlecrest();
        // The black grows with time: 0.4 after 0.4 seconds, full from 1 second and held to 1.5.
        // Who came in rolling is black at once. Gun and hands are hidden again on each frame, in
        // case something else has shown them meanwhile.
        co_await During(kDarkTime, [&](float, float elapsed) {
            if (!player) return false;
            player->ChangeFlatColorOverride({0, 0, 0, isRolling ? 1 : std::min(elapsed, 1.0f)});
            HideHands(*player);
            return true;
        });
        if (!player) co_return;
        if (success) {
            // His partner, swallowed just before him, may have brought him there.
            if (!IsBlackMarket(player->CurrentRoom())) WarpToBlackMarket(*player);
            co_await Seconds(0.625f);
            if (!player) co_return;
        }
        // Comes after the warp, so he is still dark and without control while he is moved.
        Release(*player);
        if (success) {
            co_await Seconds(1);
            // Who ends the program there finds the way in again when he goes on.
            while (player && IsBlackMarket(player->CurrentRoom())) co_await NextFrame();
            if (face) face->gameObject()->Destroy();
        } else if (face && std::ranges::find(face->m_containedPlayers, player) != face->m_containedPlayers.end()) {
            // Reached only if the face still exists and he is still in its mouth.
            SpitOut(*player);
        }
    }

    static void Release(PlayerController& player) {
        player.ToggleGunRenderers(true);
        player.ToggleHandRenderers(true);
        player.usingForcedInput = false;
        player.FlatColorOverridden = false;
        player.ChangeFlatColorOverride({0, 0, 0, 0});
        player.ClearInputOverride(kReason);
    }

    // Half a point of damage and a push downwards, against the way he was walked in.
    static void SpitOut(PlayerController& player) {
        constexpr float kForce = 80;
        player.healthHaver()->ApplyDamage(0.5f, Vector2::Down(), StringTableManager::GetItemsString("#DEMONFACE"),
                                          CoreDamageTypes::None, DamageCategory::Environment);
        player.knockbackDoer()->ApplyKnockback(Vector2::Down(), kForce);
    }

    static void WarpToBlackMarket(PlayerController& player) {
        GameManager* game = GameManager::Instance();
        game->platformInterface->AchievementUnlock(Achievement::REACH_BLACK_MARKET);
        for (PlayerController* rider : PlayersHere())  // a cart of his partner would keep both here
            if (rider->IsInMinecart()) rider->currentMineCart->EvacuateSpecificPlayer(rider, true);
        for (RoomHandler* room : Floor().data->rooms) {
            if (!IsBlackMarket(room)) continue;
            player.AttemptTeleportToRoom(room, true, true);
            // In local coop the partner is taken along. That is why HandleEjection looks where a
            // player is before it warps him: both may have been swallowed.
            PlayerController* other = GameManager::IsLocalCoop() ? game->GetOtherPlayer(&player) : nullptr;
            if (other) other->AttemptTeleportToRoom(room, true, false);
        }
    }

    // --- Water ---

    void HitWithWater() {
        // Tests and sets the flag in one step, so a beam that hits on many frames starts a single
        // reward.
        if (!std::exchange(m_hasDrunkDeeplyFromTheSweetSweetWaters, true))
            Floor().StartRoutine(ProvideDumbReward(this));
    }

    static FreeRoutine ProvideDumbReward(Ref<DemonFaceController> face) {
        constexpr float kForce = 4;
        PlayerController* player = LeadingPlayer();
        PickupObject* item = player ? face->WaterRewardTable.GetSingleItemForPlayer(player) : nullptr;
        // The item is drawn before the wait and owed for its length. The debt is let go just
        // before the item is thrown, or before the routine ends without one.
        std::optional<OwedItems> owed(std::in_place, std::vector<Ref<PickupObject>>{item});
        co_await Seconds(0.5f);
        owed.reset();
        if (!face || !item) co_return;
        const Vector2 mouth = face->specRigidbody()->PixelColliders.back()->UnitCenter();
        // Shifts the item left by its centre so that it leaves the middle of the mouth: with a
        // centre at 0.5 and the mouth at x 10, it is placed at 9.5.
        const float half = item->sprite() ? item->sprite()->GetBounds().center.x : 0;
        const DebrisObject* thrown =
            LootEngine::SpawnItem(item->gameObject(), mouth - Vector2(half, 0), Vector2::Down(), kForce);
        // The item starts at the face's own collider, so what it overlaps there is excepted;
        // otherwise it could be caught where it appears.
        if (thrown && thrown->specRigidbody())
            PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(thrown->specRigidbody());
    }

    std::vector<Ref<PlayerController>> m_containedPlayers;
    bool m_hasDrunkDeeplyFromTheSweetSweetWaters = false;
};
CLASS(DemonFaceController, DungeonPlaceableBehaviour, interiorRigidbody, WaterRewardTable, RequiredCurrency,
      RequiredCurse);
// Only the drinking is listed as state; the list of swallowed players is not.
STATE(DemonFaceController, m_hasDrunkDeeplyFromTheSweetSweetWaters);
