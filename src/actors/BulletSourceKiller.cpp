/*
 * Ties an object's life to a bullet script: each frame it moves to the tracked body's hitbox
 * centre, if it has one, and is destroyed once the script has ended or there is none.
 */
#include "actors/BulletSourceKiller.h"

#include "bulletscript/BulletScriptSource.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(BulletSourceKiller, OrvikBehaviour, OrvikSource, TrackRigidbody);

void BulletSourceKiller::WhenStarted() {
    // A source that was assigned beforehand wins over one on the same object.
    if (!OrvikSource) OrvikSource = GetComponent<BulletScriptSource>();
}

void BulletSourceKiller::EachFrame() {
    if (TrackRigidbody) transform()->SetPosition(TrackRigidbody->GetUnitCenter(ColliderType::HitBox));
    if (!OrvikSource || OrvikSource->IsEnded()) gameObject()->Destroy();
}
