/*
 * Stages one happening over many frames, chosen from a table by its index. Endure counts the frame
 * and calls the chosen function, which keeps its state in the PlaytestPlight: the frame count, the
 * frame of the last event and the thing concerned. The functions set things up in frame 1, act at
 * certain later frames and tell by the count, often together with the hero's state, when it is
 * over.
 */
#include "playtest/PlaytestPlight.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "items/shops/ShopItemController.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestFate.h"
#include "playtest/PlaytestPad.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "text/TalkDoerLite.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

// Puts him one unit below the thing and not onto it.
static void GoTo(const PlaytestSight& sight, const Component& thing) {
    constexpr Vector2 kBefore(0, -1);
    sight.hero->WarpToPoint(Vector2(thing.transform()->Position()) + kBefore);
}

// Each is one frame of a plight, and true when that is over.
struct Plights {
    using Plight = PlaytestPlight;

    static bool Roll(Plight& plight, const PlaytestSight&, PlaytestPad& pad) {
        constexpr int kPause = 40, kRolls = 3;
        // The remainder is 1 and not 0 because the count starts at 1: he rolls in the very first
        // frame and then every 40.
        if (plight.m_frame % kPause == 1) pad.Tap(InputControlType::Action2);
        return plight.m_frame > kPause * kRolls;
    }

    static bool Fall(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kSoon = 30;
        if (plight.m_frame == 1) sight.hero->ForceFall();
        // The wait keeps a fall that takes a moment to begin from looking like one that has ended.
        return plight.m_frame > kSoon && !sight.hero->IsFalling();
    }

    static bool Fly(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kLanding = 120;
        // False from frame 120 on, while the plight ends in 121, so his flight is taken back
        // before it is over.
        sight.hero->SetIsFlying(plight.m_frame < kLanding, "playtest");
        return plight.m_frame > kLanding;
    }

    static bool Ride(Plight& plight, const PlaytestSight& sight, PlaytestPad& pad) {
        constexpr int kTime = 180;
        if (plight.m_frame == 1) {
            auto* cart = PlaceCart(sight);
            plight.m_thing = cart;
            // No room for the cart, so there is nothing to ride and the plight ends in its first
            // frame.
            if (!cart) return true;
        }
        Ref<MineCartController> cart = As<MineCartController>(plight.m_thing.Get());
        // He gets in some frames after the cart was placed, presses Action1 in frame 180, and in
        // 241 it is over.
        if (plight.m_frame == 10 && cart) cart->Interact(sight.hero);
        if (plight.m_frame == kTime) pad.Tap(InputControlType::Action1);
        if (plight.m_frame <= kTime + 60) return false;
        // The cart was made for this ride alone, and each further ride would leave one more on the
        // floor.
        if (cart) cart->gameObject()->Destroy();
        return true;
    }
    static MineCartController* PlaceCart(const PlaytestSight& sight) {
        constexpr int kLength = 4;
        const auto cell = sight.room->GetNearestAvailableCell(sight.feet, IntVector2(kLength, 2), CellTypes::FLOOR);
        if (!cell) return nullptr;
        // The path counts from the room's corner: with the room at (20, 30) and the cell at (23,
        // 35) it starts at (3, 5) and ends at (6, 5), the last of the four cells that were asked
        // for.
        const IntVector2 start = *cell - sight.room->area->basePosition;
        auto path = New<SerializedPath>(start);
        path->AddPosition(start + IntVector2(kLength - 1, 0));
        path->wrapMode = SerializedPathWrapMode::PingPong;
        GameObject* cart = GameObject::Instantiate(OrvikResources::Load("Props/MineCart"));
        auto* mover = cart->GetComponent<PathMover>();
        mover->Path = path;
        mover->RoomHandler = sight.room;
        return cart->GetComponent<MineCartController>();
    }

    // With whoever has something to say on this floor. Others answer for him.
    static bool Talk(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kArrived = 30, kLongest = 600;
        if (plight.m_frame == 1) {
            // There is no break, so the last one in the list who fits is taken. With nobody to
            // talk to it is over at once.
            for (TalkDoerLite* talker : StaticReferenceManager::AllNpcs)
                if (talker && talker->gameObject()->IsActive() && !talker->PreventInteraction) plight.m_thing = talker;
            if (!plight.m_thing) return true;
            GoTo(sight, *As<TalkDoerLite>(plight.m_thing.Get()));
        }
        auto* talker = As<TalkDoerLite>(plight.m_thing.Get());
        if (plight.m_frame == kArrived && talker) talker->Interact(sight.hero);
        // Not before frame 60, so that the talk has time to begin after frame 30; after that it
        // lasts as long as he talks, but no longer than 600 frames.
        return plight.m_frame > kLongest || (plight.m_frame > 2 * kArrived && !sight.hero->IsTalking);
    }

    static bool Shop(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kArrived = 30, kEnough = 150;
        if (plight.m_frame == 1) {
            for (ShopItemController* goods : FindAll<ShopItemController>())
                if (!goods->Acquired() && !goods->Locked && goods->item) plight.m_thing = goods;
            if (!plight.m_thing) return true;
            GoTo(sight, *As<ShopItemController>(plight.m_thing.Get()));
        }
        auto* goods = As<ShopItemController>(plight.m_thing.Get());
        if (plight.m_frame == kArrived && goods) goods->Interact(sight.hero);
        // Ends by time alone, whether or not he got the goods.
        return plight.m_frame > kEnough;
    }

    // From his entrance to his end.
    static bool MeetBoss(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kEntrance = 120, kLongest = 3600, kAfterwards = 300;
        constexpr float kMuch = 1e6f;
        if (plight.m_frame == 1) {
            for (const Ref<RoomHandler>& room : sight.floor->rooms)
                if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS && FindBoss(*room))
                    plight.m_thing = room.Get();
            if (!plight.m_thing) return true;  // somebody has met him already
            const auto* room = As<RoomHandler>(plight.m_thing.Get());
            // Room for two by two cells; when there is none he stays where he is, and the boss is
            // struck from afar all the same.
            const auto cell = room->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR);
            if (cell) sight.hero->WarpToPoint(cell->ToCenterVector2());
        }
        // Nothing strikes the boss in the first 120 frames, during his entrance or while the
        // camera shows his death. Even then the longest time holds, so a scene that hangs can't
        // keep the plight going.
        if (plight.m_frame < kEntrance || GameManager::IsBossIntro || BossKillCam::BossDeathCamRunning)
            return plight.m_frame > kLongest;
        const auto* room = As<RoomHandler>(plight.m_thing.Get());
        if (AIActor* boss = room ? FindBoss(*room) : nullptr) {
            // Taken away before the blow, so that no minimum holds up his health when it lands.
            boss->healthHaver()->minimumHealth = 0;
            boss->healthHaver()->ApplyDamage(kMuch, {}, "playtest", CoreDamageTypes::None, DamageCategory::Unstoppable,
                                             true);
            // Set anew in each frame that finds a boss alive, so one who survives the blow or gets
            // a successor starts the wait again. After a last blow in frame 500 it is over in 801.
            plight.m_since = plight.m_frame;
        }
        return plight.m_frame > std::min(plight.m_since + kAfterwards, kLongest);  // who escapes leaves him there
    }
    // Null once no boss in the room is alive, which lets MeetBoss stop striking and start to wait.
    static AIActor* FindBoss(const RoomHandler& room) {
        for (AIActor* enemy : room.ActiveEnemies())
            if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss() && enemy->healthHaver()->IsAlive())
                return enemy;
        return nullptr;
    }

    static bool LeaveFloor(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kArrived = 120;
        constexpr float kDelay = 0.5f;
        if (plight.m_frame == 1) {
            plight.m_thing = sight.floor;
            GameManager::Instance()->DelayedLoadCustomLevel(kDelay, "tt_castle");
        }
        // Moves along while he is still on the old floor, so the 120 frames count from the change
        // and not from the order to load.
        if (plight.m_thing == sight.floor) plight.m_since = plight.m_frame;
        return plight.m_frame > plight.m_since + kArrived;
    }

    static bool DieAndBeSaved(Plight& plight, const PlaytestSight& sight, PlaytestPad&) {
        constexpr int kFrayedRope = 1223, kSoon = 60, kLongest = 900;
        const HealthHaver& health = *sight.hero->healthHaver();
        if (plight.m_frame == 1)
            LootEngine::TryGivePrefabToPlayer(PickupObjectDatabase::GetById(kFrayedRope)->gameObject(), sight.hero,
                                              true);
        // As long as he has the rope he is killed anew in each frame; when it is gone the frame
        // stands still, and the wait for him to be alive begins.
        if (sight.hero->HasPassiveItem(kFrayedRope)) {
            plight.m_since = plight.m_frame;
            PlaytestFate::Kill(sight);
        }
        return plight.m_frame > kLongest || (plight.m_frame > plight.m_since + kSoon && health.IsAlive());
    }
};

// An index into this table is all that chooses a plight, so a new row is counted by Count without
// further change. The order matters to whoever keeps an index.
static constexpr struct {
    const char* name;
    bool (*endure)(PlaytestPlight& plight, const PlaytestSight& sight, PlaytestPad& pad);
} kPlights[] = {
    {"he rolls", &Plights::Roll},
    {"he falls", &Plights::Fall},
    {"he flies", &Plights::Fly},
    {"he rides", &Plights::Ride},
    {"he talks", &Plights::Talk},
    {"he shops", &Plights::Shop},
    {"a boss comes and goes", &Plights::MeetBoss},
    {"he leaves the floor", &Plights::LeaveFloor},
    {"he dies and is saved", &Plights::DieAndBeSaved},
};

int PlaytestPlight::Count() { return static_cast<int>(std::size(kPlights)); }
// The index isn't checked anywhere, so it has to be from 0 to Count() - 1.
const char* PlaytestPlight::Name() const { return kPlights[m_index].name; }

bool PlaytestPlight::Endure(const PlaytestSight& sight, PlaytestPad& pad) {
    // Counted before the call, as the functions do their setup when the frame is 1.
    ++m_frame;
    return kPlights[m_index].endure(*this, sight, pad);
}
