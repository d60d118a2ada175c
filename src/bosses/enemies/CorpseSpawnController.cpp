/*
 * Runs a corpse as a two-stage fuse that ends in a new enemy. Init starts it, and EachFrame moves
 * m_state from Prespawn to Spawning as each animation stops playing, until SpawnEnemy places the
 * enemy and destroys this object. While the fuse burns, Cancel ends it once the room has no active
 * enemies left that count for clearing it. Before Init the state is None, and neither the frame
 * update nor the animation event does anything.
 */
#include "bosses/enemies/CorpseSpawnController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "guikit/qvStringExtensions.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "world/debris/DebrisObject.h"

CLASS(CorpseSpawnController, OrvikBehaviour, PrespawnAnim, SpawnAnim, EnemyGuid, LeftSpawnOffset, RightSpawnOffset,
      PrespawnTime, AdditionalPrespawnTime, CancelOnRoomClear);

void CorpseSpawnController::WhenStarted() {
    spriteAnimator()->AnimationEventTriggered.Add<&CorpseSpawnController::HandleAnimationEvent>(this);
}

void CorpseSpawnController::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    if (m_state != State::None && clip->GetFrame(frame).eventInfo == "perp") sprite()->SetIsPerpendicular(true);
}

void CorpseSpawnController::Init(AIActor* aiActor) {
    constexpr float kRight = 0, kLeft = 180;
    m_room = aiActor->parentRoom;
    // One is taken off for this corpse itself, and the max keeps the unsigned subtraction from
    // wrapping when the search finds none. With three corpses others is 2, so by default the wait
    // is 5 + 5 * 2 = 15 seconds.
    size_t others = std::max<size_t>(FindAll<CorpseSpawnController>().size(), 1) - 1;
    m_isRight = !Contains(aiActor->sprite()->GetCurrentSpriteDef()->name, "left", true);
    aiAnimator()->SetFacingDirection(m_isRight ? kRight : kLeft);
    aiAnimator()->PlayForDuration(PrespawnAnim, PrespawnTime + AdditionalPrespawnTime * static_cast<float>(others));
    m_state = State::Prespawn;
}

void CorpseSpawnController::EachFrame() {
    if (m_state == State::Prespawn && !aiAnimator()->IsPlaying(PrespawnAnim)) {
        aiAnimator()->PlayUntilFinished(SpawnAnim);
        m_state = State::Spawning;
    } else if (m_state == State::Spawning && !aiAnimator()->IsPlaying(SpawnAnim)) {
        return SpawnEnemy();
    }
    if (m_state != State::None && CancelOnRoomClear && m_room &&
        !m_room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        Cancel();
}

void CorpseSpawnController::SpawnEnemy() {
    m_state = State::None;
    Vector2 place = transform()->Position();
    RoomHandler* room = GetAbsoluteRoom(ToIntVector2(place, VectorConversions::Round).ToVector2());
    // When the guid yields no enemy nothing is spawned, yet the corpse is still destroyed below.
    if (AIActor* original = EnemyDatabase::GetOrLoadByGuid(EnemyGuid))
        AIActor::Spawn(original, place + (m_isRight ? RightSpawnOffset : LeftSpawnOffset), room, true);
    gameObject()->Destroy();
}

void CorpseSpawnController::Cancel() {
    m_state = State::None;
    // Comes before the animators are switched off, so a corpse cancelled halfway through its spawn
    // is left in the prespawn animation.
    aiAnimator()->PlayUntilCancelled(PrespawnAnim);
    aiAnimator()->SetEnabled(false);
    spriteAnimator()->SetEnabled(false);
    sprite()->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_COMPLEX;
    debris()->FadeToOverrideColor({0, 0, 0, 0.6f}, 0.25f);
    renderer()->OwnMaterial()->shader = Shader::Find("Orvik/LitSpkCustomFalloffTiltedCutoutFastPixelShadow");
}
