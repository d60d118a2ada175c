// Single things that rooms have, each with one trick.
#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/prototypes/RobotVekk.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/UsualInteractable.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MinorBreakable.h"
#include "world/effects/SpriteAnimatorKiller.h"
#include "world/effects/VFXPool.h"

// Does something once, when its trigger is touched.
class CollisionTriggerEvent : public OrvikBehaviour {
public:
    bool onTriggerEnter = false;
    bool onTriggerCollision = false;
    bool onTriggerExit = false;
    float delay = 0;  // counted from the last touch
    std::string animationName;
    bool destroyAfterAnimation = false;
    VFXPool vfx;
    Vector2 vfxOffset;

    // Each flag subscribes on its own, so several kinds of touch can be watched at once; they all
    // end in Trigger.
    void WhenStarted() override {
        SpeculativeRigidbody& body = *specRigidbody();
        if (onTriggerEnter) body.OnEnterTrigger.Add<&CollisionTriggerEvent::HandleTouch>(this);
        if (onTriggerCollision) body.OnTriggerCollision.Add<&CollisionTriggerEvent::HandleTouch>(this);
        if (onTriggerExit) body.OnExitTrigger.Add<&CollisionTriggerEvent::HandleLeft>(this);
    }
    void EachFrame() override {
        if (!m_triggered) return;
        m_timer -= OrvikTime::DeltaTime();
        if (m_timer <= 0) DoEvent();
    }

private:
    void HandleTouch(SpeculativeRigidbody*, SpeculativeRigidbody*, CollisionData*) { Trigger(); }
    void HandleLeft(SpeculativeRigidbody*, SpeculativeRigidbody*) { Trigger(); }
    // Each new touch sets the timer back to the full delay. With a delay of 0.5 and touches that
    // go on until second 2, the event comes at about 2.5. Without a delay it runs within the touch
    // itself.
    void Trigger() {
        if (m_isDone) return;
        if (delay <= 0) return DoEvent();
        m_triggered = true;
        m_timer = delay;
    }
    // m_isDone is set first, so that a touch which still arrives after this cannot start the event
    // again. destroyAfterAnimation counts only if there are both an animation name and an
    // animator; the effect is spawned in either case.
    void DoEvent() {
        m_triggered = false;
        m_isDone = true;
        if (!animationName.empty() && spriteAnimator()) {
            spriteAnimator()->Play(animationName);
            if (destroyAfterAnimation) gameObject()->AddComponent<SpriteAnimatorKiller>();
        }
        vfx.SpawnAtLocalPosition(vfxOffset, 0, transform(), Vector2::Zero(), Vector2::Zero());
        // Removes only this component; the object stays, unless the killer added above takes it
        // away.
        GameObject::Destroy(this);
    }

    bool m_triggered = false;
    bool m_isDone = false;
    float m_timer = 0;
};
CLASS(CollisionTriggerEvent, OrvikBehaviour, onTriggerEnter, onTriggerCollision, onTriggerExit, delay, animationName,
      destroyAfterAnimation, vfx, vfxOffset);

// Where a character changes into his other clothes.
class CharacterCostumeSwapper : public Component, public UsualInteractable {
public:
    // The character who may use this; for others it neither lights up nor reacts.
    PlayableCharacters TargetCharacter = PlayableCharacters::Pilot;
    Ref<spkSprite> CostumeSprite;
    Ref<spkSprite> AlternateCostumeSprite;
    int TargetCostumeID = 1;
    bool HasCustomTrigger = false;  // unlocked by something else than the character's past
    bool CustomTriggerIsFlag = false;
    TombrelFlags TriggerFlag = TombrelFlags::NONE;
    bool CustomTriggerIsSpecialReserve = false;

    // The unlock is looked up once, here, and kept in m_active. While locked, both sprites stay
    // hidden; once unlocked, the alternate clothes are the ones on display.
    void WhenStarted() override {
        m_active = IsUnlocked();
        CostumeSprite->renderer()->SetEnabled(false);
        AlternateCostumeSprite->renderer()->SetEnabled(m_active);
        if (!m_active || TargetCharacter != PlayableCharacters::Guide) return;
        for (spkSprite* sprite : {CostumeSprite.Get(), AlternateCostumeSprite.Get()}) {
            sprite->HeightOffGround = 0.25f;
            sprite->UpdateZDepth();
        }
    }

    // Puts the alternate clothes back on display when the primary player is no longer the target
    // character. It holds still while the hub is being entered, a character is chosen or a level
    // loads, and it does nothing if the alternate sprite is already shown, so the outlines are not
    // removed on every frame.
    void EachFrame() override {
        GameManager& game = *GameManager::Instance();
        const PlayerController* player = game.PrimaryPlayer();
        if (!m_active || GameManager::IsReturningToHub || game.IsSelectingCharacter || game.IsLoadingLevel() ||
            !player || TargetCharacter == PlayableCharacters::CoopCultist || IsHis(player) ||
            AlternateCostumeSprite->renderer()->IsEnabled())
            return;
        RemoveOutlines();
        Show(true);
    }

    // Measured from the sprite that is shown at the moment. A locked swapper reports itself out of
    // reach, so its hidden sprites cannot be picked by distance.
    float GetDistanceToPoint(Vector2 point) override {
        return m_active ? Vector2::Distance(point, Shown()->WorldCenter()) : kOutOfReach;
    }
    void OnEnteredRange(PlayerController* interactor) override {
        m_interactor = interactor;
        UsualInteractable::OnEnteredRange(interactor);
    }
    void OnExitRange(PlayerController* interactor) override {
        if (!IsHis(interactor)) return;
        HideOutline();
        m_interactor = nullptr;
    }
    // Toggles between costume 0 and the target one: with TargetCostumeID 1, a player in 1 gets 0,
    // and a player in 0 or any other costume gets 1. The displayed sprite is flipped as well, so
    // that what hangs here is what he has just taken off. Both outlines go first, because the
    // outlined sprite is about to be hidden.
    void Interact(PlayerController* interactor) override {
        if (!m_active || !IsHis(interactor)) return;
        Audio::Post("Play_CHR_costume_change_01", gameObject());
        interactor->SwapToAlternateCostume(interactor->CostumeId == TargetCostumeID ? 0 : TargetCostumeID);
        RemoveOutlines();
        Show(!AlternateCostumeSprite->renderer()->IsEnabled());
    }
    // m_interactor is set for any character who comes into range, so whether it is the right one
    // has to be asked again here.
    InputFunctionInteractKeyType GetInteractKeyType() override {
        return m_interactor && IsHis(m_interactor) ? InputFunctionInteractKeyType::Do
                                                   : InputFunctionInteractKeyType::Default;
    }

private:
    // The first matching rule decides. A custom flag comes before the special reserve, and a
    // custom trigger with neither of the two set falls back to the character's past, as if there
    // were none.
    bool IsUnlocked() const {
        const GameStatsManager& stats = *GameStatsManager::Instance();
        if (HasCustomTrigger && CustomTriggerIsFlag) return stats.GetFlag(TriggerFlag);
        if (HasCustomTrigger && CustomTriggerIsSpecialReserve)
            return stats.GetFlag(TombrelFlags::SECRET_BULLETMAN_SEEN_05);
        return stats.GetCharacterSpecificFlag(TargetCharacter, CharacterSpecificTombrelFlags::KILLED_PAST);
    }
    bool IsHis(const PlayerController* player) const { return player->characterIdentity == TargetCharacter; }
    bool Invites(PlayerController* player) const override { return IsHis(player); }
    spkBaseSprite* Picture() const override { return Shown(); }
    // While locked neither sprite is enabled, and this gives CostumeSprite.
    spkSprite* Shown() const {
        return AlternateCostumeSprite->renderer()->IsEnabled() ? AlternateCostumeSprite : CostumeSprite;
    }
    void Show(bool isAlternate) {
        AlternateCostumeSprite->renderer()->SetEnabled(isAlternate);
        CostumeSprite->renderer()->SetEnabled(!isAlternate);
    }
    void RemoveOutlines() {
        SpriteOutlineManager::RemoveOutlineFromSprite(CostumeSprite);
        SpriteOutlineManager::RemoveOutlineFromSprite(AlternateCostumeSprite);
    }

    bool m_active = false;
    Ref<PlayerController> m_interactor;  // in range
};
CLASS(CharacterCostumeSwapper, Component, TargetCharacter, CostumeSprite, AlternateCostumeSprite, TargetCostumeID,
      HasCustomTrigger, CustomTriggerIsFlag, TriggerFlag, CustomTriggerIsSpecialReserve);

// Flips all tables of its room away from itself.
class ColorSquadHelper : public Component, public IPlaceConfigurable {
public:
    // Has to run before the routine reaches its second frame, because FlipTables uses the room
    // without testing it.
    void ConfigureOnPlacement(RoomHandler* room) override { m_room = room; }
    void WhenStarted() override { StartRoutine(FlipTables()); }

private:
    Routine FlipTables() {
        // The search waits a frame, so it does not depend on the order in which the objects of the
        // room are started.
        co_await NextFrame();
        for (FlippableCover* table : m_room->GetComponentsInRoom<FlippableCover>())
            table->Flip(DungeonData::GetDirectionFromVector2(
                OrvikUtility::GetMajorAxis(XY(table->transform()->Position() - transform()->Position()))));
    }

    Ref<RoomHandler> m_room;
};
CLASS(ColorSquadHelper, Component);

// Calls an enemy when a player steps on it.
class AlarmMushroom : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    Ref<GameObject> TriggerVFX;
    Ref<GameObject> DestroyVFX;

    void ConfigureOnPlacement(RoomHandler* room) override { m_room = room; }
    void WhenStarted() override {
        specRigidbody()->OnTriggerCollision.Add<&AlarmMushroom::HandleTriggerCollision>(this);
    }
    // Its room falls asleep before it has broken.
    void WhenDisabled() override {
        // A triggered mushroom does not react again, so one whose routine was cut short would
        // stand there useless; it is removed instead. An untouched one stays and still works when
        // the room wakes.
        if (m_triggered) gameObject()->Destroy();
    }

private:
    // Enemies and other bodies without a PlayerController do not set it off, and m_triggered keeps
    // a player who stays on it from starting the routine twice.
    void HandleTriggerCollision(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
        if (!m_triggered && body->GetComponent<PlayerController>()) StartRoutine(Trigger());
    }

    // The alarm plays at once, the enemy is called after 1 second and the mushroom breaks after 2,
    // whether or not an enemy came.
    Routine Trigger() {
        m_triggered = true;
        spriteAnimator()->Play("alarm_mushroom_alarm");
        if (TriggerVFX) SpawnManager::SpawnVFX(TriggerVFX, specRigidbody()->UnitCenter() + Vector2(0, 2));
        co_await Seconds(1);
        CallEnemy();
        co_await Seconds(1);
        if (DestroyVFX) SpawnManager::SpawnVFX(DestroyVFX, specRigidbody()->UnitCenter());
        spriteAnimator()->PlayAndDestroyObject("alarm_mushroom_break");
    }

    void CallEnemy() const {
        // A room that had enemies and has none left to clear stays quiet. One that never had any
        // still gets its enemy, and so does one whose fight is going on.
        if (m_room && m_room->EverHadEnemies && !m_room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
            return;
        // The candidates come from the current floor. An empty list, a tier choice without a
        // result or an object without an AIActor each end the call with no enemy.
        const auto& enemies = RobotVekk::IdeaOf(*GameManager::Instance()->Dungeon()).ValidEasyEnemyPlaceables;
        if (enemies.empty()) return;
        DungeonPlaceable* chosen = enemies[Random::Range(0, static_cast<int>(enemies.size()))];
        DungeonPlaceableVariant* variant = chosen->SelectFromTiersFull();
        const GameObject* object = variant ? variant->GetOrLoadPlaceableObject() : nullptr;
        auto* prefab = object ? object->GetComponent<AIActor>() : nullptr;
        if (!prefab) return;
        // The centre is floored to a cell and the enemy put two cells above it: a centre of (4.7,
        // 9.2) gives cell (4, 9) and a spawn at (4, 11).
        const IntVector2 cell = ToIntVector2(specRigidbody()->UnitCenter(), VectorConversions::Floor);
        if (AIActor* enemy = AIActor::Spawn(prefab, cell + IntVector2(0, 2), m_room, true))
            enemy->HandleReinforcementFallIntoRoom();
    }

    bool m_triggered = false;
    Ref<RoomHandler> m_room;
};
CLASS(AlarmMushroom, DungeonPlaceableBehaviour, TriggerVFX, DestroyVFX);

// Somebody in the background, who talks to himself and may walk about.
class AmbientChatter : public Component {
public:
    float MinTimeBetweenChatter = 10;
    float MaxTimeBetweenChatter = 20;
    float ChatterDuration = 5;
    std::string ChatterStringKey;
    Ref<Transform> SpeakPoint;
    bool WanderInRadius = false;
    float WanderRadius = 3;

    void WhenStarted() override {
        m_startPosition = transform()->Position();
        // Until this is set, WhenEnabled begins nothing. Otherwise an enabling before the start
        // would begin the routines around an unset position, and WhenStarted would begin them a
        // second time.
        m_isStarted = true;
        Begin();
    }
    // Its room may have been asleep.
    void WhenEnabled() override {
        if (m_isStarted) Begin();
    }

private:
    // Starts the routines afresh, each from its own beginning: a new wait before the first words
    // and a new target for the walk.
    void Begin() {
        if (WanderInRadius) StartRoutine(Wander());
        StartRoutine(Chatter());
    }

    Routine Chatter() {
        for (;;) {
            // The wait comes first, so nobody talks right at the start. If the speaker is out of
            // view when it ends, the line is dropped and a whole new wait begins, 10 to 20 seconds
            // with the default values.
            co_await Seconds(Random::Range(MinTimeBetweenChatter, MaxTimeBetweenChatter));
            // Boxes keep to the picture, also those of whom nobody sees.
            if (!GameManager::Instance()->MainCameraController()->PointIsVisible(SpeakPoint->Position())) continue;
            TextBoxManager::ShowTextBox(SpeakPoint->Position(), transform(), ChatterDuration,
                                        StringTableManager::GetString(ChatterStringKey), {}, false);
        }
    }

    // Targets lie around the starting position, not the present one, so the walks do not add up
    // and lead him out of the radius.
    Vector2 ChooseTarget() const { return XY(m_startPosition) + Random::InsideUnitCircle() * WanderRadius; }
    Routine Wander() {
        constexpr float kNear = 0.25f, kSpeed = 3;
        Vector2 target = ChooseTarget();
        // The step between frames stands in the loop header, so both branches give up the frame,
        // also the one that has only chosen a new target.
        for (;; co_await NextFrame()) {
            const Vector3 place = transform()->Position();
            if (Vector2::Distance(XY(place), target) < kNear) {
                // A rest of up to a second before he sets off again.
                co_await Seconds(Random::Value());
                target = ChooseTarget();
            } else {
                // At 3 units per second, a frame of 0.1 seconds moves him 0.3. MoveTowards stops
                // at the target, so a long frame does not carry him past it. His depth is kept.
                const Vector2 next = Vector2::MoveTowards(XY(place), target, kSpeed * OrvikTime::DeltaTime());
                transform()->SetPosition({next.x, next.y, place.z});
            }
        }
    }

    Vector3 m_startPosition;
    bool m_isStarted = false;
};
CLASS(AmbientChatter, Component, MinTimeBetweenChatter, MaxTimeBetweenChatter, ChatterDuration, ChatterStringKey,
      SpeakPoint, WanderInRadius, WanderRadius);

// Something creeps by once, and its shadow after it.
class CellCreepTeaser : public Component {
public:
    Ref<spkSpriteAnimator> bodySprite;
    Ref<spkSprite> shadowSprite;

    void EachFrame() override {
        constexpr float kFadeBegins = 3.17f, kFadeEnds = 3.75f;
        GameManager& game = *GameManager::Instance();
        if (!m_isPlaying) {
            const Dungeon* floor = game.Dungeon();
            // Asked again each frame until all of it holds, so the clip is not spent on a paused
            // game, an unfinished floor or a room that nobody looks at.
            if (game.IsPaused() || game.IsLoadingLevel() || !floor || floor->IsGenerating || !IsWatched()) return;
            bodySprite->Play();
            m_isPlaying = true;
            // Fading and the test for the end begin with the next frame.
            return;
        }
        Color color = shadowSprite->color();
        // The bounds are given in reverse, so the alpha falls as the clip runs: 1 up to 3.17
        // seconds, 0.5 at 3.46 and 0 from 3.75 on.
        color.a = Mathf::InverseLerp(kFadeEnds, kFadeBegins, bodySprite->ClipTimeSeconds());
        shadowSprite->SetColor(color);
        // The clip has to come to an end for this, as a looping one would keep the object.
        if (!bodySprite->Playing()) gameObject()->Destroy();
    }

private:
    // A place outside all rooms counts as watched too, provided that the renderer is visible.
    bool IsWatched() const {
        const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        return (!room || room->visibility() == RoomHandlerVisibilityStatus::CURRENT) &&
               bodySprite->renderer()->IsVisible();
    }

    bool m_isPlaying = false;
};
CLASS(CellCreepTeaser, Component, bodySprite, shadowSprite);

// Gives a room at the end of a way a chance to be locked.
class ChanceToLookNoncriticalRoom : public Component, public IPlaceConfigurable {
public:
    float chanceMin = 0.3f;
    float chanceMax = 0.5f;

    void ConfigureOnPlacement(RoomHandler* room) override {
        // Exactly one connection makes a dead end; a room with none or with several is left as it
        // is.
        if (room->connectedRooms.size() != 1) return;
        room->ShouldAttemptProceduralLock = true;
        // Drawn once per placement, and it replaces whatever chance the room had before.
        room->AttemptProceduralLockChance = Random::Range(chanceMin, chanceMax);
    }
};
CLASS(ChanceToLookNoncriticalRoom, Component, chanceMin, chanceMax);

// Marks where somebody sits.
class ZevoraSitController : public Component {};
CLASS(ZevoraSitController, Component);

// Keeps the ears as deep as they are high.
class AudioListenerController : public Component {
public:
    // Runs late in the frame, so the depth follows movements made in EachFrame: at (3, 7) it
    // becomes 7.
    void EachFrameLate() override {
        const Vector3 place = transform()->Position();
        transform()->SetPosition({place.x, place.y, place.y});
    }
};
CLASS(AudioListenerController, Component);

// Burns away from below when it is shot at.
class BurnableSprite : public Component {
public:
    float burnDuration = 2;

    void Initialize() {
        GetComponent<SpeculativeRigidbody>()->OnRigidbodyCollision.Add<&BurnableSprite::OnRigidbodyCollision>(this);
    }
    void WhenStarted() override { Initialize(); }
    // Its room falls asleep before it has burnt down.
    void WhenDisabled() override {
        // A second burn cannot start while m_isBurning is set, so a half-burnt sprite would stay
        // as it is; the object goes instead.
        if (m_isBurning) gameObject()->Destroy();
    }

    void Burn() {
        // The flag is tested and set in one step, so further shots during the fire do not start a
        // second routine.
        if (!std::exchange(m_isBurning, true)) StartRoutine(HandleBurning());
    }

private:
    void OnRigidbodyCollision(CollisionData* collision) {
        // Not every collision has another body, so that is asked before whether it is a
        // projectile.
        if (collision->OtherRigidbody && collision->OtherRigidbody->projectile()) Burn();
    }

    Routine HandleBurning() {
        constexpr float kUnit = 0.0625f;
        const Ref<GameObject> flames =
            SpawnManager::SpawnParticleSystem(OrvikResources::Load("BurningSpriteEffect"), transform()->Position());
        flames->transform()->SetParent(transform());
        Material* material = GetComponent<Renderer>()->OwnMaterial();
        // The flames climb to this height in step with the threshold. A _PixelHeight of 32 gives 2
        // units, so halfway through they are at 1, at the edge of what is burnt.
        const float height = material->GetFloat("_PixelHeight") * kUnit;
        co_await Over(burnDuration, [&](float part) {
            material->SetFloat("_Threshold", part);
            flames->transform()->SetLocalPosition({0.5f, height * part, 0});
        });
        flames->Destroy();
        gameObject()->Destroy();
    }

    bool m_isBurning = false;
};
CLASS(BurnableSprite, Component, burnDuration);

// Breaks every pot that it stands on.
class DestroyOverlappingBreakables : public OrvikBehaviour {
public:
    bool everyFrame = false;

    void EachFrame() override {
        // Each pot is broken in the direction from this body's centre to its own, so the pieces
        // are pushed outward.
        for (SpeculativeRigidbody* body : PhysicsEngine::Instance()->GetOverlappingRigidbodies(specRigidbody()))
            if (body->minorBreakable())
                body->minorBreakable()->Break(body->UnitCenter() - specRigidbody()->UnitCenter());
        // Without everyFrame the first pass is the only one; enabling the component again gives
        // one more.
        if (!everyFrame) SetEnabled(false);
    }
};
CLASS(DestroyOverlappingBreakables, OrvikBehaviour, everyFrame);

// Is there only while its room is sealed, or only while it is open.
class RoomSealDisabler : public OrvikBehaviour {
public:
    bool MatchRoomState = true;

    void WhenStarted() override {
        RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(IntXY(transform()->Position()));
        if (room) room->OnSealChanged.Add<&RoomSealDisabler::HandleSealStateChanged>(this);
        // The room is taken to be open at the start. With MatchRoomState the object is therefore
        // hidden until the first sealing, without it the object is there. If no room is found,
        // that state remains.
        HandleSealStateChanged(false);
    }
    // Called through the room's event and not from EachFrame, so it also reaches the object while
    // it is inactive and can bring it back.
    void HandleSealStateChanged(bool isSealed) {
        const bool isThere = isSealed == MatchRoomState;
        if (specRigidbody()) specRigidbody()->SetEnabled(isThere);
        gameObject()->SetActive(isThere);
    }
};
CLASS(RoomSealDisabler, OrvikBehaviour, MatchRoomState);
