/*
 * Runs a room's fight in waves. The factory waits, lets the current wave choose its enemies and
 * hands them in turn to the room's hatches, each of which opens, spawns and closes. When the room
 * reports that it is cleared, the next wave begins, or after the last one the room is unsealed and
 * a chest appears. The waits run as routines on the dungeon and can outlive what started them, so
 * they hold a Ref to their owner and compare a counter to learn whether they were called off.
 */
#include "actors/AIActor.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "items/ItemState.h"
#include "items/loot/Chest.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

// What was begun here goes on while the room is asleep.
static void StartOnFloor(Component* self, FreeRoutine routine) {
    // Without a game manager or a dungeon, the component runs the routine itself.
    Component* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    Routines::Start(floor ? floor : self, std::move(routine));
}

// A hatch out of which enemies come.
class EnemyFactorySpawnPoint : public DungeonPlaceableBehaviour {
public:
    Ref<spkSpriteAnimator> animator;
    std::string spawnAnimationOpen;
    std::string spawnAnimationClose;
    float preSpawnDelay = 1;
    float postSpawnDelay = 0.5f;
    Ref<GameObject> spawnVFX;

    // Returns at once. Several enemies may be given to one hatch, and each gets its own routine
    // and delay.
    void OnSpawn(AIActor* actorToSpawn, IntVector2 spawnPosition, RoomHandler* room) {
        StartOnFloor(this, HandleSpawnAnimations(this, actorToSpawn, spawnPosition, room));
    }
    // Routines still in their first wait see that the number has changed and spawn nothing. An
    // enemy that is already out stays.
    void CallOff() { ++m_call; }

private:
    // Static and with a Ref, because the hatch may be destroyed during a wait. That is why self is
    // tested again after each one.
    static FreeRoutine HandleSpawnAnimations(Ref<EnemyFactorySpawnPoint> self, Ref<AIActor> actorToSpawn,
                                             IntVector2 cell, Ref<RoomHandler> room) {
        // Kept from before the wait: if it was 0 and CallOff has made it 1 meanwhile, the routine
        // ends without an enemy.
        const int call = self->m_call;
        if (!self->spawnAnimationOpen.empty()) self->animator->Play(self->spawnAnimationOpen);
        co_await Seconds(self->preSpawnDelay);
        if (!self || self->m_call != call) co_return;
        if (self->spawnVFX) {
            GameObject* vfx = SpawnManager::SpawnVFX(self->spawnVFX, cell.ToVector2());
            // The anchor puts the effect's lower centre on the cell, wherever the sprite's own
            // origin lies.
            if (auto* picture = vfx ? vfx->GetComponent<spkBaseSprite>() : nullptr)
                picture->PlaceAtPositionByAnchor(cell.ToVector2(), spkBaseSprite::Anchor::LowerCenter);
        }
        AIActor::Spawn(actorToSpawn, cell, room);
        co_await Seconds(self->postSpawnDelay);
        // The call number is not compared here: the enemy is out, so the hatch closes even if the
        // room has begun anew.
        if (self && !self->spawnAnimationClose.empty()) self->animator->Play(self->spawnAnimationClose);
    }

    int m_call = 0;
};
CLASS(EnemyFactorySpawnPoint, DungeonPlaceableBehaviour, animator, spawnAnimationOpen, spawnAnimationClose,
      preSpawnDelay, postSpawnDelay, spawnVFX);

// The enemies of one wave: exactly those of the list, or some of them by chance.
struct EnemyFactoryWaveDefinition {
    bool exactDefinition = false;
    std::vector<Ref<AIActor>> enemyList;
    int inexactMinCount = 2;
    int inexactMaxCount = 4;

    std::vector<AIActor*> Choose() const {
        if (exactDefinition) return {enemyList.begin(), enemyList.end()};
        // The added one lets inexactMaxCount itself come up, so 2 and 4 give two, three or four
        // enemies. A negative count becomes zero, since as a size it would turn into a huge
        // number.
        std::vector<AIActor*> enemies(std::max(0, Random::Range(inexactMinCount, inexactMaxCount + 1)));
        // Each place is drawn from the whole list, so the same enemy can come more than once.
        for (AIActor*& enemy : enemies) enemy = OrvikUtility::RandomElement(enemyList);
        return enemies;
    }
};
RECORD(EnemyFactoryWaveDefinition, exactDefinition, enemyList, inexactMinCount, inexactMaxCount);

// Sends its room wave after wave, and rewards those who last.
class EnemyFactory : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    std::vector<EnemyFactoryWaveDefinition> waves;
    float delayBetweenWaves = 1;
    Ref<GameObject> rewardChestPrefab;

    // Must come before the first wave is sent, since SendEnemies looks for the hatches through
    // m_room.
    void ConfigureOnPlacement(RoomHandler* room) override {
        m_room = room;
        room->OnEnemiesCleared.Add<&EnemyFactory::OnWaveCleared>(this);
        room->OnDarkSoulsReset.Add<&EnemyFactory::BeginAnew>(this);
    }
    void WhenStarted() override { SpawnWave(); }
    void SpawnWave() {
        // Raised before the wait begins, so that OnWaveCleared ignores reports until the wave is
        // sent.
        m_isWaveComing = true;
        StartOnFloor(this, SpawnWaveCR(this, m_shift));
    }

private:
    static FreeRoutine SpawnWaveCR(Ref<EnemyFactory> self, int shift) {
        co_await Seconds(self->delayBetweenWaves);
        while (self && !self->gameObject()->IsActive()) co_await NextFrame();
        // A reset during the wait raises m_shift. The old routine, still holding 0 against 1, then
        // sends nothing, and only the wave started by BeginAnew comes. Without this test both
        // would send one.
        if (self && self->m_shift == shift) self->SendEnemies();
    }

    // Whoever was called comes no more.
    void BeginAnew() {
        // Ends the factory's own waiting routine, while the loop below ends those of the hatches.
        // Both must be done before the new wave is started.
        ++m_shift;
        for (EnemyFactorySpawnPoint* point : m_room->GetComponentsInRoom<EnemyFactorySpawnPoint>()) point->CallOff();
        m_currentWave = 0;
        SpawnWave();
    }

    void SendEnemies() {
        m_isWaveComing = false;
        std::vector<EnemyFactorySpawnPoint*> points = m_room->GetComponentsInRoom<EnemyFactorySpawnPoint>();
        // Needs a wave at this index and, if it has enemies, at least one hatch in the room.
        for (AIActor* enemy : waves[m_currentWave].Choose()) {
            EnemyFactorySpawnPoint* point = points[m_spawnPointIterator];
            point->OnSpawn(enemy, ToIntVector2(point->transform()->Position()), m_room);
            // Goes round the hatches: with three of them and five enemies, the order is 0, 1, 2,
            // 0, 1, and the next wave starts at 2.
            m_spawnPointIterator = (m_spawnPointIterator + 1) % points.size();
        }
    }

    // Online, a room is told twice that nobody is left.
    void OnWaveCleared() {
        // The first report has already started the next wave and raised this flag, so the second
        // one does not skip a wave.
        if (m_isWaveComing) return;
        // With three waves, the index goes from 0 to 1 to 2. The next report finds 3 not below 3
        // and ends the fight.
        if (m_currentWave + 1 < waves.size()) {
            ++m_currentWave;
            return SpawnWave();
        }
        // Sets the flag and returns its old value in one step, so a repeated report gives no
        // second chest.
        if (std::exchange(m_finished, true)) return;
        m_room->HandleRoomAction(RoomEventTriggerAction::UNSEAL_ROOM);
        ProvideReward();
        gameObject()->Destroy();
    }

    void ProvideReward() const {
        if (!rewardChestPrefab) return;
        GameObject* object = GameObject::Instantiate(rewardChestPrefab, transform()->Position());
        auto* chest = object->GetComponent<Chest>();
        // The chest is made while the game runs, so the factory itself tells it its room and
        // registers it there as something to interact with.
        chest->ConfigureOnPlacement(m_room);
        m_room->RegisterInteractable(chest);
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(chest->specRigidbody());
    }

    size_t m_currentWave = 0;
    bool m_isWaveComing = false;
    int m_shift = 0;  // grows when the room begins anew
    Ref<RoomHandler> m_room;
    size_t m_spawnPointIterator = 0;  // runs on from wave to wave
    bool m_finished = false;
};
CLASS(EnemyFactory, DungeonPlaceableBehaviour, waves, delayBetweenWaves, rewardChestPrefab);
// Only the end of the fight is remembered. The wave index is not, so it starts again at 0.
STATE(EnemyFactory, m_finished);
