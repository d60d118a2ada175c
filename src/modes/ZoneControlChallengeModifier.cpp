/*
 * Fills a room with boxes and lets players fire just while they are near one. WhenStarted places
 * them and sends each with its slot in m_instanceBox; moves are then told by slot number, so both
 * sides must keep the same order. EachFrame locks the guns, lets WatchBox free those near a box
 * and feeds one timer shared by the boxes. When that reaches WinTimer, or the challenge ends,
 * PopBox hands the boxes to routines that play them out and destroy them.
 */
#include "modes/ZoneControlChallengeModifier.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/breakables/FlippableCover.h"
#include "world/goop/FloodFillUtility.h"

CLASS(ZoneControlChallengeModifier, ChallengeModifier, BoxPlaceable, AuraRadius, WinTimer, DecayScale, MinBoxes,
      ExtraBoxAboveArea, ExtraBoxEveryArea);

void ZoneControlChallengeModifier::LockGuns(bool isLocked) const {
    for (PlayerController* player : PlayerController::alivePlayerControllers)
        isLocked ? player->IsGunLocked.Hold(this) : player->IsGunLocked.LetGo(this);
}
static spkSpriteAnimator* AnimatorOf(const FlippableCover& box) {
    return box.gameObject()->GetComponentInChildren<spkSpriteAnimator>();
}

// --- The boxes ---

static constexpr int kMostBoxes = 11;

int ZoneControlChallengeModifier::CountBoxes(int cells) const {
    const int surplus = std::max(0, cells - ExtraBoxAboveArea);
    // Rounds up: with MinBoxes 2, ExtraBoxAboveArea 100 and ExtraBoxEveryArea 50, 120 cells leave
    // 20, (20 + 49) / 50 is 1, and there are 3 boxes. ExtraBoxEveryArea must be above 0 and
    // MinBoxes at most kMostBoxes.
    return std::clamp(MinBoxes + (surplus + ExtraBoxEveryArea - 1) / ExtraBoxEveryArea, MinBoxes, kMostBoxes);
}

static const WorldEvent<std::string, Vector2, int, int> s_box("CreateBoxSync", EventPath::FromHost,
                                                              &ZoneControlChallengeModifier::CreateBoxForNet);

void ZoneControlChallengeModifier::WhenStarted() {
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) return;
    RoomHandler* room = PlayerInAction()->CurrentRoom();
    const int count = CountBoxes(room->rawRoomCells.Count());
    // Full size from the start: the slot is the box's number on the net, and one without a place
    // stays empty.
    m_instanceBox.resize(count);
    constexpr int kDoorway = 3;  // in which he may still stand
    // Fills from where the player stands; FindPlace reads the result through WasFilled, so this
    // comes before the loop.
    FloodFillUtility::PreprocessContiguousCells(
        room, Vector2Extensions::ToIntVector2(PlayerInAction()->CenterPosition(), VectorConversions::Floor), kDoorway);
    for (int i = 0; i < count; i++) {
        const std::optional<IntVector2> cell = FindPlace(*room);
        if (!cell) continue;
        m_instanceBox[i] = CreateBox(room, *cell);
        s_box.Tell(room->NetGuid, cell->ToVector2(), count, i);
    }
}

// Never beyond a pit: who can't get there could neither fire nor leave.
std::optional<IntVector2> ZoneControlChallengeModifier::FindPlace(const RoomHandler& room) const {
    const auto isFree = [this](IntVector2 place) {
        // Between centers: 4.9 is too close, 5 will do. Slots still empty don't count.
        constexpr float kDistance = 5;
        const CellData* cell = (*GameManager::Instance()->Dungeon()->data)[place];
        const Vector2 center = place.ToVector2() + Vector2(0.5f, 0.5f);
        return cell && !cell->containsTrap && !cell->isOccupied && FloodFillUtility::WasFilled(place) &&
               std::ranges::all_of(m_instanceBox, [&](const Ref<FlippableCover>& box) {
                   return !box || Vector2::Distance(center, box->specRigidbody()->UnitCenter()) >= kDistance;
               });
    };
    return room.GetRandomAvailableCell({4, 4}, CellTypes::FLOOR, false, isFree);
}

FlippableCover* ZoneControlChallengeModifier::CreateBox(RoomHandler* room, IntVector2 cell) {
    // The placeable counts from the corner of the room: with its base at (30, 20), cell (34, 21)
    // gives (5, 2).
    const IntVector2 place = cell + IntVector2::One() - room->area->basePosition;
    GameObject* object = BoxPlaceable->InstantiateObject(room, place, false, false);
    auto* box = object ? object->GetComponent<FlippableCover>() : nullptr;
    if (!box) return nullptr;
    AnimatorOf(*box)->Play("moving_box_in");
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(box->specRigidbody());
    box->specRigidbody()->OnPostRigidbodyMovement.Add<&ZoneControlChallengeModifier::HandleBoxMoved>(this);
    return box;
}

void ZoneControlChallengeModifier::CreateBoxForNet(const std::string& roomNetID, Vector2 pos, int numBoxesToMake,
                                                   int index) {
    // The first message sets the size, within 0 and kMostBoxes whatever number comes; later ones
    // must not, as slots are filled by then.
    if (m_instanceBox.empty()) m_instanceBox.resize(std::clamp(numBoxesToMake, 0, kMostBoxes));
    RoomHandler* room = GameManager::GetRoomForNetID(roomNetID);
    if (room && index >= 0 && index < std::ssize(m_instanceBox))
        m_instanceBox[index] = CreateBox(room, {static_cast<int>(pos.x), static_cast<int>(pos.y)});
}

// Only the hero who plays here pushes them here.
static const WorldEvent<int, Vector2> s_boxMoved("MoveBoxSync", EventPath::ToOthers,
                                                 &ZoneControlChallengeModifier::MoveBoxForNet);

void ZoneControlChallengeModifier::HandleBoxMoved(SpeculativeRigidbody* body, Vector2, IntVector2 pixelOffset) {
    if (pixelOffset == IntVector2::Zero()) return;
    const auto box = std::ranges::find_if(
        m_instanceBox, [body](const Ref<FlippableCover>& each) { return each && each->specRigidbody() == body; });
    if (box != m_instanceBox.end())
        s_boxMoved.Tell(static_cast<int>(box - m_instanceBox.begin()), body->Position().UnitPosition());
}

void ZoneControlChallengeModifier::MoveBoxForNet(int index, Vector2 pos) {
    // The box may have popped here already, which leaves its slot empty.
    if (index >= 0 && index < std::ssize(m_instanceBox) && m_instanceBox[index]) m_instanceBox[index]->MoveTo(pos);
}

// --- The time near them ---

void ZoneControlChallengeModifier::EachFrame() {
    // Locks first and frees after: WatchBox lets go for a player near one box, and the boxes far
    // from him don't lock again.
    LockGuns(true);
    bool hasBox = false;
    for (const Ref<FlippableCover>& box : m_instanceBox) {
        if (!box) continue;
        hasBox = true;
        UpdateAnimation(AnimatorOf(*box), WatchBox(*box));
    }
    if (!hasBox) LockGuns(false);
    // Grows from 0.01 to 1: with WinTimer 10, after 5 it is 0.505.
    const float size = Mathf::Lerp(0.01f, 1, m_timeElapsed / WinTimer);
    for (const Ref<FlippableCover>& box : m_instanceBox)
        if (auto* mark = box && box->outlineEast ? box->outlineEast->GetComponent<spkBaseSprite>() : nullptr)
            mark->SetScale({size, size, size});
    if (m_timeElapsed >= WinTimer) PopBox();
}

bool ZoneControlChallengeModifier::WatchBox(const FlippableCover& box) {
    bool isOccupied = false;
    for (PlayerController* player : PlayerController::alivePlayerControllers) {
        if (!PlaysOn(player)) continue;  // ghosts only look on
        const Vector2 center = box.specRigidbody()->UnitCenter();
        if (Vector2::Distance(center, player->CenterPosition()) < AuraRadius) {
            player->IsGunLocked.LetGo(this);
            isOccupied = true;
            // Counts per box and player: one player near one of three boxes with DecayScale 0.25
            // gains 1 - 2 * 0.25, half the frame's time.
            m_timeElapsed += OrvikTime::DeltaTime();
        } else {
            m_timeElapsed -= OrvikTime::DeltaTime() * DecayScale;
        }
        // After each step, so that time spent away can't build up a debt below 0.
        m_timeElapsed = Mathf::Clamp(m_timeElapsed, 0.0f, WinTimer + 1);
    }
    return isOccupied;
}

void ZoneControlChallengeModifier::UpdateAnimation(spkSpriteAnimator* anim, bool playerRadius) {
    const char* wanted = playerRadius ? "moving_box_open" : "moving_box_close";
    // Coming in and going out play to their end, and the wanted one isn't restarted in each frame.
    if (!anim->IsPlaying("moving_box_in") && !anim->IsPlaying("moving_box_out") && !anim->IsPlaying(wanted))
        anim->Play(wanted);
}

// --- Their end ---

void ZoneControlChallengeModifier::WhenDestroyed() {
    // EachFrame won't free the guns any more after this.
    LockGuns(false);
    PopBox();
}

void ZoneControlChallengeModifier::PopBox() {
    Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon) return;
    // The routine runs on the dungeon, as this object may be gone before the animation ends. The
    // exchange empties the slot, so that no box pops twice.
    for (Ref<FlippableCover>& box : m_instanceBox)
        if (box) dungeon->StartRoutine(HandleBoxPop(std::exchange(box, nullptr)));
}

// The box comes by value, so that the routine keeps its own Ref over the waits.
FreeRoutine ZoneControlChallengeModifier::HandleBoxPop(Ref<FlippableCover> box) {
    spkSpriteAnimator* animator = AnimatorOf(*box);
    const float duration = animator->GetClipByName("moving_box_out")->BaseClipLength();
    animator->Play("moving_box_out");
    co_await Over(duration, [&](float part) {
        if (!box) return false;
        // Slow at both ends: a quarter of the way it is still 0.84.
        const float size = 1 - Mathf::SmoothStep(0, 1, part);
        for (const Ref<GameObject>& outline : {box->outlineNorth, box->outlineEast})
            if (auto* sprite = outline ? outline->GetComponent<spkBaseSprite>() : nullptr)
                sprite->SetScale({size, size, size});
        return true;
    });
    if (!box) co_return;
    // Before Destroy, since the place is read from the box.
    LootEngine::DoDefaultPurplePoof(box->specRigidbody()->UnitBottomCenter());
    box->gameObject()->Destroy();
}
