/*
 * Offers shortcuts for trying things out: it spawns a pickup at the leading player, feigns an
 * invitation to a team, and looks for three keys in each frame. The keys for the test table belong
 * together, as F4 logs nothing until the table is there, which F3 loads.
 */
#include "app/TestComponent.h"

#include "app/DataRecords.h"
#include "app/DataTableComponent.h"
#include "app/GameEntry.h"
#include "input/Presses.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/TeamService.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"

CLASS(TestComponent, ComponentBase, itemId, testRoomId, testRoomPassword);

void TestComponent::AddTestPickupObject(int pickupId) {
    // Zero, negative and unknown numbers spawn nothing.
    const PickupObject* pickup = pickupId > 0 ? PickupObjectDatabase::GetById(pickupId) : nullptr;
    if (!pickup) return;
    const PlayerController* player = LeadingPlayer();
    LootEngine::SpawnItem(pickup->gameObject(), player->CenterPosition(), Vector2::Up(), 1);
}

void TestComponent::MonitorReceiveInvite() {
    // Hands the service an invitation as if it had just come in, with a made-up sender; only the
    // room and its password come from the fields.
    TeamService::Instnace()->OnReceiveInviteToTeam(
        {"testSenderId", "testSenderName", testRoomId, testRoomPassword, "2", "22"});
}

static void LogTestRow() {
    const DataTable<DRTest>* table = GameEntry::DataTable()->GetDataTable<DRTest>();
    const DRTest* row = table ? table->GetDataRow(1001) : nullptr;
    if (!row) return;
    // Row 1001 needs an entry in each plain list, and in each nested one a second list with a
    // second entry.
    Log::Message("{0} {1} {2} {3} {4} {5}", row->TestListString.at(0), row->TestListInt.at(0), row->TestListFloat.at(0),
                 row->TestListListString.at(1).at(1), row->TestListListInt.at(1).at(1),
                 row->TestListListFloat.at(1).at(1));
}

void TestComponent::EachFrame() {
    if (Presses::OfAll(OverlayPlace::Game).Has(KeyCode::F2))
        GameEntry::Event()->Fire(this, New<TryToUseCharacterNpcResponseEvent>("", false));
    if (Presses::OfAll(OverlayPlace::Game).Has(KeyCode::F3)) GameEntry::DataTable()->LoadDataTable<DRTest>("Test");
    if (Presses::OfAll(OverlayPlace::Game).Has(KeyCode::F4)) LogTestRow();
}
