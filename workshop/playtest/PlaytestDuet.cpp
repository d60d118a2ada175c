/*
 * Two linked games try things in turn, and each checks whether it sees what the other sees. A turn
 * is one thing, one place and the side that uses it, and runs through six steps from GoThere to
 * Compare. Both sides go through the same list in lockstep: each tells how many steps it has done,
 * where it stands and what it sees, and Try moves on only when the partner has come as far. In the
 * last step the one who looks on compares the partner's description with his own and notes what
 * differs.
 */
#include "playtest/PlaytestDuet.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/shops/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestLedger.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestPoise.h"
#include "playtest/PlaytestSurvey.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"

namespace {
struct Word {
    int stepsDone = 0;
    Vector2 place;      // where he stands
    std::string sight;  // what he sees of whoever acts, and of the floor
};
// The last word that has arrived. It may be some frames old, and it is not cleared between steps.
Word s_partner;
// Known only where a duet is played: with it, programs with and without the workshop would be of two versions.
const auto& PartnersWord() {
    static const WorldEvent<int, Vector2, std::string> s_word(
        "PlaytestDuet", EventPath::ToOthers,
        [](int stepsDone, Vector2 place, const std::string& sight) { s_partner = {stepsDone, place, sight}; });
    return s_word;
}
}  // namespace

// The call registers the event at once, so that a partner who begins earlier is heard. There must
// be at least one part, as CollectTurns divides by that number.
PlaytestDuet::PlaytestDuet(int seed, int parts) : m_seed(seed), m_parts(parts) { PartnersWord(); }

// One frame of the duet, true as long as it goes on. A step sees m_frame as 0 in its first call,
// which is where the steps do what must happen only once.
bool PlaytestDuet::Try(const PlaytestSight& sight, PlaytestPad& pad) {
    static constexpr Step kAll[kSteps] = {&PlaytestDuet::GoThere, &PlaytestDuet::LayDownAll, &PlaytestDuet::TakeThings,
                                          &PlaytestDuet::Act,     &PlaytestDuet::SettleDown, &PlaytestDuet::Compare};
    constexpr int kPause = 10, kPatience = 7200;
    if (m_turns.empty()) CollectTurns();
    // m_step counts through all turns: with 3 turns the end is at 18. An empty list is over at
    // once, so Now() isn't asked for a turn that doesn't exist.
    const bool isOver = m_step == m_turns.size() * kSteps;
    if (isOver || !sight.partner) {
        // A partner who has told that all steps are done may go; one who is missing earlier is a
        // fault.
        if (!isOver && std::cmp_less(s_partner.stepsDone, m_turns.size() * kSteps)) Note("the partner has left");
        return false;
    }
    // The one who acts is left out, because Act wounds him on purpose.
    if (!IsActing()) sight.hero->healthHaver()->FullHeal();  // and so he leaves the hearts where they lie
    const size_t step = m_step % kSteps;
    // A step that is done isn't called again while he waits for the partner. If the floor has
    // changed since GoThere, the other steps of this turn count as done without being played.
    m_isDone = m_isDone || (step > 0 && m_floor != sight.floor) || (this->*kAll[step])(sight, pad);
    if (step >= 3 && m_floor == sight.floor) Watch(sight);
    // In step 7 this is 7 while he is at it and 8 when he is done. A partner who is already in
    // step 8 also tells 8, so he isn't waited for.
    const int done = static_cast<int>(m_step) + m_isDone;
    // Told in the first frame and then in every tenth, so that place and description stay fresh
    // while the partner waits or compares.
    if (++m_frame % kPause == 0 || m_frame == 1)
        PartnersWord().Tell(done, sight.hero->transform()->Position(),
                            Describe(sight, IsActing() ? *sight.hero : *sight.partner));
    if (m_frame == kPatience) Note(Format("the partner never came along, in step {0}", m_step % kSteps));
    // Either side may be the slow one. After 7200 frames in one step the duet ends, with the note
    // above made just once.
    if (!m_isDone || s_partner.stepsDone < done) return m_frame <= kPatience;
    // Told once more before moving on: after the last step Try returns early and says nothing, and
    // the partner could otherwise wait for a word that doesn't come.
    PartnersWord().Tell(done, sight.hero->transform()->Position(),
                        Describe(sight, IsActing() ? *sight.hero : *sight.partner));
    ++m_step;
    m_frame = 0;
    m_isDone = false;
    return true;
}

// True on exactly one side: in a host's turn on the host, in a guest's turn on the guest.
bool PlaytestDuet::IsActing() const { return Now().isHosts != GameNetPortal::IsViceClient(); }

// --- What to try ---

void PlaytestDuet::CollectTurns() {
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    std::vector<int> all;
    for (GenericLootTable* table : {rewards.ItemsLootTable.Get(), rewards.GunsLootTable.Get()})
        for (const WeightedGameObject& entry : table->GetCompiledRawItems())
            if (const PickupObject* thing = PickupObjectDatabase::GetById(entry.pickupId);
                thing && !Is<PassiveItem>(thing) && !ItemChoice::IsBannedFromSession(thing))
                all.push_back(entry.pickupId);
    // Seed 7 of 3 parts takes entries 1, 4, 7 and so on, and begins with round 2. A gun there gets
    // place 1, a fight, and any other thing place 2, a boss. Seeds 1 and 4 take the same entries,
    // but begin with other places.
    int round = m_seed / m_parts;
    for (size_t i = static_cast<size_t>(m_seed % m_parts); i < all.size(); i += static_cast<size_t>(m_parts)) {
        const bool isGun = Is<Gun>(PickupObjectDatabase::GetById(all[i]));  // with which nobody fires in a shop
        const Place place = isGun ? Place(1 + round % 2) : Place(round % 3);
        for (const bool isHosts : {true, false}) m_turns.push_back({all[i], place, isHosts});
        ++round;
    }
    // Keeps the walking short, as turns at one place follow each other. Being stable, it leaves
    // the host's and the guest's turn with the same thing side by side.
    std::ranges::stable_sort(m_turns, {}, &Turn::place);
}

// --- Where ---

RoomHandler* PlaytestDuet::FindRoom(const PlaytestSight& sight) const {
    using Category = PrototypeDungeonRoomRoomCategory;
    // The largest fitting room of the floor wins, or null if none fits. Both sides search for
    // themselves and have to find the same one.
    RoomHandler* found = nullptr;
    size_t most = 0;
    for (const Ref<RoomHandler>& room : sight.floor->rooms) {
        const auto isPit = [&](IntVector2 cell) { return sight.floor->isPit(cell.x, cell.y); };
        const Category category = room->area->PrototypeRoomCategory;
        const bool isFit = Now().place == Place::Shop   ? room->IsShop
                           : Now().place == Place::Boss ? category == Category::BOSS
                                                        : category == Category::NORMAL && !room->IsShop;
        size_t size = room->roomCellsWithoutExits.size();
        // A single pit cell is enough: a room of 400 cells then counts as 100 and loses to one of
        // 120 without a pit.
        if (std::ranges::any_of(room->roomCellsWithoutExits, isPit)) size /= 4;
        if (!isFit || size <= most) continue;
        most = size;
        found = room;
    }
    return found;
}

static void SendIn(const PlaytestSight& sight) {
    constexpr size_t kFew = 2;
    // GoThere calls this in each frame of the wait, so it only fills up what is missing to two.
    for (size_t i = sight.enemies.size(); i < kFew; ++i)
        if (const auto cell = sight.room->GetRandomAvailableCell(IntVector2(2, 2), CellTypes::FLOOR))
            AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), *cell, sight.room, true);
}

// The host first, and the guest beside him. An intro has its time.
bool PlaytestDuet::GoThere(const PlaytestSight& sight, PlaytestPad&) {
    constexpr int kMoment = 90, kAgain = 60;
    constexpr float kNear = 4;
    const bool isHost = !GameNetPortal::IsViceClient();
    // Try compares this with the present floor to see whether the turn can still be played.
    m_floor = sight.floor;
    RoomHandler* room = FindRoom(sight);
    // The turn then goes on wherever he stands.
    if (!room) return true;  // this floor has none
    // The guest must also be close to where the host says he is, since SetOut measures from that
    // place on both sides.
    const bool isThere = sight.room == room && (isHost || Vector2::Distance(s_partner.place, sight.feet) < kNear);
    // At once in the second frame, then again each 60 frames until he is there. The guest's first
    // jump may go by an old word about the host's place, and a later one makes up for it.
    if (!isThere && m_frame % kAgain == 1) {
        if (!isHost) {
            sight.hero->WarpToPoint(s_partner.place + Vector2(1, 0));
        } else if (const auto cell = room->GetNearestAvailableCell(room->GetCenterCell().ToVector2(), IntVector2(4, 3),
                                                                   CellTypes::FLOOR)) {
            sight.hero->WarpToPoint(cell->ToCenterVector2());
        }
    }
    if (isThere && isHost && Now().place == Place::Fight) SendIn(sight);
    // Being there isn't enough: nothing may be tried before he can act, the intro is over and the
    // picture is complete.
    return isThere && m_frame > kMoment && sight.hero->AcceptingNonMotionInput() && !GameManager::IsBossIntro &&
           PlaytestPoise::MissingInPicture().empty();
}

// --- With what ---

static void Strip(PlayerController& hero) {
    hero.RemoveAllActiveItems();
    hero.RemoveAllPassiveItems();
    hero.inventory->DestroyAllGuns();
}

// Also from the partner's copy, of whom nothing is told then.
bool PlaytestDuet::LayDownAll(const PlaytestSight& sight, PlaytestPad&) {
    constexpr int kMoment = 20;
    // All the work is done in the first frame; the others only give the destroyed things time to
    // go.
    if (m_frame > 0) return m_frame > kMoment;
    Strip(*sight.hero);
    Strip(*GameManager::Instance()->SecondaryPlayer());
    // Walks over a copy, because destroying a thing may change the list itself.
    for (DebrisObject* debris : std::vector(StaticReferenceManager::AllDebris))
        if (debris && debris->IsPickupObject()) debris->gameObject()->Destroy();
    for (Chest* chest : std::vector(StaticReferenceManager::AllChests))
        if (chest && chest->GetAbsoluteParentRoom() == sight.room) chest->gameObject()->Destroy();
    return false;
}

// At the same place for both: each has his own.
void PlaytestDuet::SetOut(const PlaytestSight& sight) const {
    constexpr int kThings[] = {GlobalItemIds::SmallHeart, GlobalItemIds::Key, GlobalItemIds::Blank,
                               GlobalItemIds::AmmoPickup};
    const Vector2 own = sight.hero->transform()->Position();
    // Both measure from the host: he takes his own place, the guest the one he was told.
    const Vector2 middle = GameNetPortal::IsViceClient() ? s_partner.place : own;
    const auto cell = sight.room->GetNearestAvailableCell(middle + Vector2(2, 2), IntVector2(2, 2), CellTypes::FLOOR);
    if (!cell) return;
    if (Chest* chest = GameManager::Instance()->RewardManager()->SpawnRewardChestAt(*cell)) chest->IsLocked = true;
    // Four things in a row, one unit apart, beginning one unit to the left of the chest's cell and
    // one below it.
    Vector2 place = cell->ToVector2() + Vector2(-1, -1);
    for (int id : kThings) {
        LootEngine::SpawnItem(PickupObjectDatabase::GetById(id)->gameObject(), place, {}, 0);
        place.x += 1;
    }
}

// One entry for each single piece, so that Compare can count: two keys before and one after show
// as one key lost.
static std::vector<std::string> LookAtGoods(const PlayerController& hero) {
    std::vector<std::string> goods = PlaytestSurvey::OfGoods();
    std::map<int, int> lying;
    for (const DebrisObject* debris : StaticReferenceManager::AllDebris)
        if (const auto* thing = debris ? debris->gameObject()->GetComponentInChildren<PickupObject>() : nullptr)
            ++lying[thing->PickupObjectId];
    // What he carries is added to what lies on the floor, so that picking something up doesn't
    // look like a loss.
    lying[GlobalItemIds::Key] += hero.carriedConsumables.DuzEvudirs();
    lying[GlobalItemIds::Blank] += hero.Blanks();
    for (const auto& [id, count] : lying)
        for (int i = 0; i < count; ++i) goods.push_back(PickupObjectDatabase::GetById(id)->Name());
    for (int i = 0; i < hero.carriedConsumables.Currency(); ++i) goods.emplace_back("a coin");
    for (const Gun* gun : hero.inventory->AllGuns()) goods.push_back(gun->Name());
    // set_difference in Compare needs both lists sorted.
    std::ranges::sort(goods);
    return goods;
}

bool PlaytestDuet::TakeThings(const PlaytestSight& sight, PlaytestPad&) {
    constexpr int kTaken = 20, kMoment = 60, kCoins = 50;
    PlayerController* actor = IsActing() ? sight.hero : GameManager::Instance()->SecondaryPlayer();
    if (m_frame == 0) {
        // LayDownAll has destroyed his guns, so he gets back those he starts with.
        for (int id : sight.hero->startingGunIds)
            sight.hero->inventory->AddGunToInventory(As<Gun>(PickupObjectDatabase::GetById(id)), true);
        sight.hero->carriedConsumables.SetCurrency(kCoins);
        SetOut(sight);
        // The actor changes from turn to turn. Taken from both first, the handler hangs on one
        // player only, and just once.
        for (PlayerController* player : {sight.hero, GameManager::Instance()->SecondaryPlayer()})
            player->OnUsedPlayerItem.Remove<&PlaytestDuet::HandleUsed>(this);
        actor->OnUsedPlayerItem.Add<&PlaytestDuet::HandleUsed>(this);
        m_uses = 0;
        m_hasFired = false;
        m_trouble.clear();
    }
    // The thing comes some frames after the goods are set out, and only on the side that acts. The
    // partner has to learn of it through the game itself, which is part of the trial.
    if (m_frame == kTaken && IsActing()) {
        const PickupObject* original = PickupObjectDatabase::GetById(Now().id);
        LootEngine::TryGivePrefabToPlayer(original->gameObject(), sight.hero, true);
    }
    if (m_frame < kMoment) return false;
    // Taken before anything is used; Compare holds the goods against this list afterwards.
    m_goods = LookAtGoods(*sight.hero);
    return true;
}

// --- How ---

template <class Thing>
static PickupObject* FindThing(const std::vector<Ref<Thing>>& things, int id) {
    const auto found = std::ranges::find_if(things, [&](const auto& thing) { return thing->PickupObjectId == id; });
    return found == things.end() ? nullptr : found->Get();
}

bool PlaytestDuet::Act(const PlaytestSight& sight, PlaytestPad& pad) {
    // The one who looks on is done at once, but Try holds him here until the partner has finished.
    if (!IsActing()) return true;
    if (m_frame == 0) {
        // The thing may be an item or a gun, so both lists are searched by id.
        PickupObject* thing = FindThing(sight.hero->activeItems, Now().id);
        if (!thing) thing = FindThing(sight.hero->inventory->AllGuns(), Now().id);
        if (!thing) {
            Note("wasn't there");
            return true;
        }
        HealthHaver& health = *sight.hero->healthHaver();  // some help only the wounded
        // One below the maximum. With a maximum of 1 this would leave him at 0, so he stays whole.
        if (health.GetMaxHealth() > 1) health.ForceSetCurrentHealth(health.GetMaxHealth() - 1);
        m_trial->Begin(*sight.hero, *thing, false);
    }
    return m_trial->GoOn(sight, pad);
}

bool PlaytestDuet::SettleDown(const PlaytestSight&, PlaytestPad&) {
    constexpr int kMoment = 120;
    // Counted in the first frame only, and only by the side that acted. The rest of the step lets
    // slow effects run out before anything is compared.
    if (m_frame == 0 && IsActing() && !m_trial->IsUsed()) ++m_unused;
    return m_frame > kMoment;
}

// --- What comes of it ---

// Whoever looks on isn't disturbed.
void PlaytestDuet::Watch(const PlaytestSight& sight) {
    const PlayerController* actor = IsActing() ? sight.hero : sight.partner;
    // Both sides look: the actor at himself, the other at his copy. Once seen, a shot stays noted
    // until TakeThings clears it, so a brief one isn't missed.
    if (const Gun* gun = actor->CurrentGun(); gun && gun->PickupObjectId == Now().id)
        m_hasFired |= gun->IsFiring() || gun->LastProjectile;
    // Only the first trouble of a turn is noted; TakeThings clears it for the next one.
    if (IsActing() || !m_trouble.empty()) return;
    m_trouble = PlaytestPoise::MissingInPicture();
    if (m_trouble.empty() && GameManager::Instance()->IsPaused()) m_trouble = "the game is paused";
    if (!m_trouble.empty()) Note("for whoever looks on, " + m_trouble);
}

// Compare holds the texts of both sides against each other letter by letter, so only what must be
// the same on both belongs here. One use of item 40 beside gun 12 might begin "1 uses; guns 12;
// items 40 (1)", and after a shot "1 uses, has fired; guns 12".
std::string PlaytestDuet::Describe(const PlaytestSight& sight, const PlayerController& player) const {
    const std::string uses = player.activeItems.empty() ? "nothing to use" : Format("{0} uses", m_uses);
    std::string text = uses + (m_hasFired ? ", has fired; guns" : "; guns");
    for (const Gun* gun : player.inventory->AllGuns()) text += Format(" {0}", gun->PickupObjectId);
    text += "; items";
    for (const PlayerItem* item : player.activeItems)
        text += Format(" {0}{1} ({2})", item->PickupObjectId, item->IsActive() ? ", active" : "", item->numberOfUses);
    if (player.IsStealthed()) text += "; unseen";
    if (player.IsFlying()) text += "; flies";
    return text + "; " + PlaytestLedger::Look(*sight.floor);
}

bool PlaytestDuet::Compare(const PlaytestSight& sight, PlaytestPad&) {
    constexpr int kLongest = 300;
    constexpr float kNear = 1.5f;
    const std::string seen = Describe(sight, IsActing() ? *sight.hero : *sight.partner);
    // Where the partner says he stands, against where this side shows him.
    const float distance = Vector2::Distance(s_partner.place, sight.partner->transform()->Position());
    // Words and copies lag behind, so a difference counts only if it is still there after 300
    // frames. If both agree earlier, the step ends earlier.
    if ((seen != s_partner.sight || distance > kNear) && m_frame < kLongest) return false;
    // Only the one who looks on notes differences, so each is told once.
    if (IsActing()) return true;
    if (seen != s_partner.sight)
        Note(Format("whoever acts and whoever looks on disagree:\n    {0}\n    {1}", s_partner.sight, seen));
    if (distance > kNear) Note(Format("his copy stands {0} away from him", distance));
    const std::vector<std::string> goods = LookAtGoods(*sight.hero);
    std::vector<std::string> gone, come;
    // Whoever looks on has done nothing, so all that he had before should still be there. New
    // things alone are no fault, and are logged only when something is gone, as a hint at what it
    // became.
    std::ranges::set_difference(m_goods, goods, std::back_inserter(gone));
    std::ranges::set_difference(goods, m_goods, std::back_inserter(come));
    for (const std::string& thing : gone) Note("whoever looks on has lost: " + thing);
    if (!gone.empty())
        for (const std::string& thing : come) Log::Message("New is: {0}", thing);
    return true;
}

void PlaytestDuet::Note(const std::string& fault) {
    // In the order of Place's values, which serve as the index.
    static constexpr const char* kPlaces[] = {"in a shop", "in a fight", "before a boss"};
    // Without a present turn there is nothing to name, and Now() must not be asked.
    if (m_turns.empty() || m_step == m_turns.size() * kSteps) return NoteFor("the end", fault);
    const PickupObject* thing = PickupObjectDatabase::GetById(Now().id);
    NoteFor(Format("{0} of the {1} {2}", thing ? thing->Name() : std::to_string(Now().id),
                   Now().isHosts ? "host" : "guest", kPlaces[static_cast<int>(Now().place)]),
            fault);
}

std::string PlaytestDuet::Summary() const {
    // The first number covers the turns of both sides, the second only those in which this side
    // acted.
    return Format("{0} things in turn, {1} of no use there", m_turns.size(), m_unused);
}
