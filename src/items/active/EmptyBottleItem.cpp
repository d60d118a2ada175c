/*
 * Turns one active item into a container with two uses in turn: an empty one takes something in, a
 * full one gives it back. DoOwnersEffect picks the direction from m_contents. Filling looks for a
 * fairy, then hearts in a dispenser, then the nearest fitting pickup. Emptying applies the
 * contents if they help now, and otherwise throws them out as loot. Changes of contents go through
 * SetContents, which tells an event and then calls Hold, so that the sprite follows the state. A
 * damage handler, added on pickup and removed on drop or destruction, can also fill the bottle.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/content/Resources.h"
#include "engine/core/Value.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/Barter.h"
#include "items/ItemState.h"
#include "items/active/ItemEvent.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/AmmoPickup.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/pickups/HealthPickup.h"
#include "items/pickups/SilencerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/OrvikUtility_Sprites.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"
#include "run/StaticReferenceManager.h"
#include "world/HeartDispenser.h"
#include "world/debris/DebrisObject.h"

ENUM(EmptyBottleItemEmptyBottleContents, NONE = 0, HALF_HEART = 1, FULL_HEART = 2, AMMO = 3, FAIRY = 4, ENEMY_SOUL = 5,
     SPREAD_AMMO = 6, BLANK = 7, KEY = 8);

namespace {
// Seconds that the fairy stays in sight, and over which HandleHearts spreads its healing, so both
// end at about the same time.
constexpr float kFairyTime = 4.5f;

// Keeps one thing for later: a pickup, a fairy, or a soul.
class EmptyBottleItem : public PlayerItem {
public:
    using EmptyBottleContents = EmptyBottleItemEmptyBottleContents;

    // One sprite name for each kind of contents; SpriteName picks among them. A new kind needs a
    // sprite here and a case there, or it shows as empty.
    std::string EmptySprite;
    std::string ContainsHeartSprite;
    std::string ContainsHalfHeartSprite;
    std::string ContainsAmmoSprite;
    std::string ContainsFairySprite;
    std::string ContainsSoulSprite;
    std::string ContainsSpreadAmmoSprite;
    std::string ContainsBlankSprite;
    std::string ContainsKeySprite;
    Ref<GameObject> HealVFX;
    Ref<GameObject> AmmoVFX;
    // Dealt in full to each enemy that ReleaseSoul reaches, not shared out among them.
    float SoulDamage = 30;
    Ref<GameObject> OnBurstDamageVFX;

    bool CanBeUsed(PlayerController* user) override;
    void Pickup(PlayerController* player) override;
    void WhenDestroyed() override;
    // Only the picture is redrawn here, so m_contents must already hold its restored value when
    // this runs.
    void MidGameDeserialize(const std::vector<Value>& data) override { UpdateSprite(); }

protected:
    void CopyStateFrom(PlayerItem* other) override { UpdateSprite(); }
    // Just the sound of the cork. What changes the bottle or the player is in DoOwnersEffect.
    void DoEffect(PlayerController* user) override { Audio::Post("Play_OBJ_bottle_cork_01", gameObject()); }
    void DoOwnersEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    static const ItemEvent<EmptyBottleItem, EmptyBottleContents> s_holds;
    static const ItemEvent<EmptyBottleItem> s_releaseSoul;
    // The one way to change the contents during play. The event carries the new value and has Hold
    // as its handler, and the direct call makes the same change here.
    void SetContents(EmptyBottleContents contents) {
        s_holds.Tell(*this, LastOwner, contents);
        Hold(LastOwner, contents);
    }
    void Hold(PlayerController* owner, EmptyBottleContents contents);
    void UpdateSprite();
    const std::string& SpriteName() const;
    bool CanBeConsumed(const PlayerController* user) const;

    // Filling.
    static AIActor* FindFairy(const PlayerController* user);
    static bool HasStoredHearts(const PlayerController* user);
    static EmptyBottleContents ContentsOf(const PickupObject* pickup);
    static PickupObject* FindPickup(const PlayerController* user);
    void Fill(PlayerController* user);
    void Swallow(GameObject* thing, const spkBaseSprite* picture);
    static FreeRoutine HandleSuck(Ref<spkSprite> sprite, Ref<PlayerController> owner);
    void HandleOwnerTookDamage(PlayerController* player);

    // Emptying.
    void UseContainedItem(PlayerController* user);
    void Heal(PlayerController* user, float amount) const;
    void GiveAmmo(PlayerController* user, const char* pickup) const;
    void ReleaseFairy(PlayerController* user) const;
    static FreeRoutine HandleHearts(Ref<PlayerController> player);
    void ReleaseSoul(PlayerController* user) const;
    void ThrowContainedItem(PlayerController* user) const;

    // NONE means that the next use fills the bottle; any other value means that the next use
    // empties it.
    EmptyBottleContents m_contents = EmptyBottleContents::NONE;
};
CLASS(EmptyBottleItem, PlayerItem, EmptySprite, ContainsHeartSprite, ContainsHalfHeartSprite, ContainsAmmoSprite,
      ContainsFairySprite, ContainsSoulSprite, ContainsSpreadAmmoSprite, ContainsBlankSprite, ContainsKeySprite,
      HealVFX, AmmoVFX, SoulDamage, OnBurstDamageVFX);

// Hold has the signature of an event handler, with an owner it doesn't need, so that the event and
// SetContents can share it.
const ItemEvent<EmptyBottleItem, EmptyBottleItemEmptyBottleContents> EmptyBottleItem::s_holds("EmptyBottleItem.Holds",
                                                                                              &EmptyBottleItem::Hold);
// Whom the host has, he alone can hurt for good.
const ItemEvent<EmptyBottleItem> EmptyBottleItem::s_releaseSoul("EmptyBottleItem.ReleaseSoul",
                                                                &EmptyBottleItem::ReleaseSoul);

// Sets the value before the redraw, since UpdateSprite reads m_contents to choose the picture.
void EmptyBottleItem::Hold(PlayerController*, EmptyBottleContents contents) {
    m_contents = contents;
    UpdateSprite();
}

const std::string& EmptyBottleItem::SpriteName() const {
    switch (m_contents) {
        case EmptyBottleContents::HALF_HEART: return ContainsHalfHeartSprite;
        case EmptyBottleContents::FULL_HEART: return ContainsHeartSprite;
        case EmptyBottleContents::AMMO: return ContainsAmmoSprite;
        case EmptyBottleContents::FAIRY: return ContainsFairySprite;
        case EmptyBottleContents::ENEMY_SOUL: return ContainsSoulSprite;
        case EmptyBottleContents::SPREAD_AMMO: return ContainsSpreadAmmoSprite;
        case EmptyBottleContents::BLANK: return ContainsBlankSprite;
        case EmptyBottleContents::KEY: return ContainsKeySprite;
        // NONE leaves the switch and gets the empty sprite below, as would a value outside the
        // enum.
        case EmptyBottleContents::NONE: break;
    }
    return EmptySprite;
}

void EmptyBottleItem::UpdateSprite() {
    // The soul is the one animated content. Its clip is stopped before another sprite is set, as a
    // running clip would go on changing the picture.
    if (m_contents != EmptyBottleContents::ENEMY_SOUL && spriteAnimator()) spriteAnimator()->Stop();
    sprite()->SetSprite(SpriteName());
    // Played after SetSprite, so that the clip has the last word over the still picture.
    if (m_contents == EmptyBottleContents::ENEMY_SOUL) spriteAnimator()->Play("empty_bottle_soul");
}

// Hearts, ammo, blanks and keys can be used at any time, because what does no good now is thrown
// out instead. A soul and a fairy have no thrown form, so they must be of use first, or they would
// be lost for nothing. An empty bottle needs something to take in, and looks for the same three
// sources as Fill.
bool EmptyBottleItem::CanBeUsed(PlayerController* user) {
    using enum EmptyBottleContents;
    bool hasSense = true;
    if (m_contents == ENEMY_SOUL || m_contents == FAIRY) hasSense = CanBeConsumed(user);
    if (m_contents == NONE) hasSense = FindFairy(user) || FindPickup(user) || HasStoredHearts(user);
    return hasSense && PlayerItem::CanBeUsed(user);
}

// Whether the contents do any good now.
bool EmptyBottleItem::CanBeConsumed(const PlayerController* user) const {
    switch (m_contents) {
        case EmptyBottleContents::AMMO:
        case EmptyBottleContents::SPREAD_AMMO: return Barter::IsAmmoOfUse(user->CurrentGun());
        case EmptyBottleContents::ENEMY_SOUL:
            // A soul needs enemies to hurt, so it stays in the bottle while the room has none.
            return user->CurrentRoom() && user->CurrentRoom()->HasActiveEnemies(RoomHandlerActiveEnemyType::All);
        case EmptyBottleContents::HALF_HEART:
        case EmptyBottleContents::FULL_HEART:
        case EmptyBottleContents::FAIRY: return Barter::IsHealingOfUse(*user);
        // Blanks and keys are just added to a count, so they are never refused.
        default: return true;
    }
}

void EmptyBottleItem::DoOwnersEffect(PlayerController* user) {
    // Filling returns at once; going on would reach the last line and empty the bottle again.
    if (m_contents == EmptyBottleContents::NONE) return Fill(user);
    if (CanBeConsumed(user))
        UseContainedItem(user);
    else
        ThrowContainedItem(user);
    // Cleared last, because both branches above read m_contents to know what to give or throw.
    SetContents(EmptyBottleContents::NONE);
}

// --- Filling ---

AIActor* EmptyBottleItem::FindFairy(const PlayerController* user) {
    if (!user->CurrentRoom()) return nullptr;
    AIActor* fairy = nullptr;
    for (AIActor* enemy : user->CurrentRoom()->ActiveEnemies()) {
        // Entries in the list may be null, and an enemy need not have a trackable or journal data,
        // so each is checked before the name is compared.
        const EncounterTrackable* encounter = enemy ? enemy->encounterTrackable() : nullptr;
        if (encounter && encounter->journalData() &&
            encounter->journalData()->PrimaryDisplayName == "#GUNFAIRY_ENCNAME")
            fairy = enemy;
    }
    return fairy;
}

bool EmptyBottleItem::HasStoredHearts(const PlayerController* user) {
    // The count is static, shared by all dispensers, so having hearts in store isn't enough: the
    // player's last interactable must also be a dispenser.
    return HeartDispenser::CurrentHalfHeartsStored > 0 && dynamic_cast<HeartDispenser*>(user->GetLastInteractable());
}

// Sorts a pickup into what the bottle can hold, with NONE for what doesn't fit. FindPickup uses it
// as a filter and Fill to set the contents, so the two can't disagree.
EmptyBottleItem::EmptyBottleContents EmptyBottleItem::ContentsOf(const PickupObject* pickup) {
    if (const auto* heart = As<HealthPickup>(pickup)) {
        // Armour comes as a HealthPickup too, and is turned away before its healing is looked at.
        if (heart->armorAmount > 0) return EmptyBottleContents::NONE;
        if (heart->healAmount == 0.5f) return EmptyBottleContents::HALF_HEART;
        // Only exact sizes fit: 0.5 is a half heart and 1 a full one. A pickup that heals 2 gives
        // NONE and stays on the floor.
        return heart->healAmount == 1 ? EmptyBottleContents::FULL_HEART : EmptyBottleContents::NONE;
    }
    if (const auto* ammo = As<AmmoPickup>(pickup))
        return ammo->mode == AmmoPickup::AmmoPickupMode::SPREAD_AMMO ? EmptyBottleContents::SPREAD_AMMO
                                                                     : EmptyBottleContents::AMMO;
    if (As<DuzEvudirPickup>(pickup)) return EmptyBottleContents::KEY;
    return As<SilencerItem>(pickup) ? EmptyBottleContents::BLANK : EmptyBottleContents::NONE;
}

// The nearest that fits in.
PickupObject* EmptyBottleItem::FindPickup(const PlayerController* user) {
    // Also the reach: a pickup at a distance of exactly 5 is out. It shrinks with each find, so of
    // pickups at 4, 2 and 3 the one at 2 is kept, and of two equally near the first.
    float nearest = 5;
    PickupObject* found = nullptr;
    for (const DebrisObject* debris : StaticReferenceManager::AllDebris) {
        if (!debris || !debris->IsPickupObject()) continue;
        auto* pickup = debris->GetComponent<PickupObject>();
        // Pickups that don't fit are skipped before distances are compared, so that one lying
        // closer can't hide one that does.
        if (!pickup || ContentsOf(pickup) == EmptyBottleContents::NONE) continue;
        float distance = Vector2::Distance(OrvikUtility::CenterOf(debris), user->CenterPosition());
        if (distance >= nearest) continue;
        nearest = distance;
        found = pickup;
    }
    return found;
}

void EmptyBottleItem::Fill(PlayerController* user) {
    if (AIActor* fairy = FindFairy(user)) {
        // The picture is copied first, while the fairy still exists to give its sprite and
        // position.
        Swallow(fairy->gameObject(), fairy->sprite());
        fairy->EraseFromExistence(false, true);
        SetContents(EmptyBottleContents::FAIRY);
    } else if (HasStoredHearts(user)) {
        // Takes at most one full heart. With 5 halves stored, 2 are taken, 3 stay and the bottle
        // holds a full heart; with 1 stored, it holds a half heart. HasStoredHearts has made sure
        // that there is at least 1.
        int halves = std::min(2, HeartDispenser::CurrentHalfHeartsStored);
        HeartDispenser::CurrentHalfHeartsStored -= halves;
        SetContents(halves == 2 ? EmptyBottleContents::FULL_HEART : EmptyBottleContents::HALF_HEART);
    } else if (PickupObject* pickup = FindPickup(user)) {
        Swallow(pickup->gameObject(), pickup->sprite());
        // The kind is read from the pickup before it is destroyed on the next line.
        SetContents(ContentsOf(pickup));
        pickup->gameObject()->Destroy();
    }
}

// It flies into the bottle.
void EmptyBottleItem::Swallow(GameObject* thing, const spkBaseSprite* picture) {
    // Without a picture only the animation is left out; Fill still takes the thing in.
    if (!picture) return;
    GameObject* copy = GameObject::Create("sucked sprite");
    copy->transform()->SetPosition(thing->transform()->Position());
    auto* sprite = spkBaseSprite::AddComponent<spkSprite>(copy, picture->Collection(), picture->spriteId());
    // The flight works on a copy and runs on the dungeon, so it can go on after Fill has removed
    // the original.
    GameManager::Instance()->Dungeon()->StartRoutine(HandleSuck(sprite, LastOwner));
}

FreeRoutine EmptyBottleItem::HandleSuck(Ref<spkSprite> sprite, Ref<PlayerController> owner) {
    constexpr float kTime = 0.25f, kSmallest = 0.1f;
    Vector3 start = sprite->transform()->Position();
    co_await Over(kTime, [&](float part) {
        // Both may disappear during the flight, so they are checked at every step before use.
        if (!sprite || !owner) return false;
        float scale = Mathf::Lerp(1, kSmallest, part);
        sprite->transform()->SetLocalScale({scale, scale, scale});
        // The owner's position is read anew each time, so the copy follows a player who walks.
        // Halfway, at part 0.5, it is midway between its start and the player, at a scale of 0.55.
        sprite->transform()->SetPosition(Vector3::Lerp(start, ToVector3ZisY(owner->CenterPosition()), part));
        return true;
    });
    // Reached also when the owner is gone, so the copy isn't left lying in the room.
    if (sprite) sprite->gameObject()->Destroy();
}

void EmptyBottleItem::HandleOwnerTookDamage(PlayerController* player) {
    // With the synergy, a wound puts a soul into an empty bottle. A full one keeps what it has.
    if (m_contents == EmptyBottleContents::NONE && player->HasActiveBonusSynergy(CustomSynergyType::EMPTY_VESSELS))
        SetContents(EmptyBottleContents::ENEMY_SOUL);
}

// --- Emptying ---

void EmptyBottleItem::UseContainedItem(PlayerController* user) {
    switch (m_contents) {
        case EmptyBottleContents::HALF_HEART: return Heal(user, 0.5f);
        case EmptyBottleContents::FULL_HEART: return Heal(user, 1);
        case EmptyBottleContents::AMMO: return GiveAmmo(user, "Ammo_Pickup");
        case EmptyBottleContents::SPREAD_AMMO: return GiveAmmo(user, "Ammo_Pickup_Spread");
        case EmptyBottleContents::FAIRY: return ReleaseFairy(user);
        // The event is told before the local release, while the bottle still holds the soul;
        // DoOwnersEffect empties it only afterwards.
        case EmptyBottleContents::ENEMY_SOUL: s_releaseSoul.Tell(*this, user); return ReleaseSoul(user);
        case EmptyBottleContents::BLANK: return user->SetBlanks(user->Blanks() + 1);
        case EmptyBottleContents::KEY:
            return user->carriedConsumables.SetDuzEvudirs(user->carriedConsumables.DuzEvudirs() + 1);
        case EmptyBottleContents::NONE: break;
    }
}

// The amount is in hearts, the same unit in which ContentsOf measured the pickup, so the player
// gets back what went in.
void EmptyBottleItem::Heal(PlayerController* user, float amount) const {
    user->healthHaver()->ApplyHealing(amount);
    Audio::Post("Play_OBJ_heart_heal_01", gameObject());
    if (HealVFX) user->PlayEffectOnActor(HealVFX, {});
}

void EmptyBottleItem::GiveAmmo(PlayerController* user, const char* pickup) const {
    Gun* gun = user->CurrentGun();
    // The pickup's own GiveTo does the work, called on the loaded resource, so nothing has to be
    // placed in the room and picked up.
    Resources::Load<GameObject>(pickup)->GetComponent<AmmoPickup>()->GiveTo(user, gun, gun->GetSprite());
    Audio::Post("Play_OBJ_ammo_pickup_01", gameObject());
    if (AmmoVFX) user->PlayEffectOnActor(AmmoVFX, {});
}

void EmptyBottleItem::ReleaseFairy(PlayerController* user) const {
    Audio::Post("Play_NPC_faerie_heal_01", gameObject());
    user->PlayFairyEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Fairy_Fly"), {}, kFairyTime, true);
    // Runs on the player and takes nothing from the bottle, which is emptied right after this
    // call.
    user->StartRoutine(HandleHearts(user));
}

FreeRoutine EmptyBottleItem::HandleHearts(Ref<PlayerController> player) {
    HealthHaver* health = player->healthHaver();
    // The gap counted in half hearts, once, at the start. With 1.5 of 4 hearts it is 5, so each
    // wait is 0.9 seconds and five heals fill the 4.5 seconds.
    float missing = std::round((health->GetMaxHealth() - health->GetCurrentHealth()) * 2);
    // Health is read again before each heal. A hit taken meanwhile adds further heals at the same
    // pace, and death ends them.
    while (health->GetCurrentHealth() < health->GetMaxHealth() && !health->IsDead()) {
        health->ApplyHealing(0.5f);
        // The lower bound of 1 keeps the division sound when a gap under a quarter heart rounds to
        // 0.
        co_await Seconds(kFairyTime / std::max(1.0f, missing));
    }
}

void EmptyBottleItem::ReleaseSoul(PlayerController* user) const {
    if (!user->CurrentRoom()) return;
    constexpr float kReach = 100;
    // The damage is credited to the last owner while there is one, and otherwise to a general
    // name.
    const DamageSource source = LastOwner ? DamageSource(LastOwner.Get()) : "projectile";
    user->CurrentRoom()->ApplyActionToNearbyEnemies(user->transform()->Position(), kReach, [&](AIActor* enemy, float) {
        // Leaves out whatever isn't a normal enemy, has no health or is already gone.
        if (!enemy || !enemy->IsNormalEnemy || !enemy->healthHaver() || enemy->IsGone) return;
        enemy->healthHaver()->ApplyDamage(SoulDamage, {}, source);
        if (OnBurstDamageVFX) enemy->PlayEffectOnActor(OnBurstDamageVFX, {});
    });
}

void EmptyBottleItem::ThrowContainedItem(PlayerController* user) const {
    constexpr float kForce = 4;
    Vector2 direction = Random::InsideUnitCircle().Normalized();
    GameObject* thrown = nullptr;
    switch (m_contents) {
        // SpawnHealth is given half hearts here, so 1 stands for the half heart and 2 for the full
        // one, unlike the amounts passed to Heal.
        case EmptyBottleContents::HALF_HEART: return LootEngine::SpawnHealth(user->CenterPosition(), 1, direction);
        case EmptyBottleContents::FULL_HEART: return LootEngine::SpawnHealth(user->CenterPosition(), 2, direction);
        case EmptyBottleContents::AMMO: thrown = Resources::Load<GameObject>("Ammo_Pickup"); break;
        case EmptyBottleContents::SPREAD_AMMO: thrown = Resources::Load<GameObject>("Ammo_Pickup_Spread"); break;
        case EmptyBottleContents::BLANK:
            thrown = PickupObjectDatabase::GetById(GlobalItemIds::Blank)->gameObject();
            break;
        case EmptyBottleContents::KEY: thrown = PickupObjectDatabase::GetById(GlobalItemIds::Key)->gameObject(); break;
        // A soul or a fairy has no pickup to throw, so nothing is spawned. CanBeUsed keeps them
        // corked while they would do no good.
        default: return;
    }
    LootEngine::SpawnItem(thrown, user->CenterPosition(), direction, kForce);
}

// --- Owner and saved run ---

void EmptyBottleItem::Pickup(PlayerController* player) {
    PlayerItem::Pickup(player);
    // Each pickup adds the handler once; OnPreDrop takes it off again, so that a former holder's
    // wounds don't fill the bottle.
    player->OnReceivedDamage.Add<&EmptyBottleItem::HandleOwnerTookDamage>(this);
}

void EmptyBottleItem::OnPreDrop(PlayerController* user) {
    if (user) user->OnReceivedDamage.Remove<&EmptyBottleItem::HandleOwnerTookDamage>(this);
    PlayerItem::OnPreDrop(user);
}

void EmptyBottleItem::WhenDestroyed() {
    // Covers a bottle destroyed while still carried, which would otherwise leave the player with a
    // handler to an object that is gone.
    if (LastOwner) LastOwner->OnReceivedDamage.Remove<&EmptyBottleItem::HandleOwnerTookDamage>(this);
    PlayerItem::WhenDestroyed();
}

}  // namespace
// The contents are all the state there is; the sprite is worked out from them.
STATE(EmptyBottleItem, m_contents);
