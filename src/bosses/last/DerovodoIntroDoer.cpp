/*
 * Keeps the boss blank until the intro, then plays his entrance with a camera shake and reports
 * when it is over. OverrideOutroPosition sets up the view and the pits for the fight, and
 * DerovodoDeathController or WhenDestroyed puts them back. EndIntro stops the entrance wherever it
 * is and changes the music.
 */
#include "bosses/last/DerovodoIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/BossScenes.h"
#include "dungeon/rooms/RoomHandler.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

CLASS(DerovodoIntroDoer, SpecificIntroDoer, head, screenShake);

void DerovodoIntroDoer::WhenStarted() {
    aiAnimator()->SetBaseAnim("blank");
    spriteAnimator()->Play("blank");
}

void DerovodoIntroDoer::PlayerWalkedIn(PlayerController*, Animators&) { spriteAnimator()->Play("blank"); }

void DerovodoIntroDoer::StartIntro(Animators&) {
    aiAnimator()->ClearBaseAnim();
    StartRoutine(DoIntro());
}

Routine DerovodoIntroDoer::DoIntro() {
    aiAnimator()->PlayUntilCancelled("intro");
    co_await TimeInvariantWait(1);
    CameraController* camera = GameManager::Instance()->MainCameraController();
    // The shake is registered under this object, and both stops, here and in EndIntro, must name
    // the same one.
    camera->DoContinuousScreenShake(screenShake, this);
    while (aiAnimator()->IsPlaying("intro")) co_await NextFrame();
    aiAnimator()->EndAnimationIf("intro");
    camera->StopContinuousScreenShake(this);
    m_isFinished = true;
}

std::optional<Vector2> DerovodoIntroDoer::OverrideOutroPosition() {
    // The empty result leaves the position alone; the call serves as the moment to widen the view
    // for the fight.
    ModifyCamera(true);
    BlockPitTiles(true);
    return {};
}

void DerovodoIntroDoer::EndIntro() {
    // The intro may be cut short while DoIntro is still waiting, so what that routine would have
    // undone at its end is undone here.
    StopAllRoutines();
    aiAnimator()->ClearBaseAnim();
    aiAnimator()->EndAnimationIf("intro");
    GameManager::Instance()->MainCameraController()->StopContinuousScreenShake(this);
    GameManager::Instance()->DungeonMusicController()->SwitchToBossMusic("Play_MUS_dize_phase_02", gameObject());
}

void DerovodoIntroDoer::WhenDestroyed() {
    ModifyCamera(false);
    BlockPitTiles(false);
    SpecificIntroDoer::WhenDestroyed();
}

void DerovodoIntroDoer::ModifyCamera(bool value) {
    // Repeated calls with the same value do nothing, so the death and WhenDestroyed can both ask
    // for the view back.
    if (m_isCameraModified == value || !GameManager::InLevel()) return;
    m_isCameraModified = value;
    FightView::ShowRoom(head, value);
    if (value) GameManager::Instance()->MainCameraController()->controllerCamera.isTransitioning = false;
}

void DerovodoIntroDoer::BlockPitTiles(bool value) const {
    FightView::BlockPits(aiActor() ? aiActor()->parentRoom.Get() : nullptr, value);
}
