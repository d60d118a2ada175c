/*
 * Buys items that lie on a covered pit and, after enough sales, opens it as a way down.
 * AttemptSellItem starts HandleSoldItem, which waits for its turn, shrinks the item and passes it
 * to Pay; Pay counts the sales and may start HandleSellPitOpening. That routine sets m_isExploded,
 * which ends the selling and wakes HandleFlightCollider, and later calls Open to let people fall.
 * The routines span many frames, so they test again after a wait whether the item or the cell
 * still exists.
 */
#include "items/SellCellController.h"

#include "combat/Gun.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "items/CurrencyPickup.h"
#include "items/DuzEvudirPickup.h"
#include "items/HealthPickup.h"
#include "items/HeldItem.h"
#include "items/LootEngine.h"
#include "items/SharedPickups.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "text/TalkDoerLite.h"
#include "world/DebrisObject.h"

CLASS(SellCellController, DungeonPlaceableBehaviour, SellValueModifier, SellPitDweller, SellExplosionVFX, CellTopSprite,
      ExplodedSellSpriteName);

// --- The pit ---

// Without those under its left edge.
std::vector<CellData*> SellCellController::Cells() const {
    DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const IntVector2 corner = IntXY(transform()->Position(), VectorConversions::Round);
    std::vector<CellData*> cells;
    // A width of 4 and a height of 3 give at most 3 * 3 = 9 cells; those outside the dungeon are
    // left out.
    for (int x = 1; x < GetWidth(); ++x)
        for (int y = 0; y < GetHeight(); ++y)
            if (IntVector2 cell = corner + IntVector2(x, y); data.CheckInBoundsAndValid(cell))
                cells.push_back(data[cell]);
    return cells;
}

void SellCellController::ConfigureOnPlacement(RoomHandler*) {
    for (CellData* cell : Cells()) {
        cell->type = CellType::PIT;
        // The cells are pits from the start, and this alone holds people up until Open clears it.
        cell->fallingPrevented = true;
    }
}

void SellCellController::WhenStarted() {
    if (SellPitDweller && SellPitDweller->spriteAnimator())
        SellPitDweller->spriteAnimator()->alwaysUpdateOffscreen = true;
}

void SellCellController::EachFrame() { HandleFlightCollider(); }

// An opening that is cut short still ends with an open pit.
void SellCellController::WhenDisabled() {
    // The top still showing another sprite means that Open hasn't finished the job. The manager
    // and dungeon are tested first because Open reaches the cells through them.
    if (m_isExploded && CellTopSprite && GameManager::HasInstance() && GameManager::Instance()->Dungeon() &&
        CellTopSprite->spriteId() != CellTopSprite->GetSpriteIdByName(ExplodedSellSpriteName))
        Open();
}

// --- Selling ---

bool SellCellController::Contains(const PickupObject* item) const {
    // The middle of the sprite decides, so an item that only overlaps the edge isn't on the cell.
    return item->sprite() && specRigidbody() &&
           specRigidbody()->ContainsPoint(item->sprite()->WorldCenter(), CollisionMask::All, true);
}

bool SellCellController::CanSell(const PickupObject* item) const {
    // IsBeingSold keeps an item that already waits for its sale from being taken twice.
    return !m_isExploded && item && item->CanBeSold && !item->IsBeingSold && !Is<CurrencyPickup>(item) &&
           !Is<DuzEvudirPickup>(item) && !Is<HealthPickup>(item) && !GameNetPortal::IsViceClient() && Contains(item);
}

void SellCellController::AttemptSellItem(PickupObject* targetItem) {
    if (CanSell(targetItem)) StartRoutine(HandleSoldItem(targetItem));
}

// It can't be taken any more.
static void Withdraw(PickupObject* item) {
    if (auto* held = dynamic_cast<HeldItem*>(item)) held->GetRidOfMinimapIcon();
    if (auto* gun = As<Gun>(item)) gun->GetRidOfMinimapIcon();
    auto* interactable = dynamic_cast<IPlayerInteractable*>(item);
    if (!interactable) return;
    // Taken off the shared list and then from the primary player, so that neither still offers an
    // item that is shrinking away.
    std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(interactable));
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        player->RemoveBrokenInteractable(interactable);
}

Routine SellCellController::HandleSoldItem(Ref<PickupObject> targetItem) {
    constexpr float kDuration = 0.5f;
    // Set before the wait, so that CanSell turns down a second attempt while this one queues.
    targetItem->IsBeingSold = true;
    while (m_currentlySellingAnItem) co_await NextFrame();
    // The item may have been destroyed or carried off during the wait. Clearing the mark lets it
    // be sold another time.
    if (!targetItem || !Contains(targetItem)) {
        if (targetItem) targetItem->IsBeingSold = false;
        co_return;
    }
    // Later sales wait on this flag, so every way out from here on must lower it again.
    m_currentlySellingAnItem = true;
    Withdraw(targetItem);
    const auto* picture = targetItem->gameObject()->GetComponentInChildren<spkBaseSprite>();
    const Vector3 start = targetItem->transform()->Position();
    // An item 2 wide has an extent of 1 and slides 1 to the right as it shrinks; without a sprite
    // it shrinks on the spot.
    const Vector3 end = start + Vector3(picture ? picture->GetBounds().extents.x : 0, 0, 0);
    co_await Over(kDuration, [&](float part) {
        if (!targetItem) return false;
        targetItem->transform()->SetLocalScale(Vector3::Lerp({1, 1, 1}, {0.01f, 0.01f, 1}, part));
        targetItem->transform()->SetPosition(Vector3::Lerp(start, end, part));
        return true;
    });
    // An item that vanished on the way earns nothing, but the flag still falls and the next sale
    // can go on.
    if (targetItem) Pay(targetItem);
    m_currentlySellingAnItem = false;
}

static bool IsMasteryToken(int id) {
    constexpr int kTokens[] = {GlobalItemIds::MasteryToken_Castle, GlobalItemIds::MasteryToken_Tombrel,
                               GlobalItemIds::MasteryToken_Mines, GlobalItemIds::MasteryToken_Catacombs,
                               GlobalItemIds::MasteryToken_Forge};
    return std::ranges::find(kTokens, id) != std::end(kTokens);
}

void SellCellController::Pay(PickupObject* item) {
    constexpr int kMost = 200, kForSpecialThings = 3;
    constexpr int kSalesBeforeOpening = 3;
    if (SellPitDweller) SellPitDweller->SendScriptrailEvent("playerSoldSomething");
    const bool isSpecial =
        item->quality == PickupObject::ItemQuality::SPECIAL || item->quality == PickupObject::ItemQuality::EXCLUDED;
    // Rounds up: a modifier of 0.3 and a price of 45 give 13.5, so 14 is paid. Special and
    // excluded items bring a flat 3 whatever their price.
    const int value =
        isSpecial ? kForSpecialThings : Mathf::CeilToInt(SellValueModifier * static_cast<float>(item->PurchasePrice()));
    // A value of 230 pays 200. An item without a sprite pays nothing but still counts as sold.
    if (item->sprite()) LootEngine::SpawnCurrency(item->sprite()->WorldCenter(), std::clamp(value, 0, kMost));
    ++m_thingsSold;
    m_masteryRoundsSold += IsMasteryToken(item->PickupObjectId);

    // Has to come before the destruction below, as it needs the item.
    SharedPickups::TellTaken(item);
    // A gun on the floor lies in an object of its own.
    const auto* debris = Is<Gun>(item) ? item->gameObject()->GetComponentInParent<DebrisObject>() : nullptr;
    (debris ? debris->gameObject() : item->gameObject())->Destroy();
    // Three ordinary sales aren't enough; a mastery token sold as the fourth then opens the pit.
    // Starting the routine again does no harm, as it stops once m_isExploded is set.
    if (m_thingsSold >= kSalesBeforeOpening && m_masteryRoundsSold > 0) StartRoutine(HandleSellPitOpening());
}

// --- The way down ---

static const PlayerEvent<> s_opening({3452330130, 751564749}, [] {
    auto* cell = FindFirst<SellCellController>(true);
    if (cell) GameManager::Instance()->Dungeon()->StartRoutine(cell->HandleSellPitOpening());
});

Routine SellCellController::HandleSellPitOpening() {
    // Told before the tests below, which the receiving side makes for itself in this same routine.
    if (GameNetPortal::IsHostClient()) s_opening.Tell();
    const auto tileset = GameManager::Instance()->Dungeon()->tileIndices.tilesetId;
    if (tileset != GlobalDungeonDataValidTilesets::CATACOMBVREL || m_isExploded) co_return;
    // The routine can run on the dungeon and so outlive the cell; this reference is tested after
    // each wait before members are touched.
    const Ref self = this;
    // Set before the waits, so that no sale is accepted and no second opening starts in the
    // meantime.
    m_isExploded = true;
    if (SellPitDweller) {
        SellPitDweller->PreventInteraction = SellPitDweller->PreventCoopInteraction = true;
        SellPitDweller->playerApproachRadius = -1;
    }
    co_await Seconds(3);
    if (!self) co_return;
    if (SellExplosionVFX) GameObject::Instantiate(SellExplosionVFX, transform()->Position());
    co_await GameSeconds(0.25f);
    if (self) Open();
}

void SellCellController::Open() {
    // Reached from the routine or from WhenDisabled. It only sets fixed values, so a repeat
    // changes nothing.
    if (CellTopSprite) CellTopSprite->SetSprite(ExplodedSellSpriteName);
    for (CellData* cell : Cells()) cell->fallingPrevented = false;
}

// Those who fly over it are drawn down too.
void SellCellController::HandleFlightCollider() {
    constexpr float kTimeToFall = 2;
    constexpr Vector2 kArea(3, 3);
    GameManager* game = GameManager::Instance();
    // Flying over the closed pit costs nothing, and nobody is pulled down while a level loads.
    if (!m_isExploded || game->IsLoadingLevel()) return;
    const Vector2 corner = transform()->Position();
    for (PlayerController* player : game->AllPlayers()) {
        // Walkers need no help here, since Open already lets the cells drop them.
        if (!player || player->IsGhost || !player->IsFlying()) continue;
        // The area runs 3 units right and up from the cell's position: for a corner at (10, 20) a
        // player centred at (12, 22) is inside.
        if (!OrvikMathCollege::AABBContains(corner, corner + kArea, player->CenterPosition())) continue;
        m_timeHovering += OrvikTime::DeltaTime();
        // The limit must be passed, so exactly 2 seconds isn't enough yet.
        if (m_timeHovering <= kTimeToFall) continue;
        player->ForceFall();
        m_timeHovering = 0;
    }
}
