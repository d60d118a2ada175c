/*
 * Leads from the dragon's death to whatever follows it. Begin takes away the players' input, the
 * pause and the HUD; LeadOn waits for the death scene to end, fades back from white and hands over
 * to GoOn, which returns them under the same reasons and extends the bridge. Boss rush ends the
 * run there instead. The dragon may be gone by then, so the later steps hold on to the room's
 * fixture and the floor rather than to it. Bones are scattered separately, and the large ones turn
 * into obstacles when they land.
 */
#include "bosses/dragon/VivOdiDeath.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/dragon/VivOdiController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/shown/Book.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/allies/CompanionController.h"
#include "items/allies/CompanionItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/VivOdiRoomPlaceable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

CLASS(VivOdiDeath, OrvikBehaviour, fingerDebris, neckDebris);

static const std::string kInputReason = "VivOdiDeathController";
static const std::string kHudReason = "vivodi";

void VivOdiDeath::WhenCreated() { m_vivodiController = GetComponent<VivOdiController>(); }

void VivOdiDeath::WhenStarted() {
    // The death is run by OnBossDeath, which is hooked up here.
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&VivOdiDeath::OnBossDeath>(this);
    healthHaver()->OverrideKillCamTime = KillCamTime();
}

void VivOdiDeath::FadeToWhite(float seconds) { Pixelator::Instance()->FadeToColor(seconds, Color::White()); }
// The last argument runs the fade backwards, from white to the picture.
void VivOdiDeath::FadeFromWhite(float seconds) { Pixelator::Instance()->FadeToColor(seconds, Color::White(), true); }

void VivOdiDeath::Begin() const {
    GameManager* game = GameManager::Instance();
    for (PlayerController* player : game->AllPlayers())
        if (player) player->SetInputOverride(kInputReason);
    // GoOn must allow the pause with the same key, and the floor is still there to serve as one.
    GamePause::Forbid(game->Dungeon());  // the dragon is gone before it is over
    Hud::Hide(kHudReason);
    healthHaver()->OverrideKillCamPos = specRigidbody()->UnitCenter() + Vector2(0, 6);
}

// Goes through the dragon's actor and room, so it has to be asked while the dragon exists; LeadOn
// then keeps the result.
VivOdiRoomPlaceable* VivOdiDeath::Fixture() const { return VivOdiRoomPlaceable::Of(aiActor()->parentRoom); }

FreeRoutine VivOdiDeath::LeadOn(FreeRoutine death, Ref<VivOdiRoomPlaceable> fixture) {
    // Taken before the wait, so that the reference can tell afterwards whether this very floor
    // still exists. Asking the game manager after the wait could yield another one.
    const Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
    co_await std::move(death);
    if (!floor) co_return;  // the players have left the run
    FadeFromWhite(1);
    if (fixture) fixture->VivOdiKilled = true;
    // Shorter than the one-second fade, so GoOn begins while the last quarter of a second of white
    // is still clearing.
    co_await Seconds(0.75f);
    co_await GoOn(fixture);
}

// --- The bones ---

// To both sides of the room, where the players stand.
void VivOdiDeath::SpawnBonePile() const {
    // The minimum counts from the lower left, the maximum from the upper right. In a room 48 units
    // wide the left rectangle runs from x = 2 to 48 - 24 = 24 and the right one from 24 to 48 - 2
    // = 46, so that they just meet; in a wider room they overlap.
    constexpr Vector2 kLeftMin(2, 4), kLeftMax(-24, -15), kRightMin(24, 4), kRightMax(-2, -15);
    SpawnBones(fingerDebris, Random::Range(3, 6), kLeftMin, kLeftMax);
    SpawnBones(fingerDebris, Random::Range(3, 6), kRightMin, kRightMax);
    SpawnBones(neckDebris, Random::Range(1, 3), kLeftMin, kLeftMax);
    SpawnBones(neckDebris, Random::Range(1, 3), kRightMin, kRightMax);
}

// The rectangle is given from the corner above the hall, and from the room's upper right one.
void VivOdiDeath::SpawnBones(GameObject* bone, int count, Vector2 min, Vector2 max) const {
    const CellArea& area = *aiActor()->parentRoom->area;
    min += area.UnitBottomLeft() + Vector2(0, VivOdiRoomPlaceable::HallHeight);
    max += area.UnitTopRight();
    for (int i = 0; i < count; ++i) {
        // A missing prefab or a failed spawn costs just that piece, and the loop goes on.
        GameObject* piece = bone ? SpawnManager::SpawnVFX(bone, OrvikUtility::RandomVector2(min, max)) : nullptr;
        if (!piece) continue;
        piece->transform()->SetParent(SpawnManager::Instance()->VFX);
        auto* debris = piece->GetComponent<DebrisObject>();
        if (!debris) debris = piece->AddComponent<DebrisObject>();
        debris->decayOnBounce = 0.5f;
        debris->bounceCount = 1;
        debris->canRotate = true;
        if (auto* breakable = piece->GetComponent<MinorBreakable>()) breakable->SetEnabled(true);
        // Angles around -90 point down, so each piece gets a push almost straight down: at -90
        // with a strength of 2 the force is (0, -2).
        const float angle = Random::Range(-100.0f, -80.0f);
        const Vector2 force = OrvikMathCollege::DegreesToVector(angle, Random::Range(0.1f, 3.0f));
        debris->Trigger(force, Random::Range(1.0f, 2.0f));
        // The handler is added without an object, so it doesn't need the dragon to be there when
        // the bone lands.
        if (piece->GetComponent<SpeculativeRigidbody>()) debris->OnGrounded.Add<&VivOdiDeath::HandleComplexDebris>();
    }
}

// Large bones stay, and are in the way.
void VivOdiDeath::HandleComplexDebris(DebrisObject* debris) {
    // Run by the game manager, because the debris component is destroyed a few lines below.
    GameManager::Instance()->StartRoutine(DelayedSpriteFixer(debris->sprite()));
    // Fetched before the debris component goes, since the last step still needs it.
    SpeculativeRigidbody* body = debris->specRigidbody();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
    GameObject::Destroy(debris);
    body->RegenerateCache();
}

FreeRoutine VivOdiDeath::DelayedSpriteFixer(Ref<spkBaseSprite> bone) {
    // The wait puts the changes after HandleComplexDebris has finished with the bone. The bone
    // itself may disappear in the meantime, hence the check.
    co_await NextFrame();
    if (!bone) co_return;
    bone->HeightOffGround = -1;
    bone->SetIsPerpendicular(true);
    bone->UpdateZDepth();
}

// --- The run goes on, or is won ---

Routine VivOdiDeath::GoOn(Ref<VivOdiRoomPlaceable> fixture) {
    GameManager* game = GameManager::Instance();
    const bool isBossRush = game->CurrentGameMode() == GameManager::GameMode::BOSSRUSH;
    if (fixture) fixture->ExtendDeathBridge();
    for (PlayerController* player : game->AllPlayers())
        if (player) player->ClearInputOverride(kInputReason);
    // In boss rush the HUD stays hidden, as EndBossRush goes straight on to the end of the run.
    if (!isBossRush) Hud::Show(kHudReason);
    co_await NextFrame();
    GamePause::Allow(game->Dungeon());
    NoteCompanions();
    if (isBossRush) EndBossRush();
    GameStatsManager* stats = GameStatsManager::Instance();
    if (stats->IsRainbowRun()) stats->SetFlag(TombrelFlags::ZEVORA_RAINBOW_RUN_COMPLETE, true);
}

// A companion counts only while it is out in the world, not merely as an item. Any such companion
// sets the first flag, and the turtle sets the second as well.
void VivOdiDeath::NoteCompanions() {
    GameStatsManager* stats = GameStatsManager::Instance();
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        for (PassiveItem* item : player->passiveItems) {
            const auto* companion = As<CompanionItem>(item);
            if (!companion || !companion->ExtantCompanion()) continue;
            stats->SetFlag(TombrelFlags::ITEMSPECIFIC_SUNLIGHT_SPEAR_UNLOCK, true);
            const auto* controller = companion->ExtantCompanion()->GetComponent<CompanionController>();
            if (controller && controller->companionID == CompanionController::CompanionIdentifier::SUPER_SPACE_TURTLE)
                stats->SetFlag(TombrelFlags::ITEMSPECIFIC_VIVODI_WITH_TURTLE, true);
        }
    }
}

void VivOdiDeath::EndBossRush() {
    constexpr float kFadeTime = 0.15f;
    GameManager* game = GameManager::Instance();
    // The floor is the owner here too, as the dragon can't be relied on any more.
    game->MainCameraController()->SetManualControl(game->Dungeon(), true);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::SHERPA_BOSSRUSH_COMPLETE, true);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BOSSKILLED_BOSSRUSH, true);
    Hud::Hide();
    for (PlayerController* player : game->AllPlayers())
        if (player) player->SetInputOverride("game complete");
    Pixelator::Instance()->FadeToColor(kFadeTime, Color::White(), true, kFadeTime);
    Book::ShowEndOfRun(true);
}
