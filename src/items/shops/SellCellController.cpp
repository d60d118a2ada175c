/*
 * Buys dropped items and, after enough sales, turns a covered pit into an open one. An offered
 * item waits its turn, shrinks, is paid for and then counted; the count starts the opening, which
 * ends by letting people fall through the cells. Sales reported by the other peer enter at the
 * counting step and pay nothing here. One flag marks the pit as open or opening: it stops new
 * sales, starts the pull on flying players and lets a remembered pit open without delay.
 */
#include "items/shops/SellCellController.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "items/ItemState.h"
#include "items/PickupObject.h"
#include "items/SwallowedItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/SharedPickups.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/RunFloor.h"
#include "text/TalkDoerLite.h"

CLASS(SellCellController, DungeonPlaceableBehaviour, SellValueModifier, SellPitDweller, SellExplosionVFX, CellTopSprite,
      ExplodedSellSpriteName);
STATE(SellCellController, m_isExploded, m_thingsSold, m_masteryRoundsSold);

// --- The pit ---

// Without those under its left edge.
std::vector<CellData*> SellCellController::Cells() const {
    DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const IntVector2 corner = IntXY(transform()->Position(), VectorConversions::Round);
    std::vector<CellData*> cells;
    // Starts at 1, so a width of 4 gives three columns. Placement and Open both use this list, so
    // what one holds shut the other releases.
    for (int x = 1; x < GetWidth(); ++x)
        for (int y = 0; y < GetHeight(); ++y)
            if (IntVector2 cell = corner + IntVector2(x, y); data.CheckInBoundsAndValid(cell))
                cells.push_back(data[cell]);
    return cells;
}

void SellCellController::ConfigureOnPlacement(RoomHandler*) {
    for (CellData* cell : Cells()) {
        cell->type = CellType::PIT;
        // The cells are pit from the start, but nobody falls until Open clears this.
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
    // The flag is set at the start of the opening and the sprite changes at its end, so the flag
    // with the old sprite means that Open has not run yet. Open needs the game and its dungeon,
    // which may be gone when this is called.
    if (m_isExploded && CellTopSprite && GameManager::HasInstance() && GameManager::Instance()->Dungeon() &&
        CellTopSprite->spriteId() != CellTopSprite->GetSpriteIdByName(ExplodedSellSpriteName))
        Open();
}

// --- Selling ---

// Each peer buys what its own player has dropped, who is paid there.
bool SellCellController::CanSell(const PickupObject* item) const {
    return !m_isExploded && !SharedPickups::IsPartners(item) && SwallowedItem::CanBeSwallowed(item, specRigidbody());
}

void SellCellController::AttemptSellItem(PickupObject* targetItem) {
    // Also when everybody has left meanwhile, and the room is switched off.
    if (CanSell(targetItem)) GameManager::Instance()->Dungeon()->StartRoutine(this, HandleSoldItem(targetItem));
}

Routine SellCellController::HandleSoldItem(Ref<PickupObject> targetItem) {
    targetItem->IsBeingSold = true;
    while (m_currentlySellingAnItem) co_await NextFrame();
    // While it queued, the item may have been taken away or destroyed. It is then let go unpaid,
    // and its mark is taken back if it still exists.
    if (!SwallowedItem::IsInside(targetItem, specRigidbody())) {
        if (targetItem) targetItem->IsBeingSold = false;
        co_return;
    }
    // No wait lies between the loop's last test and this line, so two queued items can't both get
    // through.
    m_currentlySellingAnItem = true;
    SwallowedItem::Withdraw(targetItem);
    const auto* picture = targetItem->gameObject()->GetComponentInChildren<spkBaseSprite>();
    const Vector2 way(picture ? picture->GetBounds().extents.x : 0, 0);
    co_await SwallowedItem::Shrink(targetItem->transform(), way);
    // The item may be gone after the shrinking. The flag is cleared all the same, or the queue
    // would wait forever.
    if (targetItem) Pay(targetItem);
    m_currentlySellingAnItem = false;
}

static bool IsMasteryToken(int id) {
    constexpr int kTokens[] = {GlobalItemIds::MasteryToken_Castle, GlobalItemIds::MasteryToken_Tombrel,
                               GlobalItemIds::MasteryToken_Mines, GlobalItemIds::MasteryToken_Catacombs,
                               GlobalItemIds::MasteryToken_Forge};
    return std::ranges::find(kTokens, id) != std::end(kTokens);
}

void SellCellController::CountForPartner(bool isMasteryToken) {
    GameObject* cell = FindObjectWithTag("SellCellController");
    if (auto* pit = cell ? cell->GetComponent<SellCellController>() : nullptr) pit->Count(isMasteryToken);
}
static const WorldEvent<bool> s_sold("SoldToPit", EventPath::ToOthers, &SellCellController::CountForPartner);

void SellCellController::Count(bool isMasteryToken) {
    constexpr int kSalesBeforeOpening = 3;
    if (SellPitDweller) SellPitDweller->SendScriptrailEvent("playerSoldSomething");
    ++m_thingsSold;
    m_masteryRoundsSold += isMasteryToken;
    // The order of sales doesn't matter: three plain ones leave the pit shut, and a token as the
    // fourth opens it.
    if (m_thingsSold >= kSalesBeforeOpening && m_masteryRoundsSold > 0)
        GameManager::Instance()->Dungeon()->StartRoutine(this, HandleSellPitOpening());
}

void SellCellController::Pay(PickupObject* item) {
    constexpr int kMost = 200, kForSpecialThings = 3;
    const bool isSpecial =
        item->quality == PickupObject::ItemQuality::SPECIAL || item->quality == PickupObject::ItemQuality::EXCLUDED;
    // With a modifier of 0.1, a price of 45 gives 4.5 and pays 5; a price of 2500 gives 250 and is
    // cut to 200 below.
    const int value =
        isSpecial ? kForSpecialThings : Mathf::CeilToInt(SellValueModifier * static_cast<float>(item->PurchasePrice()));
    if (item->sprite()) LootEngine::SpawnCurrency(item->sprite()->WorldCenter(), std::clamp(value, 0, kMost));
    const bool isMasteryToken = IsMasteryToken(item->PickupObjectId);
    SharedPickups::TellTaken(item);
    SwallowedItem::WholeOf(item)->Destroy();
    if (!item->NetCustomObjectId.empty()) s_sold.Tell(isMasteryToken);  // else the partner has one of his own there
    Count(isMasteryToken);
}

// --- The way down ---

Routine SellCellController::HandleSellPitOpening() {
    // Tested here and not in Count, so sales are counted on other floors too. It also ends the
    // routines that later sales start.
    if (!RunFloor::Current().Has(FloorTrait::BottomlessShop) || m_isExploded) co_return;
    // The routine runs on the dungeon and can outlive this cell, so the reference is tested after
    // each wait.
    const Ref self = this;
    // Set before the first wait, so that no second opening starts during the pause and the
    // explosion.
    m_isExploded = true;
    SilenceDweller();
    co_await Seconds(3);
    if (!self) co_return;
    if (SellExplosionVFX) GameObject::Instantiate(SellExplosionVFX, transform()->Position());
    co_await GameSeconds(0.25f);
    if (self) Open();
}

void SellCellController::SilenceDweller() {
    if (!SellPitDweller) return;
    SellPitDweller->PreventInteraction = SellPitDweller->PreventCoopInteraction = true;
    SellPitDweller->playerApproachRadius = -1;
}

void SellCellController::GoOnAsRemembered() {
    // Also set if the opening was still under way when remembered; the pause and the explosion are
    // then left out.
    if (!m_isExploded) return;
    SilenceDweller();
    Open();
}

// A repeated call sets the same sprite and flags again, so the routine, GoOnAsRemembered and
// WhenDisabled can all end here.
void SellCellController::Open() {
    if (CellTopSprite) CellTopSprite->SetSprite(ExplodedSellSpriteName);
    for (CellData* cell : Cells()) cell->fallingPrevented = false;
}

// Those who fly over it are drawn down too.
void SellCellController::HandleFlightCollider() {
    constexpr float kTimeToFall = 2;
    constexpr Vector2 kArea(3, 3);
    GameManager* game = GameManager::Instance();
    if (!m_isExploded || game->IsLoadingLevel()) return;
    const Vector2 corner = transform()->Position();
    for (PlayerController* player : game->AllPlayers()) {
        if (!player || player->IsGhost || !player->IsFlying()) continue;
        if (!OrvikMathCollege::AABBContains(corner, corner + kArea, player->CenterPosition())) continue;
        // One timer serves all players, and leaving the area doesn't reset it, only a fall does.
        // Two who hover together pass the 2 seconds after about one.
        m_timeHovering += OrvikTime::DeltaTime();
        if (m_timeHovering <= kTimeToFall) continue;
        player->ForceFall();
        m_timeHovering = 0;
    }
}
