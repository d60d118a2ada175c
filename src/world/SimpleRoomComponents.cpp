// What designers put on objects of rooms and of the hub, each for one purpose.
#include "actors/AIActor.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Routines.h"
#include "modes/ChallengeManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/actions/KnownActions.h"
#include "world/SpawnManager.h"
#include "world/pasts/EndTimesNebulaController.h"

// Who stands in several rooms at once, as the master of the lessons, is seen only in that of the player.
class SeenWithPlayer : public Component {
public:
    void WhenStarted() override {
        RoomHandler* room = GetComponent<TalkDoerLite>()->ParentRoom();
        // Without a room there is nothing to follow, and the figure keeps the looks it has.
        if (!room) return;
        // Nothing is hidden at this point: the looks change only when the room is next entered or
        // left.
        room->Entered.Add<&SeenWithPlayer::Appear>(this);
        room->Exited.Add<&SeenWithPlayer::Vanish>(this);
    }

private:
    void Appear(PlayerController*) { SetNpcVisibility::SetVisible(GetComponent<TalkDoerLite>(), true); }
    void Vanish() { SetNpcVisibility::SetVisible(GetComponent<TalkDoerLite>(), false); }
};
CLASS(SeenWithPlayer, Component);

// Removes its object, or shows another sprite, as far as the account has come.
class SimpleFlagDisabler : public Component {
public:
    // With NONE the flag test never removes the object.
    TombrelFlags FlagToCheckFor = TombrelFlags::NONE;
    // The value at which the object goes: false removes it while the flag is unset, true once it
    // is set.
    bool DisableOnThisFlagValue = false;
    bool UsesStatComparisonInstead = false;
    TrackedStats RelevantStat = TrackedStats::NUMBER_ATTEMPTS;
    // Anything below this is unwanted: with 1, a statistic of 0 removes the object and 1 keeps it.
    int minStatValue = 1;
    std::string ChangeSpriteInstead;   // by the statistic only
    bool EnableOnGunGameMode = false;  // comes back for random guns and challenges
    bool DisableIfNotFoyer = false;    // whatever else is set

    void WhenStarted() override { StartRoutine(Decide()); }
    // The way back for what Disable has hidden, tried in each frame, as the mode may be chosen
    // long after the start.
    void EachFrame() override {
        GameManager* game = GameManager::Instance();
        // IsAnybodyHere is asked first because the next line uses PrimaryPlayer without a check.
        if (!EnableOnGunGameMode || game->IsSelectingCharacter || !IsAnybodyHere()) return;
        if (!game->PrimaryPlayer()->CharacterUsesRandomGuns && !ChallengeManager::CHALLENGE_MODE_ACTIVE) return;
        auto* body = GetComponent<SpeculativeRigidbody>();
        // The body's state tells whether the object is hidden, so the rest runs once and not in
        // every frame. An object needs a body to come back this way.
        if (!body || body->IsEnabled()) return;
        body->SetEnabled(true);
        body->Reinitialize();
        GetComponent<MeshRenderer>()->SetEnabled(true);
    }

private:
    // Waits until intro and main menu are over and then decides once. Flags or statistics that
    // change later count only when the object starts again.
    Routine Decide() {
        while (Foyer::DoIntroSequence || Foyer::DoMainMenu()) co_await NextFrame();
        if (IsUnwanted()) Disable();
    }
    // The first rule that applies decides: the foyer setting, then a lack of statistics, which
    // keeps the object, then the flag. The statistic is used if it was asked for or if a sprite
    // name is given.
    bool IsUnwanted() const {
        if (DisableIfNotFoyer) return !GameManager::Instance()->IsFoyer();
        if (!GameStatsManager::HasInstance()) return false;
        const GameStatsManager& stats = *GameStatsManager::Instance();
        if (!UsesStatComparisonInstead && ChangeSpriteInstead.empty())
            return FlagToCheckFor != TombrelFlags::NONE && stats.GetFlag(FlagToCheckFor) == DisableOnThisFlagValue;
        return stats.GetPlayerStatValue(RelevantStat) < static_cast<float>(minStatValue);
    }
    void Disable() {
        auto* body = GetComponent<SpeculativeRigidbody>();
        // With a sprite name the object stays in the room, and its body is set up again after the
        // change of sprite, not before.
        if (!ChangeSpriteInstead.empty()) {
            GetComponent<spkBaseSprite>()->SetSprite(ChangeSpriteInstead);
            if (body) body->Reinitialize();
            return;
        }
        if (body) body->SetEnabled(false);
        // The object itself must stay active here, since EachFrame has to go on running to bring
        // it back.
        if (EnableOnGunGameMode)
            GetComponent<MeshRenderer>()->SetEnabled(false);
        else
            gameObject()->SetActive(false);
    }
};
CLASS(SimpleFlagDisabler, Component, FlagToCheckFor, DisableOnThisFlagValue, UsesStatComparisonInstead, RelevantStat,
      minStatValue, ChangeSpriteInstead, EnableOnGunGameMode, DisableIfNotFoyer);

// Keeps a mesh drawn that its shader moves out of its bounds.
class SimpleMeshBoundsModifier : public Component {
public:
    Vector3 expansionVector{0, 20, 0};

    void WhenStarted() override {
        auto* renderer = GetComponent<MeshRenderer>();
        // The renderer gets a mesh of its own, as new bounds on a shared one would reach
        // everything else drawn with it.
        renderer->mesh = CopyOfMesh(*renderer->mesh);
        const Bounds bounds = renderer->mesh->GetBounds();
        // The size grows around the same centre: a height of 2 becomes 22 by default, 11 up and 11
        // down.
        renderer->mesh->SetBounds({bounds.center, bounds.Size() + expansionVector});
    }

private:
    // Vertices and the triangles of each submesh go over. A shader that reads other vertex data
    // needs that copied here too.
    static Ref<Mesh> CopyOfMesh(const Mesh& original) {
        auto copy = New<Mesh>();
        copy->SetVertices(std::vector(original.Vertices()));
        copy->SetSubMeshCount(original.SubMeshCount());
        for (int i = 0; i < original.SubMeshCount(); ++i) copy->SetTriangles(original.Triangles(i), i);
        return copy;
    }
};
CLASS(SimpleMeshBoundsModifier, Component, expansionVector);

// Wakes objects when their room is first seen.
class SimpleRoomActivation : public OrvikBehaviour, public IPlaceConfigurable {
public:
    std::vector<Ref<GameObject>> objectsToActivate;

    void ConfigureOnPlacement(RoomHandler* room) override {
        room->BecameVisible.Add<&SimpleRoomActivation::Activate>(this);
    }
    void Activate(float) {
        // The exchange sets the flag and returns its old value, so only the first call wakes the
        // objects, however often the room becomes visible.
        if (std::exchange(m_active, true)) return;
        for (GameObject* object : objectsToActivate) object->SetActive(true);
    }

private:
    bool m_active = false;
};
CLASS(SimpleRoomActivation, OrvikBehaviour, objectsToActivate);

// Turns its object.
class SimpleSpritePositioner : public DungeonPlaceableBehaviour {
public:
    float Rotation = 0;  // degrees

    void WhenStarted() override {
        // Turned before the two sprite calls below, so that they work with the new rotation.
        transform()->SetLocalRotation(Quaternion::Euler(0, 0, Rotation));
        if (!sprite()) return;
        sprite()->UpdateZDepth();
        sprite()->ForceRotationRebuild();
    }
};
CLASS(SimpleSpritePositioner, DungeonPlaceableBehaviour, Rotation);

// Ends its object after a time. As a part of a pooled one it only goes out, and comes back with it.
class TimedObjectKiller : public Component {
public:
    // Chooses the end in HandleDeath. Pooled and NonPooled both go through SpawnManager::Despawn,
    // while SonOfPooled only switches off its light and renderer, because the object has to remain
    // with its pooled parent.
    enum class PoolType { Pooled, SonOfPooled, NonPooled };
    float lifeTime = 1;

    // Doesn't stop a countdown that is already running; Begin does that before it calls this.
    void Init() { StartRoutine(HandleDeath()); }

    void WhenStarted() override { Begin(); }
    // Should this and WhenStarted both come for one spawn, Begin stops the first countdown and a
    // single one is left.
    void OnSpawned() override {
        if (!IsEnabled()) return;
        // Takes back what the end of the last life switched off. Before the first Begin both
        // references are null and nothing happens.
        ToggleLooks(true);
        Begin();
    }
    // A countdown left running could end the next use of the object too early.
    void OnDespawned() override { StopAllRoutines(); }

private:
    void Begin() {
        StopAllRoutines();
        m_poolType = FindPoolType();
        if (m_poolType == PoolType::SonOfPooled) {
            m_light = GetComponent<Light>();
            m_renderer = GetComponent<Renderer>();
        }
        Init();
    }
    // The object itself is asked before its parents, so one that is pooled on its own counts as
    // Pooled even below a pooled parent.
    PoolType FindPoolType() const {
        if (SpawnManager::IsPooled(gameObject())) return PoolType::Pooled;
        for (const Transform* parent = transform()->Parent(); parent; parent = parent->Parent())
            if (SpawnManager::IsPooled(parent->gameObject())) return PoolType::SonOfPooled;
        return PoolType::NonPooled;
    }
    Routine HandleDeath() {
        co_await Seconds(lifeTime);
        if (m_poolType == PoolType::SonOfPooled)
            ToggleLooks(false);
        else
            SpawnManager::Despawn(gameObject());
    }
    void ToggleLooks(bool isShown) {
        if (m_light) m_light->SetEnabled(isShown);
        if (m_renderer) m_renderer->SetEnabled(isShown);
    }

    PoolType m_poolType = PoolType::NonPooled;
    Ref<Light> m_light;
    Ref<Renderer> m_renderer;
};
CLASS(TimedObjectKiller, Component, lifeTime);

// While it is in sight, the nebula at the end of time is drawn.
class NebulaRegisterer : public Component {
public:
    void WhenStarted() override { StartRoutine(Register()); }
    void EachFrame() override {
        // Null until Register has run, and afterwards too if the object has no renderer.
        if (m_renderer) m_renderer->SetEnabled(AIActor::ShowsSmoke());
    }

private:
    Routine Register() {
        m_renderer = GetComponent<Renderer>();
        // Leaves the nebula a quarter of a second to appear. The search is made once, and without
        // a find nothing is registered.
        co_await Seconds(0.25f);
        auto* nebula = FindFirst<EndTimesNebulaController>();
        if (m_renderer && nebula) nebula->NebulaRegisteredVisuals.push_back(m_renderer);
    }
    Ref<Renderer> m_renderer;
};
CLASS(NebulaRegisterer, Component);
