/*
 * Drives one pattern from a scene object: it makes the root bullet, keeps it at the object's place
 * and steps it at most once a frame. Initialize builds the root and steps it at once, EachFrame
 * carries it on, and ForceStop ends it. Each source also enters a static list, through which the
 * listener for a won room finds those that must stop.
 */
#include "bulletscript/BulletScriptSource.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/BulletSourceKiller.h"
#include "actors/HealthHaver.h"
#include "core/Listen.h"
#include "core/Rules.h"
#include "run/StaticReferenceManager.h"

CLASS(BulletScriptSource, OrvikBehaviour, BulletScript);

void BulletScriptSource::WhenCreated() { StaticReferenceManager::AllBulletScriptSources.push_back(this); }

// Nobody runs the pattern any more; the bullets that it has fired fly on.
void BulletScriptSource::WhenDestroyed() {
    ForceStop();
    std::erase(StaticReferenceManager::AllBulletScriptSources, this);
    OrvikBehaviour::WhenDestroyed();
}

void BulletScriptSource::WhenStarted() {
    // The object's own bank is a fallback for when none was set, and a pattern begun by Run isn't
    // begun again here.
    if (!BulletManager) BulletManager = bulletBank();
    if (!m_hasBegun) Initialize();
}

BulletScriptSource* BulletScriptSource::Run(GameObject* place, AIBulletBank* bank, const BulletScriptSelector& script) {
    auto* source = place->GetComponent<BulletScriptSource>();
    if (!source) source = place->AddComponent<BulletScriptSource>();
    source->BulletManager = bank;
    source->BulletScript = script;
    source->Initialize();
    return source;
}

Vector2 BulletScriptSource::Muzzle() const {
    const Vector2 place = transform()->Position();
    return BulletManager ? BulletManager->ClearOfWalls(place) : place;
}

void BulletScriptSource::Initialize() {
    m_hasBegun = true;
    RootBullet = BulletScript.CreateInstance();
    // An unknown name leaves the root null, which IsEnded takes as ended, so EachFrame returns at
    // once.
    if (RootBullet) {
        RootBullet->BulletManager = BulletManager.Get();
        RootBullet->RootTransform = transform();
        RootBullet->Position = Muzzle();
        RootBullet->Direction = transform()->EulerAngles().z;
        RootBullet->Initialize();
    }
    EachFrame();
}

void BulletScriptSource::EachFrame() {
    // Initialize has already stepped the pattern in its frame, so a second call in that frame must
    // do nothing.
    if (IsEnded() || m_lastUpdatedFrame == Time::FrameCount()) return;
    if (!FreezeTopPosition) {
        RootBullet->Position = Muzzle();
        RootBullet->Direction = transform()->EulerAngles().z;
    }
    RootBullet->TimeScale = BulletManager->TimeScale();
    RootBullet->FrameUpdate();
    m_lastUpdatedFrame = Time::FrameCount();
}

void BulletScriptSource::FinishFirstTick() {
    if (!IsEnded() && RootBullet->Tick == 0) RootBullet->DoTick();
}

// What was made only to fire lasts longer than who did so.
static bool IsOfTheDead(const BulletScriptSource& source) {
    const AIBulletBank* bank = source.BulletManager;
    const GameActor* shooter = bank && !bank->IsDestroyed() ? bank->gameActor() : nullptr;
    // Without a shooter the source counts as dead only if its object has a BulletSourceKiller.
    if (!shooter) return source.GetComponent<BulletSourceKiller>();
    return Is<AIActor>(shooter) && shooter->healthHaver() && shooter->healthHaver()->IsDead();
}

// Their shots have gone, and no more of them come.
LISTEN(Rules::RoomWon, [] {
    // The loop walks a copy, so a source that leaves the list meanwhile can't upset it.
    for (const Ref<BulletScriptSource>& source : std::vector(StaticReferenceManager::AllBulletScriptSources))
        if (source && !source->IsEnded() && IsOfTheDead(*source)) source->ForceStop();
});

void BulletScriptSource::ForceStop() {
    if (!RootBullet) return;
    RootBullet->ForceEnd();
    // Fired bullets may still hold the script, and learn from this flag that it is over.
    RootBullet->Destroyed = true;
    RootBullet = nullptr;
}
