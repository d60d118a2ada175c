/*
 * Lays out the robot's arm on the floor that it has reached, and moves it up when balloons are
 * tied to it. CurrentRobotArmFloor holds its place: it begins at the blacksmith's depth, falls by
 * one with a lift and is 0 in the hub. HandlePuzzleSetup puts the arm down openly in the hub or at
 * the blacksmith's, and elsewhere leaves it and the balloons to Hide. CombineBalloonsWithArm uses
 * both up, lowers the number and starts the lift's rise.
 */
#include "world/quests/RobotArmQuestController.h"

#include "actors/AIActor.h"
#include "core/Over.h"
#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/anim/Tween.h"
#include "engine/math/AnimationCurve.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/shops/BaseShopController.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "world/effects/BalloonAttachmentDoer.h"

// A curve for other components to read.
class SimpleAnimationCurveHolder : public Component {
public:
    AnimationCurve curve;
};
CLASS(SimpleAnimationCurveHolder, Component, curve);

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

static void PlaceArm(RoomHandler* room, IntVector2 cell) {
    // The cell comes in floor coordinates but is passed on relative to the room: with a base of
    // (30, 30), cell (36, 38) becomes (6, 8).
    if (GameObject* arm = OrvikResources::Load("Global Prefabs/Global Items/RobotArmPlaceable"))
        DungeonPlaceableUtility::InstantiateDungeonPlaceable(arm, room, cell - room->area->basePosition, false,
                                                             AIActorAwakenAnimationType::Default, false, false, -1, -1);
}

// The arm begins beside the blacksmith.
static void PlaceArmAtBlacksmith() {
    const auto shops = FindAll<BaseShopController>();  // they aren't registered before they start
    const auto smithy = std::ranges::find_if(
        shops, [](const BaseShopController* shop) { return shop->Name().find("Blacksmith") != std::string::npos; });
    if (smithy == shops.end()) return;
    const Transform& shop = *(*smithy)->transform();
    RoomHandler* room = GetAbsoluteRoom(shop.Position());
    // A marked point in the shop is preferred. Otherwise any clear spot of 2 by 2 in its room will
    // do, and if there is none, no arm is placed.
    if (const Transform* place = shop.Find("ArmPoint"))
        return PlaceArm(room, ToIntVector2(place->Position(), VectorConversions::Round));
    bool isFound = false;
    const IntVector2 cell = room->GetCenteredVisibleClearSpot(2, 2, isFound, true);
    if (isFound) PlaceArm(room, cell);
}

int RobotArmQuestController::FirstFloor() { return RunFloor::With(FloorTrait::Blacksmith).Depth(); }

int RobotArmQuestController::FloorOfArm() {
    // This is a reference, so the correction below is also stored. With a first floor of 5, both
    // -1 and 6 become 5, while 0 stays, as it means the hub.
    int& floor = GameStatsManager::Instance()->CurrentRobotArmFloor;
    if (floor < 0 || floor > FirstFloor()) floor = FirstFloor();
    // What is returned is the value on arrival, which can be higher than the stored one once the
    // arm was lifted on this floor.
    return static_cast<int>(FloorArrival::AsOnArrival("CurrentRobotArmFloor", static_cast<float>(floor)));
}

void RobotArmQuestController::HandlePuzzleSetup() {
    constexpr IntVector2 kPlaceInHub(36, 38);  // before the merchant's stall
    GameStatsManager& stats = *GameStatsManager::Instance();
    if (stats.GetPlayerStatValue(TrackedStats::TIMES_CLEARED_FORGE) == 0 ||
        stats.GetFlag(TombrelFlags::META_SHOP_DELIVERED_ROBOT_ARM))
        return;
    const int floor = FloorOfArm();
    // The hub has to be settled first: anywhere else, 0 means that the arm is waiting there and
    // this floor gets nothing.
    if (GameManager::Instance()->IsFoyer() && floor == 0) return PlaceArm(Floor().data->Entrance, kPlaceInHub);
    if (floor == 0 || Floor().tileIndices.tilesetId != RunFloor::At(floor).tileset) return;

    std::vector<int> hidden{GlobalItemIds::RobotArm, GlobalItemIds::RobotBalloons};
    // On an ordinary floor both things are hidden. At the blacksmith's the arm lies in the open,
    // so only the balloons are, and not even they until the arm has been seen once.
    if (RunFloor::Current().Has(FloorTrait::Blacksmith)) {
        PlaceArmAtBlacksmith();
        std::erase(hidden, GlobalItemIds::RobotArm);
        if (!stats.GetFlag(TombrelFlags::META_SHOP_EVER_SEEN_ROBOT_ARM)) hidden.clear();
    }
    Hide(hidden);
}

static bool IsHidden(const PickupObject* item) {
    // Compares pointers with the object from the database, not ids or names. The list of enemies
    // can hold null entries, so each is tested first.
    return std::ranges::any_of(StaticReferenceManager::AllEnemies, [&](const AIActor* enemy) {
        return enemy &&
               std::ranges::find(enemy->AdditionalSimpleItemDrops, item) != enemy->AdditionalSimpleItemDrops.end();
    });
}

void RobotArmQuestController::Hide(const std::vector<int>& pickupIds) {
    std::vector<Ref<PickupObject>> items;
    // Ids that the database doesn't know are skipped, and when nothing is left, nothing is
    // distributed.
    for (int id : pickupIds)
        if (PickupObject* item = PickupObjectDatabase::GetById(id); item && !IsHidden(item)) items.emplace_back(item);
    if (!items.empty()) Floor().data->DistributeComplexSecretPuzzleItems(items, nullptr, true, 0);
}

// --- The way up ---

static FreeRoutine Rise(Ref<GameObject> lift) {
    constexpr float kHeight = 20, kSeconds = 4.5f;
    const auto* ease = lift->GetComponent<SimpleAnimationCurveHolder>();
    const Vector3 start = lift->transform()->Position();
    co_await During(kSeconds, &Time::DeltaTime, [&](float part) {
        // The lift can vanish between frames, and the curve is a component of it, so this test
        // must come before either is used. Without a curve the rise is even: 10 units up at half
        // the time.
        if (!lift) return false;
        lift->transform()->SetPosition(start + Vector3(0, kHeight * (ease ? ease->curve.Evaluate(part) : part), 0));
        return true;
    });
    if (lift) lift->Destroy();
}

void RobotArmQuestController::CombineBalloonsWithArm(PickupObject* balloonsObject, PickupObject* armObject,
                                                     PlayerController* relevantPlayer) {
    for (PickupObject* part : {balloonsObject, armObject}) {
        // Either part may be null. UsePuzzleItem needs the object alive, so it is destroyed only
        // afterwards.
        if (!part) continue;
        relevantPlayer->UsePuzzleItem(part);
        part->gameObject()->Destroy();
    }
    if (auto* balloon = FindFirst<BalloonAttachmentDoer>()) balloon->gameObject()->Destroy();
    // Whoever goes on from before does it again, but the arm has risen already.
    GameStatsManager& stats = *GameStatsManager::Instance();
    // After 4 has become 3 the tilesets no longer match, so a second lift on floor 4 leaves it at
    // 3.
    if (Floor().tileIndices.tilesetId == stats.GetCurrentRobotArmTileset()) --stats.CurrentRobotArmFloor;

    GameObject* lift = GameObject::Instantiate(OrvikResources::Load("Global VFX/VFX_BalloonArmLift"),
                                               Vector3(relevantPlayer->sprite()->WorldBottomCenter()));
    // The dungeon runs the routine, since the arm and the balloons are gone by now.
    Routines::Start(GameManager::Instance()->Dungeon(), Rise(lift));
    const auto* picture = lift->GetComponentInChildren<spkBaseSprite>();
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(StringTableManager::GetString("#METASHOP_ARM_UP_ONE_LEVEL_HEADER"),
                                      StringTableManager::GetString("#METASHOP_ARM_UP_ONE_LEVEL_BODY"),
                                      picture->Collection(), picture->spriteId(), Notices::NotificationColor::GOLD);
}
