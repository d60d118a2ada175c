// What a chest holds, and how it comes out.
#include "combat/guns/Gun.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikRandom.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/FloorRewardManifest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/LootEngine.h"
#include "items/loot/OwedItems.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/NotePassiveItem.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/OrvikUtility_Sprites.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/NoteDoer.h"
#include "world/breakables/MajorBreakable.h"
#include "world/debris/DebrisObject.h"

// --- Opening ---

void Chest::Open(PlayerController* player, bool onlyShow) {
    // The special cases leave one after another: glitch chest, mimic, then onlyShow. Only what is
    // left after them hands anything out and reaches Save.
    if (!player) return;
    GameManager* game = GameManager::Instance();
    GetRidOfZevora();
    if (game->InTutorial || AlwaysBroadcastsOpenEvent) GameManager::BroadcastRoomTalkDoerFsmEvent("playerOpenedChest");
    DeregisterChestOnMinimap();
    if (m_isGlitchChest) return OpenGlitchChest(player);
    if (m_isMimic && !m_IsCoopMode) {
        // The contents have to be settled first, because they go to the mimic as its death rewards
        // and the chest is destroyed in the transformation.
        DetermineContents(player);
        return DoMimicTransformation(contents);
    }
    if (ChestIdentifier == SpecialChestIdentifier::SECRET_RAINBOW) RevealSecretRainbow();
    // Set before any contents are determined for a real opening. DoMimicTransformation looks at
    // pickedUp, so an emergency mimic from DetermineContents does not leave the room a second
    // time.
    pickedUp = IsOpen = true;
    GiveMagnificenceBack();
    LeaveRoom();
    if (majorBreakable()) majorBreakable()->usesTemporaryZeroHitPointsState = false;
    if (onlyShow) {
        PlayOpenAnimation();  // in place of the knocking, which never ends
        spriteAnimator()->AnimationCompleted.Add<&Chest::ShowAsOpen>(this);
        m_isMimic = false;
        return;
    }

    // All three have to hold. With both players alive, or with a special identifier, even a chest
    // in co-op mode goes on to the synergy or the normal opening.
    bool givesPartnerBack =
        m_IsCoopMode && game->NumberOfLivingPlayers() == 1 && ChestIdentifier == SpecialChestIdentifier::NORMAL;
    if (givesPartnerBack) {
        PlayOpenAnimation();
        m_isMimic = false;
        StartRoutine(GiveCoopPartnerBack());
    } else if (lootTable.CompletesSynergy) {
        StartRoutine(HandleSynergyGambleChest(player));
    } else {
        OpenNormally(player);
    }
    Save();
    if (!isBeeBeeChest || !game->BeeBeePickupNote || !m_room) return;
    IntVector2 cell = IntXY(player->transform()->Position());
    GameObject* note = GameObject::Instantiate(game->BeeBeePickupNote->gameObject(), cell.ToVector3());
    if (auto* interactable = note->GetComponent<IPlayerInteractable>()) m_room->RegisterInteractable(interactable);
}

void Chest::Save() const {
    GameManager* game = GameManager::Instance();
    if (IsRainbowChest) game->isOpenRainBox = true;
    if (isBeeBeeChest) game->isOpenBeeBeeBox = true;
    game->SaveMidGameData();
}

// Takes the same leave of magnificence, room and minimap as Open, but hands out nothing and does
// not touch pickedUp.
void Chest::UseUp() {
    GiveMagnificenceBack();
    LeaveRoom();
    DeregisterChestOnMinimap();
    gameObject()->Destroy();
}

// An override name wins over openAnimName. HandleSynergyGambleChest does not come through here: it
// plays openAnimName itself and waits for that clip.
void Chest::PlayOpenAnimation() {
    spriteAnimator()->Play(m_overrideOpenAnimName.empty() ? openAnimName : m_overrideOpenAnimName);
}

void Chest::ShowAsOpen(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // Taken off first, so that a later animation on the same animator does not set this picture
    // again.
    animator->AnimationCompleted.Remove<&Chest::ShowAsOpen>(this);
    sprite()->SetSprite("coop_chest_open_013");
}

void Chest::OpenNormally(PlayerController* player) {
    DetermineContents(player);
    // A heart alone would be too little.
    if (HasInName("Chest_Red") && contents.size() == 1 && contents[0]->ItemSpansBaseQualityTiers)
        contents.emplace_back(PickupObjectDatabase::GetById(GlobalItemIds::Key));
    PlayOpenAnimation();
    Audio::Post("Play_OBJ_chest_open_01", gameObject());
    Audio::Post("Stop_OBJ_fuse_loop_01", gameObject());
    // DetermineContents may just have swapped the chest for a mimic, and then there is nothing
    // here to present.
    if (m_isMimic) return;
    for (spkSpriteAnimator* part : SubAnimators)
        if (part) part->Play();
    player->TriggerItemAcquisition();
    PresentItem();
}

// --- Contents ---

const std::vector<Ref<PickupObject>>& Chest::PredictContents(PlayerController* player) {
    // This is no dry run. What is determined here stays in contents and is what Open will find,
    // and on the way it can use up the session's note or set off the mimic swap.
    DetermineContents(player);
    return contents;
}

// Fills contents once; later calls find them and change nothing but nulls. The sources are tried
// in order: what is there already, the forced ids, a note of the rat, the floor's manifest, and
// last a fresh draw. A tierShift reaches only that last one, so it has no effect on a chest whose
// contents are known.
void Chest::DetermineContents(PlayerController* player, int tierShift) {
    if (contents.empty())
        for (int id : forceContentIds) contents.emplace_back(PickupObjectDatabase::GetById(id));
    // Comes before the test for empty, so that a list of nothing but nulls counts as empty and is
    // filled anew.
    std::erase(contents, nullptr);
    // What was promised, paid for or seen before is there.
    if (!contents.empty() || HandleQuestContentsModification()) return;

    FloorRewardManifest* manifest = GameManager::Instance()->RewardManager()->GetSeededManifestForCurrentFloor();
    const Items* promised = manifest ? manifest->PregeneratedChestContents.Find(this) : nullptr;
    // The label holds both name and cell, for instance "contents of Chest_Red at 12, 7", so two
    // chests of the same name in different cells have different labels.
    const IntVector2 cell = IntXY(transform()->Position());
    const ChanceOfPlace chance(Format("contents of {0} at {1}, {2}", Name(), cell.x, cell.y));
    auto& random = OrvikRandom::GeneratorRandom();
    contents = promised ? *promised : GenerateContents(player, tierShift, random ? &*random : nullptr);
    // A chest without a MimicGuid may stay empty. Any other must not open on nothing: it turns
    // into a mimic, or on a vice client holds half a heart.
    if (!contents.empty() || MimicGuid.empty()) return;
    // Only the host makes enemies.
    if (GameNetPortal::IsViceClient()) {
        contents.emplace_back(GameManager::Instance()->RewardManager()->HalfHeartPrefab());
        return;
    }
    Log::Error("Emergency Mimic swap... what's going to happen to the loot now?");
    m_isMimic = true;
    DoMimicTransformation({});
}

// Draws ahead of time, with no player to draw for, and leaves the chest's own contents empty.
// DetermineContents looks in the manifest later, by the chest itself.
void Chest::GenerationDetermineContents(FloorRewardManifest* manifest, RandomGenerator* safeRandom) {
    manifest->RegisterContents(this, GenerateContents(nullptr, 0, safeRandom));
}

Chest::Items Chest::GenerateContents(PlayerController* player, int tierShift, RandomGenerator* random) {
    // A chest without a table of its own gets at most one item from the floor's usual contents.
    // The tier shift and the given random generator play no part in that.
    if (!lootTable.lootTable) {
        GenericLootTable* usual = GameManager::Instance()->Dungeon()->baseChestContents;
        GameObject* item = usual ? usual->SelectByWeight() : nullptr;
        return item ? Items{item->GetComponent<PickupObject>()} : Items();
    }
    // Any negative shift is passed on as -1 here, so -3 is no worse than -1. Without a breakertron
    // table the usual one gets the shift as it came.
    if (tierShift < 0 && breakertronLootTable.lootTable)
        return breakertronLootTable.GetItemsForPlayer(player, -1, nullptr, random);
    Items items = lootTable.GetItemsForPlayer(player, tierShift, nullptr, random);
    if (tierShift < 0 || !lootTable.CompletesSynergy) return items;

    // The fewer synergies could be completed, the more often none is.
    auto synergies = static_cast<float>(lootTable.LastGenerationNumSynergiesCalculated);
    // With no synergies this is 0.6, with three 0.3, and from four on it stays at 0.2. A draw of
    // 0.25 therefore keeps the items if four were counted, but not if three were.
    float failure = Mathf::Clamp(Mathf::Clamp01(0.6f - 0.1f * synergies), 0.2f, 1.0f);
    if (ItemChoice::DrawFrom(random) >= failure) return items;
    // Off only for the second draw. The flag also marks the kind of chest: Open sends it to
    // HandleSynergyGambleChest by it, so if it stayed false, a chest whose contents were generated
    // ahead would open like a normal one.
    lootTable.CompletesSynergy = false;
    items = lootTable.GetItemsForPlayer(player, tierShift, nullptr, random);
    lootTable.CompletesSynergy = true;
    return items;
}

// --- Notes of the thieving rat ---

// The next one to be found, or -1.
static int NextRatNote(bool isMimic) {
    using enum TombrelFlags;
    const GameStatsManager& stats = *GameStatsManager::Instance();
    auto happened = [&](TrackedStats stat) { return stats.GetPlayerStatValue(stat) > 0; };
    // One condition for each note, in the order of kFound and of the item ids. A change has to
    // keep all three in step, and the ids have to run on without a gap from RatNote01.
    const bool conditions[] = {
        happened(TrackedStats::TIMES_CLEARED_TOMBREL), happened(TrackedStats::ITEMS_TAKEN_BY_RAT),
        happened(TrackedStats::TIMES_REACHED_SEWERS),  happened(TrackedStats::MASTERY_TOKENS_RECEIVED),
        stats.GetFlag(BOSSKILLED_MINI_FUSELORD),       isMimic && stats.GetFlag(BOSSKILLED_VIVODI)};
    constexpr TombrelFlags kFound[] = {THIEVING_RAT_NOTE_01, THIEVING_RAT_NOTE_02, THIEVING_RAT_NOTE_03,
                                       THIEVING_RAT_NOTE_04, THIEVING_RAT_NOTE_05, THIEVING_RAT_NOTE_06};
    // A note is due if it has not been found, the one before it has, and its own condition holds.
    // With only the first two found, i = 2 asks for TIMES_REACHED_SEWERS; if that is still 0, the
    // later notes fail for want of the third and the answer is -1.
    for (int i = 0; i < 6; ++i)
        if (!stats.GetFlag(kFound[i]) && (i == 0 || stats.GetFlag(kFound[i - 1])) && conditions[i])
            return GlobalItemIds::RatNote01 + i;
    return -1;
}

bool Chest::HandleQuestContentsModification() {
    using enum TombrelFlags;
    GameManager* game = GameManager::Instance();
    GameStatsManager& stats = *GameStatsManager::Instance();
    if (game->InTutorial || IsRainbowChest) return false;
    // The sixth note does not complete the quest here by itself: the flag is set when the next
    // chest gets this far, and the check below then ends the search for good.
    if (std::ranges::all_of(std::array{THIEVING_RAT_NOTE_01, THIEVING_RAT_NOTE_02, THIEVING_RAT_NOTE_03,
                                       THIEVING_RAT_NOTE_04, THIEVING_RAT_NOTE_05, THIEVING_RAT_NOTE_06},
                            [&](TombrelFlags flag) { return stats.GetFlag(flag); }))
        stats.SetFlag(THIEVING_RAT_COMPLETE, true);
    if (stats.GetFlag(THIEVING_RAT_COMPLETE) || HasDroppedRedudizaruzIvuNoteThisSession) return false;

    // The chance grows with the attempts: nothing below 10, half of fullChance at 10, all of it
    // from 20 on. With the first note found, 15 attempts give 0.33 * 0.75, about 0.25. With
    // BOSSKILLED_DIZE set, 10 attempts already give 5, which no draw up to 1 can beat.
    float fullChance = stats.GetFlag(BOSSKILLED_DIZE) ? 10 : stats.GetFlag(THIEVING_RAT_NOTE_01) ? 0.33f : 0.15f;
    if (RunFloor::Current().IsFirst()) fullChance = 0;
    float attempts = stats.GetPlayerStatValue(TrackedStats::NUMBER_ATTEMPTS);
    float chance = attempts < 10 ? 0 : Mathf::Lerp(0, fullChance, Mathf::Clamp01(attempts / 20));
    // Equal counts as a miss, so that a chance of 0 fails even against a draw of 0.
    if (chance <= Random::Value()) return false;
    int note = NextRatNote(m_isMimic);
    PickupObject* item = note >= 0 ? PickupObjectDatabase::GetById(note) : nullptr;
    // A lucky draw with no note due changes nothing: the session flag stays down and the usual
    // contents follow.
    if (!item) return false;
    contents = {item};
    HasDroppedRedudizaruzIvuNoteThisSession = true;
    return true;
}

// --- Presentation ---

bool Chest::MayDropContents() const {
    // A rainbow run holds back what ordinary chests contain. Rainbow chests, and those with
    // m_forceDropOkayForRainbowRun, still give theirs.
    return IsRainbowChest || m_forceDropOkayForRainbowRun || !GameStatsManager::Instance()->IsRainbowRun();
}

// Only in the entrance room of a rainbow run is one item to be picked. A rainbow chest anywhere
// else gives all it holds.
bool Chest::LetsChoose() const {
    return IsRainbowChest && GameStatsManager::Instance()->IsRainbowRun() &&
           GetAbsoluteRoom(transform()->Position()) == GameManager::Instance()->Dungeon()->data->Entrance;
}

Vector3 Chest::AttachPoint() const {
    return spawnTransform ? spawnTransform->Position() : transform()->Position() + sprite()->GetBounds().extents;
}

Chest::Display Chest::MakeDisplay(const PickupObject* item, Vector3 attachPoint) const {
    GameObject* object = GameObject::Create("VFX_Chest_Item");
    const spkBaseSprite* picture = item->sprite();
    if (!picture) picture = item->gameObject()->GetComponentInChildren<spkBaseSprite>(true);
    Vector3 offset;
    if (picture) {
        spkSprite* shown = spkSprite::AddComponent(object, picture->Collection(), picture->spriteId());
        shown->HeightOffGround = 2;
        const auto* note = As<NotePassiveItem>(item);
        if (note && note->RedudizaruzIvuNoteIdentifier >= 0) shown->SetSprite(note->GetAppropriateSpriteName(false));
        SpriteOutlineManager::AddOutlineToSprite(shown, Color::White(), 0.5f);
        // Half the picture's size, to the left and down, so that its middle sits on the attach
        // point. This takes the position for the lower left corner, as the corner test does
        // further down.
        offset = -OrvikUtility::QuantizeVector(shown->GetBounds().extents);
        shown->UpdateZDepth();
    }
    // An item without a picture gets an object too, with a zero offset, so that displays and
    // contents keep the same indexes.
    object->transform()->SetPosition(attachPoint + offset);
    return {object, offset};
}

// A position without a cell is refused like a pit. Of the wall cells only the lower face is let
// through, and a top wall is refused whatever its type.
static bool CheckCellValidForItemSpawn(Vector2 position) {
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    const CellData* cell = floor->data->GetCellSafe(ToIntVector2(position));
    return cell && !floor->CellIsPit(position) && !cell->IsTopWall() &&
           (cell->type != CellType::WALL || cell->IsLowerFaceWall());
}

// By the corners of the picture.
bool Chest::CheckPresentedItemTheoreticalPosition(Vector3 target, Vector3 offset) {
    // The offset is minus half the size, so (-0.5, -0.4) gives a picture of 1 by 0.8. The answer
    // is true when the place is bad: one corner over a pit or a wall is enough.
    Vector2 corner = target, size = XY(offset) * -2;
    return !CheckCellValidForItemSpawn(corner) || !CheckCellValidForItemSpawn(corner + Vector2(size.x, 0)) ||
           !CheckCellValidForItemSpawn(corner + Vector2(0, size.y)) || !CheckCellValidForItemSpawn(corner + size);
}

// Up to four spread in a row, more of them in a ring.
void Chest::MoveDisplays(const std::vector<Display>& displays, Vector3 attachPoint, float t) const {
    constexpr float kRingRadius = 3;
    constexpr size_t kLongestRow = 4;
    auto count = static_cast<float>(displays.size());
    // Only the way outward is eased. The height follows spawnCurve at the plain t.
    float spread = Mathf::SmoothStep(0, 1, t);
    for (size_t i = 0; i < displays.size(); ++i) {
        auto number = static_cast<float>(i);
        Vector2 way;
        // Five items stand 72 degrees apart on the ring. Three in a row stand at -1.5, 0 and 1.5
        // times MULTI_ITEM_SPREAD_FACTOR. A single item goes straight up and skips the division by
        // count - 1, which would be 0.
        if (displays.size() > kLongestRow)
            way = OrvikMathCollege::DegreesToVector(360 / count * number, kRingRadius);
        else if (displays.size() > 1)
            way.x = count * 0.5f * MULTI_ITEM_SPREAD_FACTOR * (2 * number / (count - 1) - 1);
        Vector3 target =
            attachPoint + displays[i].offset + Vector3(way * spread) + Vector3(0, spawnCurve.Evaluate(t), -2.5f);
        // A display whose next place is bad stays where it was last put, while the others go on.
        // It can move again in a later step if that place is good.
        if (displays[i].object && !CheckPresentedItemTheoreticalPosition(target, displays[i].offset))
            displays[i].object->transform()->SetPosition(target);
    }
}

Routine Chest::PresentItemCR() {
    if (!MayDropContents()) {
        SpewContentsOntoGround({});
        co_return;
    }
    Vector3 attachPoint = AttachPoint();
    // Has to come before the displays are made, as they are paired with contents by index from
    // then on.
    if (Name() != "Chest_RodIza(Clone)")
        std::erase_if(contents, [](const PickupObject* item) { return ItemChoice::IsRodIza(item); });
    std::optional<OwedItems> owed(std::in_place, contents, LetsChoose());
    std::vector<Display> displays;
    for (const PickupObject* item : contents) displays.push_back(MakeDisplay(item, attachPoint));
    co_await Over(1 / ITEM_PRESENTATION_SPEED, [&](float part) { MoveDisplays(displays, attachPoint, part); });
    // What is owed covers the time of the showing, and ends just before the items themselves are
    // spewed.
    owed.reset();
    SpewContentsOntoGround(displays);
    co_await NextFrame();
    for (const Display& display : displays) display.object->Destroy();
}

void Chest::SpewContentsOntoGround(const std::vector<Display>& displays) {
    GameManager* game = GameManager::Instance();
    std::vector<Ref<DebrisObject>> spewed;
    if (MayDropContents()) {
        bool isRodIza = Name() == "Chest_RodIza(Clone)";
        // Stops at the shorter list, so without displays nothing is spewed. Each item starts from
        // where its display has come to rest.
        for (size_t i = 0; i < contents.size() && i < displays.size(); ++i)
            for (DebrisObject* debris : LootEngine::SpewLoot({contents[i]->gameObject()},
                                                             displays[i].object->transform()->Position(), isRodIza)) {
                spewed.emplace_back(debris);
                debris->PreventFallingInPits = true;
                debris->OnGrounded.Add<&Chest::RollIntoSight>(this);
                // Guns, currency and things without a body only get the roll into sight. The
                // others stop colliding with others for now and go to BecomeViableItem when they
                // touch the ground.
                if (Is<Gun>(contents[i]) || debris->GetComponent<CurrencyPickup>() || !debris->specRigidbody())
                    continue;
                debris->specRigidbody()->CollideWithOthers = false;
                debris->OnTouchedGround.Add<&Chest::BecomeViableItem>(this);
            }
    } else {
        LootEngine::SpawnZevoraNote(game->RewardManager()->ZevoraNoteChest, XY(AttachPoint()) + Vector2(-0.5f, -2.25f),
                                    m_room, true);
    }
    // Runs on the dungeon and not on the chest, because LetTakeOne breaks the chest and has to go
    // on after that.
    if (LetsChoose()) game->Dungeon()->StartRoutine(LetTakeOne(this, std::move(spewed)));
}

// What has bounced off a wall lies behind the chest, whose lid would cover it.
void Chest::RollIntoSight(DebrisObject* debris) {
    constexpr float kSpeed = 2.5f;
    debris->OnGrounded.Remove<&Chest::RollIntoSight>(this);
    const float y = debris->UnadjustedDebrisPosition().y;
    // Only what lies between the middle of the body and the top of the picture is moved. With a
    // middle at 10 and a top at 12, debris at 11 is sent upward, while at 9.5 it lies in front and
    // at 12.5 it shows above.
    if (y < specRigidbody()->UnitCenter().y || y > sprite()->WorldTopCenter().y) return;
    debris->ClearVelocity();
    debris->ApplyVelocity({0, kSpeed});
}

// Then it can be taken, and rolls away from the chest.
void Chest::BecomeViableItem(DebrisObject* debris) {
    constexpr float kSpeed = 2;
    debris->OnTouchedGround.Remove<&Chest::BecomeViableItem>(this);
    debris->OnGrounded.Remove<&Chest::BecomeViableItem>(this);
    LootEngine::BecomeViableItem(debris);
    // The push leads from the spawn point through the item, so items that landed on different
    // sides go further apart, at the same speed however far they are.
    Vector2 from = spawnTransform ? XY(spawnTransform->Position()) : sprite()->WorldCenter();
    debris->ClearVelocity();
    debris->ApplyVelocity((debris->sprite()->WorldCenter() - from).Normalized() * kSpeed);
}

FreeRoutine Chest::LetTakeOne(Ref<Chest> chest, std::vector<Ref<DebrisObject>> items) {
    // Holds the items for as long as the choice is open: filled before the first wait, emptied
    // before the rest are removed.
    RainbowGifts = items;
    for (const DebrisObject* item : items)  // the rat would take one, and with it all
        if (auto* pickup = item ? item->gameObject()->GetComponentInChildren<PickupObject>(true) : nullptr)
            pickup->IgnoredByRat = pickup->ClearIgnoredByRatFlagOnPickup = true;
    if (chest && chest->majorBreakable()) chest->majorBreakable()->Break({});
    auto exists = [](const Ref<DebrisObject>& item) { return static_cast<bool>(item); };
    while (std::ranges::all_of(items, exists)) co_await NextFrame();
    RainbowGifts.clear();
    // One item gone ends the wait, whichever it was. It is null by now and is passed over, and the
    // others go up in a puff.
    for (DebrisObject* item : items) {
        if (!item) continue;
        LootEngine::DoDefaultItemPoof(OrvikUtility::CenterOf(item));
        item->gameObject()->Destroy();
    }
    // The leftovers are removed even if the chest is gone, but the note is not, as its place is
    // reckoned from the chest.
    if (!chest) co_return;
    Vector2 place = XY(chest->transform()->Position()) + Vector2(1, 1.5f);
    LootEngine::SpawnZevoraNote(GameManager::Instance()->RewardManager()->ZevoraNotePostRainbow, place,
                                GetAbsoluteRoom(place), true);
}
