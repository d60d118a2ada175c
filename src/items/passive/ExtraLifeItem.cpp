/*
 * Answers the holder's death in one of three ways, chosen by extraLifeMode, unless another carried
 * item is to do the saving; the item may then be used up. Apart from that, EachFrame tries to
 * place a bonfire in shop and exit rooms while the synergy is active. The rooms already tried are
 * in a static list that all these items share, so ClearPerLevelData has to empty it between
 * floors.
 */
#include "items/passive/ExtraLifeItem.h"

#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/allies/CompanionItem.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "player/UsedUpItem.h"
#include "run/GameManager.h"
#include "world/carts/MineCartController.h"

CLASS(ExtraLifeItem, PassiveItem, extraLifeMode, consumedOnUse, DropDarkSoulsItems, DarkSoulsCursedHealthMax,
      DoesBonfireSynergy, BonfireSynergyBonfire);

void ExtraLifeItem::ClearPerLevelData() {
    s_bonfiredRooms.clear();
    LastActivatedBonfire = nullptr;
}

void ExtraLifeItem::EnableEffect(PlayerController* player) {
    Subscribe<&ExtraLifeItem::HandlePreDeath>(player->healthHaver()->OnPreDeath);
}

// --- Death ---

void ExtraLifeItem::HandlePreDeath(Vector2) {
    if (m_owner->healthHaver()->IsAlive() || m_owner->IsDarkSoulsHollow) return;  // another life has been spent on it
    // Comes before the question of who saves, so the holder is out of the cart whichever item does
    // it.
    if (m_owner->IsInMinecart()) m_owner->currentMineCart->EvacuateSpecificPlayer(m_owner);
    if (IsSavedByAnother()) return;
    // Returns at once, so the code below doesn't use the item up; the player's clone handling gets
    // the item itself.
    if (extraLifeMode == ExtraLifeMode::CLONE) return HandleCloneStyle();
    if (extraLifeMode == ExtraLifeMode::DARK_SOULS)
        HandleDarkSoulsStyle();
    else
        HandleEscapeRopeStyle();
    // The owner is tested again, as the calls above may have changed it. The notice goes out
    // before the removal, while the owner is known to be set.
    if (!consumedOnUse || !m_owner) return;
    TellUsedUp(m_owner, PickupObjectId);
    m_owner->RemovePassiveItem(this);
}

// By a faithful companion, who comes only where the run would end, or by a bonfire.
bool ExtraLifeItem::IsSavedByAnother() const {
    const bool isLast = HeroLife::IsLast(*m_owner);
    return std::ranges::any_of(m_owner->passiveItems, [&](const Ref<PassiveItem>& item) {
        const auto* companion = As<CompanionItem>(item.Get());
        if (companion && companion->DiesForHero && isLast) return true;
        const auto* life = As<ExtraLifeItem>(item.Get());
        // An escape rope beside a DARK_SOULS item gives way and isn't spent. The DARK_SOULS item
        // gets false here for itself and for others of its kind, so two of them don't wait for
        // each other.
        return life && life->extraLifeMode == ExtraLifeMode::DARK_SOULS && extraLifeMode != ExtraLifeMode::DARK_SOULS;
    });
}

void ExtraLifeItem::HandleEscapeRopeStyle() {
    HeroLife::GiveBack(*m_owner);
    m_owner->EscapeRoom(PlayerController::EscapeSealedRoomStyle::NONE, true);
}

void ExtraLifeItem::HandleDarkSoulsStyle() {
    m_owner->TriggerDarkSoulsReset(DropDarkSoulsItems, DarkSoulsCursedHealthMax);
}

void ExtraLifeItem::HandleCloneStyle() { m_owner->HandleCloneItem(this); }

// --- Bonfires ---

void ExtraLifeItem::EachFrame() {
    PassiveItem::EachFrame();
    if (!DoesBonfireSynergy || !m_owner || !m_owner->HasActiveBonusSynergy(CustomSynergyType::THE_REAL_DARK_SOULS))
        return;
    RoomHandler* room = m_owner->CurrentRoom();
    if (!room || std::ranges::find(s_bonfiredRooms, Ref(room)) != s_bonfiredRooms.end() ||
        GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::NONE)
        return;
    using Category = PrototypeDungeonRoomRoomCategory;
    bool isShop =
        room->area->PrototypeRoomCategory == Category::SPECIAL &&
        room->area->PrototypeRoomSpecialSubcategory == PrototypeDungeonRoomRoomSpecialSubCategory::STANDARD_SHOP;
    // Rooms of other kinds aren't recorded; they are simply tested again on the next frame.
    if (!isShop && room->area->PrototypeRoomCategory != Category::EXIT) return;
    PlaceBonfire(*room);
    // Recorded even when no place was found, or the search would run again on each frame spent in
    // the room.
    s_bonfiredRooms.emplace_back(room);
}

void ExtraLifeItem::PlaceBonfire(RoomHandler& room) const {
    constexpr int kSize = 4;
    bool success = false;
    IntVector2 spot = room.GetCenteredVisibleClearSpot(kSize, kSize, success, true);
    if (!success || !BonfireSynergyBonfire) return;
    // One cell in from the corner of the clear square. For a spot at (10, 20) the bonfire goes to
    // (11, 21) and the poof to (12, 22), the middle of the 4 by 4 cells.
    Vector2 place(static_cast<float>(spot.x + 1), static_cast<float>(spot.y + 1));
    LastActivatedBonfire = GameObject::Instantiate(BonfireSynergyBonfire, ToVector3ZisY(place));
    LootEngine::DoDefaultSynergyPoof(place + Vector2(1, 1));
    if (auto* body = LastActivatedBonfire->GetComponent<SpeculativeRigidbody>())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}
