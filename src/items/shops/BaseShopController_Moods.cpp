/*
 * Drives the keeper's moods as a state machine that is polled once a frame. EachFrame runs the
 * check that belongs to the current state, and a change goes through SetState, which stores the
 * new state and then runs its entry actions in BeginState. Gunfire leads from Default through
 * GunDrawn to Hostile; the fight then ends in Gone, either because nobody living is left in the
 * room or by way of TeleportAway. Player shots travel as a world event in multiplayer, so a peer
 * counts them when it hears them and not when it sees them.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ShootBehavior.h"
#include "bosses/enemies/SuperReaperController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "items/loot/LootEngine.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/actions/EndConversation.h"
#include "world/UltraFortunesFavor.h"

// --- Each frame ---

void BaseShopController::EachFrame() {
    // This check comes before the switch, so a change to TeleportAway is already handled in the
    // same frame. It is limited to the two peaceful states because it would otherwise start
    // TeleportAway afresh each frame while the reaper stays in the room.
    if (m_state == ShopState::Default || m_state == ShopState::GunDrawn) CheckForReaper();
    CheckBeetleStock();
    m_timeSinceLastHit += OrvikTime::DeltaTime();
    switch (m_state) {
        case ShopState::Default:
        case ShopState::GunDrawn:
            if (IsMainShopkeep()) CheckPlayerShooting();
            break;
        case ShopState::Hostile: WaitForEndOfFight(); break;
        case ShopState::PreTeleportAway: {
            // The timer was set to zero on entry, so this state lasts a little over two seconds. A
            // conversation that is still running is cut off on the way.
            constexpr float kTimeToScold = 2;
            if (m_shopkeep && m_shopkeep->IsTalking()) EndConversation::ForceEndConversation(m_shopkeep);
            m_preTeleportTimer += OrvikTime::DeltaTime();
            if (m_preTeleportTimer > kTimeToScold) SetState(ShopState::TeleportAway);
            break;
        }
        case ShopState::TeleportAway:
            if (m_shopkeep && m_shopkeep->IsTalking()) EndConversation::ForceEndConversation(m_shopkeep);
            // The teleport waits until the button animation is over. A keeper without an animator
            // has nothing to wait for, and the players leave at once.
            if (m_shopkeep && m_shopkeep->aiAnimator() && m_shopkeep->aiAnimator()->IsPlaying("button")) break;
            TeleportPlayersAway();
            SetState(ShopState::Gone);
            break;
        case ShopState::RefuseService:
            if (Visitors().empty()) SetState(ShopState::Gone);
            break;
        case ShopState::Gone: break;
    }
    // This stands after the switch, so reasons for theft that have a duration run out in whatever
    // state the shop is.
    if (m_capableOfBeingStolenFrom.UpdateTimers(OrvikTime::DeltaTime())) RefreshInteractables();
}

// The dead are left out, so a fallen player lying in the shop doesn't hold up the end of a fight
// or of a refusal. The result may be empty, which callers must test before taking the first one.
std::vector<PlayerController*> BaseShopController::Visitors() const {
    std::vector<PlayerController*> visitors;
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && player->healthHaver()->IsAlive() && player->CurrentRoom() == m_room) visitors.push_back(player);
    return visitors;
}

// Nobody wants to meet him.
void BaseShopController::CheckForReaper() {
    const SuperReaperController* reaper = SuperReaperController::Instance();
    if (!reaper || !m_room || !reaper->sprite()) return;
    // The sprite's centre is rounded down to a cell: at (12.7, 5.2) the cell (12, 5) is looked up
    // in the room.
    if (!m_room->ContainsPosition(ToIntVector2(reaper->sprite()->WorldCenter(), VectorConversions::Floor))) return;
    // Set before the state changes, so that TeleportPlayersAway returns early later on: the keeper
    // leaves and the players stay where they are.
    PreventTeleportingPlayerAway = true;
    SetState(ShopState::TeleportAway);
}

void BaseShopController::CheckBeetleStock() {
    // Without the test for m_isStocked a shop with no items yet would pass for sold out, because
    // all_of is true for an empty list.
    if (baseShopType != AdditionalShopType::FOYER_META || BeetleExhausted || !m_isStocked) return;
    if (!std::ranges::all_of(m_itemControllers, [](const auto& item) { return !item || item->Acquired(); })) return;
    GameStatsManager* stats = GameStatsManager::Instance();
    if (m_shopkeep) m_shopkeep->ShopStockStatus = m_onLastStockBeetle ? Tribool::Complete() : Tribool::Ready();
    // The beetle merchant gets past this once, since BeetleExhausted then ends the check at the
    // top. Another foyer shop writes its stock status again in each frame while it is sold out.
    if (!IsBeetleMerchant) return;
    if (m_onLastStockBeetle) stats->SetFlag(TombrelFlags::BLUEPRINTBEETLE_GOLDIES, true);
    BeetleExhausted = true;
    stats->SetFlag(TombrelFlags::SHOP_BEETLE_ACTIVE, false);
    stats->AccumulatedBeetleMerchantChance = 0;
    stats->AccumulatedUsedBeetleMerchantChance = 0;
}

// --- Gunfire ---

void BaseShopController::CheckPlayerShooting() {
    // Firing is polled, so a trigger held down reports again and again, and two players may report
    // in one frame. PlayerFired thins this out.
    for (PlayerController* player : Visitors())
        if (player->IsFiring || player->IsGunFiring) NetPlayerFired();
}

// Most floors have others besides.
static BaseShopController* MainShop() {
    for (BaseShopController* shop : FindAll<BaseShopController>(true))
        if (shop->IsMainShopkeep()) return shop;
    return nullptr;
}

// It comes back to the one who tells it.
static const WorldEvent<> s_playerFired(
    "SendBaseShopPlayerShooting", EventPath::ToAll,
    [] {
        // The event carries no shop, so the hearer applies the shot to the main shop it finds for
        // itself, or drops it if there is none.
        if (BaseShopController* shop = MainShop()) shop->DoPlayerFired();
    },
    Hearers::All);

void BaseShopController::NetPlayerFired() {
    if (!GameNetPortal::IsMultiplayerMode()) return PlayerFired();
    s_playerFired.Tell();
}

// Searches depth first through nested groups. With a group that holds another group with shot A,
// followed by shot B, the result is A. For a behavior that is neither shot nor group the loop
// doesn't run and the result is null.
static ShootBehavior* FirstShot(AttackBehaviorBase* behavior) {
    if (auto* shot = As<ShootBehavior>(behavior)) return shot;
    const auto* group = As<IAttackBehaviorGroup>(behavior);
    for (int i = 0; group && i < group->Count(); ++i)
        if (ShootBehavior* shot = FirstShot(group->GetAttackBehavior(i))) return shot;
    return nullptr;
}

static const WorldEvent<> s_keeperFired("SendBaseShopFire", EventPath::ToOthers, [] {
    BaseShopController* shop = MainShop();
    auto* keeper = shop ? shop->gameObject()->GetComponentInChildren<BehaviorSpeculator>(true) : nullptr;
    if (!keeper) return;
    // The search stops at the first shot found, whether or not it has begun; if it hasn't, nothing
    // is fired and later behaviors aren't tried.
    for (const Ref<AttackBehaviorBase>& behavior : keeper->AttackBehaviors)
        if (ShootBehavior* shot = FirstShot(behavior.Get())) return shot->HasBegun() ? shot->FireNet() : void();
});
void BaseShopController::TellShot() { s_keeperFired.Tell(); }

void BaseShopController::PlayerFired() {
    constexpr float kPatience = 2;  // one shot counts in this time
    // A shot that comes too early leaves the timer alone. With shots at 0, 1, 2.5 and 5 seconds,
    // the first brings the warning, the second is ignored, the third draws the gun and the fourth
    // starts the fight. The timer begins at 10, so the very first shot counts at once.
    if (m_timeSinceLastHit <= kPatience) return;
    ++m_hitCount;
    m_timeSinceLastHit = 0;
    if (m_state == ShopState::GunDrawn) return SetState(ShopState::Hostile);
    // In the later states a shot still raises the count and restarts the timer, but changes
    // nothing else.
    if (m_state != ShopState::Default) return;
    TellKeeper(m_hitCount == 1 ? "betrayalWarning" : "betrayal");
    if (m_hitCount > 1) SetState(ShopState::GunDrawn);
}

AIBulletBank* BaseShopController::KeepersBullets() const { return m_shopkeep ? m_shopkeep->bulletBank() : nullptr; }

// Hooked up when Hostile begins, so it handles the bullets of the fight.
void BaseShopController::OnProjectileCreated(Projectile* projectile) {
    projectile->OwnerName = StringTableManager::GetEnemiesString("#JUSTICE_ENCNAME");
    // He fires over his own counter.
    for (SpeculativeRigidbody* own : gameObject()->GetComponentsInChildren<SpeculativeRigidbody>(true))
        projectile->specRigidbody()->RegisterSpecificCollisionException(own);
}

void BaseShopController::WaitForEndOfFight() {
    constexpr float kLongestFight = 10;
    if (Visitors().empty()) return SetState(ShopState::Gone);
    // The timer is shared with PreTeleportAway, and entering Hostile doesn't reset it: the ten
    // seconds run from the value it has, which is 0 if that state was never entered.
    m_preTeleportTimer += OrvikTime::DeltaTime();
    if (m_preTeleportTimer > kLongestFight) SetState(ShopState::TeleportAway);
}

void BaseShopController::TeleportPlayersAway() {
    GameManager* game = GameManager::Instance();
    for (const PlayerController* player : game->AllPlayers()) {
        const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        // A player shut in a sealed room elsewhere keeps everybody in place, since the reunion
        // below would pull him out of it. The flag isn't cleared here afterwards.
        if (room && room != m_room && room->IsSealed()) PreventTeleportingPlayerAway = true;
    }
    const std::vector<PlayerController*> visitors = Visitors();  // of two, the other one may wait outside
    if (PreventTeleportingPlayerAway || visitors.empty()) return;
    PlayerController* player = visitors.front();
    player->EscapeRoom(PlayerController::EscapeSealedRoomStyle::TELEPORTER, false);
    Audio::Post("Play_OBJ_teleport_depart_01", player->gameObject());
    // One visitor uses the teleporter, and in local coop the living partner is brought after him,
    // even from outside the shop.
    if (!GameManager::IsLocalCoop()) return;
    PlayerController* other = game->GetOtherPlayer(player);
    if (other && other->healthHaver()->IsAlive()) other->ReuniteWithOtherPlayer(player);
}

// --- States ---

void BaseShopController::SetState(ShopState value) {
    // The state is stored first, so whatever the entry actions call already sees the new one.
    // Setting the same state twice repeats its actions: a second GunDrawn would take a price from
    // 20 past 40 to 80.
    m_state = value;
    BeginState(value);
}

void BaseShopController::LockItems() {
    for (ShopItemController* item : m_itemControllers)
        if (item) item->Locked = true;
    RefreshInteractables();
}

void BaseShopController::BeginState(ShopState state) {
    switch (state) {
        case ShopState::Default: break;
        case ShopState::GunDrawn:
            for (ShopItemController* item : m_itemControllers)
                if (item) item->CurrentPrice *= 2;
            RefreshInteractables();
            break;
        case ShopState::Hostile:
            SilenceKeeper();
            if (m_shopkeep) m_shopkeep->SetIsInteractable(false);
            LockItems();
            // This is static and so outlasts the shop that sets it.
            s_emptyFutureShops = true;
            if (m_shopkeep && m_shopkeep->behaviorSpeculator()) m_shopkeep->behaviorSpeculator()->SetEnabled(true);
            if (AIBulletBank* bullets = KeepersBullets())
                bullets->OnProjectileCreated.Add<&BaseShopController::OnProjectileCreated>(this);
            break;
        case ShopState::PreTeleportAway:
            m_preTeleportTimer = 0;
            if (m_shopkeep) m_shopkeep->SetIsInteractable(false);
            LockItems();
            s_emptyFutureShops = true;
            break;
        // The button is only pressed here; EachFrame moves the players when the animation has
        // ended.
        case ShopState::TeleportAway: PressButton(); break;
        case ShopState::Gone:
            HideKeeper();
            PackUp();
            break;
        case ShopState::RefuseService:
            LockItems();
            if (m_shopkeep) m_shopkeep->SuppressRoomEnterExitEvents = true;
            break;
    }
}

// He may be talking to one player when the other one fires.
void BaseShopController::SilenceKeeper() {
    if (m_shopkeep && m_shopkeep->IsTalking()) EndConversation::ForceEndConversation(m_shopkeep);
    if (shopkeepFSM) shopkeepFSM->SetEnabled(false);
}

// Does nothing for a keeper without a cat. It may run twice, on TeleportAway and again on Gone,
// because Gone can also be reached directly from Hostile or RefuseService.
void BaseShopController::RetireKeeper() {
    if (!IsMainShopkeep() || !m_shopkeep) return;
    SilenceKeeper();
    m_shopkeep->SetIsInteractable(false);
    if (m_shopkeep->behaviorSpeculator()) m_shopkeep->behaviorSpeculator()->InterruptAndDisable();
}

void BaseShopController::PressButton() {
    RetireKeeper();
    if (!m_shopkeep) return;
    if (m_shopkeep->aiAnimator()) m_shopkeep->aiAnimator()->PlayUntilCancelled("button");
    spkBaseSprite* shown = m_shopkeep->sprite();
    if (!shown) return;
    SpriteOutlineManager::RemoveOutlineFromSprite(shown);
    // The depth is updated after the height, because it has to be worked out from the new value.
    shown->HeightOffGround = 0;
    shown->UpdateZDepth();
}

void BaseShopController::HideKeeper() {
    if (!IsMainShopkeep()) return;
    RetireKeeper();
    if (m_shopkeep) {
        const spkSpriteAnimator* animator = m_shopkeep->spriteAnimator();
        // A keeper whose current clip is "button_hit" keeps it and isn't made to play "hide" over
        // it.
        const bool wasHit = animator && animator->currentClip && animator->currentClip->name == "button_hit";
        if (m_shopkeep->aiAnimator() && !wasHit) m_shopkeep->aiAnimator()->PlayUntilCancelled("hide");
        if (m_shopkeep->specRigidbody()) m_shopkeep->specRigidbody()->SetEnabled(false);
        if (auto* shield = m_shopkeep->ultraFortunesFavor()) {
            GameObject::Destroy(shield);
            m_shopkeep->RegenerateCache();
        }
    }
    const auto* catSprite = cat->GetComponent<spkBaseSprite>();
    // The cat surely exists here, since having one is what makes this the main shop. If it is
    // already inactive there is no second poof.
    if (!cat->IsActiveSelf()) return;
    if (catSprite) LootEngine::DoDefaultItemPoof(catSprite->WorldCenter(), false, false, 10);
    cat->SetActive(false);
}

// The tools of a heist are left for whoever finds them.
void BaseShopController::PackUp() {
    // Goes over a copy, so the loop stays valid even if putting an item out of stock changes the
    // list.
    for (ShopItemController* item : std::vector(m_itemControllers)) {
        if (!item || item->Acquired()) continue;
        if (!ShopItemController::IsLockedPaydayItem(item->item)) {
            item->ForceOutOfStock();
            continue;
        }
        // Undoes the lock that an earlier state may have set, and makes the item free. Its flag
        // for theft is set right here, without waiting for anyone to take it.
        item->Locked = false;
        item->OverridePrice = 0;
        if (item->SetsFlagOnSteal) GameStatsManager::Instance()->SetFlag(item->FlagToSetOnSteal, true);
    }
}
