/*
 * Runs the entrance of a fairy that waits unseen inside a pot. The first frame places a pot at the
 * fairy's cell, and the intro routine then keeps the fairy hidden until that pot breaks, shows it
 * and lets it wake. With InstantSpawn no pot is made, and the intro starts at creation and goes
 * straight to the waking. Apart from this, each frame checks whether the players are fighting in
 * another room, in which case the fairy dies.
 */
#include "bosses/enemies/PotFairyEngageDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "core/CollisionLayer.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvStringExtensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/breakables/MinorBreakable.h"

CLASS(PotFairyEngageDoer, CustomEngageDoer, PotPrefabs);
WORLD_STATIC(PotFairyEngageDoer::InstantSpawn);

static RoomHandler* RoomAt(IntVector2 cell) {
    return GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(cell);
}

void PotFairyEngageDoer::WhenCreated() {
    if (Random::Value() >= 0.5f) TurnBlue();
    if (InstantSpawn) StartIntro();
}

void PotFairyEngageDoer::TurnBlue() {
    auto turn = [](DirectionalAnimation* animation) {
        // Replaces the four letters of the first "pink", so "pink_idle" would become "blue_idle";
        // prefixes without it stay as they are.
        if (size_t at = animation->Prefix.find("pink"); at != std::string::npos)
            animation->Prefix.replace(at, 4, "blue");
    };
    turn(aiAnimator()->IdleAnimation);
    for (AIAnimator::NamedDirectionalAnimation& other : aiAnimator()->OtherAnimations) turn(other.anim);
}

void PotFairyEngageDoer::EachFrame() {
    // The exchange stands first so that the check is used up in the first frame, whether or not a
    // pot is made.
    if (!std::exchange(m_hasDonePotCheck, true) && !InstantSpawn && !aiActor()->IsInReinforcementLayer) MakePot();
    // While hidden in the pot its body is disabled, so this applies only to a fairy that is out.
    if (specRigidbody() && specRigidbody()->IsEnabled()) DieWhenLonely();
}

void PotFairyEngageDoer::MakePot() {
    if (PotPrefabs.empty()) return;
    specRigidbody()->Initialize();
    IntVector2 cell = ToIntVector2(specRigidbody()->UnitCenter());
    RoomHandler* room = RoomAt(cell);
    // The placement wants a cell relative to the room: cell (25, 14) in a room based at (20, 10)
    // becomes (5, 4).
    GameObject* pot = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        OrvikUtility::RandomElement(PotPrefabs), room, cell - room->area->basePosition, true,
        AIActor::AwakenAnimationType::Default, false, false, -1, -1);
    if (pot) m_minorBreakable = pot->GetComponent<MinorBreakable>();
}

// When the players fight elsewhere.
void PotFairyEngageDoer::DieWhenLonely() {
    const RoomHandler* room = RoomAt(ToIntVector2(specRigidbody()->UnitCenter()));
    auto fightsElsewhere = [room](const PlayerController* player) {
        const RoomHandler* other = player->CurrentRoom();
        // One living player in another, sealed room is enough, even if a second player is still
        // here.
        return player->healthHaver()->IsAlive() && other && other != room && other->IsSealed();
    };
    if (healthHaver()->IsDead() || std::ranges::none_of(GameManager::Instance()->AllPlayers(), fightsElsewhere)) return;
    aiActor()->CanDropCurrency = aiActor()->CanDropItems = false;
    healthHaver()->ApplyDamage(10000, {}, "Lonely Suicide", CoreDamageTypes::None, DamageCategory::Unstoppable, true);
}

void PotFairyEngageDoer::StartIntro() {
    // A fairy that has already come out isn't hidden again.
    if (!m_isFinished) StartRoutine(HideInPot());
}

Routine PotFairyEngageDoer::HideInPot() {
    constexpr float kTimeWithoutTouch = 0.5f;
    SetIsHidden(true);
    ToggleGunAndHands(false);
    if (m_minorBreakable) co_await NextFrame();
    while (m_minorBreakable && !m_minorBreakable->IsBroken()) {
        // The fight is over, or the fairy died inside: it hands over what it holds and vanishes
        // without ever coming out.
        if (!aiActor()->parentRoom->IsSealed() || healthHaver()->IsDead()) {
            aiActor()->DropHiddenItems();
            gameObject()->Destroy();
            co_return;
        }
        // Repeated each frame, in case something else has shown them again meanwhile.
        aiActor()->ToggleRenderers(false);
        ToggleGunAndHands(false);
        co_await NextFrame();
    }

    SetIsHidden(false);
    aiAnimator()->PlayDefaultAwakenedState();
    aiActor()->State = AIActor::ActorState::Normal;
    // Set before the "awaken" animation ends, so IsFinished() already holds during it.
    m_isFinished = true;
    int players = CollisionMask::LayerToMask(CollisionLayer::PlayerCollider, CollisionLayer::PlayerHitBox);
    // Whoever broke the pot may stand right on it, so players pass through the fairy until half a
    // second after it has woken. The same mask must be taken off again below.
    specRigidbody()->AddCollisionLayerIgnoreOverride(players);
    while (aiAnimator()->IsPlaying("awaken")) {
        ToggleGunAndHands(false);
        co_await NextFrame();
    }
    ToggleGunAndHands(true);
    co_await Seconds(kTimeWithoutTouch);
    specRigidbody()->RemoveCollisionLayerIgnoreOverride(players);
}

void PotFairyEngageDoer::SetIsHidden(bool isHidden) {
    aiActor()->SetEnabled(!isHidden);
    behaviorSpeculator()->SetEnabled(!isHidden);
    specRigidbody()->SetEnabled(!isHidden);
    // A hidden fairy doesn't keep the room from being cleared. Once the room unseals, HideInPot()
    // removes it.
    aiActor()->IgnoreForRoomClear = isHidden;
    aiActor()->IsGone = isHidden;
    aiActor()->ToggleRenderers(!isHidden);
}

void PotFairyEngageDoer::ToggleGunAndHands(bool value) {
    if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(value, "PotFairyEngageDoer");
}
